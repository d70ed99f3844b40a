/*
 * Gathers the default exports of the other folders' rows.ts into one list, arrays flattened.
 */
import type { defineRows } from './rows'

/** What every domain hands out. */
type Rows = Pick<ReturnType<typeof defineRows>, 'figures' | 'overview' | 'entries'>
export const domains = Object.values(
  import.meta.glob<Rows | Rows[]>(['../*/rows.ts', '!../machinery/*'], { eager: true, import: 'default' }),
).flat()
