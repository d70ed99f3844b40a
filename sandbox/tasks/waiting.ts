import type { Waiting } from '../home/todos'
import { subTasks, waitingTask } from './records'

export default {
  kinds: ['SHANGJI_JIAOBAN'],
  items: (world) => subTasks(world).map(waitingTask),
} satisfies Waiting
