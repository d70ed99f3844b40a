import type { TodoCode, UniTodoItem } from '@/features/home/records'
import type { Who } from '../play'
import { defineRecords, timeText, type World } from '../world'
import { inventTodos } from './invented'

/** Kinds of the to-do list, and what is only counted: mail, advice, activities to approve. */
export type WaitingCode = TodoCode | 'mail' | 'adviceRecordCount' | 'activities'

/** Who sees an item: one user, whoever acts in a role of an organisation, or everybody there. */
export type Receiver = { userId: string } | { orgId: string; roleId?: string }

export interface Todo extends Omit<UniTodoItem, 'bizCodeName'> {
  /** The id of the domain's own record, by which the item is handed on and finished. */
  id: string
  bizCode: WaitingCode
  receiver: Receiver
}

/** A domain with flows of its own tells in its `waiting.ts` what waits when the world begins, and of which kinds. */
export interface Waiting {
  kinds: WaitingCode[]
  items: (world: World) => Todo[]
}
const domains = import.meta.glob<{ default: Waiting }>('../*/waiting.ts', { eager: true })

const todos = defineRecords('todos', (world, random) => {
  const own = Object.values(domains).map((domain) => domain.default)
  const owned = own.flatMap(({ kinds }) => kinds)
  const invented = inventTodos(world, random).filter(({ bizCode }) => !owned.includes(bizCode))
  const items = [...invented, ...own.flatMap((domain) => domain.items(world))]
  return new Map(items.map((item) => [item.id, item]))
})

const names: Partial<Record<WaitingCode, string>> = {
  MDJF_BL: '矛盾纠纷办理',
  MDJF_SP: '矛盾纠纷审批',
  MDJF_RECIVE_CDB: '矛盾纠纷催督办',
  BFDX_DTTZ: '帮扶对象动态调整',
  BFDX_YJ: '帮扶对象预警',
  BFDX_RG: '帮扶对象入格',
  WG_DTTZ: '网格动态调整',
  WG_ZZ: '网格整治',
  WG_FJGLSH: '网格分级管理审核',
  WLRY_LGQR: '外来人员离格确认',
  WLRY_WBLJZZTS: '外来人员推送',
  CZF_TS: '出租房推送',
  QFQZ_GZKZ: '群防共治任务',
  SHANGJI_JIAOBAN: '上级交办任务',
  EVENT_FLOW: '案事件办理',
  EVENT_FLOW_REMIND: '案事件催督办',
}

/** Gives somebody something to do. */
export function addTodo(world: World, item: Omit<Todo, 'createdDate'>) {
  // What is handed on joins the others anew.
  todos(world).delete(item.id)
  todos(world).set(item.id, { ...item, createdDate: timeText(world.now()) })
}

/** The next step belongs to somebody else, who finds the changed payload. */
export function handOnTodo(world: World, id: string, receiver: Receiver, change: Partial<Todo> = {}) {
  const item = todos(world).get(id)
  if (item) addTodo(world, { ...item, ...change, receiver })
}

export const finishTodo = (world: World, id: string) => todos(world).delete(id)

/** Everything that waits for whoever calls, the newest first, also within a second. */
export function todosOf({ world, user, org, roleId }: Who) {
  const mine = ({ receiver }: Todo) =>
    'userId' in receiver
      ? receiver.userId === user.id
      : receiver.orgId === org.id && (!receiver.roleId || receiver.roleId === roleId)
  return [...todos(world).values()]
    .filter(mine)
    .reverse()
    .map((item) => ({ ...item, bizCodeName: names[item.bizCode] ?? '' }))
    .sort((a, b) => b.createdDate.localeCompare(a.createdDate))
}
