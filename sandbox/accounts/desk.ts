import { BORDER_ACCOUNT, REFUSED, SEVERAL_ORGANISATIONS, type TokenGrant } from '@/features/accounts/records'
import { organisations } from '../prefecture/organisations'
import { refuse } from '../machinery/play'
import { workerIdentityOf } from '../machinery/session'
import { createToken } from '../machinery/tokens'
import { isBorderOnly, type User } from '../prefecture/users'
import { DAY, defineRecords, MINUTE, type World } from '../machinery/world'
/** How long tokens live, in seconds. */
export const TOKEN_LIFE = 7200

/** Something that is good until a moment. */
interface Passing<Value> {
  value: Value
  end: number
}

interface Pass {
  purpose: string
  userId: string
  orgId?: string
}

/** What the sign-in desk of the worker backend remembers. */
export const desk = defineRecords('sign-in', () => ({
  /** The last SMS code by mobile number. */
  codes: new Map<string, Passing<string>>(),
  /** Accounts that were just asked to name an organisation. */
  choosing: new Map<string, Passing<true>>(),
  /** Tickets and other passes that work once, with whom they stand for. */
  passes: new Map<string, Passing<Pass>>(),
  /** The user whom a device signs in. */
  devices: new Map<string, string>(),
  /** What the governance backend last told a user about himself. */
  told: new Map<string, string>(),
}))

/** Takes something out that works once; nothing when its time is over. */
export function take<Value>(world: World, kept: Map<string, Passing<Value>>, key: string) {
  const found = kept.get(key)
  kept.delete(key)
  return found && found.end > world.now() ? found.value : undefined
}

export function givePass(world: World, purpose: string, userId: string, orgId?: string) {
  const pass = crypto.randomUUID()
  desk(world).passes.set(pass, {
    value: { purpose, userId, ...(orgId && { orgId }) },
    end: world.now() + MINUTE,
  })
  return pass
}

export function takePass(world: World, purpose: string, pass: string) {
  const found = take(world, desk(world).passes, pass)
  return found?.purpose === purpose ? found : refuse('登录凭证已失效')
}

/** Nobody renews it: it lasts as long as a session may. */
export const messagingToken = (world: World, { id: userId }: User) =>
  createToken({ for: 'messaging', userId, end: world.now() + 30 * DAY })

export function grant(world: World, user: User, orgId?: string): TokenGrant {
  const { regionCode, ...identity } = workerIdentityOf(world, user, orgId)
  const deviceId = [...desk(world).devices].find(([, userId]) => userId === user.id)?.[0] ?? ''
  return {
    access_token: createToken({ for: 'worker', userId: user.id, end: world.now() + TOKEN_LIFE * 1000 }),
    expires_in: TOKEN_LIFE,
    regionCode,
    expand: { id: user.id, name: user.name, account: user.account, deviceId, ...identity },
  }
}

/** The answer to a user who has proved who he is. */
export function admit(world: World, user: User, orgId?: string) {
  if (user.refused) refuse(user.refused, REFUSED)
  user.isSignedIn = true
  if (isBorderOnly(user)) refuse('请使用强边固防账号登录', BORDER_ACCOUNT)
  if (user.posts.length > 1 && !orgId) {
    desk(world).choosing.set(user.account, { value: true, end: world.now() + MINUTE })
    const orgs = user.posts.map((post) => organisations(world).get(post.orgId)!)
    refuse(JSON.stringify(orgs.map(({ id, name }) => ({ id, name }))), SEVERAL_ORGANISATIONS)
  }
  if (orgId && !user.posts.some((post) => post.orgId === orgId)) refuse('不属于该单位')
  return grant(world, user, orgId)
}
