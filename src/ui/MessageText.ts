import { h, type FunctionalComponent } from 'vue'
import { EmojiText, isEndless } from './EmojiText'
import { openLink } from './openLink'

/** Addresses end where Chinese text goes on, and before the full stop behind them. */
const LINK = /(https?:\/\/[\w.~:/?#@!$&'()*+,;=%-]*[\w/#=&%~-])/i

/** A text that somebody wrote: emoji are pictures, addresses of the web open in the app, all else stays text. */
export const MessageText: FunctionalComponent<{ text: string }> = ({ text }) =>
  (isEndless(text) ? [text] : text.split(LINK)).map((piece, index) =>
    index % 2
      ? h('a', { role: 'link', tabindex: 0, class: 'underline', onClick: () => openLink(piece) }, piece)
      : h(EmojiText, { text: piece }),
  )
MessageText.props = ['text']
