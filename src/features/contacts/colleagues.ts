import { ref } from 'vue'
import { me } from '@/backend/me'
import { asReply, type ReplyEnvelope } from '@/backend/envelope'
import type { SystemUser } from '@/backend/records'
import { systemUserApi } from '@/backend/userApi'
import { store, unitsOf } from '@/features/messaging'
import { formatChooseData } from '@/ui/initials'
import { inPortions } from '@/ui/inPortions'
import { usePagedList } from '@/ui/usePagedList'
import { listedUser, type Listed } from './listed'

type Users = Promise<ReplyEnvelope<SystemUser[]>>

/** Whose users the store holds. */
let organisation = ''

/** The users of the own organisation, asked for once; with a name those of all organisations who bear it. */
async function colleagues(name: string): Users {
  if (name) {
    const reply = await systemUserApi.getSystemUserList({ name, orgId: '', izGlobal: 0 })
    return { ...reply, data: reply.data?.content ?? [] }
  }
  const { userList } = store.contact.state
  const orgId = me.org?.id ?? ''
  if (userList.length && organisation === orgId) return asReply(userList)
  const reply = await systemUserApi.getAppUserList({ orgId })
  if (reply.code !== 0) return reply
  store.contact.SET_USER_LIST(reply.data ?? [])
  organisation = orgId
  return reply
}

function fromAToZ(users: SystemUser[]): Listed[] {
  const units = unitsOf(users)
  const { indexList, dataList } = formatChooseData(
    users.map((user, index) => ({ ...user, unit: units[index] })),
  )
  return dataList.flatMap((group, index) =>
    group.map((user, place) => ({
      ...listedUser(user, user.unit),
      ...(!place && { letter: indexList[index] }),
      isLast: place === group.length - 1,
    })),
  )
}

/** People from A to Z with the name they are searched by, for `<ChooseIndexList>`. */
export function usePeople(load: (name: string) => Users = colleagues) {
  const name = ref('')
  const people = inPortions(async () => {
    const { data, ...reply } = await load(name.value)
    return { ...reply, data: fromAToZ(data ?? []) }
  })
  const list = usePagedList<Listed>({
    // Thousands may share a surname. Fewer, and all of the own organisation, are there at once: a tap on any letter leads
    // to its people.
    load: (page) => people.load(name.value ? page : { page: 1, limit: Number.MAX_SAFE_INTEGER }),
    key: ({ id, name, note }) => id || `${name} ${note}`,
    limit: 500,
  })
  return { name, list }
}
