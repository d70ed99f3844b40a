/*
 * Chooses the Vue component that draws a message's content. `rendererOf` first asks the helpers
 * from `contents` whether the message is an announcement or a call, and only then looks its
 * `contentType` up in the table. The table is partial, so the lookup needs a fallback component.
 */
import type { Component } from 'vue'
import { MessageType } from '@/features/messaging'
import type { Message } from '@/kit/messaging/records'
import { announcementOf, callOf } from '../contents'
import AudioMessageRender from './AudioMessageRender.vue'
import CardMessageRender from './CardMessageRender.vue'
import ErrorMessageRender from './ErrorMessageRender.vue'
import FileMessageRender from './FileMessageRender.vue'
import GroupAnnounceRender from './GroupAnnounceRender.vue'
import LocationMessageRender from './LocationMessageRender.vue'
import MediaMessageRender from './MediaMessageRender.vue'
import MergeMessageRender from './MergeMessageRender.vue'
import RTCMessageRender from './RTCMessageRender.vue'
import TextMessageRender from './TextMessageRender.vue'

/** What draws the content of a bubble. Each takes the message as `source`. */
const renderers: { [Kind in MessageType]?: Component } = {
  [MessageType.TEXTMESSAGE]: TextMessageRender,
  [MessageType.ATTEXTMESSAGE]: TextMessageRender,
  [MessageType.QUOTEMESSAGE]: TextMessageRender,
  [MessageType.PICTUREMESSAGE]: MediaMessageRender,
  [MessageType.VIDEOMESSAGE]: MediaMessageRender,
  [MessageType.VOICEMESSAGE]: AudioMessageRender,
  [MessageType.FILEMESSAGE]: FileMessageRender,
  [MessageType.CARDMESSAGE]: CardMessageRender,
  [MessageType.MERGERMESSAGE]: MergeMessageRender,
  [MessageType.LOCATIONMESSAGE]: LocationMessageRender,
}

export function rendererOf(message: Message): Component {
  // Both checks must stay ahead of the table: a message that one of them recognises may carry a
  // `contentType` with an entry of its own, which would then win.
  if (announcementOf(message)) return GroupAnnounceRender
  if (callOf(message)) return RTCMessageRender
  // A kind without an entry gives undefined here, and the bubble shows `ErrorMessageRender`.
  return renderers[message.contentType] ?? ErrorMessageRender
}
