import { storage } from '@/kit/storage'
import { deleteChildren } from '../directory'
import type { RegionNode } from '../directory/records'
import { borderDictApi } from './api'

declare module '@/kit/storage' {
  interface StorageKeys {
    /** What lies below the border user's region. */
    borderRegionTreeList: RegionNode[]
  }
}

let read = ''

/** Keeps the regions that the border pages offer; the app reads them once. */
export async function keepBorderRegions(pid: string) {
  if (pid === read && storage.get('borderRegionTreeList')) return
  const { code, data } = await borderDictApi.getAreaList({ pid })
  if (code !== 0 || !data) return
  storage.set('borderRegionTreeList', deleteChildren(data))
  read = pid
}
