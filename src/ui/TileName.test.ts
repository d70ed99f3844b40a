/*
 * Renders names with line breaks, brackets and digits, and compares the text drawn with the name
 * given.
 */
import { render } from '@testing-library/vue'
import { expect, test } from 'vitest'
import TileName from './TileName.vue'

test.each(['关注网格\n重点网格', '累计(件)', '村（居）委会主任', '60岁以上', '其他(请注明'])(
  'no letter of a name gets lost between its words: %j',
  (name) => {
    expect(render(TileName, { props: { name } }).container.textContent).toBe(name)
  },
)
