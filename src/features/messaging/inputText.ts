export interface AtUser {
  atUserID: string
  groupNickname: string
}
/** What stands in the chat's input: text, and pictures that stand for emoji and mentions. */
type Piece = { text: string; at?: AtUser; isEmoji?: true }

const isParagraph = ({ nodeName }: Node) => nodeName === 'P' || nodeName === 'DIV'

function* pieces(node: Node): Generator<Piece> {
  for (const child of node.childNodes) {
    if (child instanceof HTMLImageElement) {
      const custom = child.dataset.custom ?? ''
      const [, atUserID = '', groupNickname = ''] = /^sendID=(.*?)&senderNickname=(.*)$/s.exec(custom) ?? []
      if (child.classList.contains('at_el')) yield { text: `@${atUserID} `, at: { atUserID, groupNickname } }
      else if (child.classList.contains('emoji_el'))
        yield { text: custom.replace(/^emojiText=/, ''), isEmoji: true }
    } else if (child.nodeName === 'BR') {
      // A line break at the end of a paragraph only holds its line open.
      if (!isParagraph(node) || child.nextSibling) yield { text: '\n' }
    } else if (isParagraph(child)) {
      if (child.previousSibling) yield { text: '\n' }
      yield* pieces(child)
    } else if (child instanceof Text) yield { text: child.data.replaceAll('\u00a0', ' ') }
    else yield* pieces(child)
  }
}

/** The plain text to send and the users it mentions. */
export function readInput(input: Node) {
  const found = [...pieces(input)]
  const [first, last] = [found[0], found.at(-1)]
  if (first && !first.at) first.text = first.text.trimStart()
  // The space behind a mention ends it and stays.
  if (last && !last.at) last.text = last.text.trimEnd()
  return { text: found.map(({ text }) => text).join(''), atUserList: found.flatMap(({ at }) => at ?? []) }
}

const parsed = (html: string) => new DOMParser().parseFromString(html, 'text/html').body

/** The single things in what the input holds. */
export const inputPieces = (html: string) => [...pieces(parsed(html))]

export const formatInputHtml = (html: string) => readInput(parsed(html))
export const html2Text = (html = '') => formatInputHtml(html).text
