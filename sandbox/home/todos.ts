import type { TodoCode } from '@/backend/todos'
import type { UniTodoItem } from '@/features/home/records'
import { todoKinds } from '@/features/home/todoKinds'
import type { Flow } from '../machinery/flow'
import type { Who } from '../machinery/play'
import { defineRecords, timeText, type World } from '../machinery/world'

/** Who sees an item: one user, whoever acts in a role of an organisation, or everybody there. */
export type Receiver = { userId: string } | { orgId: string; roleId?: string }

interface Todo extends Omit<UniTodoItem, 'bizCodeName'> {
  bizCode: TodoCode
  receiver: Receiver
}

/** What waits follows from the flows that the domains declare in their `flow.ts`, one or several. */
const flows = Object.values(
  import.meta.glob<Flow | Flow[]>(['../*/flow.ts', '!../machinery/*'], { eager: true, import: 'default' }),
).flat()

/** What waits without a flow. */
const todos = defineRecords('todos', () => new Map<string, Todo>())

/** Gives somebody something to do, without a flow. */
export const addTodo = (world: World, item: Omit<Todo, 'createdDate'>) =>
  void todos(world).set(item.id, { ...item, createdDate: timeText(world.now()) })
export const finishTodo = (world: World, id: string) => todos(world).delete(id)

/** Everything that waits for whoever calls, the newest first, also within a second. */
export function todosOf(who: Who) {
  const { world, user, org, roleId } = who
  const mine = ({ receiver }: Todo) =>
    'userId' in receiver
      ? receiver.userId === user.id
      : receiver.orgId === org.id && (!receiver.roleId || receiver.roleId === roleId)
  return [...flows.flatMap((flow) => flow.todos(who)), ...[...todos(world).values()].filter(mine).reverse()]
    .map((item) => ({ ...item, bizCodeName: todoKinds[item.bizCode]?.name ?? '' }))
    .sort((a, b) => b.createdDate.localeCompare(a.createdDate))
}
