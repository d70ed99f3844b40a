/*
 * Checks that shortening counts a joined emoji as one letter and marks only cuts.
 */
import { expect, test } from 'vitest'
import { shortened } from './shortened'

test.each([
  ['防汛👨‍👩‍👧', 3, '防汛👨‍👩‍👧'],
  ['防汛👨‍👩‍👧小组', 3, '防汛👨‍👩‍👧..'],
  ['防汛🌊小组', 2, '防汛..'],
  ['', 2, ''],
])('%s with room for %d', (text, most, shown) => expect(shortened(text, most, '..')).toBe(shown))
