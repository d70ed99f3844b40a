import { fetchOrgSet } from '@/features/accounts'
import { imAccountApi } from '@/backend/imAccountApi'
import { me } from '@/backend/me'
import { fetchPoints } from '@/features/personal'
import { storage } from '@/kit/storage'

declare module '@/kit/storage' {
  interface StorageKeys {
    /** The code of the grid that the user looks after. */
    gridCode: string
  }
}

async function fetchFace() {
  const { code, data } = await imAccountApi.getIMUserFaceUrl({ userID: storage.get('tencent_im_id') ?? '' })
  if (code === 0) storage.set('IMUserFaceImg', data ?? '')
}

async function fetchGridCode() {
  const { grid } = me
  if (!grid) return storage.remove('gridCode')
  const { gridApi } = await import('@/features/grids/api')
  const { code, data } = await gridApi.viewGridDetailNew({ id: grid.id })
  if (code === 0) storage.set('gridCode', data.code)
}

/** Reads what the header tells about the user; what cannot be read stays as it was. */
export const refreshHeader = () =>
  Promise.allSettled([fetchPoints(), fetchOrgSet(), fetchFace(), fetchGridCode()])
