import type { ChosenPlace } from '@/backend/map'
import { unpacked, type Packed } from '@/kit/pages'
import type { Coordinate } from '@/ui/usePlace'

/** What a form of a place begins with: the one that it was opened for, or none until the phone is found. */
export function startPlace(location: Packed<Partial<ChosenPlace>> | undefined) {
  const { address = '', latitude: lat = '', longitude: lng = '' } = unpacked(location) ?? {}
  const coordinate: Coordinate = { lat, lng }
  return { address, coordinate }
}
