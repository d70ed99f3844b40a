/*
 * Takes licence applications through their offices in the sandbox, and tests how application
 * numbers are counted. fillOut leaves a signed form unsent, so that a test can arrange trouble
 * first; apply sends it, and review does one office's part from that office's queue. The reviews
 * must follow the order of permitSteps, since each user finds the button of the review that is
 * due. Signature pads are replaced by plain buttons throughout.
 */
import { fireEvent, screen } from '@testing-library/vue'
import { expect, test, vi } from 'vitest'
import { as, sentTo, startWorld, trouble } from '@test/app'
import { tap } from '@test/hands'
import { dialogs } from '@/kit/dialogs'
import type { World } from '@sandbox/machinery/world'
import { userByAccount } from '@sandbox/prefecture/users'
import { tobaccoPermitApi } from './api'
import { nextNumber } from './permits/permits'

const AUDIT = '/application/tobacco/permissonAudit'
const CLERK = '13800070006'
const LEADER = '13800070008'
const HEAD = '13800070011'
/**
 * The cast lets a path put together at run time pass as a known page; the one named stands for all
 * under AUDIT.
 */
const open = (world: World, account: string, path: string) =>
  as(world, userByAccount(world, account)!).open(
    `${AUDIT}/${path}` as '/application/tobacco/permissonAudit/handleList',
  )

// Nothing can be drawn here: a tap signs.
vi.mock('@/ui/SignatureField.vue', async () => {
  // Imported in here because vitest moves vi.mock above the imports, so the factory can't count on
  // names they bring in.
  const { defineComponent, h } = await import('vue')
  // Shared by all pads, so that each tap gives an id of its own: signature-1, then signature-2.
  let count = 0
  const sign = (emit: (name: 'update:modelValue', id: string) => void) => () =>
    emit('update:modelValue', `signature-${++count}`)
  return {
    default: defineComponent({
      props: { modelValue: String, store: String },
      emits: ['update:modelValue'],
      setup:
        (_, { emit }) =>
        () =>
          h('button', { type: 'button', onClick: sign(emit) }, '签名'),
    }),
  }
})

/**
 * Vant keeps a label and its control in one field, so the control is reached by way of the label.
 */
const fieldOf = (label: string) => screen.getByText(label).closest<HTMLElement>('.van-field')!
const fill = (label: string, text: string) =>
  fireEvent.update(fieldOf(label).querySelector('input, textarea')!, text)
const sign = (label: string) => fireEvent.click(fieldOf(label).querySelector('button')!)

async function fillOut(world: World, item: string, answers: () => unknown = () => undefined) {
  open(world, CLERK, 'xuKeShenQing')
  // The number arrives after the form has opened; going on earlier could send the application
  // without it.
  await expect.poll(() => fieldOf('申请编号').querySelector('input')!.value).toMatch(/^\d{4}年\d+号$/)
  await fireEvent.click(fieldOf('许可事项').querySelector('textarea')!)
  await tap(item)
  await fill('申请人', '丁一山便民超市')
  await answers()
  await tap('提交')
  // The first tap on "提交" is meant to fail: it shows that the signature is required before the
  // form is signed.
  await expect.poll(() => fieldOf('审批签字').textContent).toContain('请签名')
  await sign('审批签字')
}
async function apply(...application: Parameters<typeof fillOut>) {
  await fillOut(...application)
  await tap('提交')
  await tap('知道了')
}

/** Whoever holds the next review finds it in his queue and signs. */
async function review(world: World, account: string, button: string, { no = false } = {}) {
  open(world, account, 'handleList')
  await tap(/丁一山便民超市/)
  await tap(button)
  const opinion = await screen.findByPlaceholderText('请填写......')
  await fireEvent.update(opinion, no ? '距学校不足五十米' : '同意')
  if (no) await fireEvent.click(screen.getByText('不通过'))
  // Signs whatever pads the form has: two at the inspection, one at the other reviews.
  for (const pad of screen.getAllByRole('button', { name: '签名' })) await fireEvent.click(pad)
  // The inspection alone has card numbers, 530801 and 530802 here. queryAll gives an empty list
  // elsewhere instead of throwing.
  for (const [index, card] of screen.queryAllByPlaceholderText('请填写').entries())
    await fireEvent.update(card, `53080${index + 1}`)
  await tap('提交')
  await tap('知道了')
}

// Leading zeros are dropped, as Number("007") is 7, and an empty number counts as 0, so 1 comes
// next. Letters give NaN, and a text without 年 or 号 doesn't match; both lead to an empty string.
test.each([
  ['2024年15号', '2024年16号'],
  ['2024年99号', '2024年100号'],
  ['2024年007号', '2024年8号'],
  ['2024年号', '2024年1号'],
  ['2024年abc号', ''],
  ['2024年15', ''],
  ['15', ''],
  [undefined, ''],
])('after %s comes %s', (newest, next) => expect(nextNumber(newest)).toBe(next))

