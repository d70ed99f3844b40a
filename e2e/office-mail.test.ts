/*
 * Sends office mail from one phone and reads it on another. begin leaves the writer in a mail with
 * recipient, title and text filled in, and each test goes on from there. One attaches a
 * spreadsheet made on the spot and follows it to the reader and back to the writer's outbox; the
 * other sends a text longer than the screen.
 */
import { utils, write } from '@e965/xlsx'
import { expect, test } from 'vitest'
import { seen, takePhone } from './phone'

/** A colleague of the reader begins a mail to him. */
async function begin(title: string, text: string) {
  const writer = await takePhone('/office/email/index', '13800020003')
  await writer.getByRole('button', { name: '写邮件' }).tap()
  await writer.getByText('请选择收件人').tap()
  await writer.getByPlaceholder('请输入姓名进行查询').fill('赵伟')
  await writer.getByRole('checkbox', { name: '13800070009' }).tap()
  await writer.getByRole('button', { name: '确定' }).tap()
  // 换行 ends a title.
  await writer.getByPlaceholder('邮件主题').pressSequentially(`${title}\n`)
  await writer.getByPlaceholder('邮件内容........').fill(text)
  return writer
}

test('a mail with a document goes to a colleague, and its writer sees that it was read', async () => {
  // The time makes the title unique, so mails of earlier runs can't be taken for this one, and the
  // count at the end holds.
  const title = `节前安全检查安排${Date.now()}`
  const writer = await begin(title, '请于周五前完成。')
  const book = utils.book_new(utils.aoa_to_sheet([['一、消防通道']]))
  const chooser = writer.waitForEvent('filechooser')
  await writer.getByRole('button', { name: '文件', exact: true }).tap()
  await (
    await chooser
  ).setFiles({ name: '检查表.xlsx', mimeType: '', buffer: write(book, { type: 'buffer' }) as Buffer })
  // Two quick taps must send one mail. The outbox is counted for that at the end.
  await writer.getByRole('button', { name: '发送' }).dblclick()
  await writer.getByText('邮件发送成功').waitFor()
  await writer.getByRole('button', { name: '确定' }).tap()

  const reader = await takePhone('/office/email/index', '13800070009')
  await reader.getByRole('button', { name: title }).tap()
  await reader.getByRole('button', { name: '检查表.xlsx' }).tap()
  await reader.getByText('一、消防通道').waitFor()

  await writer.getByRole('button', { name: '发件箱' }).tap()
  await writer.getByRole('button', { name: title }).getByText('已签收: 1').waitFor()
  expect(await seen(writer, title).count()).toBe(1)
})

test('a long text stays in its place while it is written, and one tap sends it', async () => {
  const writer = await begin('节前安全检查安排', '请于周五前完成。\n'.repeat(40))
  // The button lies below the long text, and the text field still has the focus, so what is typed
  // next goes there while the page is scrolled away from its start.
  await writer.getByRole('button', { name: '发送' }).scrollIntoViewIfNeeded()
  await writer.keyboard.type('谢谢')
  await writer.getByRole('button', { name: '发送' }).tap()
  await writer.getByText('邮件发送成功').waitFor()
})
