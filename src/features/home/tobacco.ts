import { storage } from '@/kit/storage'
import { tobaccoAuthApi } from '../accounts/api'
import type { TobaccoUser } from '../accounts/records'
import { tobaccoHandleApi, tobaccoPermitApi, tobaccoSuperviseApi } from '../tobacco/api'
import type { TobaccoCounts } from './records'
import type { FunctionTile } from './tiles'

declare module '@/kit/storage' {
  interface StorageKeys {
    SYZLUserInfo: TobaccoUser
  }
}

const first = { page: 1, limit: 3 }
const reports = (bizCategoryCode: string) => ({ ...first, bizCategoryCode })

/** The lists that tobacco units work off; their totals are the counts of the tiles. */
const lists = {
  zx: () => tobaccoHandleApi.queryZXJYHandleList(reports('01')),
  jy: () => tobaccoHandleApi.queryZXJYHandleList(reports('04')),
  ts: () => tobaccoHandleApi.queryTXJBHandleList(reports('02')),
  jb: () => tobaccoHandleApi.queryTXJBHandleList(reports('03')),
  permit: () => tobaccoPermitApi.queryHandleList(first),
  threeDays: () => tobaccoSuperviseApi.queryThreeNotList(first),
  sevenDays: () => tobaccoSuperviseApi.querySevenNotList(first),
}

async function count(name: keyof TobaccoCounts) {
  const { code, data } = await lists[name]()
  if (code !== 0 || !data) return
  storage.set('tobaccoToDo', { ...storage.get('tobaccoToDo'), [name]: data.totalElements })
}

/** Counts what waits behind the tiles; what cannot be read keeps its last count. */
export const countTobacco = (tiles: FunctionTile[]) =>
  Promise.allSettled(
    tiles.map(({ todo = '' }) => {
      const [key, name] = todo.split('.')
      return key === 'tobaccoToDo' && count(name as keyof TobaccoCounts)
    }),
  )

/** Learns which roles the user has on the tobacco backend. */
export async function fetchTobaccoUser() {
  const { code, data } = await tobaccoAuthApi.getCurrentUserInfo()
  if (code === 0 && data) storage.set('SYZLUserInfo', data)
}
