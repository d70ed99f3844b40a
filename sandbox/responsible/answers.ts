/*
 * Shows and replaces the people who answer for a grid or for somebody who gets help. The code sent
 * along decides which of the two is meant, and with it who may change the list and where it is
 * stored.
 */
import { levelOf } from '@/backend/me'
import { responsibleManagers } from '@/features/care/records'
import { responsibleApi } from '@/features/responsible/api'
import { personOf } from '../care/persons'
import { needHelpPersons } from '../care/records'
import { grids } from '../grids/records'
import { responsible } from '../grids/responsible'
import { play, refuse, type Who } from '../machinery/play'
import { inAreaOf } from '../prefecture/area'
import { storedResponsible } from './stored'

/** Townships name those of their grids. */
const mayNameForGrid = ({ world, org }: Who, id: string) =>
  levelOf(org) === 'township' &&
  inAreaOf(
    world,
    org,
    grids(world).filter((grid) => grid.id === id),
    'id',
  ).length > 0

/**
 * A managing role in any of the user's posts will do, but the person's grid must lie in the area
 * of the organisation he acts for.
 */
const mayNameForPerson = ({ world, org, user }: Who, id: string) =>
  user.posts.some(({ roleIds }) => roleIds.some((role) => responsibleManagers.includes(role))) &&
  inAreaOf(world, org, [personOf(world, id)], 'reGridId').length > 0

export default play(responsibleApi, {
  // The id may belong to either kind: grids are tried first, then persons, and an unknown id gives
  // an empty list.
  queryListBizId: ({ id }, { world }) =>
    responsible(world).get(id) ??
    needHelpPersons(world).find((person) => person.id === id)?.responsiblePeopleList ??
    [],
  addResponsible({ bizCode, bizId, responsiblePersonVOS }, who) {
    const isGrid = bizCode === '10001'
    if (!(isGrid ? mayNameForGrid : mayNameForPerson)(who, bizId)) refuse('您没有变更责任人的权限')
    const stored = storedResponsible(who.world, bizId, responsiblePersonVOS)
    if (isGrid) responsible(who.world).set(bizId, stored)
    else personOf(who.world, bizId).responsiblePeopleList = stored
    return null
  },
})
