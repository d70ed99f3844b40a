import type { Flow } from '../machinery/flow'
import { timeText } from '../machinery/world'
import { houseReports, houses } from './houses'
import { dayOf, migrants, reports } from './migrants'

/** Who has to leave is asked about on that day; what a police station was told waits until somebody there opens it. */
const flow: Flow = {
  todos({ world, user }) {
    const { orgId } = user.current
    const today = dayOf(world.now())
    // Days are compared as text, which needs the year first and leading zeros. Someone overdue
    // stays on the list, and someone without a planned day never gets on it.
    const due = migrants(world).filter(
      ({ gridId, confirmStatus, outFlowDate }) =>
        gridId === orgId && confirmStatus === 1 && outFlowDate && outFlowDate <= today,
    )
    // Generic, as reports on migrants and on houses share these two fields.
    const mine = <Report extends { orgId: string; seen: boolean }>(all: Report[]) =>
      all.filter((report) => report.orgId === orgId && !report.seen)
    // Expects the record to exist: a report whose mainId leads nowhere would throw here.
    const nameOf = (records: { id: string; name: string }[], id: string) =>
      records.find((record) => record.id === id)!.name
    return [
      ...due.map(({ id, name, outFlowDate }) => ({
        id: `due-${id}`,
        bizCode: 'WLRY_LGQR' as const,
        title: `${name}计划于${outFlowDate}离格，请核实`,
        createdDate: timeText(new Date(`${outFlowDate}T00:00:00`).getTime()),
        extJson: { id },
      })),
      ...mine(reports(world)).map(({ id, mainId, sendDate }) => ({
        id,
        bizCode: 'WLRY_WBLJZZTS' as const,
        title: `外来人员${nameOf(migrants(world), mainId)}未办理居住证`,
        createdDate: sendDate,
        extJson: { id, mainId },
      })),
      ...mine(houseReports(world)).map(({ id, mainId, createdDate }) => ({
        id,
        bizCode: 'CZF_TS' as const,
        title: `${nameOf(houses(world), mainId)}未向公安机关报备`,
        createdDate,
        extJson: { id, mainId },
      })),
    ]
  },
}
export default flow
