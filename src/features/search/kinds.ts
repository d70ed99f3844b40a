/*
 * Describes each kind of search result as data: its request, its page sizes, the lines of its card
 * and the page behind it. useSearch.ts picks the request by the kind's name and sorts mixed hits
 * by `type`. A kind without `lines` and `open`, as contacts are, must be drawn and opened by
 * whoever shows it.
 */
import dayjs from 'dayjs'
import type { ReplyEnvelope } from '@/backend/envelope'
import type { ShownEach } from '@/features/responsible'
import { openPage, type PagePath } from '@/kit/pages'
import { searchApi } from './api'
import type { FoundDispute, FoundEvent, FoundPerson, SearchHit, SearchQuery } from './records'

interface Line {
  label: string
  text: string
  /** Shows the text as a tag. */
  tone?: 'good' | 'warn' | 'bad' | 'brand'
}

interface Kind<Found> {
  title: string
  /**
   * Compared with the type of each mixed hit; it may differ from the key in `kinds`, as `needHelp`
   * and "needHelpResident" do.
   */
  type: SearchHit['type']
  search: (query: SearchQuery) => Promise<ReplyEnvelope<SearchHit[]>>
  /**
   * Hits per request on the combined search page; contacts load 30 there, but 100 on their own
   * page.
   */
  limit: number
  /** The page that searches this kind alone. */
  page: PagePath
  pageLimit: number
  /** What a card shows, and where it leads. */
  lines?: (found: Found, alone: boolean, shown: ShownEach) => Line[]
  open?: (found: Found) => void
}
/**
 * Checks each entry against its own record type, then gives all the same type. As `never` fits no
 * real record, callers must cast what they pass to `lines` or `open`.
 */
const kind = <Found>(given: Kind<Found>) => given as Kind<never>

/**
 * Null, "", 0 and NaN give an empty text; dayjs would write "Invalid Date" for null.
 */
const day = (time: string | number) => (time ? dayjs(time).format('YYYY-MM-DD') : '')

/**
 * A code that isn't listed falls back to "brand" where the tone is used.
 */
const levelTones: Record<string, Line['tone']> = { '01': 'good', '02': 'warn', '03': 'bad', '04': 'good' }
const statusTones: Record<number, Line['tone']> = { 0: 'good', 1: 'warn', 2: 'bad' }

/** What can be found, in the order of the tabs. */
export const kinds = {
  user: kind({
    title: '联系人',
    type: 'user',
    search: searchApi.sysUserSearch,
    limit: 30,
    page: '/pages/home/userSearch',
    pageLimit: 100,
  }),
  eventReport: kind<FoundEvent>({
    title: '案事件',
    type: 'eventReport',
    search: searchApi.eventReportSearch,
    limit: 20,
    page: '/pages/home/eventReportSearch',
    pageLimit: 20,
    // The time may come as a string of digits, which dayjs would read as a written date, hence
    // `Number`. The tag's colour follows the level even where the type is missing.
    lines: ({ title, eventType, eventLevelCode, reportTimeLong, sourceOrgName }) => [
      { label: '事件标题', text: title },
      { label: '事件类型', text: eventType || '未填写', tone: levelTones[eventLevelCode] ?? 'brand' },
      { label: '上报日期', text: day(Number(reportTimeLong)) },
      { label: '上报机构', text: sourceOrgName },
    ],
    open: ({ id }) => openPage('/grassrootsGovernance/eventReport/eventhandle/view/view', { id }),
  }),
  disputes: kind<FoundDispute>({
    title: '矛盾纠纷',
    type: 'disputes',
    search: searchApi.disputesInfoSearch,
    limit: 20,
    page: '/pages/home/disInfoSearch',
    pageLimit: 20,
    lines: ({ registNo, type, status, registDate, orgName }) => [
      { label: '纠纷编号', text: registNo },
      { label: '纠纷类型', text: type || '未选择', tone: statusTones[status] ?? 'brand' },
      { label: '上报日期', text: day(registDate) },
      { label: '上报机构', text: orgName },
    ],
    open: ({ id }) => openPage('/disputesResolvePlatform/viewDetail/viewDetail', { id }),
  }),
  needHelp: kind<FoundPerson>({
    title: '帮扶对象',
    type: 'needHelpResident',
    search: searchApi.needHelpInfoSearch,
    limit: 20,
    page: '/pages/home/needHelpPerson',
    pageLimit: 30,
    // `shown` decides per person what the user may read, so name and number must both pass through
    // it. An empty grid name leaves its line out.
    lines: (person, alone, shown) => [
      { label: '人员名字', text: shown(person, person.name) },
      { label: '手机号码', text: shown(person, person.mobile, 'mobile') },
      { label: alone ? '类别' : '人员类别', text: person.levelName },
      ...(person.reGridName ? [{ label: '所属网格', text: person.reGridName }] : []),
    ],
    // This detail page takes `personId`, unlike the others, which take `id`.
    open: ({ id }) =>
      openPage('/grassrootsGovernance/wenkong/needHelPersonnel/needHelPersonnelDetail', { personId: id }),
  }),
}
export type KindName = keyof typeof kinds
