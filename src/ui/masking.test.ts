/*
 * Checks each mask on whole, short, odd and absent values, then how the current role decides
 * whether a mask applies at all.
 */
import { expect, test } from 'vitest'
import { storage } from '@/kit/storage'
import { signIn, startWorld } from '@test/app'
import { DataDesensitization, formatIdCard, formatMobile, formatName } from './masking'

// The number of stars is fixed for numbers: 15 characters also get eight. A hyphen in the middle,
// or fewer than six characters, leaves a mobile number as it is.
test.each([
  [formatName, '', ''],
  [formatName, null, ''],
  [formatName, '王', '王'],
  [formatName, '李明', '*明'],
  [formatName, '欧阳明华', '***华'],
  [formatMobile, '13812345621', '138******21'],
  [formatMobile, '0871-12345', '0871-12345'],
  [formatMobile, '12345', '12345'],
  [formatMobile, undefined, ''],
  [formatIdCard, null, ''],
  [formatIdCard, '99082119800101123X', '990821********123X'],
  [formatIdCard, '990821800101123', '990821********1123'],
  [formatIdCard, '9908211A800101123X', '9908211A800101123X'],
])('%o masks %s as %s', (mask, value, shown) => expect(mask(value)).toBe(shown))

test('masks by role, and when no role is known', () => {
  const world = startWorld()
  signIn(world, 'xiangjizongzhizhongxin_03')
  expect(DataDesensitization('李明')).toBe('李明')
  // A list of its own replaces the privileged roles, so the same user now sees a mask.
  expect(DataDesensitization('李明', 'name', ['wg_01'])).toBe('*明')
  signIn(world, 'xiangjizongzhizhongxin_01')
  expect(DataDesensitization('13812345621', 'mobile')).toBe('138******21')
  storage.remove('JCZLBusinessRoleId')
  expect(DataDesensitization('李明')).toBe('*明')
})
