/*
 * Checks that the input's HTML becomes the text to send and the list of mentioned users, with line
 * breaks, entities and outer spaces handled.
 */
import { expect, test } from 'vitest'
import { formatInputHtml } from './inputText'

const emoji = '<img class="emoji_el" src="x" data-custom="emojiText=[微笑]">'
/**
 * Parsing turns `&amp;` into the plain `&` that separates id from name, so a name may itself
 * contain an ampersand.
 */
const at = (id: string, name: string) =>
  `<img class="at_el" src="x" data-custom="sendID=${id}&amp;senderNickname=${name}">`

test.each([
  [
    '<p>你好' + emoji + at('u1', '李&gt;明&amp;') + '</p>',
    '你好[微笑]@u1 ',
    [{ atUserID: 'u1', groupNickname: '李>明&' }],
  ],
  ['<p>a&nbsp;b</p><p><br></p><p>c</p>', 'a b\n\nc', []],
  ['<p>1 &lt; 2 &amp;&amp; 3</p>', '1 < 2 && 3', []],
  [' <img src="x" onerror="alert(1)">甲<br>乙 ', '甲\n乙', []],
  ['甲<div>乙<br></div><div><br></div><div>丙</div>', '甲\n乙\n\n丙', []],
  ['', '', []],
])('%s becomes text', (html, text, atUserList) => {
  expect(formatInputHtml(html)).toEqual({ text, atUserList })
})
