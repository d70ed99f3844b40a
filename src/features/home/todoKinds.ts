import type { TodoCode, TodoKind } from '@/backend/todos'
import { unpacked } from '@/kit/pages'
import type { UniTodoItem } from './records'

/** Every kind of work that can wait for a user, gathered from the rooms' `todos.ts`. */
const rooms = import.meta.glob<Partial<Record<TodoCode, TodoKind>>>('../*/todos.ts', {
  eager: true,
  import: 'default',
})
export const todoKinds: Partial<Record<string, TodoKind>> = Object.assign({}, ...Object.values(rooms))

export const payloadOf = ({ extJson }: UniTodoItem) =>
  (typeof extJson === 'string' ? unpacked(extJson) : extJson) ?? {}

/** Where an item is handled by the user; undefined when it has no page. The backend may send unknown kinds. */
export const handlingOf = (item: UniTodoItem) =>
  todoKinds[item.bizCode]?.open?.(payloadOf(item), item) || undefined
