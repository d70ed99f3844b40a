import type { ReplyEnvelope } from '@/backend/envelope'
import { storage, type StorageKeys } from '@/kit/storage'
import { commandCentreApi, toDoReminderApi } from './api'
import type { HomepageCounts, OtherPageCounts, TobaccoCounts, UniTodoCounts } from './records'
import { todoKinds, type TodoCountKey } from './todoKinds'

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
  for (const [code, { key }] of Object.entries(todoKinds))
    if (key) storage.set(key, counts[code as keyof UniTodoCounts])
}

/** Counts what waits for the user's role. What cannot be read keeps its last count. */
export async function fetchToDoReminder() {
  const role = { currentRoleId: storage.get('JCZLBusinessRoleId') }
  const read = async <Data>(request: Promise<ReplyEnvelope<Data>>, keep: (data: Data) => unknown) => {
    const { code, data } = await request
    if (code === 0 && data) keep(data)
  }
  await Promise.allSettled([
    read(commandCentreApi.QueryUniTodoIconNumCount(role), keepCounts),
    read(commandCentreApi.handleGetUniTodoList(role), ({ length }) => storage.set('todoListCount', length)),
    read(toDoReminderApi.homepageOtherToDoNo(role), (data) => storage.set('homepageOtherToDo', data)),
    read(toDoReminderApi.otherPageToDoNo(role), (data) => storage.set('otherPageToDo', data)),
  ])
}
