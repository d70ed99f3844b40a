import { shallowReactive } from 'vue'
import { systemUserApi } from '@/backend/userApi'

/** The units of people by their ids in messaging, which itself knows only names. */
const units = shallowReactive(new Map<string, string>())
const asked = new Set<string>()

async function ask(name: string) {
  const { data } = await systemUserApi.getSystemUserList({ name, orgId: '', izGlobal: 0 })
  for (const { imId, organization } of data?.content ?? []) if (imId) units.set(imId, organization?.shortName)
}

/** Tells somebody from his namesakes; a template that shows it follows the answer. */
export function unitOf(userID = '', name = '') {
  if (name && !asked.has(name)) {
    asked.add(name)
    ask(name).catch(() => asked.delete(name))
  }
  return units.get(userID) ?? ''
}

/** Who in a list shares his name with others. */
export function namesakes(names: string[]) {
  const seen = new Set<string>()
  return new Set(names.filter((name) => seen.has(name) || !seen.add(name)))
}
