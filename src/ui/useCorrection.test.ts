/*
 * Runs whole correction pages against a sandbox world and checks that neither a colleague's change
 * nor a lost reply costs anyone's words. Each test opens a page as some user and types into it.
 * The stored record is then changed behind the open form, or the next request is troubled, and the
 * send button is pressed again. What counts in the end is the stored record and, in some tests,
 * how many requests sentTo has seen. The order matters: trouble has to be set before the tap that
 * it should meet.
 */
import { fireEvent, screen } from '@testing-library/vue'
import { expect, test } from 'vitest'
import { as, reloadApp, sentTo, startWorld, trouble } from '@test/app'
import { tap, write } from '@test/hands'
import { addPicture } from '@test/pictures'
import { disputesApi } from '@/features/disputes/api'
import { lawyerAdviceApi } from '@/features/legal-aid/api'
import type { PageAddress } from '@/kit/pages'
import { needHelpPersons } from '@sandbox/care/records'
import { detailsOf, disputes } from '@sandbox/disputes/records'
import { industryPlaces } from '@sandbox/grids/industry'
import type { World } from '@sandbox/machinery/world'
import { migrants } from '@sandbox/migrants/migrants'
import { userByAccount } from '@sandbox/prefecture/users'

const TOLD = '您填写期间，这条信息已被其他人更新，请核对后再提交'
const MEMBER = '13800050002'
/**
 * The migrant to be corrected is looked up in the member's own grid.
 */
const gridOf = (world: World) => userByAccount(world, MEMBER)!.current.orgId

// In each row `theirs` and `field` name different fields, so both changes fit into one record and
// the last check can ask for the two together.
test.each([
  {
    who: 'xiangjizongzhizhongxin_06',
    find: (world: World) => needHelpPersons(world).find(({ id }) => id === 'person-1')!,
    page: '/grassrootsGovernance/wenkong/needHelPersonnel/updateNeedHelPersonnel?id=',
    theirs: { mobile: '13900000009' },
    hint: '请填写添加备注......',
    field: 'remark',
    button: '动态调整',
  },
  {
    who: MEMBER,
    find: (world: World) => migrants(world).find(({ gridId }) => gridId === gridOf(world))!,
    page: '/grassrootsGovernance/gridManagement/alienPersonnel/updateModel?personId=',
    theirs: { nationName: '白族' },
    hint: '请填写居住地址',
    field: 'address',
    button: '信息补齐',
  },
  {
    who: 'cun_role1',
    find: (world: World) =>
      industryPlaces(world).find(
        ({ regionCode, contactMobile }) => regionCode === '990821100001' && contactMobile,
      )!,
    page: '/grassrootsGovernance/gridManagement/gridEnterprise/updateAddGridEnt?id=',
    theirs: { legalPersonMobile: '13900000009' },
    hint: '请填写联系人',
    field: 'contactName',
    button: '更新',
  },
])('what a colleague has written while $page was open stays', async ({ who, find, ...form }) => {
  const world = startWorld()
  const record = find(world)
  // Where the world has no user for the account, the bare account name is passed on instead.
  as(world, userByAccount(world, who) ?? who).open(`${form.page}${record.id}` as PageAddress)
  await write(form.hint, '集市东口')
  // Changes the sandbox record in place. The form began with the older values, so the reading made
  // on sending finds a difference that the user didn't type.
  Object.assign(record, form.theirs)
  await tap(form.button)
  await screen.findByText(TOLD)
  await screen.findByDisplayValue('集市东口')
  // The first tap must store nothing, although the typed text is still in the form.
  expect(record).not.toMatchObject({ [form.field]: '集市东口' })
  // The form now begins with the colleague's version, so the same tap finds no news and goes out.
  await tap(form.button)
  await expect.poll(() => record).toMatchObject({ ...form.theirs, [form.field]: '集市东口' })
})

