import { me } from '@/backend/me'
import { migrantsApi } from './api'
import type { Migrant } from './records'

/** Personal data are for the prefecture, and for whoever entered them. */
export const isOpenToMe = (entryUserId?: string) =>
  me.level === 'prefecture' || (Boolean(entryUserId) && entryUserId === me.id)

export const readMigrant = async (id: string | undefined) =>
  id
    ? migrantsApi.gridMigrantsDetail({ id })
    : { code: 1, desc: '记录信息错误！', data: undefined as unknown as Migrant }
