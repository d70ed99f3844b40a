import { sentClass, type Classified } from '@/features/care'
import type { Grid } from '@/features/grids/records'
import { identityNumber, isIdCard } from '@/ui/checks'
import type { CaseParty, HelpResident } from '../records'

/** A party on the way into the ledger of persons needing help. */
export interface PartyToHelp extends Classified {
  /** Tells the parties of a case apart. */
  id: number
  name: string
  idCard: string
  mobile: string
  grid: Grid | undefined
}

export const partyToHelp = ({ name, certificateCode, mobile }: CaseParty, id: number): PartyToHelp => ({
  id,
  name: name ?? '',
  idCard: identityNumber(certificateCode ?? ''),
  mobile: mobile ?? '',
  grid: undefined,
  level: undefined,
  detail: undefined,
})

const checks = {
  name: ({ name }) => !name.trim() && '请完善需要转帮扶对象的涉案人员姓名',
  idCard: ({ idCard }) => !isIdCard(idCard) && '请完善并正确填写需要转帮扶对象的涉案人员证件号',
  mobile: ({ mobile }) => !mobile && '请完善需要转帮扶对象的涉案人员联系方式',
  grid: ({ grid }) => !grid && '请完善需要转帮扶对象所属网格信息',
  level: ({ level }) => !level && '请完善需要转帮扶对象的涉案人员帮扶级别',
  detail: ({ detail }) => !detail && '请完善需要转帮扶对象的涉案人员帮扶类别',
} satisfies Record<string, (party: PartyToHelp) => string | false>
export type PartyField = keyof typeof checks

/** What is missing, one kind of it after the other; each party's fields have messages of their own. */
export const missingOf = (parties: PartyToHelp[]) =>
  Object.fromEntries(
    Object.entries(checks).flatMap(([field, check]) =>
      parties.map((party) => [`${field} ${party.id}`, check(party)]),
    ),
  )

export function helpResidentOf({ id: _, grid, level, detail, ...person }: PartyToHelp): HelpResident {
  const { detailList: __, ...classified } = sentClass({ level, detail })
  const { id: reGridId, name: reGridName, region, regionCode } = grid!
  return { ...person, ...classified, reGridId, reGridName, region, regionCode }
}
