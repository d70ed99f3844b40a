import { registerLogApi } from '@/features/directory/api'
import { play } from '../play'

export default play(registerLogApi, { dataBuryingPoint: () => null })
