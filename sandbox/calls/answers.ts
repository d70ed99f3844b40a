import { locationRecordApi } from '@/features/calls/api'
import { distance } from '@/ui/geography'
import { play } from '../machinery/play'
import { positions } from './positions'

export default play(locationRecordApi, {
  recordPosition({ coordinate, tencentId, avatarUrl, dutyStatus }, { world, user }) {
    positions(world).set(user.id, {
      id: `position-${user.id}`,
      userID: user.id,
      name: user.name,
      geometryGaoDeWktX: coordinate.lng,
      geometryGaoDeWktY: coordinate.lat,
      tencentId,
      avatarUrl,
      dutyStatus,
    })
  },
  getUserListByPosition: ({ id, lat, lng, distance: radius }, { world }) =>
    [...positions(world).values()].filter(
      ({ userID, geometryGaoDeWktX: x, geometryGaoDeWktY: y }) =>
        (!id || id === userID) && Number(distance(y, x, Number(lat), Number(lng))) <= Number(radius),
    ),
})
