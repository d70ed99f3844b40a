import { me } from '@/backend/me'
import { openPage } from '@/kit/pages'
import { mayAdjust, type NeedHelpResident } from '../records'

export type ActionName = 'responsible' | 'records' | 'personRecords' | 'help' | 'update' | 'adjust' | 'warn'
interface Action {
  text: string
  open: (id: string) => unknown
  when?: (person: NeedHelpResident) => boolean
}

/** Townships keep the ledger: they enter persons and correct what it says of them. */
export const keepsLedger = () => me.level === 'township'

/** What can be done about a person, from the cards of the lists. */
const actions: Record<ActionName, Action> = {
  responsible: {
    text: '帮扶责任人',
    open: (id) => openPage('/grassrootsGovernance/wenkong/needHelPersonnel/responsibleList', { id }),
  },
  records: {
    text: '帮扶记录',
    open: (id) =>
      openPage('/grassrootsGovernance/worker/needHelPersonnel/bizIdhelpList', { stableObjectsId: id }),
  },
  personRecords: {
    text: '帮扶记录',
    open: (id) => openPage('/grassrootsGovernance/worker/needHelPersonnel/personHelpList', { id }),
  },
  help: {
    text: '帮扶记录',
    open: (id) => openPage('/grassrootsGovernance/worker/needHelPersonnel/addHelp', { id }),
  },
  update: {
    text: '信息更新',
    open: (id) => openPage('/grassrootsGovernance/wenkong/needHelPersonnel/updateNeedHelPersonnel', { id }),
    when: keepsLedger,
  },
  adjust: {
    text: '帮扶调整',
    open: (id) => openPage('/grassrootsGovernance/wenkong/needHelPersonnel/adjustment', { id }),
    when: (person) => mayAdjust(me.org, person),
  },
  /** Those close to a person may always warn, the others where there is somebody to be warned. */
  warn: {
    text: '预警',
    open: (id) => openPage('/grassrootsGovernance/wenkong/needHelPersonnel/earlyWarning', { id }),
    when: ({ responsiblePeopleList }) =>
      !me.is('prefectureSecretary') &&
      (['village', 'grid', 'unit'].includes(me.level!) || Boolean(responsiblePeopleList?.length)),
  },
}

export const actionsFor = (person: NeedHelpResident, names: ActionName[]): Action[] =>
  names.map((name) => actions[name]).filter(({ when }) => when?.(person) ?? true)
