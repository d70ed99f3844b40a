/*
 * Checks that mentions are replaced in one pass: names that each mention the next twice would
 * otherwise double at every step.
 */
import { expect, test } from 'vitest'
import { withNames } from './mentions'

test("names that mention others in their turn don't grow", () => {
  const users = Array.from({ length: 60 }, (_, index) => ({
    atUserID: `im-${index}`,
    groupNickname: `@im-${index + 1} @im-${index + 1} `,
  }))
  expect(withNames('@im-0 看看', users)).toBe('@@im-1 @im-1  看看')
})
