import { mallIntegralApi, pointsApi } from '@/features/personal/api'
import { play, refuse } from '../machinery/play'
import { createRandom } from '../machinery/random'
import { userByAccount, users } from '../prefecture/users'
import { defineRecords } from '../machinery/world'

const earned = (userId: string) => createRandom(userId).int(20, 2400)

/** Who has an account in the points mall. */
const members = defineRecords('mall-members', () => new Set<string>())

export default [
  ...play(pointsApi, { queryMyselfContent: (_, { user }) => ({ all: earned(user.id) }) }),
  ...play(mallIntegralApi, {
    integralInit({ rvUserId, mobile }, { world, user }) {
      if (rvUserId !== user.id || userByAccount(world, mobile) !== user) refuse('用户信息不符')
      members(world).add(rvUserId)
    },
    getMallUserInfo({ id }, { world }) {
      if (!members(world).has(id)) refuse('用户未开通积分商城')
      const points = earned(users(world).get(id)!.id)
      return { id: `member-${id}`, points, moneybag: Math.floor(points / 4), mobileMno: 0 }
    },
  }),
]
