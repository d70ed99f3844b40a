/*
 * Takes internal mail through sending, reading, answering, passing on, drafts and deletion,
 * against a simulated mailroom. The tests sign in one user after another within the same world, so
 * a mail read or deleted by a receiver changes what its sender sees later. Drafts live in the
 * phone's storage, and one test takes them out and puts them back to imitate an app that was
 * closed in the middle of writing.
 */
import { fireEvent, screen, within } from '@testing-library/vue'
import { expect, test } from 'vitest'
import { as, openApp, sentTo, startWorld, trouble } from '@test/app'
import { write } from '@test/hands'
import { mailroom } from '@sandbox/office/mailroom'
import { sendingOf } from '@sandbox/office/mails'
import { userByRole } from '@sandbox/prefecture/users'
import { openPage, topPage } from '@/kit/pages'
import { storage } from '@/kit/storage'
import { personDocBoxApi } from './api'

const MAIL = '/office/email'
const title = '关于节前安全检查的安排'
/**
 * The line break and the tag are there on purpose: both must come out as plain text and not as
 * markup.
 */
const content = '请于周五前完成。\n<b>照片</b>附后。'

const button = (name: string | RegExp) => screen.findByRole('button', { name })
const tap = async (name: string | RegExp) => fireEvent.click(await button(name))
const choose = async (name: string) => fireEvent.click(await screen.findByRole('menuitem', { name }))
const openMail = () => tap(new RegExp(title))

/** A world where a county's clerk has written to a village's secretary and to the police. */
function startWithMail() {
  const world = startWorld()
  const [clerk, secretary, officer] = ['xianshizongzhizhongxin_03', 'cun_role1', 'chengyuandanwei_03'].map(
    (role) => userByRole(world, role),
  ) as [User, User, User]
  // The order counts: the first copy of the mail is the secretary's, the second the officer's, and
  // tests pick them by index.
  const receivers = [secretary, officer]
  const mail = mailroom(world).send(
    { world, user: clerk },
    sendingOf({
      title,
      content,
      fileIds: ['document-duties', 'picture-7'],
      receiveUserIds: receivers.map(({ id }) => id),
    }),
  )
  return { world, clerk, secretary, officer, mail }
}
type User = ReturnType<typeof userByRole>

test('a mail to two is read, answered and passed on, and each box follows', async () => {
  const { world, clerk, secretary, officer, mail } = startWithMail()
  // Here 1 means not yet read. Counting beforehand makes the test independent of other mail in the
  // world.
  const unread = mailroom(world)
    .received({ world, user: secretary })
    .filter(({ signedStatus }) => signedStatus === 1).length

  as(world, secretary).open(`${MAIL}/index`)
  await fireEvent.click(await screen.findByRole('tab', { name: '未读邮件' }))
  await screen.findByRole('heading', { name: `办公邮箱（${unread}）` })
  await openMail()
  // Compares the raw text of the paragraph, because a search by string would collapse the line
  // break into a space.
  await screen.findByText((_, element) => element?.tagName === 'P' && element.textContent === content)
  await tap('回复')
  await write('邮件主题', '收到')
  await write('邮件内容........', '周四前报送。')
  await tap('确定')
  await screen.findByText('邮件回复成功')
  const [answer] = sentTo(world, personDocBoxApi.sendPersonDoc)
  // An answer carries flag 0 with the ids of both the mail and the receiver's copy; a mail passed
  // on, further below, carries flag 1 and an empty id.
  expect(answer).toMatchObject({
    replyFlag: 0,
    replyId: mail.id,
    replyReceivedId: mail.copies[0]!.id,
    receiveUserIds: [clerk.id],
  })
  // Pages beneath can hold a button of the same name, so the last one is taken, which belongs to
  // the dialog on top.
  await fireEvent.click((await screen.findAllByRole('button', { name: '确定' })).at(-1)!)
  await tap('删除')
  await fireEvent.click((await screen.findAllByRole('button', { name: '删除' })).at(-1)!)
  await tap('知道了')
  // The mail that was read and deleted no longer counts as unread.
  await screen.findByRole('heading', { name: `办公邮箱（${unread - 1}）` })

  as(world, officer).open(`${MAIL}/inbox`)
  await openMail()
  await tap('转发')
  await tap('发送')
  // The prompt and the error share their wording; the selectors tell them apart.
  await screen.findByText('请选择收件人', { selector: '.van-field__error-message' })
  await fireEvent.click(screen.getByText('请选择收件人', { selector: 'span' }))
  await fireEvent.click((await screen.findAllByRole('checkbox'))[0]!)
  await tap('确定')
  await tap('发送')
  await screen.findByText('邮件发送成功')
  // The requests of all users are collected in one list: the first is the secretary's answer, the
  // second this one.
  expect(sentTo(world, personDocBoxApi.sendPersonDoc)[1]).toMatchObject({
    title,
    content,
    fileIds: ['document-duties', 'picture-7'],
    replyFlag: 1,
    replyId: '',
    receiveUserIds: [expect.stringMatching(/^user-/)],
  })

  as(world, clerk).open(`${MAIL}/outbox`)
  const row = await button(new RegExp(title))
  // Both copies count as read, the secretary's too although he has deleted it.
  expect(row.textContent).toMatch(/发件总数: 2.*已签收: 2.*未签收: 0/)
  await fireEvent.click(row)
  const receivers = await screen.findByRole('region', { name: '收件人' })
  expect(within(receivers).getAllByText('已签收')).toHaveLength(2)
  await tap(/^回复邮件/)
  await screen.findByText('周四前报送。')
})

