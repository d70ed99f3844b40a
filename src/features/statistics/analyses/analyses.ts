import { me } from '@/backend/me'
import type { ReplyEnvelope } from '@/backend/envelope'
import { levelApi } from '@/features/care/api'
import { focusCase } from '@/features/cases/api'
import { gridApi } from '@/features/grids/api'
import type { TypeCountItem } from '../records'

export type Query = Partial<
  Record<
    | ('regionCode' | 'happenRegionCode' | 'caseTypeId' | 'helpLevel')
    | ('happenTimeS' | 'happenTimeE' | 'createTimeS' | 'createTimeE'),
    string
  >
>
type Groups = (query: Query) => Promise<ReplyEnvelope<TypeCountItem[]>>
export type AnalysisName = 'caseParties' | 'helped' | 'gridMembers' | 'gridResidents'

const caseQuery = ({ happenRegionCode, caseTypeId = '', happenTimeS = '', happenTimeE = '' }: Query) => ({
  caseTypeId,
  happenRegionCode: happenRegionCode || me.regionCode,
  happenTimeS,
  happenTimeE,
  createTimeS: '',
  createTimeE: '',
})
const helpQuery = ({ regionCode, helpLevel = '', createTimeS = '', createTimeE = '' }: Query) => ({
  regionCode: regionCode || me.regionCode,
  helpLevel,
  createTimeS,
  createTimeE,
})
const gridQuery = ({ regionCode }: Query) => ({ regionCode: regionCode || me.regionCode })

/** People by what they are, each grouping with its title. */
export const analyses: Record<AnalysisName, Record<string, Groups>> = {
  caseParties: {
    性别比例: (query) => focusCase.queryPartyGenderGroup(caseQuery(query)),
    年龄段: (query) => focusCase.queryPartyAgeGroup(caseQuery(query)),
    地域分布: (query) => focusCase.queryPartyAreaGroup(caseQuery(query)),
  },
  helped: {
    性别比例: (query) => levelApi.needHelpQueryGenderGroup(helpQuery(query)),
    年龄段: (query) => levelApi.needHelpQueryAgeGroup(helpQuery(query)),
    地域分布: (query) => levelApi.needHelpQueryAreaGroup(helpQuery(query)),
  },
  gridMembers: {
    网格员性别比例: (query) => gridApi.queryGMGenderGroup(gridQuery(query)),
    网格员年龄段: (query) => gridApi.queryGMAgeGroup(gridQuery(query)),
  },
  gridResidents: {
    网格居民性别比例: (query) => gridApi.queryGRgendergroup(gridQuery(query)),
    网格居民年龄段: (query) => gridApi.queryGRAgeGroup(gridQuery(query)),
  },
}
