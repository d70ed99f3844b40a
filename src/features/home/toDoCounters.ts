import { me } from '@/backend/me'
import { todoCounts, type TodoCountKey, type UniTodoCounts } from '@/backend/todos'
import type { ReplyEnvelope } from '@/backend/envelope'
import { storage, type StorageKeys } from '@/kit/storage'
import { uniTodoApi, toDoReminderApi } from './api'
import type { HomepageCounts, OtherPageCounts, TobaccoCounts } from './records'
import { asking } from './turns'

declare module '@/kit/storage' {
  interface StorageKeys {
    /** Everything that waits for the user's role, counted kinds and others. */
    todoListCount: number
    homepageOtherToDo: HomepageCounts
    otherPageToDo: OtherPageCounts
    tobaccoToDo: Partial<TobaccoCounts>
    unreadMessage: number
  }
}

type Field<Key extends keyof StorageKeys> = keyof NonNullable<StorageKeys[Key]> & string

/** A count on the phone: a storage key, or a field of the record under one. */
export type CountName =
  | TodoCountKey
  | 'todoListCount'
  | 'unreadMessage'
  | `homepageOtherToDo.${Field<'homepageOtherToDo'>}`
  | `otherPageToDo.${Field<'otherPageToDo'>}`
  | `tobaccoToDo.${Field<'tobaccoToDo'>}`

/** A template that shows a count follows it by itself. */
export function countOf(name: CountName) {
  const [key, field] = name.split('.') as [keyof StorageKeys, string?]
  const value = storage.get(key) as unknown
  return Number(field ? (value as Record<string, number> | undefined)?.[field] : value) || 0
}

function keepCounts(counts: UniTodoCounts) {
  for (const code of Object.keys(todoCounts) as (keyof UniTodoCounts)[])
    storage.set(todoCounts[code], counts[code])
}

/** Counts what waits for the user's role. What cannot be read keeps its last count, and so does an older answer. */
export async function fetchToDoReminder() {
  const role = { currentRoleId: me.roleId }
  async function read<Data>(
    ask: (query: typeof role) => Promise<ReplyEnvelope<Data>>,
    keep: (data: Data) => unknown,
  ) {
    const isNewest = asking(ask)
    const { code, data } = await ask(role)
    if (code === 0 && data && isNewest()) keep(data)
  }
  await Promise.allSettled([
    read(uniTodoApi.QueryUniTodoIconNumCount, keepCounts),
    read(uniTodoApi.handleGetUniTodoList, ({ length }) => storage.set('todoListCount', length)),
    read(toDoReminderApi.homepageOtherToDoNo, (data) => storage.set('homepageOtherToDo', data)),
    read(toDoReminderApi.otherPageToDoNo, (data) => storage.set('otherPageToDo', data)),
  ])
}
