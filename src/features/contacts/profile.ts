import dayjs from 'dayjs'
import { store } from '@/features/messaging'
import { imBusinessApi } from '@/features/messaging/api'
import type { SelfInfo } from '@/kit/messaging/records'

/** How a profile shows what `gender` and `birth` hold. */
export const genderOf = (gender = 0) => ['保密', '男', '女'][gender] ?? '保密'
/** Midnight in the summers of 1986 to 1991, when clocks in China were an hour ahead, is 23:00 of the day before now. */
export const birthdayOf = (birth = 0) =>
  birth &&
  dayjs(birth * 1000)
    .add(1, 'hour')
    .format('YYYY-MM-DD')

/** Stores fields of the user's own profile and shows them. */
export async function saveProfile(fields: Partial<SelfInfo>) {
  await imBusinessApi.businessInfoUpdate({ userID: store.storeCurrentUserID, ...fields })
  await store.user.updateBusinessInfo()
}
/** What is said of it. */
export const saved = { ok: '修改成功', fail: '修改失败' }
