import { expect, test } from 'vitest'
import { keepBorderRegions } from '.'
import { sentTo, signIn, startWorld, trouble } from '@test/app'
import { userByAccount } from '@sandbox/prefecture/users'
import { signOnBorder } from '@/features/accounts'
import { storage } from '@/kit/storage'
import { borderDictApi } from './api'
import { ownRegions } from './regions'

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
  expect(sentTo(world, borderDictApi.getAreaList)).toHaveLength(2)
})

test('a region whose parts can’t be read is not shown as one without any', async () => {
  const world = startWorld()
  await signOnBorder(signIn(world, userByAccount(world, '13800070010')!).account)
  storage.set('qbgfRegionCode', '990822000000')
  trouble(world, borderDictApi.getAreaList, { refuse: '系统维护' })
  expect(await ownRegions()).toBeUndefined()
  expect((await ownRegions())?.children).not.toHaveLength(0)
})
