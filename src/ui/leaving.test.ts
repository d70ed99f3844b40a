/*
 * Drives whole pages through the back button, and calls a page's `leaving` directly, to pin down
 * what counts as work that its user is asked about. Each answer depends on the draft in storage,
 * compared with what stood there before and what the app has found. So a change has to reach that
 * draft before the page is left, which is what the awaited ticks are for.
 */
import { fireEvent, render, screen, within } from '@testing-library/vue'
import { expect, test } from 'vitest'
import { h, nextTick, reactive } from 'vue'
import { onPage, openApp } from '@test/app'
import { tap, write } from '@test/hands'
import { addPicture, startUpload } from '@test/pictures'
import { fileStores } from '@/backend/files'
import { openPage, pressBack, topPage } from '@/kit/pages'
import { providePage } from '@/kit/pages/page'
import { fillIn, useDraft } from './drafts'
import { openLink } from './openLink'
import SignatureField from './SignatureField.vue'

const LIST = '/pages/workInformation/infoList'
const FORM = '/pages/workInformation/addReport'
const ASKED = '您填写的内容还没有提交，返回后将不再保留'
const path = () => topPage()!.path

test.each<[string, () => Promise<unknown>]>([
  ['a long text', () => write('请填写工作内容', '走访三户，王家老人独居，屋顶漏雨，需要修缮。')],
  ['a photo', addPicture],
  ['a photo on its way', () => startUpload()],
])('whoever goes back from %s is asked first', async (what, work) => {
  const { world } = openApp(LIST)
  openPage(FORM)
  await screen.findByPlaceholderText('请填写工作内容')
  // Only the last row's name ends so; the delay keeps its upload unfinished while its user goes
  // back.
  if (what.endsWith('way')) world.troubles.set(fileStores.worker.upload, [{ delay: 300 }])
  await work()
  await nextTick()
  pressBack()
  await screen.findByText(ASKED)
  await tap('继续填写')
  expect(path()).toBe(FORM)
  // Going on has closed the question but kept the draft, so a second attempt asks anew.
  pressBack()
  const question = within(await screen.findByRole('alertdialog'))
  await fireEvent.click(question.getByRole('button', { name: '返回' }))
  await expect.poll(path).toBe(LIST)
})

test('whoever taps the right-hand button of that question without reading it keeps his text', async () => {
  const text = '走访三户，王家老人独居，屋顶漏雨，需要修缮。'
  openApp(LIST)
  openPage(FORM)
  await write('请填写工作内容', text)
  await nextTick()
  pressBack()
  const question = within(await screen.findByRole('alertdialog'))
  await fireEvent.click(question.getAllByRole('button').at(-1)!)
  await expect.poll(() => screen.queryByRole('alertdialog')).toBeNull()
  pressBack()
  await screen.findByText(ASKED)
  expect(path()).toBe(FORM)
  screen.getByDisplayValue(text)
})

test('nobody is asked for a few words, or for a photo that he has removed', async () => {
  openApp(LIST)
  openPage(FORM)
  await write('请填写工作内容', '走访三户。')
  await addPicture()
  await tap('删除图片1')
  await nextTick()
  pressBack()
  expect(path()).toBe(LIST)
})

test('whoever has followed a link to a step of a record is asked about the document that he was writing', async () => {
  openApp('/office/documentFlow/send/editModel')
  await write('请填写公文标题', '通知')
  openLink(`${location.href.split('#')[0]}#/application/tobacco/permissonAudit/fuZeRen?id=permit-1`)
  await screen.findByText(/请返回后从列表中重新打开/)
  // The first step back closes the linked page, the second meets the question of the document.
  pressBack()
  pressBack()
  await screen.findByText(ASKED)
})

test('the button below a form asks as the arrow above it does', async () => {
  openApp(LIST)
  openPage('/disputesResolvePlatform/spearAdjustableCenter/addPeople/addRespondent')
  await write('请填写地址', '云溪乡王家湾村三组，村小学后面第二户，门前有两棵芒果树')
  await nextTick()
  // The arrow and the button below share this name; the last one in the document is the lower one.
  await fireEvent.click(screen.getAllByRole('button', { name: '返回' }).at(-1)!)
  await screen.findByText(ASKED)
})

/** Opens a form with these fields. */
async function begin<Fields extends object>(fields: Fields) {
  openApp(LIST)
  openPage(FORM)
  await screen.findByPlaceholderText('请填写工作内容')
  // `useDraft` runs within the open page, and the fields are reactive so that later changes are
  // noticed.
  return onPage(() => useDraft(reactive(fields) as Fields)).result
}

test('several people in a list are work, one is not', async () => {
  const form = await begin({ people: [{ name: '王明' }] })
  // 王明 stood there before and doesn't count: 李强 is one new row, 岩温 the second, and `hasRows` wants
  // more than one.
  for (const [name, asks] of [
    ['李强', false],
    ['岩温', true],
  ] as const) {
    form.people.push({ name })
    await nextTick()
    // Where this answers true, it also opens the question, without waiting for it.
    expect(topPage()!.leaving!()).toBe(asks)
  }
})

test('a single person whose identity number somebody has written down is work, and so is the number alone', async () => {
  const known = { name: '王明', certificateCode: '990821195507198915' }
  const form = await begin({ parties: [known], idCard: '' })
  // Each step goes on from the one before. A new name beside the known number is no work, as that
  // number stood there before; 17 digits are no identity number yet, 18 are.
  for (const [change, asks] of [
    [() => (form.parties = [{ ...known, name: '王小明' }]), false],
    [() => form.parties.push({ name: '李强', certificateCode: '990821199003078612' }), true],
    [() => (form.parties = [known]), false],
    [() => (form.idCard = '99082119900307861'), false],
    [() => (form.idCard = '990821199003078612'), true],
  ] as const) {
    change()
    await nextTick()
    expect(topPage()!.leaving!()).toBe(asks)
  }
})

test('one person is chosen with one tap, however many fields tell who he is', async () => {
  // Six fields, but without their endings only `targetUser`, `targetOrg` and `targetRole` remain:
  // three, where `hasMany` wants six.
  const names = ['User', 'Org', 'Role'].flatMap((of) => [`target${of}Id`, `target${of}Name`])
  const person = await begin(Object.fromEntries(names.map((name) => [name, ''])))
  for (const name of names) person[name] = name
  await nextTick()
  expect(topPage()!.leaving!()).toBe(false)
})

test('whoever has signed a form may be gone by now', async () => {
  const form = await begin({ signature: '' })
  // The model is read while rendering, so the field follows `form.signature`. One changed field is
  // too little for `hasMany`.
  const setup = () => (providePage(topPage()!), () => h(SignatureField, { modelValue: form.signature }))
  render({ setup })
  expect(topPage()!.leaving!()).toBe(false)
  form.signature = 'signature-1'
  await nextTick()
  expect(topPage()!.leaving!()).toBe(true)
})

test('a form that is filled with counts alone is work, also where the app has found some of them', async () => {
  const counts = await begin([0, 0, 0, 0, 0, 0, 0])
  // The 7 is noted as found by the app, and doesn't count as its user's own.
  fillIn(topPage()!, () => (counts[6] = 7))
  // After the fifth count six fields differ, but one of them was found; only the sixth own one
  // reaches `MANY`.
  for (const [index, asks] of [false, false, false, false, false, true].entries()) {
    counts[index] = 3
    await nextTick()
    expect(topPage()!.leaving!()).toBe(asks)
  }
})
