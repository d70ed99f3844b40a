import { addressOf } from '@/backend/client'
import type { ChosenPlace } from '@/backend/map'
import { settings } from '@/backend/settings'
import { attach, ChatingFooterActionTypes as Kind, IMApi, uuidv4 } from '@/features/messaging'
import { systemInfo } from '@/kit/device'
import { emit } from '@/kit/events'
import { pickDocuments } from '@/kit/media'
import { pick } from '@/kit/pages'
import { isOneOf } from '@/ui/fileKinds'
import { sendPhotos } from './photos'
import { sendVideo } from './videos'

/** What an action may do with the composer that it stands in. */
export interface Composer {
  /** Sends a message that `IMApi` has created into the chat where the action began, also when that is left. */
  sendMessage: (created: string) => void
  toast: (text: string) => void
  /** Lays a mask over the chat until the returned function is called. */
  loading: (text: string) => () => void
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

export async function sendLocation({ sendMessage }: Composer) {
  const place = await pick('/map/xmap')
  if (!place) return
  const { name, address, latitude, longitude } = place
  const description = {
    // Whoever gets it finds the way by its words.
    name: name || (address ? '' : '位置'),
    addr: address,
    city: address,
    module: 'locationPicker',
    latng: `${latitude},${longitude}`,
    latitude,
    longitude,
    url: mapPicture(place),
  }
  sendMessage(IMApi.createLocationMessage(uuidv4(), JSON.stringify(description), longitude, latitude))
}

const DOCUMENTS = '.docx,.xlsx,.pptx,.pdf,.xls,.doc,.zip'
async function sendFile({ sendMessage, toast }: Composer) {
  // The chooser of iPhones offers every kind.
  const accept = systemInfo().platform === 'ios' ? '' : DOCUMENTS
  const [file] = await pickDocuments({ count: 1, accept })
  if (file && !isOneOf(accept, file)) return toast('不支持这种格式的文件，请换一个')
  if (file) sendMessage(IMApi.createFileMessageFromFullPath(uuidv4(), await attach(file), file.name))
}

/** What the panel behind "+" offers, in its order. */
export const actions: Action[] = [
  { kind: Kind.CameraImage, title: '拍照', icon: 'i-ph-camera-fill text-brand', run: sendPhotos('camera') },
  { kind: Kind.AlbumImage, title: '相册', icon: 'i-ph-image-fill text-good', run: sendPhotos('album') },
  {
    kind: Kind.CameraVedio,
    title: '摄像',
    icon: 'i-ph-video-camera-fill text-bad',
    run: sendVideo('camera'),
  },
  { kind: Kind.AlbumVedio, title: '视频', icon: 'i-ph-film-strip-fill text-info', run: sendVideo('album') },
  { kind: Kind.File, title: '文件', icon: 'i-ph-folder-fill text-warn', run: sendFile },
  { kind: Kind.Location, title: '位置', icon: 'i-ph-map-pin-fill text-good', run: sendLocation },
  {
    kind: Kind.Call,
    title: '语音通话',
    icon: 'i-ph-phone-fill text-brand',
    run: () => emit('RtcCall', undefined),
  },
]
