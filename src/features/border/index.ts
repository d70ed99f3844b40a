import { storage } from '@/kit/storage'
import { readOnce } from '@/backend/readOnce'
import type { RegionNode } from '@/backend/records'
import { borderDictApi, type BorderRegion } from './api'

declare module '@/kit/storage' {
  interface StorageKeys {
    /** What lies below the border user's region. */
    borderRegionTreeList: RegionNode[]
  }
}

/** Regions as pickers take them: leaves have no `children`. The border defence shows short names everywhere. */
export const named = (regions: BorderRegion[], pid = ''): RegionNode[] =>
  regions.map(({ id, shortName, children }) => ({
    id,
    pid,
    name: shortName,
    shortName,
    ...(children?.length && { children: named(children, id) }),
  }))

export const regionsBelow = readOnce('border regions', async (pid: string) => {
  const { code, data } = await borderDictApi.getAreaList({ pid })
  return code === 0 && data ? named(data, pid) : undefined
})

/** Keeps the regions that the border pages offer; each is read once. */
export async function keepBorderRegions(pid: string) {
  const regions = await regionsBelow(pid)
  if (regions) storage.set('borderRegionTreeList', regions)
}
