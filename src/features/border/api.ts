import { defineApi, get } from '@/backend/api'
import type { RegionNode } from '@/backend/records'

export const borderDictApi = defineApi('loginQBGF', {
  /** The regions below one, down to the townships. */
  getAreaList: get<{ pid: string }, RegionNode[]>('/sys/platform/sys-region/region-tree-town/:pid'),
})
