import { shallowReactive } from 'vue'
import type { SystemUser } from '@/backend/records'
import { systemUserApi } from '@/backend/userApi'
import { notesOf } from '@/ui/namesakes'

/** The units of people, each with the telephone number where that alone tells him from a namesake. */
export const unitsOf = (users: SystemUser[]) => notesOf(users, ({ organization }) => organization?.shortName)

/** What the register says of people, by their ids in messaging, where anybody may call himself as he likes. */
const people = shallowReactive(new Map<string, { name: string; unit: string }>())

async function askByName(name: string) {
  const { data } = await systemUserApi.getSystemUserList({ name, orgId: '', izGlobal: 0 })
  const users = data?.content ?? []
  for (const [index, unit] of unitsOf(users).entries()) {
    const { imId, name } = users[index]!
    if (imId) people.set(imId, { name, unit })
  }
}

async function askById(imId: string) {
  const { data } = await systemUserApi.getUserInfoByIm({ imId })
  if (data) people.set(imId, { name: data.name, unit: data.organization?.name ?? '' })
}

const asked = new Map<string, Promise<unknown>>()
function once(wanted: string, ask: (wanted: string) => Promise<unknown>) {
  const answer = asked.get(wanted) ?? ask(wanted).catch(() => asked.delete(wanted))
  asked.set(wanted, answer)
  return answer
}

/**
 * Tells somebody from his namesakes, and from a colleague whose name he has only taken: then his own stands before the unit.
 * A template that shows it follows the answer.
 */
export function unitOf(userID = '', name = '') {
  const person = people.get(userID)
  if (userID && name && !person)
    void once(name, askByName).then(() => people.has(userID) || once(userID, askById))
  if (!person) return ''
  return person.name === name ? person.unit : `${person.name} ${person.unit}`
}

/** The same, but only of whoever calls himself otherwise; his own name may be followed by more, such as his post. */
export function unitIfRenamed(userID = '', name = '') {
  const told = unitOf(userID, name)
  return name.startsWith(people.get(userID)?.name ?? '') ? '' : told
}
