import { h, type FunctionalComponent } from 'vue'
import { emojis } from './emojis'

const pictures = new Map(emojis.map(({ context, src }) => [context, src]))

/** Thousands of pictures or links would stop the phone for seconds. */
export const isEndless = ({ length }: string) => length > 5000

/** A text in which emoji are pictures, unless it is endless; whatever else it holds stays text. */
export const EmojiText: FunctionalComponent<{ text: string }> = ({ text }) =>
  (isEndless(text) ? [text] : text.split(/(\[[^[\]]+\])/)).map((piece) => {
    const src = pictures.get(piece)
    return src
      ? h('img', { class: 'emoji_display inline h-1.3em w-1.3em align-[-0.25em]', alt: piece, src })
      : piece
  })
EmojiText.props = ['text']
