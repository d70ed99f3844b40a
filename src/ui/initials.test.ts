/*
 * Checks that people are grouped under the right letters, in order, with '#' last.
 */
import { expect, test } from 'vitest'
import { formatChooseData } from './initials'

const namesOf = (names: (string | undefined)[]) => {
  const { indexList, dataList } = formatChooseData(names.map((name) => ({ name })))
  return indexList.map((key, index) => `${key}: ${dataList[index]!.map(({ name }) => name).join(' ')}`)
}

test('groups people by initial, letters first', () => {
  // A missing name falls back to a word in u, hence 'U: '; the bracket of 《王》 is skipped.
  expect(
    namesOf([
      '李明',
      '007',
      '安娜',
      'anna',
      '刘海',
      undefined,
      '曾强',
      '《王》',
      '-',
      '阿强',
      '翟志',
      '区林',
    ]),
  ).toEqual(['A: 安娜 anna 阿强', 'L: 李明 刘海', 'O: 区林', 'U: ', 'W: 《王》', 'Z: 曾强 翟志', '#: 007 -'])
  expect(namesOf(['9号'])).toEqual(['#: 9号'])
  expect(namesOf([])).toEqual([])
})
