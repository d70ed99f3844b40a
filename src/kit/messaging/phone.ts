import type { upload } from '../transfer'
import type { Socket } from './connection'
import type { EventName, EventPayload, Outcome } from './events'

/** What the client needs of the phone that it runs on. */
export interface Phone {
  /** Tells this phone from others, also after a reload. */
  device: () => string
  dial: (url: string) => Socket
  readFile: (path: string) => Promise<Blob>
  upload: typeof upload
  raise: (event: string, payload: Record<string, unknown>) => void
}

/** The settings with which the app starts the client. */
export interface Config {
  /** 1 iOS, 2 any other. */
  platform: number
  api_addr: string
  ws_addr: string
  /** Where the local databases lie. */
  data_dir: string
  object_storage: string
  log_level: number
}

export type Raise = <Name extends EventName>(
  event: Name,
  payload: EventPayload<Name>,
  outcome?: Outcome,
) => void
