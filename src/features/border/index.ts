import { storage } from '@/kit/storage'
import { deleteChildren } from '@/backend/regions'
import { readOnce } from '@/backend/readOnce'
import type { RegionNode } from '@/backend/records'
import { borderDictApi } from './api'

declare module '@/kit/storage' {
  interface StorageKeys {
    /** What lies below the border user's region. */
    borderRegionTreeList: RegionNode[]
  }
}

const regionsBelow = readOnce(async (pid: string) => {
  const { code, data } = await borderDictApi.getAreaList({ pid })
  return code === 0 && data ? deleteChildren(data) : undefined
})

/** Keeps the regions that the border pages offer; each is read once. */
export async function keepBorderRegions(pid: string) {
  const regions = await regionsBelow(pid)
  if (regions) storage.set('borderRegionTreeList', regions)
}