test('a mail that was put aside is offered once more, for as long as nobody takes it up', async () => {
  const { world } = openApp(`${MAIL}/index`)
  const { name, account } = userByRole(world, 'chengyuandanwei_03')
  await tap('写邮件')
  await fireEvent.click(await screen.findByText('请选择收件人'))
  await write('请输入姓名进行查询', name)
  await fireEvent.click(await screen.findByRole('checkbox', { name: new RegExp(account) }))
  await tap('确定')
  await write('邮件主题', title)
  await tap('返回')
  await choose('保存草稿')

  await tap('写邮件')
  await fireEvent.click((await screen.findAllByRole('button', { name: '取消' })).at(-1)!)
  // Nothing is written yet, so that nothing is asked.
  await tap('返回')

  // The phone closes the app over another mail: that one goes on, and the older one waits.
  await tap('写邮件')
  await fireEvent.click((await screen.findAllByRole('button', { name: '取消' })).at(-1)!)
  await write('邮件主题', '防汛物资')
  // Taken while the mail is still open, since leaving it without saving empties the store.
  const kept = storage.get('written')!
  await tap('返回')
  await choose('不保存草稿')
  await expect.poll(() => storage.get('written')).toEqual([])
  // Putting the copy back leaves the storage as it would be had the app been closed over this
  // mail. The next visit then resumes it without asking.
  storage.set('written', kept)
  await tap('写邮件')
  await screen.findByDisplayValue('防汛物资')
  await tap('返回')
  await choose('不保存草稿')

  // With the newer mail dropped, the draft that was saved first is offered again, receiver
  // included. Once taken up and then not saved, it is gone.
  await tap('写邮件')
  await tap('带入')
  expect(await screen.findByDisplayValue(title)).toBeDefined()
  await screen.findByRole('button', { name: new RegExp(`^移除${name}（.+）`) })
  await tap('返回')
  await choose('不保存草稿')
  await tap('写邮件')
  await screen.findByPlaceholderText('邮件主题')
  expect(screen.queryByText(/邮件草稿/)).toBeNull()
})

test('a mail that is passed on is put aside with its attachments, once something was written in it', async () => {
  const { world, officer } = startWithMail()
  as(world, officer).open(`${MAIL}/inbox`)
  await openMail()
  await tap('转发')
  await screen.findByDisplayValue(title)
  await tap('返回')
  // Nobody has written anything: it asks nothing, and puts nothing aside.
  await tap('转发')
  await write('邮件主题', '请转各村')
  await tap('返回')
  await choose('保存草稿')

  // Waits until the mail is on top again, then opens an empty form, so that whatever appears in it
  // can only come from the draft.
  await button('转发')
  openPage(`${MAIL}/components/writeMail`)
  await tap('带入')
  await screen.findByDisplayValue('请转各村')
  await fireEvent.click(await screen.findByText('请选择收件人'))
  await fireEvent.click((await screen.findAllByRole('checkbox'))[0]!)
  await tap('确定')
  await tap('发送')
  await screen.findByText('邮件发送成功')
  expect(sentTo(world, personDocBoxApi.sendPersonDoc)).toMatchObject([
    { title: '请转各村', content, fileIds: ['document-duties', 'picture-7'] },
  ])
})

