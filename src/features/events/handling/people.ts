import { onScopeDispose, shallowRef } from 'vue'
import { holdersOf } from '@/backend/holders'
import type { Role } from '@/backend/me'
import { usePage } from '@/kit/pages'
import { lookUp } from '@/ui/lookUps'
import type { StepOption } from '@/ui/steps'

const PATIENCE = 5000

/** What a form has to know before it can be sent; without a signal it comes as soon as there is one. */
export function useFound<Found>(load: () => Promise<Found | undefined>) {
  const { page } = usePage()
  const found = shallowRef<Found>()
  let retry: ReturnType<typeof setTimeout> | undefined
  let open = true
  const fill = () =>
    lookUp(page, async () => (found.value = await load())).catch(
      () => open && (retry = setTimeout(fill, PATIENCE)),
    )
  void fill()
  onScopeDispose(() => {
    open = false
    clearTimeout(retry)
  })
  return found
}

/** Who holds a role where the user works, for a choice. */
export const peopleWith = async (role: Role): Promise<StepOption[]> =>
  (await holdersOf(role)).map(({ id, name }) => ({ value: id, text: name }))

/** The one whom an event goes to by his role, so that nobody has to choose him; null while his post is vacant. */
export const useHolder = (role: Role | undefined) =>
  useFound(async () => (role ? ((await peopleWith(role))[0] ?? null) : undefined))

/** A name in a text, where there is one. */
export const marked = (name = '') => name && `【${name}】`
