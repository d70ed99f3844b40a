import { createToken } from '../machinery/tokens'
import { HOUR, type World } from '../machinery/world'
import { channelBetween } from './conversations'
import { post } from './messages'
import { messaging } from './messaging'
import { findPeople } from './state'

/** Gives one user many conversations, the newest of them a long one; the speed is measured with them. */
export function fillCrowd(world: World, conversations: number, messages: number) {
  const im = messaging(world)
  const [me, ...partners] = findPeople(
    im,
    [...im.users.keys()].slice(-conversations - 1).map((id) => `im-${id}`),
  )
  for (const partner of partners) {
    const channel = channelBetween(im, me!, partner)
    for (let count = partner === partners.at(-1) ? messages : 1; count; count--)
      post(im, channel, partner, { content: `第${count}次走访已经完成，没有发现新的情况。` })
  }
  me!.changes = []
  const { userID, phoneNumber: account } = me!.info
  const { userID: longest, nickname: partner } = partners.at(-1)!.info
  const claim = { for: 'messaging', userId: userID.replace('im-', ''), end: Date.now() + HOUR }
  return { userID, token: createToken(claim), account, partner, longest: `single_${longest}` }
}