test('one who passes on his own mail chooses its receivers anew, and what was refused goes out again', async () => {
  const { world, clerk, mail } = startWithMail()
  // Opened by the id of the sent mail itself; the receivers of the first sending are not carried
  // over.
  as(world, clerk).open(`${MAIL}/components/writeMail?id=${mail.id}&emailType=send`)
  await fireEvent.click(await screen.findByText('请选择收件人'))
  await fireEvent.click(await screen.findByRole('tab', { name: '常用联系人' }))
  await fireEvent.click((await screen.findAllByRole('checkbox'))[0]!)
  await tap('确定')
  // The refusal holds for one request: the second tap goes through with the same form. Only that
  // one is expected among the sent mails, so the refused one does not count.
  trouble(world, personDocBoxApi.sendPersonDoc, { refuse: '邮箱繁忙' })
  await tap('发送')
  await screen.findByText('邮件发送失败：邮箱繁忙')
  await tap('发送')
  await screen.findByText('邮件发送成功')
  expect(sentTo(world, personDocBoxApi.sendPersonDoc)).toMatchObject([
    { fileIds: ['document-duties', 'picture-7'] },
  ])
})

test('a mail that another phone has deleted meanwhile is left all the same', async () => {
  const { world, clerk, secretary, mail } = startWithMail()
  const [copy] = mail.copies
  const room = mailroom(world)
  // The same course for a receiver's copy and for the sender's own mail, which are removed by
  // different calls and ids.
  for (const [user, box, remove] of [
    [secretary, 'inbox', () => room.throwAway({ world, user: secretary }, copy!.id)],
    [clerk, 'outbox', () => room.removeSent({ world, user: clerk }, mail.id)],
  ] as const) {
    as(world, user).open(`${MAIL}/${box}`)
    await openMail()
    await button('转发')
    // Removed only after the page has loaded it, so the deletion on screen comes too late. The
    // page must still close and lead back to its box.
    remove()
    await tap('删除')
    await fireEvent.click((await screen.findAllByRole('button', { name: '删除' })).at(-1)!)
    await screen.findByText('邮件不存在或已删除')
    await expect.poll(() => topPage()!.path).toBe(`${MAIL}/${box}`)
  }
})

test('nobody answers a mail that could not be read', async () => {
  const { world, secretary, mail } = startWithMail()
  // The form reads the mail it answers first; when that fails, the reason takes its place and
  // nothing can be sent.
  trouble(world, personDocBoxApi.viewSendDocDecail, { refuse: '邮件服务繁忙' })
  as(world, secretary).open(
    `${MAIL}/components/replyMail?id=${mail.id}&replyReceivedId=${mail.copies[0]!.id}`,
  )
  await screen.findByText('邮件服务繁忙')
  expect(screen.queryByRole('button', { name: '确定' })).toBeNull()
})

test("a mailbox opens for its owner alone, and a copy's id is no mail's", async () => {
  const { world, secretary, officer, mail } = startWithMail()
  const [own, other] = mail.copies.map(({ id }) => id) as [string, string]
  as(world, secretary).open(`${MAIL}/index`)
  const codes = await Promise.all([
    personDocBoxApi.viewPersonDocDecail({ id: own }),
    personDocBoxApi.viewPersonDocDecail({ id: other }),
    personDocBoxApi.viewPersonDocDecail({ id: mail.id }),
    personDocBoxApi.viewSendDocDecail({ id: own }),
    personDocBoxApi.delSendEmail({ id: mail.id }),
  ])
  // Only the user's own copy opens. Another's copy, a mail's id used for a copy, a copy's id used
  // for a mail, and deleting someone else's mail all fail with 1.
  expect(codes.map(({ code }) => code)).toEqual([0, 1, 1, 1, 1])
  // The refused deletion has left the officer's copy in place.
  expect(mailroom(world).received({ world, user: officer })[0]!.document.title).toBe(title)
})
