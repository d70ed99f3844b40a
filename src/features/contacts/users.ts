import { compatibleAPI, IMMethods, store, uuidv4 } from '@/features/messaging'
import { imBusinessApi } from '@/features/messaging/api'
import type { FriendInfo } from '@/kit/messaging/records'

/** Somebody as far as he is known; friends have a remark. */
export type User = Partial<FriendInfo> & Pick<FriendInfo, 'userID' | 'nickname'>

const filled = <Fields extends object>(fields: Fields) =>
  Object.fromEntries(Object.entries(fields).filter(([, value]) => value !== '')) as Partial<Fields>

/** Finds a friend on the phone, everybody else on the server, by his account, phone number or id. */
export async function findUser(content: string): Promise<User | undefined> {
  const friend = store.storeFriendList.find(({ userID, phoneNumber }) =>
    [userID, phoneNumber].includes(content),
  )
  if (friend) return friend
  const { totalNumber, userFullInfoList: users = [] } = await imBusinessApi.businessSearchUserInfo(content)
  const named = users.find(({ userID, phoneNumber }) => [userID, phoneNumber].includes(content))
  // A name finds somebody only where nobody else bears it.
  const full = named ?? (totalNumber === 1 ? users[0] : undefined)
  if (!full) return undefined
  const { data } = await compatibleAPI(IMMethods.GetUsersInfo, uuidv4(), [full.userID])
  return { ...full, ...(data[0]?.friendInfo ?? data[0]?.publicInfo), ...filled(full) }
}
