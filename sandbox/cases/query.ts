/*
 * Narrows the watched cases to those a request asks for. A region or grid is chosen first, then
 * all conditions must hold together.
 */
import type { CaseListQuery } from '@/features/cases/api'
import type { Who } from '../machinery/play'
import { watched } from './rows'

type Asked = { [Field in keyof CaseListQuery]?: string | undefined }

/** The cases that a query asks for; an empty condition asks nothing. Users of a grid see their grid. */
export function casesFound({ world, org }: Pick<Who, 'world' | 'org'>, asked: Asked) {
  const { caseTypeId, izReGrid, orgId, filter = '', partyKeySearch = '' } = asked
  const { happenTimeS, happenTimeE, createTimeS, createTimeE } = asked
  // Uses || so that an empty string also falls through to the next choice.
  const region = asked.happenRegionCode || asked.regionCode || org.regionCode
  // Organisations with properties 5 are counted by themselves, whatever region was asked for.
  const here = watched.count(world).in(org.properties === 5 ? org : region)
  const gridId = asked.reGrid || asked.happenGridId || asked.gridId
  // An izReGrid of '0' keeps cases with a grid, another non-empty value those without. Times are
  // compared as text, which works while both sides are written year first in the same form.
  return (asked.izOwnLevel === '0' ? here.own(region) : here).where(
    (found) =>
      (!caseTypeId || found.caseTypeValue === caseTypeId) &&
      (!gridId || found.happenGridId === gridId) &&
      (!izReGrid || (izReGrid === '0') === Boolean(found.happenGridId)) &&
      (!orgId || found.orgId === orgId) &&
      (!happenTimeS || found.happenTime >= happenTimeS) &&
      (!happenTimeE || found.happenTime <= happenTimeE) &&
      (!createTimeS || found.createdDate >= createTimeS) &&
      (!createTimeE || found.createdDate <= createTimeE) &&
      [found.happenAddress, found.caseInfo].some((text) => text.includes(filter)) &&
      (!partyKeySearch ||
        found.caseInfPartyList.some(({ name, mobile, certificateCode }) =>
          [name, mobile, certificateCode].some((text) => text.includes(partyKeySearch)),
        )),
  )
}
