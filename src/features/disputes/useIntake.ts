import { goBack, isBackOn, pageBelow, replacePage, usePage } from '@/kit/pages'
import { forgetDraft } from '@/ui/drafts'

/**
 * The form below, whose dispute a page stores. It ends with that, or goes on with the stored dispute by its `id`:
 * whoever comes back to it, also after a reload or while the dispute was on its way, registers nothing twice. The page
 * that stores it closes without a pause: a reload would bring it back with the dispute to store.
 */
export function useIntake() {
  const intake = pageBelow(usePage().page)
  return async function storedAs(id?: string) {
    if (!intake) return
    forgetDraft(intake)
    if (!(await isBackOn(intake))) return
    if (id) replacePage('/disputesResolvePlatform/resolveReport/index', { id })
    else goBack()
  }
}
