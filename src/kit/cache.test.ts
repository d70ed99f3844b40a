import { expect, test } from 'vitest'
import { sizeText } from './cache'

test.each([
  [0, '0B'],
  [1023, '1023B'],
  [1536, '1.50K'],
  [1024 ** 2 - 1, '1024.00K'],
  [1024 ** 2, '1.00M'],
  [2.5 * 1024 ** 4, '2560.00G'],
])('%d bytes read "%s"', (bytes, text) => expect(sizeText(bytes)).toBe(text))
