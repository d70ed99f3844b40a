/** The first character of each pinyin initial in the order of the Chinese collation. */
const firsts = [...'吖丷嚓咑妸发旮哈丌咔垃呣拏喔妑七呥仨他屲夕丫帀']
const letters = [...'ABCDEFGHJKLMNOPQRSTWXYZ']
/** Family names that are read in another way than the same character elsewhere. */
const families: Record<string, string> = {
  曾: 'Z',
  单: 'S',
  解: 'X',
  仇: 'Q',
  查: 'Z',
  覃: 'Q',
  翟: 'Z',
  区: 'O',
}
const order = new Intl.Collator('zh-Hans-CN-u-co-pinyin')

/** The letter, digit or pinyin initial that a name is looked up by; empty when it has none. */
function initialOf(name: string) {
  for (const character of name) {
    if (/[\w-]/.test(character) && character !== '_') return character
    if (character === ' ') return '-'
    if (!/\p{Script=Han}/u.test(character)) continue
    if (families[character]) return families[character]
    const place = firsts.findLastIndex((first) => order.compare(first, character) <= 0)
    if (place >= 0) return letters[place]!
  }
  return ''
}

/**
 * Groups people for a chooser: `indexList` holds "A" to "Z" and last "#", `dataList` the people of each.
 * Within a letter they keep their order.
 */
export function formatChooseData<Item extends object>(items: Item[], nameField = 'name' as keyof Item) {
  const groups = new Map<string, (Item & { initial: string })[]>()
  for (const item of items) {
    const initial = initialOf(String(item[nameField] ?? 'unkown'))
    const key = initial.toUpperCase()
    const group = /^[A-Z]$/.test(key) ? key : '#'
    const people = groups.get(group) ?? []
    people.push({ ...item, initial })
    groups.set(group, people)
  }
  const indexList = [...groups.keys()].sort((a, b) => (a === '#' ? 1 : b === '#' ? -1 : a < b ? -1 : 1))
  return { indexList, dataList: indexList.map((key) => groups.get(key)!) }
}
