/*
 * Makes up waiting work for the demo accounts, so that their lists are not empty at the start. For
 * each organisation that has demo accounts it gathers the subjects of that area once, then matches
 * each account's role against the kinds and turns some subjects into items. The items are
 * returned, not stored, and are addressed to a role in an organisation rather than to one user.
 */
import { inAreaOf } from '../prefecture/area'
import { needHelpPersons } from '../care/records'
import { organisations } from '../prefecture/organisations'
import type { Random } from '../machinery/random'
import { users } from '../prefecture/users'
import { timeText, type World } from '../machinery/world'
import type { Todo, WaitingCode } from './todos'

/** What the work is about: records of the user's area, or texts. */
interface Subject {
  id: string
  title: string
}
const questions = ['土地承包合同如何解除', '工伤赔偿标准咨询', '离婚财产如何分割']

interface Kind {
  /** The roles whose work it is. */
  roles: RegExp
  /**
   * Either the key of a record list in subjects below, or the titles themselves.
   */
  about: 'persons' | string[]
  most: number
  payload?: (id: string, roleId: string) => object
}

/**
 * A role can match several kinds: one that starts with pfqj gets both warnings about persons and
 * legal questions.
 */
const kinds: Partial<Record<WaitingCode, Kind>> = {
  BFDX_YJ: {
    roles: /^zhouji.*_05|^xianshi.*_0[234]|^xiangji.*_0[1-4]|^pfqj/,
    about: 'persons',
    most: 3,
    // Without a payload function an item carries just { id } as its extJson.
    payload: (id) => ({ id: `node-${id}`, withBizId: `warning-${id}` }),
  },
  adviceRecordCount: { roles: /^pfqj/, about: questions, most: 3 },
}

/** Work for every demo account, so that each finds a day that has begun already. */
export function inventTodos(world: World, random: Random): Todo[] {
  const demos = [...users(world).values()].filter(({ demo }) => demo)
  // The Set keeps an organisation with several demo accounts from being handled more than once,
  // which would repeat all its items.
  return [...new Set(demos.map(({ current }) => current.orgId))].flatMap((orgId) => {
    const org = organisations(world).get(orgId)!
    const here = <Row extends { id: string }>(rows: Row[], grid: keyof Row, title: keyof Row) =>
      inAreaOf(world, org, rows, grid).map((row): Subject => ({ id: row.id, title: String(row[title]) }))
    const subjects = {
      persons: here(needHelpPersons(world), 'reGridId', 'name'),
    }
    return demos
      .filter(({ current }) => current.orgId === orgId)
      .flatMap(({ current: { roleId } }) =>
        Object.entries(kinds).flatMap(([bizCode, { roles, about, most, payload }]) => {
          // The patterns are tested on the role alone; the organisation matters only for which
          // persons are found.
          if (!roles.test(roleId)) return []
          const found: Subject[] = Array.isArray(about)
            ? about.map((title, index) => ({ id: `${bizCode}-${index + 1}`, title }))
            : subjects[about]
          // An area without matching persons yields no items, as slice on an empty list stays
          // empty. The role is part of the id because several roles may receive the same subject.
          // The age is drawn in seconds and multiplied to milliseconds: 600 is ten minutes,
          // 400,000 about four and a half days.
          return found.slice(0, random.int(1, most)).map(({ id, title }) => ({
            id: `${bizCode} ${id} ${roleId}`,
            bizCode: bizCode as WaitingCode,
            title,
            createdDate: timeText(world.now() - random.int(600, 400_000) * 1000),
            extJson: payload?.(id, roleId) ?? { id },
            receiver: { orgId, roleId },
          }))
        }),
      )
  })
}
