/*
 * Checks that notesOf puts the telephone number before the unit only where name and unit both
 * recur, and gives a lone person without a unit an empty note.
 */
import { expect, test } from 'vitest'
import { notesOf } from './namesakes'

test('only namesakes within one unit need their telephone numbers', () => {
  const people = [
    { name: '岩温', unit: '曼腊村', mobile: '138' },
    { name: '岩温', unit: '曼腊村', mobile: '139' },
    { name: '岩温', unit: '易武镇', mobile: '136' },
    { name: '玉罕', unit: undefined, mobile: '137' },
  ]
  expect(notesOf(people, ({ unit }) => unit)).toEqual(['138 曼腊村', '139 曼腊村', '易武镇', ''])
})
