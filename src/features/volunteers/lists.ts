/*
 * Sets up the searched lists of activities for managers and for volunteers. In both, the chosen
 * filter and the title go into the request together with the page, and `given` decides what is
 * shown before the user chooses.
 */
import { choices } from '@/ui/choices'
import type { Criterion } from '@/ui/criteria'
import { useSearchedList } from '@/ui/useSearchedList'
import { activityManageApi, volunteerActivityApi } from './api'
import type { VolunteerActivity } from './records'

export const SEARCH = '请输入活动标题查询'

interface ByApproval {
  confirmStatus: string
}
const approval: Criterion<ByApproval>[] = [
  {
    kind: 'option',
    field: 'confirmStatus',
    label: '审批状态',
    options: choices({ 待审批: '0', 已审批: '1', 拒绝: '2', 全部: '' }),
  },
]
/** What managers look after; at first what waits for its approval. */
export const useManagedActivities = () =>
  useSearchedList<VolunteerActivity, ByApproval>({
    // confirmStatus is sent even when empty, since leaving it out would find approved activities
    // only.
    load: (page, title, { confirmStatus }) =>
      activityManageApi.queryActivitiyList({ ...page, title, confirmStatus, idCard: '' }),
    filters: approval,
    given: { confirmStatus: '0' },
  })

interface ByPhase {
  activitiesStatus: string
}
/**
 * The name for '1' depends on the list, while the value sent stays the same.
 */
const phases = (open: string): Criterion<ByPhase>[] => [
  {
    kind: 'option',
    field: 'activitiesStatus',
    label: '活动状态',
    options: choices({ [open]: '1', 已结束: '2', 全部: '' }),
  },
]
/** What everybody can take part in, or what the user takes part in. */
export const useOfferedActivities = (own: boolean) =>
  useSearchedList<VolunteerActivity, ByPhase>({
    // The same filters serve both requests; only the endpoint differs.
    load: (page, title, { activitiesStatus }) =>
      own
        ? volunteerActivityApi.getMyActivities({ ...page, title, activitiesStatus })
        : activityManageApi.queryActivitiyList({ ...page, title, activitiesStatus }),
    filters: phases(own ? '进行中' : '报名中'),
    given: { activitiesStatus: '1' },
  })
