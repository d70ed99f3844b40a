import { ref } from 'vue'
import type { ReplyEnvelope } from '@/backend/envelope'
import { me } from '@/backend/me'
import { onShow } from '@/kit/pages'

/** Personal data are for the prefecture, and for whoever entered them. */
export const isOpenToMe = (entryUserId?: string) =>
  me.level === 'prefecture' || (Boolean(entryUserId) && entryUserId === me.id)

/** Reads the record of a page; one that was opened without its id says so. */
export const readRecord = async <Data>(
  id: string | undefined,
  read: (record: { id: string }) => Promise<ReplyEnvelope<Data>>,
) => (id ? read({ id }) : { code: 1, desc: '记录信息错误！', data: undefined as never })

/** The region that a list shows: each show starts from the user's own. */
export function useListRegion() {
  const own = () => ({ id: me.regionCode, name: me.org?.region ?? '' })
  const region = ref(own())
  onShow(() => (region.value = own()))
  return region
}
/** Villages, grids and units have no regions to choose from. */
export const choosesRegion = () => ['prefecture', 'county', 'township'].includes(me.level ?? '')
