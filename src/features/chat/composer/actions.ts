import { addressOf } from '@/backend/client'
import type { ChosenPlace } from '@/backend/map'
import { settings } from '@/backend/settings'
import { ChatingFooterActionTypes as Kind, IMApi, uuidv4 } from '@/features/messaging'
import { emit } from '@/kit/events'
import { pick } from '@/kit/pages'

/** What an action may do with the composer that it stands in. */
export interface Composer {
  /** Sends a message that `IMApi` has created into the chat. */
  sendMessage: (created: string) => void
  toast: (text: string) => void
}

interface Action {
  kind: keyof typeof Kind
  title: string
  icon: string
  run: (composer: Composer) => unknown
}

function mapPicture({ longitude, latitude }: ChosenPlace) {
  const query = new URLSearchParams({
    size: '600*300',
    markers: `${settings.map.marker}:${longitude},${latitude}`,
    key: settings.map.key,
  })
  return `${addressOf('Map', '/v3/staticmap')}?${query}`
}

async function sendLocation({ sendMessage }: Composer) {
  const place = await pick('/map/xmap')
  if (!place) return
  const { name, address, latitude, longitude } = place
  const description = {
    ...{ name, addr: address, city: address, module: 'locationPicker' },
    ...{ latng: `${latitude},${longitude}`, latitude, longitude, url: mapPicture(place) },
  }
  sendMessage(IMApi.createLocationMessage(uuidv4(), JSON.stringify(description), longitude, latitude))
}

/** What the panel behind "+" offers, in its order. */
export const actions: Action[] = [
  { kind: Kind.Location, title: '位置', icon: 'i-ph-map-pin-fill text-good', run: sendLocation },
  {
    kind: Kind.Call,
    title: '语音通话',
    icon: 'i-ph-phone-fill text-brand',
    run: () => emit('RtcCall', undefined),
  },
]
