import { inputPieces, type AtUser } from '@/features/messaging'
import type { Message } from '@/kit/messaging/records'
import { packed, unpacked } from '@/kit/pages'
import { emojis } from '@/ui/emojis'
import { lettersOf } from '@/ui/shortened'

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

/** Pixels that the input of a small phone with large text has room for. */
const LONGEST_MENTION = 150
/** No more letters than these fit into them, however long the name. */
const MOST_LETTERS = 60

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
  const letters = lettersOf(groupNickname).slice(0, MOST_LETTERS)
  let label = `@${letters.join('')}`
  for (; widthOf(label) >= LONGEST_MENTION; letters.pop()) label = `@${letters.join('')}...`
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
  inputPieces(html).map(({ text, at, isEmoji }) => {
    if (at) return mentionPicture(at)
    if (isEmoji) return emojiPicture(text)
    return text === '\n' ? document.createElement('br') : document.createTextNode(text)
  })

/** Keeps in a draft what it answers to; whoever reads the text finds nothing there. */
export function quoteMark(quoted: Message | undefined) {
  const mark = document.createElement('data')
  mark.value = packed(quoted)
  return quoted ? mark.outerHTML : ''
}
export const quotedBy = (draft: string) =>
  unpacked<Message>(
    new DOMParser().parseFromString(draft, 'text/html').querySelector<HTMLDataElement>('body > data')?.value,
  )
