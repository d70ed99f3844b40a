/*
 * Checks how a border user's regions are read, kept and searched. The first two tests sign a user
 * on in a fresh world and follow the readings of the area list through storage; the last one only
 * hands a small tree made here to the township search.
 */
import { expect, test } from 'vitest'
import { keepBorderRegions } from '.'
import { sentTo, signIn, startWorld, trouble } from '@test/app'
import { userByAccount } from '@sandbox/prefecture/users'
import { signOnBorder } from '@/features/accounts'
import type { RegionNode } from '@/backend/records'
import { storage } from '@/kit/storage'
import { borderDictApi } from './api'
import { ownRegions, townshipIn } from './regions'

test('the regions follow the user to another region and back, and each is read once', async () => {
  const world = startWorld()
  const { account } = signIn(world, userByAccount(world, '13800070010')!)
  await signOnBorder(account)
  await keepBorderRegions('990821000000')
  const county = storage.get('borderRegionTreeList')
  await keepBorderRegions('990800000000')
  expect(storage.get('borderRegionTreeList')).not.toEqual(county)
  await keepBorderRegions('990821000000')
  expect(storage.get('borderRegionTreeList')).toEqual(county)
  // Three calls to keep regions need two requests: the third asks for 990821000000 again and gets
  // what the first has read.
  expect(sentTo(world, borderDictApi.getAreaList)).toHaveLength(2)
})

test('a region whose parts can’t be read is not shown as one without any', async () => {
  const world = startWorld()
  await signOnBorder(signIn(world, userByAccount(world, '13800070010')!).account)
  // The test above has not read this region, so no remembered reading can stand in for the refused
  // one.
  storage.set('qbgfRegionCode', '990822000000')
  trouble(world, borderDictApi.getAreaList, { refuse: '系统维护' })
  expect(await ownRegions()).toBeUndefined()
  expect((await ownRegions())?.children).not.toHaveLength(0)
})

const region = (name: string, children?: RegionNode[]): RegionNode => ({
  id: name,
  pid: '',
  name,
  shortName: name,
  ...(children && { children }),
})
const prefecture = region('岚江自治州', [
  region('松岭县', [region('城关镇'), region('云溪乡'), region('茶林乡')]),
  region('岚江市', [region('城关镇'), region('南桥镇')]),
])
// For "松岭彝族自治县城关镇" the text before the township gives "松岭彝族自治", whose first two characters fit 松岭县
// but not 岚江市. A bare "城关镇" fits both counties, and two hits count as none.
test.each([
  ['岚江州松岭县云溪乡15号界桩', '云溪乡'],
  ['松岭彝族自治县城关镇', '城关镇'],
  ['岚江州岚江市南桥镇', '南桥镇'],
  ['云溪乡15号界桩', '云溪乡'],
  ['城关镇15号界桩', undefined],
  ['江边县云溪乡', undefined],
  ['云溪乡到茶林乡的巡逻路', undefined],
  ['15号界桩', undefined],
])('“%s” names the township %s', (address, name) => expect(townshipIn(prefecture, address)?.name).toBe(name))
