import type { Slot } from '@/features/responsible/records'
import { pick } from '@/kit/pages'
import { storage } from '@/kit/storage'

/** Asks for the person of a slot; among the grids only the given one is offered. */
export function pickResponsible({ value, text }: Slot, gridId = '') {
  storage.set('currentGridId', gridId)
  return pick('/grassrootsGovernance/needHelpPersonnel/components/addResponsible', { id: value, type: text })
}
