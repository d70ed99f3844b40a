/*
 * Checks how a form tells a colleague's change from its own saved one, and how both are joined
 * when they meet. Each case gives plain values, which are turned into JSON texts because the
 * functions compare and parse texts. The `isNews` table looks at order, missing names and number
 * ids; the `united` table at prose and lists.
 */
import { expect, test } from 'vitest'
import { isNews, united } from './changes'

/**
 * The second and the renamed person share an id, so a comparison by ids alone can't tell them
 * apart.
 */
const [first, second, renamed] = [
  { id: '1', name: '王明', mobile: '13800010001' },
  { id: '2', name: '李强', mobile: '13800010002' },
  { id: '2', name: '李小强', mobile: '13800010002' },
]
const added = { id: '3', name: 'river.jpg' }

// Ids decide only where the form itself has changed something. The renamed person has the same ids
// as what was written, but there the written value equals the begun one, so the new name can't be
// the form's own and counts as news.
test.each<[string, { begun: unknown; written: unknown; newest: unknown; isNews: boolean }]>([
  [
    'a list that is told in another order',
    { begun: [first, second], written: [first, second, added], newest: [second, first], isNews: false },
  ],
  [
    'one’s own list without names, with more fields and numbers for texts',
    {
      begun: [first],
      written: [first, added],
      newest: [
        { id: 3, name: '' },
        { ...first, nation: '汉族' },
      ],
      isNews: false,
    },
  ],
  ['one’s own choices by their ids', { begun: ['4'], written: ['2', '1'], newest: [1, 2], isNews: false }],
  [
    'one’s own choice with its fields in another order',
    { begun: null, written: { id: '1', name: '一' }, newest: { name: '一', id: '1' }, isNews: false },
  ],
  [
    'no list in place of an empty one',
    { begun: [{ ...first, files: [] }], written: [], newest: [{ ...first, files: null }], isNews: false },
  ],
  [
    'somebody who was renamed',
    { begun: [first, second], written: [first, second], newest: [first, renamed], isNews: true },
  ],
  [
    'somebody who was added',
    { begun: [first], written: [first, added], newest: [first, second], isNews: true },
  ],
  [
    'somebody who was taken out',
    { begun: [first, second], written: [first, second, added], newest: [first], isNews: true },
  ],
  [
    'a place that was found',
    { begun: { lat: '' }, written: { lat: '' }, newest: { lat: 25.1 }, isNews: true },
  ],
  [
    'what goes along, in another order',
    { begun: ['1', '2'], written: undefined, newest: ['2', '1'], isNews: true },
  ],
])('%s', (_, { begun, written, newest, isNews: expected }) => {
  // Stringifying undefined gives undefined, so the last case reaches `isNews` without a written
  // text, and there a different order is enough to be news.
  const [now, before, mine] = [newest, begun, written].map((value) => JSON.stringify(value))
  expect(isNews(now!, before!, mine)).toBe(expected)
})

test.each([
  [
    'a text that two have changed holds both',
    '界桩已找到。',
    '有争执。',
    '已丈量。',
    '已丈量。\n界桩已找到。',
  ],
  [
    'a text that no colleague has touched is what was typed',
    '界桩已找到。',
    '有争执。',
    '有争执。',
    '界桩已找到。',
  ],
  ['a list holds what either has added', ['1', '3'], ['1'], ['2', '1'], ['2', '1', '3']],
])('%s', (_, typed, before, stored, both) => {
  const [mine, earlier, theirs] = [typed, before, stored].map((value) => JSON.stringify(value))
  // In the list case 2 is new in the stored list and 1 is in both, so they stay in stored order; 3
  // was typed and not there before, so it follows: 2, 1, 3. Prose is joined the same way, the
  // stored text first.
  expect(united(mine, earlier, theirs)).toEqual(both)
})
