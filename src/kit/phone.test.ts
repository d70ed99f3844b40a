/*
 * Checks which number makePhoneCall takes from a text as people write it, and what it does where
 * the page can't open the dialler itself. A plain object stands in for location, so the address
 * can be read and nothing is opened.
 */
import { expect, test, vi } from 'vitest'
import { dialogs } from './dialogs'
import { makePhoneCall } from './phone'

// In '135 13800001111' the match from 135 on would end before another digit, so the search moves
// on to the whole mobile number. '+86 (0)876 212 3456' fits none of the long patterns; the short
// one takes it all, and the 0 behind 86 is dropped.
test.each([
  ['139 8765 4321', '13987654321'],
  ['139-8765-4321、13612345678', '13987654321'],
  ['0876-2123456、13800001111', '08762123456'],
  ['0876-2123456转8', '08762123456'],
  ['(0876)2123456 13800001111', '08762123456'],
  ['（0876）2123456', '08762123456'],
  ['0876－2123456', '08762123456'],
  ['0876—212 3456 13800001111', '08762123456'],
  ['138-00010001', '13800010001'],
  ['1398765 4321', '13987654321'],
  ['139.8765.4321', '13987654321'],
  ['１３９８７６５４３２１', '13987654321'],
  ['13987654321 13612345678', '13987654321'],
  ['①13987654321②13612345678', '13987654321'],
  ['135 13800001111', '13800001111'],
  ['3号门卫 13800001111 李师傅', '13800001111'],
  ['分机801 13800001111', '13800001111'],
  ['+95 912345678', '+95912345678'],
  ['+86 139 8765 4321', '+8613987654321'],
  ['+95 9 123456789', '+959123456789'],
  ['+95 912345678 13800001111', '+95912345678'],
  ['王玛丹 0095 9 123 456 789', '+959123456789'],
  ['0086 138 0003 0006', '+8613800030006'],
  ['8613800030006', '+8613800030006'],
  ['+86 (0)876 212 3456', '+868762123456'],
  ['\u202d138 0012 3456\u202c', '13800123456'],
  ['400-800-1234', '4008001234'],
  ['400 8001234', '4008001234'],
  ['tel:110', '110'],
  ['无', ''],
])('%s rings %s', (text, number) => {
  const location = { href: '' }
  vi.stubGlobal('location', location)
  // The address is set before the first await, so it can be read without waiting for the call.
  makePhoneCall(text)
  vi.unstubAllGlobals()
  expect(location.href).toBe(`tel:${number}`)
})

test('an app that shows the page and knows no telephone puts no error in its place', async () => {
  vi.useFakeTimers()
  vi.spyOn(navigator, 'userAgent', 'get').mockReturnValue('Android 12; wv)')
  const append = vi.spyOn(document.body, 'append').mockReturnValue()
  const location = { href: '' }
  vi.stubGlobal('location', location)
  void makePhoneCall('139 8765 4321')
  vi.unstubAllGlobals()
  expect(location.href).toBe('')
  expect(append).toHaveBeenCalledWith(expect.objectContaining({ src: 'tel:13987654321' }))
  // The question to copy the number comes only after openInApp has given up.
  await vi.runAllTimersAsync()
  expect(dialogs.modals).toMatchObject([{ confirm: '复制号码' }])
  vi.useRealTimers()
  vi.restoreAllMocks()
})