test('an application goes through all offices, and shows what each has said and signed', async () => {
  const world = startWorld()
  await apply(world, '新办')
  await review(world, CLERK, '实地核查')
  await review(world, CLERK, '专卖部门审批')
  await review(world, LEADER, '法制审核意见')
  await review(world, HEAD, '单位负责人审批')
  expect(sentTo(world, tobaccoPermitApi.handleXKSQ)).toMatchObject([
    { permitItem: 1, permitItemName: '新办', izSdHc: 0, izZmbSh: 0, izFzHc: 0, izPass: 0, applyFileList: [] },
  ])
  expect(sentTo(world, tobaccoPermitApi.handleSDSH)).toMatchObject([
    {
      izPass: 0,
      opContent: '同意',
      sdhcUser: '',
      sdhcUser2: '',
      jianChaZH: '530801',
      jianChaZH2: '530802',
      sdhcSignFileId: expect.any(String),
      sdhcSignFileId2: expect.any(String),
      sdhcFileList: [],
    },
  ])

  open(world, CLERK, 'historyList')
  await tap(/丁一山便民超市/)
  await screen.findByText('审批成功', { selector: '.page:last-of-type *' })
  // One signature from the application, two from the inspection and one from each of the three
  // later reviews.
  await expect.poll(() => screen.getAllByAltText('签名')).toHaveLength(6)
})

test('an application is stored once though its answer was lost, and takes the next number after a colleague’s', async () => {
  const world = startWorld()
  await fillOut(world, '新办')
  trouble(world, tobaccoPermitApi.handleXKSQ, { unheard: true })
  await tap('提交')
  await expect.poll(() => dialogs.toast).toContain('没有收到回复')
  await tap('提交')
  await tap('知道了')
  // Asks the backend directly, so that the count doesn't depend on what a page shows.
  const stored = async () => (await tobaccoPermitApi.queryPermissonList()).data.content
  expect((await stored()).filter(({ applicant }) => applicant === '丁一山便民超市')).toHaveLength(1)

  // The same applicant has another shop.
  await fillOut(world, '新办')
  const [{ permitNo }] = sentTo(world, tobaccoPermitApi.handleXKSQ) as [{ permitNo: string }]
  // Puts in the number that the first application has already taken, as if a colleague had been
  // quicker.
  await fill('申请编号', permitNo)
  await tap('提交')
  await screen.findByText(/^提交失败:申请编号已被使用，已改为/)
  await tap('提交')
  await tap('知道了')
  // The newest application comes first and has the number after the one that was taken.
  expect((await stored())[0]!.permitNo).toBe(nextNumber(permitNo))
})

test('what is corrected after a lost answer is told to be missing', async () => {
  const world = startWorld()
  await fillOut(world, '新办')
  trouble(world, tobaccoPermitApi.handleXKSQ, { unheard: true })
  await tap('提交')
  await expect.poll(() => dialogs.toast).toContain('没有收到回复')
  // The form now differs from what was stored, so the next tap can't simply count as the lost
  // request.
  await fill('申请人', '丁一山便民超市二店')
  // Without its details nobody knows whose the stored one is.
  trouble(world, tobaccoPermitApi.viewPermissonDetail, { refuse: '系统维护' })
  await tap('提交')
  await screen.findByText('提交失败:申请编号已被使用，请先查看是否已有记录')
  // The details can be read this time, and so the stored application is recognised as the clerk's
  // own, without the correction.
  await tap('提交')
  await screen.findByText('申请已提交，修改未保存')
})

test('a refusal ends an application, which only the clerk’s bureau reads', async () => {
  const world = startWorld()
  // The first "否" does without the inspection. With izSdHc and izZmbSh both 1, the legal office is
  // the first to review, so LEADER follows at once.
  await apply(world, '变更', async () => fireEvent.click((await screen.findAllByText('否'))[0]!))
  expect(sentTo(world, tobaccoPermitApi.handleXKSQ)).toMatchObject([{ izSdHc: 1, izZmbSh: 1 }])
  await review(world, LEADER, '法制审核意见', { no: true })
  open(world, CLERK, 'historyList')
  await tap(/丁一山便民超市/)
  await screen.findByText('距学校不足五十米')

  const { data } = await tobaccoPermitApi.queryPermissonList()
  const id = data.content[0]!.id
  const body = { certApproveId: id, izPass: 0, opContent: '同意', dwfzrSignFileId: 'signature-1' } as const
  expect((await tobaccoPermitApi.handleDWFZRSH(body)).desc).toContain('审批完成')
})
