import { storage } from '@/kit/storage'
import { deleteChildren, readOnce } from '../directory'
import type { RegionNode } from '../directory/records'
import { borderDictApi } from './api'

declare module '@/kit/storage' {
  interface StorageKeys {
    /** What lies below the border user's region. */
    borderRegionTreeList: RegionNode[]
  }
}

/** Reads the regions that the border pages offer, once for each region. */
export const keepBorderRegions = readOnce(async (pid: string) => {
  const { code, data } = await borderDictApi.getAreaList({ pid })
  if (code !== 0 || !data) return undefined
  storage.set('borderRegionTreeList', deleteChildren(data))
  return true
})
