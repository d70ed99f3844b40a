import { levelApi } from '@/features/care/api'
import { play } from '../play'
import { stabilityDetails, stabilityTypes } from './classification'

export default play(levelApi, {
  getStabilityTypeList: () => stabilityTypes,
  getStabilityDetailList: ({ typeId }) => stabilityDetails.filter((detail) => detail.typeId === typeId),
})
