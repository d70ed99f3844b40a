/** The emoji of the chat, in the picker's order: what stands in a text, and the picture of it. */
const pictures = {
  '[微笑]': 'slightly-smiling-face',
  '[哭泣]': 'loudly-crying-face',
  '[飞吻]': 'face-blowing-a-kiss',
  '[疑问]': 'thinking-face',
  '[闭嘴]': 'zipper-mouth-face',
  '[开心]': 'grinning-face-with-smiling-eyes',
  '[偷笑]': 'face-with-hand-over-mouth',
  '[发呆]': 'flushed-face',
  '[无语]': 'expressionless-face',
  '[难过]': 'disappointed-face',
  '[期待]': 'star-struck',
  '[捂脸笑]': 'face-with-tears-of-joy',
  '[愤怒]': 'pouting-face',
  '[斜眼看]': 'unamused-face',
  '[呲牙]': 'beaming-face-with-smiling-eyes',
}

export const emojis = Object.entries(pictures).map(([context, picture]) => ({
  context,
  src: `/static/emojis/${picture}.svg`,
}))
