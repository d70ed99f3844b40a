import { gridTurnFlow } from './turns'

export default [gridTurnFlow]
