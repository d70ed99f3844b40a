import { watch } from 'vue'
import { usePage } from '@/kit/pages'
import { inTime } from '@/kit/until'
import { fillIn } from './drafts'
import { lookUp } from './lookUps'
import type { ReadingState } from './useReading'

/**
 * A form begins without what could not be read, and takes it in as soon as it is there. By then its user has gone on:
 * `whenLate(persons, (found) => …)` fills only what is still empty.
 */
export function whenLate<Data>(
  { data, state }: ReadingState<Data>,
  fill: (found: NonNullable<Data>) => unknown,
) {
  const { page } = usePage()
  watch(data, (found) => found && fillIn(page, () => fill(found)))
  // What is sent while it is read again waits for it.
  watch(
    () => state.loading,
    (isLoading, _, onEnd) => {
      if (isLoading) void lookUp(page, () => new Promise<void>((resolve) => onEnd(() => resolve())))
    },
  )
}

/** Milliseconds that a record waits for what is read beside it. */
const PATIENCE = 5000
/** What stands beside a record and appears as soon as it is there: on a silent line nobody waits for it any longer. */
export const soon = (beside: Promise<unknown>) => inTime(beside, PATIENCE)
