import type { ReplyEnvelope } from '@/backend/envelope'
import type { PageAddress } from '@/kit/pages'
import type { FigureLink, FigureMemory, FigureSource } from './figures'
import type { FocusFigures } from './records'
import type { FunctionTile, Menus } from './tiles'

/** One watched figure with its counter word. */
export interface FocusFigure extends FigureLink {
  name: string
  field: keyof FocusFigures
  unit: '起' | '人' | '名' | '个'
}

export interface FocusPanel {
  load: () => Promise<ReplyEnvelope<Partial<FocusFigures>>>
  /** `null` leaves a place free. */
  rows: (FocusFigure | null)[][]
  /** Leads to the data centre. */
  more?: true
}

interface FigureCell extends FigureLink {
  label: string
  field: string
  /** What today added: shown with "+" above 0. */
  day?: true
}

export interface FigureBox extends FigureLink {
  title: string
  cells: FigureCell[]
}

export interface Statistics {
  title: string
  more?: PageAddress
  sources: FigureSource[]
  boxes: FigureBox[]
  memory?: FigureMemory
  costly?: true
}

/** A total beside what today added, which may lead to a page of its own. */
export const totalBox = (
  title: string,
  path: PageAddress,
  [total, added]: [string, string],
  today: Partial<FigureCell> = {},
): FigureBox => ({
  title,
  path,
  cells: [
    { label: '总数', field: total },
    { label: '当日新增', field: added, day: true, ...today },
  ],
})

/** What the home tab shows a user, from top to bottom. */
interface Dashboard {
  focus?: FocusPanel
  statistics?: Statistics
  /** Tiles of what waits for the user; tobacco units see their open cases instead. */
  todo: FunctionTile[] | 'tobacco'
  menus: Menus
  /** What else is read whenever the home tab is shown. */
  refresh?: () => unknown
}

/** A dashboard depends on the user's role and organisation and follows them. */
export type DashboardOf = () => Dashboard
export const defineDashboard = (dashboard: DashboardOf) => dashboard

export const dailyWork: FunctionTile[] = [
  {
    title: '任务接收发布',
    icon: 'i-ph-clipboard-text-fill',
    tone: 'brand',
    path: '/pages/home/toDoReminder',
    todo: 'todoListCount',
  },
  {
    title: '邮件',
    icon: 'i-ph-envelope-simple-fill',
    tone: 'amber',
    path: '/office/email/index',
    todo: 'homepageOtherToDo.mail',
  },
  {
    title: '公文',
    icon: 'i-ph-file-text-fill',
    tone: 'good',
    path: '/office/documentFlow/index',
  },
  {
    title: '未读消息',
    icon: 'i-ph-chat-circle-dots-fill',
    tone: 'teal',
    path: '/pages/conversation/conversationList/index',
    todo: 'unreadMessage',
  },
]
