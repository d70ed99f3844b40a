import { readOnce } from '@/backend/readOnce'
import { borderDictApi } from './api'

const child = (parentId: string) => () => borderDictApi.getChildList({ parentId, sorts: '+sortCode' })
const named = (fatherValue: string) => () => borderDictApi.getChildListByFatherValue({ fatherValue })

const lists = {
  damageTypes: child('d9419310-6844-4c01-8f7f-6dfac024d25d'),
  /** How bad a damage is, and a problem of a day's work. */
  degrees: child('f65937e9-80bd-41bf-8f1d-5dd274842381'),
  damageReasons: child('96d94600-8298-4644-b30f-e18a6a182155'),
  nations: named('nation'),
  personTypes: named('cjry_xz'),
  transports: named('cjry_ysfs'),
}

const read = readOnce('border options', async (name: keyof typeof lists) => {
  const { code, data } = await lists[name]()
  return code === 0
    ? (data ?? []).map(({ dictLabel: text, dictValue: value }) => ({ text, value }))
    : undefined
})

/** A form reads what it offers when it opens: where it is filled in, the signal may be gone a moment later. */
export const readAhead = (...names: (keyof typeof lists)[]) => names.forEach((name) => void read(name))

/** What a form or a filter offers: `options: borderOptions('degrees')`. */
export const borderOptions = (name: keyof typeof lists) => () => read.needed(name)
