/*
 * Opens a sample form in the whole app and checks what its rows ask for, show and hand on, while
 * rules that need no page are tested by calling `missingIn` on a short list of rows. The page
 * table is set once, before a test opens the form. What was submitted is read as JSON from the
 * page's `output`, and what is merely written so far from the storage key `written`. Tests about
 * the position call `standAt` before `openApp`, so that the form meets the faked phone when it
 * asks.
 */
import { fireEvent, screen, within } from '@testing-library/vue'
import { expect, test, vi } from 'vitest'
import { openApp } from '@test/app'
import SampleRows from '@test/SampleRows.vue'
import { dialogs } from '@/kit/dialogs'
import { usePageTable, type PagePath } from '@/kit/pages'
import { routeOf } from '@/kit/pages/route'
import { storage } from '@/kit/storage'
import { missingIn, type StepRows } from './steps'

const FORM = '/form' as PagePath
const GRIDS = '/grassrootsGovernance/wenkong/needHelPersonnel/gridList'
const sample = { page: async () => ({ default: SampleRows }) }
const grids = routeOf(GRIDS)
// Any path that is not exactly `FORM` leads to the grid list, which is where the row 所属网格 takes
// its user.
usePageTable({ route: (path) => (path === FORM ? sample : grids), tabs: ['/pages/home/index2'] })

const rowOf = (label: string) => screen.getByText(label).closest<HTMLElement>('.van-field')!
/**
 * Undefined stands for a row that shows no error at all.
 */
const messageOf = (label: string) => rowOf(label).querySelector('.van-field__error-message')?.textContent
const write = (label: string, text: string) =>
  fireEvent.update(rowOf(label).querySelector('input, textarea')!, text)

test('each kind of row asks for its value, shows it and hands it on', async () => {
  openApp(FORM)
  const submit = async () => fireEvent.click(await screen.findByRole('button', { name: '提交' }))
  await submit()
  await expect.poll(() => messageOf('位置')).toBe('请选择位置')
  expect(messageOf('身份证号')).toBe('请填写身份证号')
  expect(messageOf('是否办理居住证')).toBe('请选择是否办理')
  // None is a number too.
  expect(messageOf('巡逻次数')).toBeUndefined()

  // Some have no identity card of the mainland.
  await write('身份证号', 'H60123456')
  // Nine characters satisfy the required field; the doubt about them is a hint and no error.
  await expect.poll(() => messageOf('身份证号')).toBeUndefined()
  await screen.findByText('不是18位居民身份证号，请核对')
  // The last two digits are swapped. By the checksum of identity numbers 99082919900101125 must
  // end in 1 and not in 3, while 99082919900101123 ends in 5, as in the number written next.
  await write('身份证号', '990829199001011253')
  await screen.findByText('身份证号可能输错了，请核对')
  await write('身份证号', '990829199001011235')
  await expect.poll(() => screen.queryByText(/，请核对/)).toBeNull()
  await write('姓名', '丁一山')
  await write('位置', '集市东口')
  await fireEvent.click(rowOf('所属网格'))
  await fireEvent.click(await screen.findByLabelText('选择王家湾村第一网格'))
  await fireEvent.click(await screen.findByText('是'))
  await write('居住证号', 'A1')
  await fireEvent.click(rowOf('巡逻次数').querySelector('.van-stepper__plus')!)
  await fireEvent.click(rowOf('结束时间').querySelector('textarea')!)
  // Without a start there is nothing for the end to lie after, so the tap brings this toast.
  expect(dialogs.toast).toBe('请先选择开始时间')
  await fireEvent.click(rowOf('开始时间').querySelector('textarea')!)
  await fireEvent.click(await screen.findByText('下一步'))
  await fireEvent.click(await screen.findByText('确定'))
  await submit()
  await expect.poll(() => document.querySelector('output')!.textContent).not.toBe('')
  // Fields that are not listed here are passed over. 是 hands on 0, so a falsy value has to
  // survive, and one tap on the plus takes the patrols from 0 to 1.
  expect(JSON.parse(document.querySelector('output')!.textContent!)).toMatchObject({
    idCard: '990829199001011235',
    name: '丁一山',
    grid: { name: '王家湾村第一网格', regionCode: expect.stringMatching(/^\d{12}$/) },
    place: { address: '集市东口' },
    permit: 0,
    code: 'A1',
    patrols: 1,
    start: expect.stringMatching(/^\d{4}-\d\d-\d\d \d\d:\d\d:00$/),
  })
})

test('a second telephone number can follow a blank, while a pasted one loses its blanks', async () => {
  openApp(FORM)
  await screen.findByText('联系电话')
  const field = rowOf('联系电话').querySelector('input')!
  await write('联系电话', '13987654321 ')
  expect(field.value).toBe('13987654321 ')
  // The blanks go when the field is left, not while it is being written; otherwise the trailing
  // one above could not stay.
  await write('联系电话', '139 8765 4321')
  await fireEvent.blur(field)
  expect(field.value).toBe('13987654321')
})

test('a moment lies after the one that its row names', () => {
  interface Period {
    start: string
    end: string
  }
  const rows: StepRows<Period> = [
    { kind: 'moment', field: 'start', label: '开始时间' },
    { kind: 'moment', field: 'end', label: '结束时间', after: 'start' },
  ]
  const noon = '2026-12-30 12:00:00'
  // The same minute is refused too: the end has to be later than the start, if only by the one
  // minute of the next case.
  expect(missingIn(rows, { start: noon, end: noon })).toEqual({ end: '结束时间不能小于开始时间' })
  expect(missingIn(rows, { start: noon, end: '2026-12-30 12:01:00' })).toEqual({})
  // An end that is still empty is not compared, and the row does not require one.
  expect(missingIn(rows, { start: noon, end: '' })).toEqual({})
})