test('a text that two have written holds both, nothing goes out unread, and what got no reply is no news', async () => {
  const world = startWorld()
  const dispute = disputes(world).find(
    ({ status, happenRegionCode }) => status === 2 && happenRegionCode === '990821100001',
  )!
  const details = detailsOf(world, dispute)
  // Written before the page opens, so the form begins with it and it is no colleague's change.
  details.failureResolveCause = '各执一词'
  as(world, 'xiangjizongzhizhongxin_06').open(
    `/disputesResolvePlatform/resolveReport/updateInfo?id=${dispute.id}` as PageAddress,
  )
  await write('请填写纠纷基本情况', '界桩已找到。')
  // The refusal meets the reading that comes before sending. Without knowing the newest record the
  // form may not send, hence the empty list below.
  trouble(world, disputesApi.getDisputesDetail, { refuse: '系统维护中' })
  await tap('提交')
  await screen.findByText('系统维护中')
  expect(sentTo(world, disputesApi.editDisInfo)).toEqual([])

  // This time the colleague writes in the very field that the user has filled, so one text would
  // replace the other. The user is asked, and his choice puts the colleague's line first and his
  // own below it.
  details.applyContent = '双方同意重新丈量。'
  await tap('提交')
  await tap('补充')
  const both = '双方同意重新丈量。\n界桩已找到。'
  expect((await screen.findByPlaceholderText<HTMLTextAreaElement>('请填写纠纷基本情况')).value).toBe(both)

  // The request arrives and is stored, but its reply is lost. The second tap then has to end in
  // success while the count of requests stays at one.
  trouble(world, disputesApi.editDisInfo, { unheard: true })
  await tap('提交')
  await screen.findByText(/不会重复提交/)
  await tap('提交')
  await screen.findByText('提交成功！')
  expect(details.applyContent).toBe(both)
  expect(sentTo(world, disputesApi.editDisInfo)).toHaveLength(1)
})

test('a lawyer’s new picture and fields of work are stored once, also when the reply gets lost', async () => {
  const world = startWorld()
  const lawyer = userByAccount(world, '13800070009')!
  as(world, lawyer).open('/application/legalServices/lawyer/information')
  // Clears whatever the lawyer had ticked, so that just the two fields chosen next are selected.
  for (const field of await screen.findAllByRole('checkbox', { checked: true })) await fireEvent.click(field)
  for (const field of ['合同纠纷', '婚姻家庭'])
    await fireEvent.click(await screen.findByRole('checkbox', { name: field }))
  await tap('删除图片1')
  await addPicture()
  trouble(world, lawyerAdviceApi.updateLegalUser, { unheard: true })
  await tap('信息更新')
  await screen.findByText(/不会重复提交/)
  await tap('信息更新')
  await screen.findByText('信息更新成功！')
  expect(sentTo(world, lawyerAdviceApi.updateLegalUser)).toHaveLength(1)
})

test('a change that got no reply and was written over by a colleague is stored anew', async () => {
  const world = startWorld()
  const lawyer = userByAccount(world, '13800070009')!
  const { updateLegalUser, viewLegalUserDetail } = lawyerAdviceApi
  as(world, lawyer).open('/application/legalServices/lawyer/information')
  await write('请输入执业年份', '17')
  trouble(world, updateLegalUser, { unheard: true })
  await tap('信息更新')
  await screen.findByText(/不会重复提交/)

  // Takes the arguments of the request that was stored without a reply, to send them again as a
  // colleague would, with another year.
  const [first] = sentTo(world, updateLegalUser) as Parameters<typeof updateLegalUser>
  await updateLegalUser({ ...first, workYear: '18' })
  await tap('信息更新')
  // The record holds 18 and the form 17, so the first tap only brings up the choice. The tap after
  // it sends 17 again. Were that taken for the earlier request, 18 would stay.
  await tap('补充')
  await tap('信息更新')
  await screen.findByText('信息更新成功！')
  expect(await viewLegalUserDetail({ id: lawyer.id })).toMatchObject({ data: { workYear: 17 } })
})

test('who goes on writing after a lost reply meets no colleague, and his last word counts', async () => {
  const world = startWorld()
  const lawyer = userByAccount(world, '13800070009')!
  const { updateLegalUser, viewLegalUserDetail } = lawyerAdviceApi
  as(world, lawyer).open('/application/legalServices/lawyer/information')
  // The year goes back to 17 in the third round, while the introduction grows by one more sentence
  // each time (none, one, two). So a value that was sent before returns within a request that is
  // new as a whole.
  for (const [index, workYear] of ['17', '18', '17'].entries()) {
    await write('请输入执业年份', workYear)
    await write('请输入律师简介......', `专办婚姻案件。${'也办合同。'.repeat(index)}`)
    trouble(world, updateLegalUser, { unheard: true })
    await tap('信息更新')
    // The request must have arrived and the waiting text must be gone before the next round types,
    // or two sendings would overlap.
    await expect.poll(() => sentTo(world, updateLegalUser)).toHaveLength(index + 1)
    await expect.poll(() => screen.queryByText('信息更新中....')).toBeNull()
  }
  // These words are never sent before the reload, so they can only come back from the kept draft.
  await write('请输入律师简介......', '专办婚姻案件，二十年。')
  await reloadApp()
  await tap('继续')
  // One tap has to be enough: what the record holds by now came from this user's own unanswered
  // requests and must not be reported as a colleague's.
  await tap('信息更新')
  await screen.findByText('信息更新成功！')
  expect(await viewLegalUserDetail({ id: lawyer.id })).toMatchObject({
    data: { workYear: 17, introduction: '专办婚姻案件，二十年。' },
  })
})
