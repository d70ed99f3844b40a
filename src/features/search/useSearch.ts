import { watch, type Ref } from 'vue'
import { me } from '@/backend/me'
import { compact } from '@/ui/checks'
import { notesOf } from '@/ui/namesakes'
import { usePagedList } from '@/ui/usePagedList'
import { searchApi } from './api'
import { kinds, type KindName } from './kinds'
import type { FoundUser, SearchHit, SearchQuery } from './records'

/** Something that was found, and whether it begins or ends what is shown of its kind. */
export interface Found {
  kind: KindName
  record: { id: string }
  isFirst: boolean
  /** More of the kind was found than is shown. */
  hasMore: boolean
  /** A contact's unit. */
  unit?: string
}

/** Contacts and events of another module are no results of their own. */
const counts = ({ type, module }: SearchHit) => !module || (type !== 'user' && type !== 'eventReport')

const unitsOf = (hits: SearchHit[]) =>
  notesOf(
    hits.map(({ data }) => data as FoundUser),
    ({ roleOrgDTOList }) => roleOrgDTOList?.[0]?.orgName,
  )

function foundOf(kind: KindName, hits: SearchHit[], { page, limit }: SearchQuery) {
  const units = kind === 'user' ? unitsOf(hits) : []
  return hits.map(({ data, totalElements }, index): Found => ({
    kind,
    record: data as Found['record'],
    isFirst: page === 1 && !index,
    hasMore: index === hits.length - 1 && totalElements > limit,
    unit: units[index],
  }))
}

/** A few hits of every kind. */
async function searchAll(query: SearchQuery) {
  const reply = await searchApi.commonSearch(query)
  const hits = (reply.data ?? []).filter(counts)
  const content = (Object.keys(kinds) as KindName[]).flatMap((kind) =>
    foundOf(
      kind,
      hits.filter(({ type }) => type === kinds[kind].type),
      query,
    ),
  )
  return { ...reply, data: { content, totalElements: content.length, totalPages: 1 } }
}

async function searchKind(kind: KindName, query: SearchQuery) {
  const reply = await kinds[kind].search(query)
  const hits = reply.data ?? []
  const totalElements = hits[0]?.totalElements ?? 0
  const totalPages = Math.ceil(totalElements / query.limit)
  return { ...reply, data: { content: foundOf(kind, hits, query), totalElements, totalPages } }
}

/** Searches for a keyword within the region of the current organisation. */
export function useSearch(
  keyword: Ref<string>,
  scope: () => { kind: KindName | 'synthesize'; limit: number; orgId?: string | undefined },
) {
  const regionCode = me.regionCode
  const list = usePagedList<Found>({
    // Each kind has pages of its own length, so the list counts in pages.
    limit: 1,
    load({ page, limit: pages }) {
      if (!keyword.value) return undefined
      const { kind, limit, ...where } = scope()
      const query = { page, limit: limit * pages, ...where, keyWord: compact(keyword.value), regionCode }
      return kind === 'synthesize' ? searchAll(query) : searchKind(kind, query)
    },
    key: ({ kind, record }) => `${kind} ${record.id}`,
    cue: 'plain',
    refusal: { text: '出错了，请重新输入' },
  })
  watch(keyword, (text) => text || list.restart())
  return list
}
