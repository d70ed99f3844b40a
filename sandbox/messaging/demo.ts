import { GroupJoinSource, GroupType, MessageType, SessionType } from '@/kit/messaging/codes'
import { organisations } from '../prefecture/organisations'
import type { Random } from '../machinery/random'
import { users, type User } from '../prefecture/users'
import { HOUR, MINUTE, type World } from '../machinery/world'
import { channelBetween, ownOf } from './conversations'
import { applyToFriend, befriend } from './friends'
import { applyToGroup } from './groupApplications'
import { createGroup } from './groups'
import { post } from './messages'
import { createPerson, personWith, type Channel, type Messaging, type Person } from './state'
import { fileAt, reports } from './exchange'
import { dialogues, notices, remarks } from './talk'

/** People write while they are at work. */
function workingTime(time: number) {
  const date = new Date(time)
  if (date.getHours() >= 18) date.setHours(17)
  // Before eight means the afternoon of the day before.
  if (date.getHours() < 8) date.setHours(-8)
  return date.getTime()
}

/** The demo accounts have friends, groups and conversations behind them, and a few things waiting. */
export function fillDemo(im: Messaging, world: World, random: Random) {
  const present = im.now
  const all = [...users(world).values()]
  const of = ({ id }: User) => personWith(im, `im-${id}`)
  const demos = all.filter(({ demo }) => demo).map(of)
  const colleagues = all.filter(({ demo }) => !demo).map(of)

  /** Lets time pass from `hours` ago on, a few minutes with every step. */
  function since(hours: number, steps: (() => void)[]) {
    let time = workingTime(present() - hours * HOUR)
    im.now = () => time
    for (const step of steps) {
      step()
      time += random.int(1, 9) * MINUTE
    }
  }

  /** Everybody has read everything but, now and then, the last thing. */
  function read(channel: Channel) {
    for (const person of channel.people()) {
      const own = ownOf(person, channel)
      const last = channel.messages.at(-1)!
      const misses = own.unreadCount > 0 && last.message.sendID !== person.info.userID && random.chance(0.3)
      own.unreadCount = misses ? 1 : 0
      for (const kept of channel.messages) if (!misses || kept !== last) kept.readers.add(person.info.userID)
    }
  }

  function talk(one: Person, other: Person) {
    befriend(im, one, other)
    const channel = channelBetween(im, one, other)
    const lines = random.pick(dialogues)
    since(
      random.int(1, 150),
      lines.map((content, index) => () => post(im, channel, index % 2 ? other : one, { content })),
    )
    read(channel)
  }

  function found(groupName: string, people: Person[], more: object = {}) {
    const [owner, admin, ...others] = people as [Person, Person, ...Person[]]
    since(24 * random.int(100, 300), [() => createGroup(im, owner, { groupName, ...more }, [admin], others)])
    const { channel } = [...im.groups.values()].at(-1)!
    const said = random.int(0, remarks.length - 5)
    since(
      random.int(1, 40),
      remarks
        .slice(said, said + 5)
        .map((content) => () => post(im, channel, random.pick(people), { content })),
    )
    read(channel)
  }

  demos.forEach((person, index) => {
    for (const distance of [1, 2, 5]) talk(person, demos[(index + distance) % demos.length]!)
  })

  const unit = { ex: JSON.stringify({ type: 'system' }) }
  for (const orgId of new Set(all.filter(({ demo }) => demo).map(({ current }) => current.orgId))) {
    const people = all.filter(({ current }) => current.orgId === orgId).map(of)
    found(organisations(world).get(orgId)!.name, people, unit)
  }
  found('平安建设工作群', demos, { groupType: GroupType.WorkingGroup })
  const { channel } = [...im.groups.values()].at(-1)!
  const said = reports(world)
  since(
    2,
    said.map((message, index) => () => {
      const earlier = channel.messages.at(-1)!.message
      post(im, channel, demos[1 + (index % 3)]!, message(earlier, demos[0]!.info))
    }),
  )
  read(channel)
  found('网格走访交流群', demos.slice(10, 30))

  const office = createPerson('im-notice', '系统通知')
  im.people.set(office.info.userID, office)
  for (const person of demos) {
    const channel = channelBetween(im, office, person, SessionType.Notification)
    const notice = ({ text, picture }: (typeof notices)[number]) => {
      const detail = JSON.stringify({
        notificationName: office.info.nickname,
        text,
        mixType: picture ? 1 : 0,
        ...(picture && { pictureElem: { sourcePicture: { url: fileAt(picture) } } }),
      })
      post(im, channel, office, {
        contentType: MessageType.NOTIFICATION,
        notificationElem: { detail, defaultTips: text },
      })
    }
    notices.forEach((said, index) => since(24 * (notices.length - index) - 20, [() => notice(said)]))
    read(channel)
  }

  since(
    5,
    demos.map(
      (person, index) => () => applyToFriend(im, colleagues[index]!, person, '您好，我是新来的网格员。'),
    ),
  )
  const [meeting] = [...im.groups.values()].filter(({ info }) => info.groupName === '网格走访交流群')
  since(3, [
    () => applyToGroup(im, colleagues[0]!, meeting!, '申请加入，方便交流走访情况。', GroupJoinSource.Search),
  ])

  im.now = present
  // Nobody has to catch up with what was there from the beginning.
  for (const person of im.people.values()) person.changes = []
}
