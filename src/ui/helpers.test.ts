/*
 * Checks the small helpers for dates, identity numbers, file names, copied text, rankings and
 * addresses. Most tests are tables of an input and the result expected, with the edge cases beside
 * the plain ones. Helpers that depend on today are either given a set clock or compared with the
 * current year. The clock is shared by the whole file, so it is put back after each test.
 */
import { afterEach, expect, test, vi } from 'vitest'
import { compareTimeDiff, compareTimeMin, dateChange, dateDiff, getAge, getDaysBetween } from './dates'
import { compact, isIdCard, soughtIn } from './checks'
import { toMinute } from './facts'
import { fetchFileType, fileTypeUtil, fullName, type FileKind } from './fileKinds'
import { IdCard } from './idCard'
import { distance, getArea } from './geography'
import { hasMoved } from './hasMoved'
import { compareList } from './ranking'
import { gup } from './scannedText'

// `setSystemTime` would otherwise leave the last date set for the tests that follow.
afterEach(() => vi.useRealTimers())

test('an identity number tells birth date, sex and age, the birthday counted', () => {
  expect(IdCard('99082119800507123X', 1)).toBe('1980-05-07')
  // The 17th character decides: 3 is odd, 4 is even. A number too short to have one gives NaN,
  // which is not odd and so falls to the second answer.
  expect(['99082119800507123X', '99082119800507124X', '9908'].map((number) => IdCard(number, 2))).toEqual([
    '男',
    '女',
    '女',
  ])
  // Month and day are compared as one number, here 507: 506 and 131 are below it and give 45, 507
  // and 1201 give 46.
  const ages = ['2026-05-06', '2026-05-07', '2026-12-01', '2026-01-31'].map((today) => {
    // A time without a zone is read as local, so the day is the same wherever the test runs.
    vi.setSystemTime(`${today}T08:00:00`)
    return IdCard('99082119800507123X', 3)
  })
  expect(ages).toEqual([45, 46, 46, 45])
})

// The calls in this table run while the tests are collected, before any of them sets the clock;
// one that throws would stop the whole file, not just its row. Rows worth knowing: 11.5 minutes
// count as 11, the same moment counts as 1 day, and `toEqual` takes NaN as equal to NaN.
test.each<[string, unknown, unknown]>([
  ['an identity number born on a leap day', isIdCard('99082119920229123x'), true],
  ['one of a day that never was', isIdCard('99082119910229123X'), false],
  ['over the end of February', dateChange('2024-02-28', '+', 2, true), '2024-03-01'],
  ['back with its time', dateChange('2024-03-01 07:05:09', '-', 1, false), '2024-02-29 07:05:09'],
  ['an unreadable date', dateChange('soon', '+', 1, true), ''],
  ['days either way', [dateDiff('2024-03-01', '2024-02-28'), dateDiff('2024-02-28', '2024-03-01')], [2, 2]],
  ['days from an unreadable date', dateDiff('soon', '2024-03-01') > 90, false],
  ['minutes, rounded down', compareTimeMin('2024-02-28 23:58:30', '2024-02-29 00:10:00'), 11],
  ['minutes when the first is later', compareTimeMin('2024-02-29 00:10:00', '2024-02-28 23:58:30'), 0],
  ['milliseconds', compareTimeDiff('2024-02-28 10:00:01', '2024-02-28 10:00:00'), 1000],
  ['milliseconds with one missing', compareTimeDiff('', '2024-02-28 10:00:00'), 0],
  ['days with their fraction', getDaysBetween('2024-02-28 00:00:00', '2024-02-29 12:00:00'), 1.5],
  ['the same moment', getDaysBetween('2024-02-28', '2024-02-28'), 1],
  ['days when the first is later', getDaysBetween('2024-02-29', '2024-02-28'), 0],
  ['days between unreadable dates', getDaysBetween('soon', 'later'), NaN],
  ['a moment to the minute', toMinute('2024-02-28 23:58:30'), '2024-02-28 23:58'],
  ['a moment behind words', toMinute('发布时间：2024-02-28 23:58:30'), '发布时间：2024-02-28 23:58'],
  ['a day, a number, nothing', ['2024-02-28', 12, undefined].map(toMinute), ['2024-02-28', 12, undefined]],
  ['no calendar date', getAge('1990/2/30'), '输入的日期格式错误！'],
  ['two separators', getAge('1990/2-3'), undefined],
  ['a year', getAge('1990-2-3'), new Date().getFullYear() - 1990],
])('dates: %s', (_, found, expected) => expect(found).toEqual(expected))

// States are compared as text, so '1' is still state 1. An empty or absent state counts as not
// moved.
test.each([
  [2, true],
  ['1', false],
  ['', false],
  [undefined, false],
])('whether a record in state %j has left state 1: %j', (state, moved) =>
  expect(hasMoved(state, 1)).toBe(moved),
)

