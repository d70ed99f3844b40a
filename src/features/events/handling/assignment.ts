import dayjs from 'dayjs'
import { packed, pick } from '@/kit/pages'
import type { Chosen, StepRow } from '@/ui/steps'
import { endOfDay } from '@/ui/quickRange'
import type { Assignment } from '../api'
import type { StepExtension } from '../records'

/** Who is to handle an event, and until which day. */
interface AssignmentForm {
  host: Chosen[]
  assist: Chosen[]
  limitTime: string
}

/** Begins with what the step before has proposed, but for a limit that has passed by now. */
export const proposed = ({
  hostOrgId,
  hostOrgName = '',
  assistOrgVOList,
  limitTime,
}: StepExtension = {}): AssignmentForm => ({
  host: hostOrgId ? [{ id: hostOrgId, name: hostOrgName }] : [],
  assist: (assistOrgVOList ?? []).map(({ orgId, orgName }) => ({ id: orgId, name: orgName })),
  limitTime: limitTime && limitTime >= dayjs().format('YYYY-MM-DD') ? limitTime.slice(0, 10) : '',
})

const UNITS = '/grassrootsGovernance/eventReport/eventhandle/selectOrg/selectCydwOrg'
const without = (orgs: Chosen[], others: Chosen[]) =>
  orgs.filter(({ id }) => !others.some((other) => other.id === id))
const ids = (orgs: Chosen[]) => orgs.map(({ id }) => id).join(',')

/**
 * A host, and whoever assists him; nobody is both. Whom the user has chosen for one isn't offered for the other; whoever
 * was only proposed is, and changes places.
 */
export const unitRows = (
  form: AssignmentForm,
  label: string,
  proposal = proposed(),
): StepRow<AssignmentForm>[] => [
  {
    kind: 'chosen',
    field: 'host',
    label,
    placeholder: '请选择主办单位',
    required: '请选择主办单位',
    most: 1,
    pick: () => pick(UNITS, { type: 'main', assistOrgIds: ids(without(form.assist, proposal.assist)) }),
    change: () => (form.assist = without(form.assist, form.host)),
  },
  {
    kind: 'chosen',
    field: 'assist',
    label: '协办单位',
    placeholder: '请选择协办单位',
    whole: true,
    pick: () =>
      pick(UNITS, {
        type: 'assist',
        targetOrgIds: ids(without(form.host, proposal.host)),
        chosen: packed(form.assist),
      }),
    change: () => (form.host = without(form.host, form.assist)),
  },
]
export const limitRow: StepRow<AssignmentForm> = {
  kind: 'deadline',
  field: 'limitTime',
  label: '办理时限',
  placeholder: '请选择办理时限',
  required: '请选择办理时限',
}

export const assignmentOf = ({ host, assist, limitTime }: AssignmentForm): Assignment => ({
  hostOrgId: host[0]?.id ?? '',
  hostOrgName: host[0]?.name ?? '',
  assistOrgVOList: assist.map(({ id, name }) => ({ orgId: id, orgName: name })),
  limitTime: endOfDay(limitTime),
})

export function assignedTo({ host, assist }: AssignmentForm) {
  const helpers = assist.map(({ name }) => name).join('、')
  return `本条案事件已流转至主办单位：【${host[0]?.name}】${helpers && `，协办单位【${helpers}】`}办理！`
}
