import { defineComponent, h, ref, type FunctionalComponent } from 'vue'
import { EmojiText, isEndless } from './EmojiText'
import { openLink } from './openLink'

/** Addresses end where Chinese text goes on, and before the full stop behind them. */
const LINK = /(https?:\/\/[\w.~:/?#@!$&'()*+,;=%-]*[\w/#=&%~-])/i

/** Letters of an endless text that are drawn at a time: one as long as a book would stop the phone for minutes. */
const PORTION = 5000
const EndlessText = defineComponent({
  props: { text: { type: String, required: true } },
  setup(props) {
    const drawn = ref(PORTION)
    const more = () => (drawn.value += PORTION)
    return () => [
      props.text.slice(0, drawn.value),
      props.text.length > drawn.value &&
        h('button', { type: 'button', class: 'reach block text-brand', onClick: more }, '展开更多'),
    ]
  },
})

/** A text that somebody wrote: emoji are pictures, addresses of the web open in the app, all else stays text. */
export const MessageText: FunctionalComponent<{ text: string }> = ({ text }) =>
  isEndless(text)
    ? h(EndlessText, { text })
    : text
        .split(LINK)
        .map((piece, index) =>
          index % 2
            ? h('a', { role: 'link', tabindex: 0, class: 'underline', onClick: () => openLink(piece) }, piece)
            : h(EmojiText, { text: piece }),
        )
MessageText.props = ['text']
