/*
 * Serves the connection of one phone. The first frame has to sign in; `login` then brings the
 * phone up to date, by missed changes or by a whole snapshot, and later frames are pings or calls
 * that `answer` looks up by method name. Each `openLine` holds its own person, line and token,
 * while sign-ins, open lines and answers already given are kept on the person and so outlast a
 * connection.
 */
import { GroupMemberRole, SendMessageFailedType, SessionError } from '@/kit/messaging/codes'
import type { Snapshot } from '@/kit/messaging/lists'
import { Refusal, type ClientFrame, type Login, type ServerFrame } from '@/kit/messaging/protocol'
import { readToken } from '../machinery/tokens'
import type { World } from '../machinery/world'
import { callAnswers, leaveCalls, pendingInvitation } from './calls'
import { conversationAnswers, conversationFor } from './conversations'
import { friendAnswers } from './friends'
import { groupAnswers } from './groupAnswers'
import { messageAnswers } from './messages'
import { friendInfo, peopleAnswers } from './people'
import { catchUp, tellOutcomes } from './reports'
import { messaging } from './messaging'
import { findPerson, refuse, type Answers, type Line, type Messaging, type Person } from './state'

const answers: Answers = {
  ...peopleAnswers,
  ...friendAnswers,
  ...groupAnswers,
  ...conversationAnswers,
  ...messageAnswers,
  ...callAnswers,
}

/** What phones show, sort, search and keep as texts. */
const TEXTS = ['clientMsgID', 'nickname', 'groupName', 'faceURL', 'notification', 'introduction', 'reqMsg']
/** No phone sends more levels of records inside of each other. */
const LEVELS = 100

/** Whether all who hear of it can read it: a changed client may send anything. */
export const isWellFormed = (value: unknown, levels = LEVELS): boolean =>
  typeof value !== 'object' ||
  !value ||
  (levels > 0 &&
    Object.entries(value).every(
      ([name, part]) => (!TEXTS.includes(name) || typeof part === 'string') && isWellFormed(part, levels - 1),
    ))

/** How many answers are kept for questions that come twice. */
const ANSWERS_KEPT = 200

/** The person that a messaging token was given to. */
export function personOfToken(world: World, token: string) {
  // A token given for another purpose finds nobody. A claim with `userId` 7 leads to the person
  // `im-7`.
  const claim = readToken(token, world.now())
  return claim?.for === 'messaging' ? findPerson(messaging(world), `im-${claim.userId}`) : undefined
}

function snapshotFor(im: Messaging, me: Person): Snapshot {
  const { userID } = me.info
  // Falsy for an unknown group or one that the person isn't in, so applications to those stay out
  // of the snapshot.
  const isManager = (groupID: string) => {
    const member = im.groups.get(groupID)?.members.get(userID)
    return member && member.roleLevel !== GroupMemberRole.Nomal
  }
  return {
    self: [me.info],
    friends: [...me.friends.keys()].map((id) => friendInfo(im, me, id)),
    blacks: [...me.blacks].map((id) => friendInfo(im, me, id)),
    groups: [...im.groups.values()].filter(({ members }) => members.has(userID)).map(({ info }) => info),
    friendApplications: [...im.friendApplications.values()].filter(
      ({ fromUserID, toUserID }) => fromUserID === userID || toUserID === userID,
    ),
    groupApplications: [...im.groupApplications.values()].filter(
      (application) => application.userID === userID || isManager(application.groupID),
    ),
    conversations: [...me.conversations.values()]
      .filter(({ isListed }) => isListed)
      .map((own) => conversationFor(im, me, own)),
  }
}

/** A newer sign-in takes the place of another phone of the same platform. */
function takePlace(me: Person, { platform, device }: Login, end: number) {
  // Only a sign-in of another device that ends later stands in the way; with equal ends the
  // newcomer wins.
  const newest = me.signIns.get(platform)
  if (newest && newest.device !== device && newest.end > end)
    refuse('账号已在其他设备登录', SessionError.Displaced)
  // The same device keeps the later end: after 200, signing in with a token that ends at 100
  // leaves 200, and another device with 150 is still refused.
  me.signIns.set(platform, { device, end: Math.max(end, newest?.device === device ? newest.end : 0) })
  for (const line of [...me.lines]) {
    if (line.platform !== platform || line.device === device) continue
    // Taken out before it is closed, so that `gone` finds nothing to delete and notes no time of
    // leaving for a displaced phone.
    me.lines.delete(line)
    line.send({ refused: SessionError.Displaced, reason: '账号已在其他设备登录' })
    line.close()
  }
}

