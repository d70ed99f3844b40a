/*
 * Describes two read requests to the `loginJCZL` service: a dictionary's entries and a region
 * tree.
 */
import { defineApi, get } from '@/backend/api'
import type { DictItem, RegionNode } from './records'

export const dictApi = defineApi('loginJCZL', {
  getDictionaries: get<{ dictSubjectId: string }, DictItem[]>('/dictionaries'),
  getDictRegionTree: get<{ rootId: string }, RegionNode[]>('/system/log/sys_dict/region_tree'),
})