// Only the part after the last dot counts, in either case. Sound has a word of its own but is
// 'other' in the coarser answer.
test.each([
  ['现场.jpg', 'camery', 'img'],
  ['现场.JPEG', 'camery', 'img'],
  ['a.b.mp4', 'video', 'video'],
  ['录音.WAV', 'music', 'other'],
  ['影像.MOV', 'video', 'video'],
  ['通知.docx', 'doc', 'other'],
  ['README', 'other', 'other'],
])('%s is of the kind %s, or %s', (name, kind, type) => {
  expect([fetchFileType(name), fileTypeUtil.getFileType(name)]).toEqual([kind, type])
})

// A name with a real extension stays, whatever its type. The digits in 'IMG.0003' are none, as an
// extension needs a letter. The type beats the kind: a 'picture' of type video/mp4 gets mp4. From
// octet-stream only 'octet' is read, which is unknown, and a document has no usual extension, so
// the name stays.
test.each<[string, FileKind, string | undefined, string]>([
  ['film.mkv', 'video', 'video/x-matroska', 'film.mkv'],
  ['1000012345', 'picture', undefined, '1000012345.jpg'],
  ['IMG.0003', 'picture', 'image/heic', 'IMG.0003.heic'],
  ['现场', 'picture', 'video/mp4', '现场.mp4'],
  ['通知', 'document', 'application/pdf;charset=utf-8', '通知.pdf'],
  ['通知', 'document', 'application/msword', '通知.doc'],
  [
    '通知',
    'document',
    'application/vnd.openxmlformats-officedocument.wordprocessingml.document',
    '通知.docx',
  ],
  ['通知', 'document', 'application/zip', '通知.zip'],
  ['通知', 'document', 'application/octet-stream', '通知'],
])('%s, a %s of type %s, is handed on as %s', (name, kind, type, whole) =>
  expect(fullName(name, kind, type)).toBe(whole),
)

// The first rows differ only in what surrounds or splits the digits, such as invisible direction
// marks, full-width digits or a country code. The last group must come back untouched, since
// joining two numbers would make a wrong one.
test.each([
  ...[
    '139 8765 4321',
    '\u202d139 8765 4321\u202c',
    '139-8765-4321',
    '+86 139 8765 4321',
    '１３９８７６５４３２１',
    '13987654321。',
  ].map((copied) => [copied, '13987654321']),
  ['\u202d990821 19860320 192x', '99082119860320192X'],
  ...['13987654321 13612345678', '0876-2123456、13800001111 王老师', '+95 9 123456789', '赛 昂', '无'].map(
    (text) => [text, text],
  ),
])('a number copied as %j is %j, and a text that holds more stays', (text, number) =>
  expect(compact(text)).toBe(number),
)

test.each([
  ['郭晓东。', '郭晓东'],
  ['李　雪', '李雪'],
  ['李 雪 王家湾村', '李 雪 王家湾村'],
  ['Li Xue', 'Li Xue'],
])('somebody who enters %j looks for %j', (text, sought) => expect(soughtIn(text)).toBe(sought))

test('a ranking starts with the largest and keeps equal ones in order', () => {
  const rows = [
    { name: '甲', total: 9 },
    { name: '乙', total: 10 },
    { name: '丙', total: 9 },
  ]
  // As text, '9' would come before '10' in a falling order, so this proves a comparison by number.
  // 甲 stays before 丙 because equal rows compare as 0 and the sort is stable.
  expect(rows.sort(compareList('total')).map(({ name }) => name)).toEqual(['乙', '甲', '丙'])
})

test('reads a parameter of a scanned text literally', () => {
  const code = 'app://activity?keyId=7%20a&type=in#top'
  // 'Id' must not match the end of 'keyId', nor the dot in 'k.yId' stand for any letter. The value
  // stays encoded, and the fragment is cut off.
  expect(['keyId', 'type', 'Id', 'k.yId'].map((name) => gup(name, code))).toEqual(['7%20a', 'in', null, null])
})

test('splits addresses and measures distances', () => {
  // Each part is cut off before the next is sought; what follows the district is left out.
  expect(getArea('江北省岚江市城东区柳塘乡')).toEqual({
    Province: '江北省',
    City: '岚江市',
    Country: '城东区',
  })
  // 自治区 is taken first, so its 区 cannot pass for a district, and the county is found by 县.
  expect(getArea('岭南自治区松岭县')).toEqual({ Province: '岭南自治区', City: '', Country: '松岭县' })
  // One degree along the equator is 6378.137 × π / 180, about 111.3195.
  expect(distance(0, 0, 0, 1)).toBe('111.32')
  expect(distance(25, 102, 25, 102)).toBe('0.00')
})
