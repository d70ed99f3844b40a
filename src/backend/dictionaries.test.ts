/*
 * Runs dictionaries and region trees against a simulated world of backends. The tests check what
 * reaches the forms or the storage, and some also count the requests sent, since a repeated
 * reading looks the same on the page.
 */
import { beforeEach, expect, test, vi } from 'vitest'
import { onPage, openApp, sentTo, signIn, startWorld, trouble } from '@test/app'
import { startPages } from '@/kit/pages'
import { storage } from '@/kit/storage'
import { backStageDictApi, dictApi } from './dictApi'
import { useDictionary } from './dictionaries'
import { regionTree } from './regions'

beforeEach(startPages)

test('forms share one reading of a dictionary, from the backend that keeps it', async () => {
  const { world } = openApp('/watermark/watermark')
  const forms = [1, 2].map(() => onPage(() => useDictionary('dict_gender')).result)
  await vi.waitFor(() => expect(forms[1]!.value.map(({ text }) => text)).toEqual(['男', '女']))
  expect(forms[0]!.value).toEqual(forms[1]!.value)
  const places = onPage(() => useDictionary('enterprise_type')).result
  await vi.waitFor(() => expect(places.value.map(({ text }) => text)).toContain('出租房'))
  // Both forms asked for the gender entries, yet one request went out. The enterprise types don't
  // count here, as they go through `backStageDictApi`.
  expect(sentTo(world, dictApi.getDictionaries)).toHaveLength(1)
  expect(backStageDictApi.getDictionaries.row.flag).toBe('worker')
})

test('a form that opened without a signal gets its choices once there is one', async () => {
  vi.useFakeTimers()
  const world = startWorld()
  signIn(world, 'wg_02')
  trouble(world, dictApi.getDictionaries, { lost: true })
  const nations = onPage(() => useDictionary('dict_nation')).result
  await vi.advanceTimersByTimeAsync(1000)
  expect(nations.value).toEqual([])
  // The failed reading sets a timer of 5000 ms, so the second one has happened by 6000 ms in all.
  await vi.advanceTimersByTimeAsync(5000)
  expect(nations.value).toHaveLength(56)
})

test('a dictionary without entries is not asked for again', async () => {
  vi.useFakeTimers()
  const world = startWorld()
  signIn(world, 'wg_02')
  trouble(world, dictApi.getDictionaries, { data: null })
  const kinds = onPage(() => useDictionary('case_type')).result
  // Null data with code 0 becomes an empty list, which counts as found, so no retry is set in
  // these 20 seconds.
  await vi.advanceTimersByTimeAsync(20_000)
  expect(kinds.value).toEqual([])
})

test('the own region is stored for pickers, again after a change of organisation and back', async () => {
  const world = startWorld()
  signIn(world, 'cun_role1')
  const village = await regionTree()
  expect(village).not.toHaveProperty('children')
  signIn(world, 'xiangjizongzhizhongxin_06')
  const town = await regionTree()
  // The village is the first child of the town, so the two sign-ins must give different trees.
  expect(town!.children![0]).toEqual(village)
  expect(storage.get('regionTreeList')).toEqual([town])
  signIn(world, 'cun_role1')
  await regionTree()
  expect(storage.get('regionTreeList')).toEqual([village])
  // Three readings, two requests: the village's tree is not asked for again, but it must still
  // replace the town's in storage.
  expect(sentTo(world, dictApi.getDictRegionTree)).toHaveLength(2)
})
