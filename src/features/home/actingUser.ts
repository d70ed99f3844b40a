import { computed } from 'vue'
import type { CurrentOrg } from '@/backend/records'
import { storage } from '@/kit/storage'

/** In which role and organisation the user acts: what he may use and what he sees follow from it. */
export interface ActingUser {
  roleId: string
  org: CurrentOrg
}

/** Nobody until the governance backend has told who signed in. */
export const actingUser = computed((): ActingUser | undefined => {
  const org = storage.get('orgJCZL')
  return org && { roleId: storage.get('JCZLBusinessRoleId') ?? '', org }
})

/** Counties and the prefecture, with their member units. */
export const isCountyLevel = ({ org }: ActingUser) => org.regionCode.endsWith('000000')

/** A member of the law-popularisation work group. */
export const isInOutreachGroup = computed(() =>
  Boolean(storage.get('orgJCZLRoles')?.some(({ id }) => id.startsWith('pfqj_gzz_'))),
)
