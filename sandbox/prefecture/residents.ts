import { defineRecords } from '../machinery/world'
import { checkDigit } from '@/ui/idCard'
import { organisations } from './organisations'
import { users } from './users'

export interface Resident {
  name: string
  mobile: string
  idCard: string
  /** Where he is at home; staff have none here. */
  gridId?: string
}

const families = [...'王李张刘陈杨赵黄周吴徐孙马朱胡郭何林罗高']
const given = [...'德福生财贵林春山云秀兰芬香珍文武成平安康玉凤华明国忠']

/** The register of residents by identity number: two people of each grid, and everyone who works for the prefecture. */
export const residents = defineRecords('residents', (world, random) => {
  const all = new Map<string, Resident>()
  const two = (number: number) => String(number).padStart(2, '0')
  let mobile = 0
  for (const { id: gridId, properties, regionCode } of organisations(world).values()) {
    if (properties !== 5) continue
    for (let person = 0; person < 2; person++) {
      const birth = `${random.int(1942, 2006)}${two(random.int(1, 12))}${two(random.int(1, 28))}`
      const digits = `${regionCode.slice(0, 6)}${birth}${random.int(100, 999)}`
      const idCard = digits + checkDigit(digits)
      const name = random.pick(families) + random.pick(given) + (random.chance(0.6) ? random.pick(given) : '')
      all.set(idCard, { name, idCard, gridId, mobile: `150${String(++mobile).padStart(8, '0')}` })
    }
  }
  for (const { name, account, idCard } of users(world).values())
    all.set(idCard, { name, idCard, mobile: account })
  return all
})
