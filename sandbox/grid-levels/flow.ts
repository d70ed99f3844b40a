import type { Flow } from '../machinery/flow'
import { gradingFlow } from './gradings'
import { gridTurnFlow } from './turns'

/** A proposed level waits under the id of its grid. */
const gradings: Flow = {
  todos: (who) =>
    gradingFlow.todos(who).map((item) => ({ ...item, id: (item.extJson as { id: string }).id })),
}

export default [gridTurnFlow, gradings]
