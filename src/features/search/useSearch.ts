import { me } from '@/backend/me'
import { watch, type Ref } from 'vue'
import { usePagedList } from '@/ui/usePagedList'
import { searchApi } from './api'
import { kinds, type KindName } from './kinds'
import type { SearchHit, SearchQuery } from './records'

/** What was found of one kind. */
export interface Group {
  id: KindName
  found: unknown[]
  /** How many there are in all. */
  total: number
}

const groupOf = (id: KindName, hits: SearchHit[]): Group[] =>
  hits.length ? [{ id, found: hits.map(({ data }) => data), total: hits[0]!.totalElements }] : []

/** Contacts and events of another module are no results of their own. */
const counts = ({ type, module }: SearchHit) => module === null || (type !== 'user' && type !== 'eventReport')

async function search(kind: KindName | 'synthesize', query: SearchQuery) {
  const reply = await (kind === 'synthesize' ? searchApi.commonSearch(query) : kinds[kind].search(query))
  const hits = reply.data ?? []
  const groups =
    kind === 'synthesize'
      ? (Object.keys(kinds) as KindName[]).flatMap((id) =>
          groupOf(
            id,
            hits.filter((hit) => hit.type === kinds[id].type && counts(hit)),
          ),
        )
      : groupOf(kind, hits)
  return { ...reply, data: groups }
}

/** Searches for a keyword within the region of the current organisation. */
export function useSearch(
  keyword: Ref<string>,
  scope: () => { kind: KindName | 'synthesize'; limit: number; orgId?: string | undefined },
) {
  const regionCode = me.regionCode
  const list = usePagedList<Group>({
    load() {
      const { kind, ...limits } = scope()
      return keyword.value
        ? search(kind, { page: 1, ...limits, keyWord: keyword.value, regionCode })
        : undefined
    },
    cue: 'plain',
    refusal: { text: '出错了，请重新输入' },
  })
  watch(keyword, (text) => text || list.restart())
  return list
}
