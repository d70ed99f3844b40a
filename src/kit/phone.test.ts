import { expect, test, vi } from 'vitest'
import { makePhoneCall } from './phone'

test.each([
  ['139 8765 4321', '13987654321'],
  ['139-8765-4321、13612345678', '13987654321'],
  ['0876-2123456、13800001111', '08762123456'],
  ['0876-2123456转8', '08762123456'],
  ['(0876)2123456 13800001111', '08762123456'],
  ['3号门卫 13800001111 李师傅', '13800001111'],
  ['分机801 13800001111', '13800001111'],
  ['+95 912345678', '+95912345678'],
  ['400-800-1234', '4008001234'],
  ['tel:110', '110'],
  ['无', ''],
])('%s rings %s', (text, number) => {
  const location = { href: '' }
  vi.stubGlobal('location', location)
  makePhoneCall(text)
  vi.unstubAllGlobals()
  expect(location.href).toBe(`tel:${number}`)
})
