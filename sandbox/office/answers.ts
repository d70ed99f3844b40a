import { officialDocApi } from '@/features/office/api'
import { steps, type OfficialDoc } from '@/features/office/records'
import { paged, play, refuse } from '../play'
import { briefOf } from './documents'
import { registry } from './registry'

interface Search {
  keyWord?: string
  typeCode?: string
}
const isFound = ({ title, docNo = '', typeCode }: OfficialDoc, search: Search) =>
  (title.includes(search.keyWord ?? '') || docNo.includes(search.keyWord ?? '')) &&
  (!search.typeCode || typeCode === search.typeCode)

/** Records with their documents, cut as the list asks. */
const listed = <Row extends { officialDoc: OfficialDoc }>(
  rows: Row[],
  { page, limit, ...search }: Search & { page: string; limit: string },
) =>
  paged(
    rows.filter(({ officialDoc }) => isFound(officialDoc, search)),
    { page, limit },
  )

export default play(officialDocApi, {
  geFWList: ({ page, limit, ...search }, { world, org }) =>
    paged(
      registry(world)
        .docs.filter((doc) => doc.orgId === org.id && isFound(doc, search))
        .map(briefOf)
        .reverse(),
      { page, limit },
    ),
  handleFWNG(form, who) {
    registry(who.world).send(who, form)
    return null
  },
  handleEditFW(form, who) {
    registry(who.world).change(who, form)
    return null
  },
  docDetail: ({ id }, who) => registry(who.world).find(who, id),
  querySWSignDetail: ({ id }, who) => registry(who.world).receivers(who, id),

  getDaibanList: ({ recordStatus, ...query }, who) =>
    listed(registry(who.world).recordsOf(who, Number(recordStatus)), query),
  getYibanList: ({ recordStatus, ...query }, who) =>
    listed(registry(who.world).recordsOf(who, Number(recordStatus)), query),
  viewDocRecordDetail: ({ id }, who) => registry(who.world).recordOf(who, id),
  handleFWSign(form, who) {
    registry(who.world).signOut(who, form)
    return null
  },
  handleSWSign(form, who) {
    registry(who.world).signIn(who, form)
    return null
  },
  handleSWBL(form, who) {
    registry(who.world).confirm(who, steps.handle, form)
    return null
  },
  handleSWSY(form, who) {
    registry(who.world).confirm(who, steps.read, form)
    return null
  },

  getArchiveList: ({ flowType, ...query }, { world, org }) =>
    listed(
      registry(world)
        .archive.filter((entry) => entry.orgId === org.id && entry.flowType === flowType)
        .reverse(),
      query,
    ),
  handleArchive(form, who) {
    registry(who.world).file(who, form)
    return null
  },
  viewArchiveDetail: ({ id }, { world }) =>
    registry(world).archive.find((entry) => entry.id === id) ?? refuse('归档记录不存在'),
})
