/*
 * Answers the points query with a total drawn from the user's id.
 */
import { pointsApi } from '@/features/points/api'
import { play } from '../play'
import { createRandom } from '../random'

export default play(pointsApi, {
  queryMyselfContent: (_, { user }) => ({ all: createRandom(user.id).int(20, 2400) }),
})