/** A phone's connection: what it says goes to `hear`, and `gone` tells that it has ended. */
export function openLine(world: World, send: (frame: ServerFrame) => void, close: () => void) {
  const im = messaging(world)
  let me: Person | undefined
  let line: Line | undefined
  let token = ''

  function login(given: Login) {
    token = given.token
    const claim = readToken(token, world.now())
    const person = personOfToken(world, token)
    if (!claim) refuse('登录已过期', SessionError.TokenExpired)
    if (!person || person.info.userID !== given.userID) return refuse('登录无效', SessionError.TokenInvalid)
    takePlace(person, given, claim!.end)
    me = person
    // Positions count only within the same `im`. 0 is a valid one, hence the comparison with
    // `undefined`.
    const isKnown = given.world === im.id && given.position !== undefined
    line = {
      platform: given.platform,
      device: given.device,
      send,
      close,
      position: isKnown ? given.position! : 0,
    }
    // Has to come before the line is added, or `me.lines` would not be empty.
    if (given.isStart && !me.lines.size) leaveCalls(im, me)
    me.lines.add(line)
    if (isKnown) catchUp(line, me)
    else {
      send({ beginning: true })
      // The snapshot holds all changes so far, so the line goes on from their present number.
      // Nothing is awaited in between, and no change can slip in.
      line.position = me.changes.length
      send({ snapshot: snapshotFor(im, me), world: im.id, position: line.position })
    }
    send({ welcome: true, now: world.now() })
    if (!given.isStart) tellOutcomes(line, me)
    me.leftAt.delete(line.device)
    if (given.isStart) return
    const waiting = pendingInvitation(im, me)
    if (waiting) send({ changes: [{ event: 'onReceiveNewInvitation', record: waiting }] })
  }

  async function answer({ id, method, args }: Extract<ClientFrame, { id: string }>): Promise<ServerFrame> {
    try {
      // `hasOwn` keeps inherited names such as `toString` from passing as methods.
      if (!Object.hasOwn(answers, method)) return refuse(`沙箱尚不支持 ${method}`)
      if (!isWellFormed(args)) refuse('数据格式错误')
      const answering = answers[method] as (who: object, ...given: unknown[]) => unknown
      world.calls.push({ key: method, name: method, args })
      // Each trouble is used up by one call: with two in the list, the third call goes through
      // undisturbed.
      const trouble = world.troubles.get(method)?.shift()
      if (trouble?.delay) await new Promise((resolve) => setTimeout(resolve, trouble.delay))
      if (trouble?.refuse) refuse(trouble.refuse)
      // The connection ends but the call is still carried out, and its answer is kept for when the
      // phone asks again.
      if (trouble?.lost) close()
      return { id, data: answering({ im, me, line }, ...args) ?? null }
    } catch (error) {
      if (!(error instanceof Refusal)) console.error(method, error)
      // An error other than a `Refusal` normally has no `errCode` and is answered as `Unknown`.
      const { errCode = SendMessageFailedType.Unknown, message } = error as Refusal
      return { id, errCode, errMsg: message }
    }
  }

  return {
    async hear(text: string) {
      let frame: ClientFrame
      try {
        frame = JSON.parse(text) as ClientFrame
        if ('login' in frame) return login(frame.login)
        // Checked for every frame, since a token can run out while the connection is open.
        if (!me || !readToken(token, world.now())) refuse('登录已过期', SessionError.TokenExpired)
      } catch (error) {
        if (error instanceof Refusal) send({ refused: error.errCode, reason: error.message })
        return close()
      }
      if ('ping' in frame) return send({ pong: true })
      const { answered } = me!
      // The promise is kept, not its result, and before it is awaited. A question that comes again
      // while the first is still being worked on thus waits for the same answer, and a message
      // isn't sent twice.
      const given = answered.get(frame.id) ?? answer(frame)
      answered.set(frame.id, given)
      // A map keeps the order of insertion, so the 201st answer pushes out the oldest.
      if (answered.size > ANSWERS_KEPT) answered.delete(answered.keys().next().value!)
      send(await given)
    },
    gone() {
      if (me && line && me.lines.delete(line)) me.leftAt.set(line.device, Date.now())
    },
  }
}
