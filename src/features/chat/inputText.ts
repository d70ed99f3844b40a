import { emojis } from '@/ui/emojis'

export interface AtUser {
  atUserID: string
  groupNickname: string
}
/** What stands in the chat's input: text, and pictures that stand for emoji and mentions. */
type Piece = { text: string; at?: AtUser; isEmoji?: true }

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
      if (node.nodeName !== 'P' || child.nextSibling) yield { text: '\n' }
    } else if (child.nodeName === 'P') {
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

export const formatInputHtml = (html: string) => readInput(parsed(html))
export const html2Text = (html = '') => formatInputHtml(html).text

function picture(className: string, src: string, alt: string, custom: string, width: string) {
  const image = new Image()
  Object.assign(image, { className, src, alt, draggable: false })
  image.dataset.custom = custom
  Object.assign(image.style, { width, height: '20px' })
  return image
}

export const emojiPicture = (text: string) =>
  picture(
    'emoji_el',
    emojis.find(({ context }) => context === text)?.src ?? '',
    text,
    `emojiText=${text}`,
    '24px',
  )

const LONGEST_MENTION = 240

/** Pixels that a text takes in a mention. */
function widthOf(text: string) {
  const probe = document.createElement('span')
  probe.style.cssText = 'position:fixed;visibility:hidden;white-space:pre;font-size:14px'
  probe.textContent = text
  document.body.append(probe)
  const width = Math.ceil(probe.offsetWidth)
  probe.remove()
  return width
}

/** A mention is one thing in the input: it comes and goes as a whole. */
export function mentionPicture({ atUserID, groupNickname }: AtUser) {
  let label = `@${groupNickname}`
  for (let end = groupNickname.length; widthOf(label) >= LONGEST_MENTION; end--)
    label = `@${groupNickname.slice(0, end)}...`
  const width = widthOf(label) + 4
  const drawn = document.createElementNS('http://www.w3.org/2000/svg', 'svg')
  drawn.setAttribute('width', String(width))
  drawn.setAttribute('height', '20')
  const text = document.createElementNS('http://www.w3.org/2000/svg', 'text')
  const look = { y: '15', fill: '#0050B3', 'font-size': '14', 'font-family': 'sans-serif' }
  for (const [name, value] of Object.entries(look)) text.setAttribute(name, value)
  text.textContent = label
  drawn.append(text)
  const address = `data:image/svg+xml,${encodeURIComponent(new XMLSerializer().serializeToString(drawn))}`
  const custom = `sendID=${atUserID}&senderNickname=${groupNickname}`
  return picture('at_el', address, label, custom, `${width}px`)
}

/** What was written before, made anew: nothing else that the text may hold gets into the input. */
export const inputNodes = (html: string) =>
  [...pieces(parsed(html))].map(({ text, at, isEmoji }) => {
    if (at) return mentionPicture(at)
    if (isEmoji) return emojiPicture(text)
    return text === '\n' ? document.createElement('br') : document.createTextNode(text)
  })
