import { shallowRef, watch } from 'vue'
import { dataOf } from '@/backend/envelope'
import { pictureUrl } from '@/ui/storedPictures'
import { lawyerAdviceApi } from './api'

export interface Portrait {
  name: string
  url: string
}

/** The stored portrait of a lawyer. Entries of a conversation know him by his name alone. */
export function usePortrait(id: () => string | null | undefined) {
  const portrait = shallowRef<Portrait>()
  watch(
    id,
    async (asked) => {
      const lawyer = asked ? await dataOf(lawyerAdviceApi.viewLegalUserDetail({ id: asked })) : undefined
      const url = lawyer?.photo && (await pictureUrl(lawyer.photo, 'worker').catch(() => ''))
      if (asked === id()) portrait.value = url ? { name: lawyer.name, url } : undefined
    },
    { immediate: true },
  )
  return portrait
}
