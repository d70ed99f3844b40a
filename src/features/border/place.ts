import type { ChosenPlace } from '@/backend/map'
import { unpacked, type Packed } from '@/kit/pages'
import { noPlace, type Place } from '@/ui/steps'

/** What a form of a place begins with: the one that it was opened for, or none until the phone is found. */
export function startPlace(location: Packed<Partial<ChosenPlace>> | undefined): Place {
  const { address = '', latitude: lat = '', longitude: lng = '' } = unpacked(location) ?? {}
  return { ...noPlace(), address, coordinate: { lat, lng } }
}
