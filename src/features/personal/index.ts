import { me } from '@/backend/me'
import { storage } from '@/kit/storage'
import { mallIntegralApi, pointsApi } from './api'

declare module '@/kit/storage' {
  interface StorageKeys {
    /** All points the user has earned. */
    totalPoints: number
    /** The points mall knows the user. */
    mallUserInitialized: boolean
    mallUserInfo: { points: number; totalPoints: number; userId: string; mobileMno: number }
  }
}

async function fetchTotalPoints() {
  const { code, data } = await pointsApi.queryMyselfContent()
  if (code === 0) storage.set('totalPoints', data.all)
}

/** Who is new to the points mall gets his account there first. */
async function fetchMallUser() {
  const { id } = me
  if (!id) return
  if (!storage.get('mallUserInitialized')) {
    const { code } = await mallIntegralApi.integralInit({
      rvUserId: id,
      mobile: me.account,
      name: me.name,
    })
    if (code !== 0) return
    storage.set('mallUserInitialized', true)
  }
  const { code, data } = await mallIntegralApi.getMallUserInfo({ id })
  if (code !== 0 || !data) return
  const { moneybag: points = 0, points: totalPoints = 0, id: userId, mobileMno = 0 } = data
  storage.set('mallUserInfo', { points, totalPoints, userId, mobileMno })
}

/** Reads what the user has earned and what he can spend; what cannot be read stays as it was. */
export const fetchPoints = () => Promise.allSettled([fetchTotalPoints(), fetchMallUser()])
