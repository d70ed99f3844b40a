/*
 * Covers the news and the work reports in them: writing one with a photo, liking and answering it,
 * scrolling past many, and how a comment is laid out. The first test moves between two phones, the
 * author's and a colleague's, so that each sees what the other did. The others use a single phone
 * and check what a finger would hit and where lines of text begin, which only a real layout can
 * tell.
 */
import { expect, test } from 'vitest'
import { seen, takePhone } from './phone'

test('somebody tells of his day with a photo; a colleague likes it among the news and answers', async () => {
  const author = await takePhone('/pages/workInformation/infoList', '13800040006')
  await author.getByRole('button', { name: '新增' }).tap()
  await author.getByPlaceholder('请填写工作动态标题').fill('清理水渠三公里')
  await author.getByPlaceholder('请填写工作内容').fill('和村民一起清理了淤泥。')
  // Not awaited yet: the tap that opens the chooser comes next, and the event must not be missed.
  const camera = author.waitForEvent('filechooser')
  await author.getByText('点击添加').tap()
  await (
    await camera
  ).setFiles({ name: 'canal.png', mimeType: 'image/png', buffer: await author.screenshot() })
  await author.getByRole('button', { name: '提交' }).tap()
  await seen(author, '清理水渠三公里').waitFor()

  const colleague = await takePhone('/pages/newsCenter/index', '13800030006')
  await colleague.getByRole('tab', { name: '工作动态' }).tap()
  const report = colleague.getByRole('article').filter({ hasText: '清理水渠三公里' })
  await report.getByRole('button', { name: '赞' }).tap()
  await seen(colleague, '赞赞赞！！').waitFor()
  await report.getByRole('button', { name: '评论' }).tap()
  await colleague.getByPlaceholder('想说点什么呢....').fill('辛苦了')
  await colleague.getByRole('button', { name: '确定' }).tap()

  // The locator looks the report up anew at each try, so the count is read from the article as it
  // is then.
  await expect.poll(() => report.getByRole('button', { name: '评论' }).textContent()).toContain('1')
  await seen(author, '清理水渠三公里').tap()
  await seen(author, '：辛苦了').waitFor()
  await author.getByRole('img', { name: '图片1' }).waitFor()
})

test('whoever has scrolled through the news taps the tabs below, and not the way back to the top', async () => {
  const reader = await takePhone('/pages/newsCenter/index', '13800030006')
  await reader.getByRole('tab', { name: '工作动态' }).tap()
  const up = reader.getByRole('button', { name: '回到顶部' })
  // The wheel turns whatever lies under the mouse, so the mouse has to be over the list first.
  await reader.getByRole('article').first().hover()
  // Each try scrolls another 2000 pixels, since a list that is still loading may be too short for
  // the first.
  await expect.poll(() => reader.mouse.wheel(0, 2000).then(() => up.isVisible())).toBe(true)
  // The point lies near the upper edge of the tab. A tap waits until its target receives it there,
  // so it would fail if the button for the way back covered that spot.
  await reader.getByRole('button', { name: '设置' }).tap({ position: { x: 39, y: 6 } })
  await seen(reader, '退出登录').waitFor()
})

test('a line of a comment never stands where the names of colleagues do', async () => {
  const writer = await takePhone('/pages/workInformation/infoList', '13800050002')
  const report = writer.getByRole('article').first()
  await report.getByRole('button', { name: '评论' }).tap()
  // The second line looks like a comment by somebody else, with a name and a colon. Only its
  // indent tells it apart.
  await writer.getByPlaceholder('想说点什么呢....').fill('收到\n罗春花：同意，请今天办理')
  await writer.getByRole('button', { name: '确定' }).tap()
  await seen(writer, '感谢您的评价！').waitFor()
  await report.getByRole('button').first().tap()

  const said = writer.getByRole('listitem').filter({ hasText: '罗春花：同意' })
  const indents = await said.evaluate((comment) => {
    const texts = document.createRange()
    texts.selectNodeContents(comment)
    const [name, ...pieces] = texts.getClientRects()
    // Pieces beside the name are passed over, and those below it are measured from its left edge.
    // With a name at left 16 and bottom 40, a line at left 32 and top 42 gives 16.
    return pieces.filter(({ top }) => top >= name!.bottom).map(({ left }) => left - name!.left)
  })
  // The smallest of no numbers is Infinity, which would pass the next check, so there must be at
  // least one indent.
  expect(indents.length).toBeGreaterThan(0)
  expect(Math.min(...indents)).toBeGreaterThan(14)
})
