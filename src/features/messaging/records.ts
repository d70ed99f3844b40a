import type { Message as PluginMessage } from '@/kit/messaging/records'

export type * from '@/kit/messaging/records'

/** A message in the store, with what only the open chat knows of it. */
export interface Message extends PluginMessage {
  /** It has not been shown with its entrance effect yet. */
  isAppend?: boolean
  /** Chosen in multi-select. */
  checked?: boolean
  /** Why it could not be sent: a `SendMessageFailedType` or another code. */
  errCode?: number
  /** Percent. */
  uploadProgress?: number
}
