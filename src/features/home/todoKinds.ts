import type { TodoCode, TodoKind } from '@/backend/todos'
import { unpacked } from '@/kit/pages'
import type { UniTodoItem } from './records'

/** Every kind of work that can wait for a user, gathered from the rooms' `todos.ts`. */
const rooms = import.meta.glob<Partial<Record<TodoCode, TodoKind>>>('../*/todos.ts', {
  eager: true,
  import: 'default',
})
export const todoKinds: Partial<Record<string, TodoKind>> = Object.assign({}, ...Object.values(rooms))

/** Where an item is handled by the user; undefined when it has no page. The backend may send unknown kinds. */
export function handlingOf(item: UniTodoItem) {
  const { extJson } = item
  const payload = typeof extJson === 'string' ? unpacked(extJson) : extJson
  return todoKinds[item.bizCode]?.open?.(payload ?? {}, item) || undefined
}