test('a moment is proposed anew once the one before it was moved behind it', async () => {
  openApp(FORM)
  await screen.findByText('开始时间')
  const [start, end] = ['开始时间', '结束时间'].map((label) => rowOf(label).querySelector('textarea')!)
  // Accepts whatever moment the picker proposes, apart from the year if one is given. It waits
  // until the dialog is gone, or the next call could find the old one.
  async function take(field = start!, year?: number) {
    await fireEvent.click(field)
    const picker = within(await screen.findByRole('dialog'))
    if (year) await fireEvent.click(picker.getByText(year))
    await fireEvent.click(picker.getByText('下一步'))
    await fireEvent.click(picker.getByText('确定'))
    await expect.poll(() => screen.queryByRole('dialog')).toBeNull()
  }
  await take()
  await take(end)
  await take(start, new Date().getFullYear() + 1)
  // Moving the start leaves the end as it was, now behind it. Text compares like time here, as the
  // dates begin with the year and have a fixed width.
  expect(end!.value < start!.value).toBe(true)
  await take(end)
  expect(end!.value > start!.value).toBe(true)
})

test('blanks fill no required field', () => {
  const rows: StepRows<{ opinion: string }> = [
    { kind: 'note', field: 'opinion', label: '意见', required: '请填写' },
  ]
  expect(missingIn(rows, { opinion: ' \n' })).toEqual({ opinion: '请填写' })
})

/** The phone is there, and knows it to so many metres; what is returned tells it of another place. */
function standAt(...first: [latitude: number, accuracy: number]) {
  const at = (latitude: number, accuracy: number) => ({ coords: { latitude, longitude: 109.02, accuracy } })
  type Found = (position: object) => void
  // Until the page has begun to watch, telling it of another place does nothing.
  let tell: Found = () => {}
  const getCurrentPosition = (found: Found) => found(at(...first))
  // The comma expression keeps the callback and returns 1 as the watch's id. Since `clearWatch`
  // does nothing, a callback stays reachable after the page has cleared its watch.
  const watchPosition = (found: Found) => ((tell = found), 1)
  const geolocation = { getCurrentPosition, watchPosition, clearWatch() {} }
  Object.defineProperty(navigator, 'geolocation', { configurable: true, value: geolocation })
  return (...next: typeof first) => tell(at(...next))
}

test('a vague place says so once the phone has found no better one, until its user has written another', async () => {
  standAt(27.03, 3000)
  // The clock is faked before the app opens, so that the app's own timers run on it; it also moves
  // along with real time, which lets the `find` queries go on polling.
  vi.useFakeTimers({ shouldAdvanceTime: true })
  openApp(FORM)
  await screen.findByPlaceholderText('定位中...')
  await vi.advanceTimersByTimeAsync(11_000)
  await screen.findByText(/^定位不够准确/)
  expect(rowOf('位置').querySelector('textarea')!.value).toBe('岚江州松岭县云溪乡王家湾村')
  await write('位置', '集市东口')
  expect(screen.queryByText(/^定位不够准确/)).toBeNull()
  vi.useRealTimers()
})

test('an address that was written in place of a vague one stands without its point, until the phone knows better', async () => {
  const see = standAt(27.03, 5000)
  openApp(FORM)
  const field = await screen.findByDisplayValue('岚江州松岭县云溪乡王家湾村')
  // The draft is stored as JSON within JSON; without its backslashes one pattern can match it.
  const kept = () => JSON.stringify(storage.get('written')).replaceAll('\\', '')
  await fireEvent.focus(field)
  await write('位置', '袁家湾村三组')
  await expect.poll(kept).toMatch(/"袁家湾村三组","coordinate":{"lat":"",/)
  await fireEvent.blur(field)
  see(27.04, 2000)
  // The text matches already, so polling would pass at once. The pause gives a wrong change time
  // to happen.
  await new Promise((resolve) => setTimeout(resolve, 50))
  expect(kept()).toMatch(/"袁家湾村三组","coordinate":{"lat":"",/)
  // 2000 metres were too vague to count, 20 are not: the point is filled in and the written
  // address stays.
  see(27.05, 20)
  await expect.poll(kept).toMatch(/"袁家湾村三组","coordinate":{"lat":27.05,/)
})

test('where the phone knows its place but nobody its address, none of another village stands there', async () => {
  const see = standAt(27.03, 3000)
  const { world } = openApp(FORM)
  await screen.findByDisplayValue('岚江州松岭县云溪乡王家湾村')
  world.troubles.set('/v3/geocode/regeo', [{ lost: true }])
  // Precise, but more than a third of a degree further north, so the address found first no longer
  // fits.
  see(27.4, 20)
  await screen.findByText(/^暂时查不到这里的地址/)
  expect(rowOf('位置').querySelector('textarea')!.value).toBe('')
  // Its county is still known.
  await write('位置', '集市东口')
  expect(JSON.stringify(storage.get('written'))).toMatch(/集市东口.+990821/)
})

test('nothing of a number that is too long is cut', async () => {
  openApp(FORM)
  await fireEvent.click(await screen.findByText('是'))
  await write('居住证号', '12345678901')
  // The message comes without a submit, and counting 11 shows that the eleventh digit was kept.
  await expect.poll(() => messageOf('居住证号')).toBe('最多10字，已写11字')
  const rows: StepRows<{ code: string }> = [{ kind: 'line', field: 'code', label: '居住证号', most: 10 }]
  expect(missingIn(rows, { code: '12345678901' })).toEqual({ code: '最多10字，已写11字' })
})
