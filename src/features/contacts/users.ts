import { compatibleAPI, IMMethods, store, uuidv4 } from '@/features/messaging'
import { imBusinessApi } from '@/features/messaging/api'
import type { FriendInfo } from '@/kit/messaging/records'

/** Somebody as far as he is known; friends have a remark. */
export type User = Partial<FriendInfo> & Pick<FriendInfo, 'userID' | 'nickname'>

const filled = <Fields extends object>(fields: Fields) =>
  Object.fromEntries(Object.entries(fields).filter(([, value]) => value !== '')) as Partial<Fields>

/** Finds a friend on the phone, everybody else on the server, by his id or phone number. */
export async function findUser(content: string): Promise<User | undefined> {
  const friend = store.storeFriendList.find(({ userID, phoneNumber }) =>
    [userID, phoneNumber].includes(content),
  )
  if (friend) return friend
  const { totalNumber, userFullInfoList } = await imBusinessApi.businessSearchUserInfo(content)
  const [full] = userFullInfoList
  if (!totalNumber || !full) return undefined
  const { data } = await compatibleAPI(IMMethods.GetUsersInfo, uuidv4(), [full.userID])
  return { ...full, ...(data[0]?.friendInfo ?? data[0]?.publicInfo), ...filled(full) }
}
