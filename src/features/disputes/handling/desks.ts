import { me, type Role } from '@/backend/me'

interface Desk {
  role: Role
  /** The title of a dispute's page. */
  title?: string
  /** What its button says, and the form behind it. */
  button: string
  form: string
}

/** What each role does with a dispute that waits for it. */
const desks: Desk[] = [
  { role: 'townCentre', title: '矛盾纠纷研判分流', button: '矛盾纠纷研判分流', form: 'townZRIndex' },
  {
    role: 'townDeputy',
    title: '矛盾纠纷转办审核',
    button: '矛盾纠纷转办审核',
    form: 'townFSJIndex',
  },
  { role: 'townLeader', title: '矛盾纠纷转办督办反馈', button: '矛盾纠纷转办督办', form: 'townBzcyIndex' },
  { role: 'townSecretary', title: '矛盾纠纷上报审核', button: '事权不在乡镇上报审核', form: 'townDwsjIndex' },
  { role: 'countyCentre', button: '矛盾纠纷研判分流', form: 'cityZRIndex' },
  {
    role: 'countyDeputy',
    title: '矛盾纠纷转办审核',
    button: '矛盾纠纷转办审核',
    form: 'cityFSJIndex',
  },
  {
    role: 'countySecretary',
    title: '矛盾纠纷上报审核',
    button: '事权不在县市上报审核',
    form: 'cityZfSJIndex',
  },
  { role: 'prefectureCentre', button: '矛盾纠纷研判分流', form: 'stateZRIndex' },
]
const units: Omit<Desk, 'role'>[] = [
  { button: '调解失败拟帮扶当事人', form: 'mediateFailed' },
  { button: '调解成功综治中心归档', form: 'mediateFinish' },
]

const mine = () => desks.filter(({ role }) => me.is(role))
export const myTitle = () => mine()[0]?.title ?? '矛盾纠纷流转办理'
/** The forms that the user has for a dispute; whatever his role, a member unit tells how its mediation ended. */
export const myForms = () => [...mine(), ...(me.level === 'unit' ? units : [])]
