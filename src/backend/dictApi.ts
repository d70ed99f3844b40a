/*
 * Declares the dictionary and region calls for two backends. Entries have their own path on the
 * worker backend; the region tree is asked of the governance backend only.
 */
import { defineApi, get } from './api'
import type { DictItem, RegionNode } from './records'

type Params = Record<string, string | undefined>
/**
 * Spread into both APIs, so a path changed here changes for both.
 */
const trees = {
  getDictionariesTree: get<Params>('/dictionaries/tree'),
  getDictionariesSelf: get<Params>('/dictionaries/tree/path'),
}

export const dictApi = defineApi('loginJCZL', {
  getDictionaries: get.list<{ dictSubjectId: string }, DictItem>('/dictionaries'),
  getDictRegionTree: get.list<{ rootId: string }, RegionNode>('/system/log/sys_dict/region_tree'),
  ...trees,
})

/** Subjects that the worker backend keeps. */
export const backStageDictApi = defineApi('worker', {
  getDictionaries: get.list<{ dictSubjectId: string }, DictItem>(
    '/back-stage-server/api/dict/v1/dictionaries',
  ),
  ...trees,
})
