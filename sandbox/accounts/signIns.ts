import { organisations } from '../prefecture/organisations'
import { users, type User } from '../prefecture/users'
import { DAY, defineRecords, timeText, type World } from '../machinery/world'

const clients = ['cnt_andriod', 'cnt_ios', 'cnt_desktop', 'cnt_miniapp'] as const
export type Client = (typeof clients)[number]

export interface SignIn {
  userId: string
  orgId: string
  regionCode: string
  time: string
  client: Client
}

const signIn = (world: World, { id: userId, current: { orgId } }: User, time: number, client: Client) => ({
  userId,
  orgId,
  regionCode: organisations(world).get(orgId)!.regionCode,
  time: timeText(time),
  client,
})

/** Before somebody tries the app, people have worked with it for two months. */
const before = defineRecords('sign-ins', (world, random): SignIn[] =>
  [...users(world).values()].flatMap((user) => {
    if (user.refused) return []
    const [habit, client] = [random.pick([0.1, 0.3, 0.6, 0.9]), random.pick([0, 0, 0, 1, 2, 3])]
    return Array.from({ length: 62 }, (_, days) => days)
      .filter(() => random.chance(habit))
      .map((days) =>
        signIn(world, user, world.now() - days * DAY - random.int(0, 40_000) * 1000, clients[client]!),
      )
  }),
)

const since = defineRecords('sign-ins since', () => [] as SignIn[])

/** Who signed in when, and with what. */
export const signIns = (world: World) => [...before(world), ...since(world)]

/** Somebody has signed in just now. */
export function noteSignIn(world: World, user: User, agent: string) {
  const client = /iPhone|iPad/.test(agent) ? 'cnt_ios' : /Android/.test(agent) ? 'cnt_andriod' : 'cnt_desktop'
  since(world).push(signIn(world, user, world.now(), client))
}
