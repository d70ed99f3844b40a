import { shallowReactive } from 'vue'
import type { SystemUser } from '@/backend/records'
import { systemUserApi } from '@/backend/userApi'
import { notesOf } from '@/ui/namesakes'

/** The units of people, each with the telephone number where that alone tells him from a namesake. */
export const unitsOf = (users: SystemUser[]) => notesOf(users, ({ organization }) => organization?.shortName)

/** The same by their ids in messaging, which itself knows only names. */
const units = shallowReactive(new Map<string, string>())
const asked = new Set<string>()

async function ask(name: string) {
  const { data } = await systemUserApi.getSystemUserList({ name, orgId: '', izGlobal: 0 })
  const users = data?.content ?? []
  for (const [index, unit] of unitsOf(users).entries())
    if (users[index]!.imId) units.set(users[index]!.imId, unit)
}

/** Tells somebody from his namesakes; a template that shows it follows the answer. */
export function unitOf(userID = '', name = '') {
  if (name && !asked.has(name)) {
    asked.add(name)
    ask(name).catch(() => asked.delete(name))
  }
  return units.get(userID) ?? ''
}
