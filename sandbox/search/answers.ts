/*
 * Answers searches over contacts and the domains' records. Both are brought into the shape of
 * `Entry`, so a single function can filter, sort and page them whatever they are. A search over
 * several types runs that function once per type and joins the results.
 */
import { searchApi } from '@/features/search/api'
import type { FoundUser, SearchHit } from '@/features/search/records'
import { organisations } from '../prefecture/organisations'
import { play, type Who } from '../machinery/play'
import { liesIn } from '../prefecture/regions'
import { domains } from '../machinery/domains'
import { users } from '../prefecture/users'
import type { World } from '../machinery/world'

interface Query {
  keyWord: string
  regionCode: string | undefined
  orgId?: string | undefined
  page: string
  limit: string
}

/** What the index knows of a record: where it belongs, the words it is found by, and what is answered. */
interface Entry {
  type: SearchHit['type']
  regionCode: string
  gridId?: string
  time?: string
  words: string[]
  found: object
}

/**
 * Contacts get neither `gridId` nor `time`: without the first they pass the grid filter, without
 * the second they keep the order of `users`.
 */
const contacts = (world: World): Entry[] =>
  [...users(world).values()].map(({ id, name, account, posts, current }) => {
    const orgs = posts.map(({ orgId }) => organisations(world).get(orgId)!)
    const found: FoundUser = {
      id,
      name,
      mobile: account,
      roleOrgDTOList: orgs.map((org) => ({ orgId: org.id, orgName: org.name })),
    }
    // The current post alone decides where a contact belongs, though the answer names the
    // organisations of all posts.
    const { regionCode } = organisations(world).get(current.orgId)!
    return { type: 'user', regionCode, words: [name, account], found }
  })

/** A grid's own users find its records only, and contacts of the whole village. */
function search(world: World, type: SearchHit['type'], { keyWord, regionCode, orgId, page, limit }: Query) {
  const entries =
    type === 'user' ? contacts(world) : domains.flatMap((domain): Entry[] => domain.entries(world))
  // An unset region or organisation leaves that condition out. The key word may be any part of a
  // word, so three digits from the middle of a mobile number are enough.
  const found = entries.filter(
    (entry) =>
      entry.type === type &&
      (!regionCode || liesIn(entry.regionCode, regionCode)) &&
      (!orgId || entry.gridId === undefined || entry.gridId === orgId) &&
      entry.words.some((word) => word.includes(keyWord)),
  )
  // Newest first, comparing times as text; entries without a time come last.
  const hits = found.sort((a, b) => (b.time ?? '').localeCompare(a.time ?? ''))
  // Pages count from 1: page 3 with a limit of 10 starts at index 20. A page past the end is
  // empty.
  const start = (Number(page) - 1) * Number(limit)
  // Each hit carries the number of hits before paging, so an empty page tells no total.
  return hits.slice(start, start + Number(limit)).map(({ found }): SearchHit<never> => ({
    type,
    module: null,
    totalElements: hits.length,
    data: found as never,
  }))
}
/**
 * Paging applies to each type separately, so a search over four types with a limit of 10 can
 * answer 40 hits.
 */
const searchFor =
  (...types: SearchHit['type'][]) =>
  (query: Query, { world }: Who) =>
    types.flatMap((type) => search(world, type, query))

export default play(searchApi, {
  commonSearch: searchFor('user', 'eventReport', 'disputes', 'needHelpResident'),
  sysUserSearch: searchFor('user'),
  eventReportSearch: searchFor('eventReport'),
  disputesInfoSearch: searchFor('disputes'),
  needHelpInfoSearch: searchFor('needHelpResident'),
})
