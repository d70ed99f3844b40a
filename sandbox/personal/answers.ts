/*
 * Answers the personal pages: points and rankings, the points mall, its banner and the figures
 * shown for a user. Points are not stored here but worked out from the records on each request,
 * through earnedBy for one user and ranking for all. The only state of its own is the set of mall
 * members, which integralInit fills and getMallUserInfo checks, so an account must be opened
 * before it can be looked at.
 */
import { afterSearchUserApi } from '@/backend/userApi'
import { generalFileApi, mallIntegralApi, pointsApi } from '@/features/personal/api'
import { needHelpPersons } from '../care/records'
import { disputes } from '../disputes/records'
import { events } from '../events/records'
import { paged, play, refuse } from '../machinery/play'
import { DAY, defineRecords, timeText } from '../machinery/world'
import { organisations } from '../prefecture/organisations'
import { userByAccount, users } from '../prefecture/users'
import { earnedBy, pointItems, pointTypes, ranking, sumOf } from './points'

/** Who has an account in the points mall. */
const members = defineRecords('mall-members', () => new Set<string>())

export default [
  ...play(pointsApi, {
    queryMyselfContent(_, { world, user }) {
      const places = ranking(world)
      // Filtering keeps the order of the ranking, so a position in this list is the rank within
      // the organisation.
      const colleagues = places.filter(
        ({ userId }) => users(world).get(userId)?.current.orgId === user.current.orgId,
      )
      const isOwn = ({ userId }: { userId: string }) => userId === user.id
      // Ranks count from 1. Somebody missing from a list would get 0, as findIndex then gives -1.
      return {
        all: sumOf(earnedBy(world, user.id)),
        stateRank: places.findIndex(isOwn) + 1,
        orgRank: colleagues.findIndex(isOwn) + 1,
      }
    },
    queryMypointsList({ startTime, endTime }, { world, user }) {
      // Times are compared as text with both ends included, so the bounds must be written like the
      // records' dates. A bound that is a mere date sorts before the times of that day.
      const rows = earnedBy(world, user.id).filter(
        ({ createdDate }) => createdDate >= startTime && createdDate <= endTime,
      )
      // Puts the whole period on one page; the minimum of 1 keeps the limit from being zero when
      // there are no rows.
      return paged(rows, { limit: Math.max(1, rows.length) })
    },
    querySystemRank({ page, limit }, { world }) {
      // Cuts out the page first, so that names are looked up for its rows alone.
      const { content, ...reply } = paged(ranking(world), { page, limit })
      return {
        ...reply,
        content: content.map(({ userId, score }) => {
          const { name: userName, current } = users(world).get(userId)!
          return { userName, orgName: organisations(world).get(current.orgId)!.name, score }
        }),
      }
    },
    queryOrgRank: (_, { world, user }) =>
      ranking(world).flatMap(({ userId, score }) => {
        const { name, current } = users(world).get(userId)!
        return current.orgId === user.current.orgId ? [{ name, score }] : []
      }),
    querypointsRuleMain: () => paged(pointTypes, {}),
    querypointsItems: () => paged(pointItems, { limit: 100 }),
  }),
  ...play(mallIntegralApi, {
    integralInit({ rvUserId, mobile }, { world, user }) {
      // The mobile number must lead to the very same user object as the caller, not just to one
      // with equal fields.
      if (rvUserId !== user.id || userByAccount(world, mobile) !== user) refuse('用户信息不符')
      // A set, so opening the account again changes nothing.
      members(world).add(rvUserId)
      return null
    },
    getMallUserInfo({ id }, { world, user }) {
      if (id !== user.id || !members(world).has(id)) refuse('用户未开通积分商城')
      const points = sumOf(earnedBy(world, id))
      // The moneybag holds a quarter of the points, rounded down: 50 points give 12.
      return { id: `member-${id}`, points, moneybag: Math.floor(points / 4), mobileMno: 0 }
    },
    getIntegralExchangeList({ rvUserId, page, limit }, { world, user }) {
      if (rvUserId !== user.id) refuse('只能查看自己的兑换记录')
      // From 20 points on there are two exchanges, 3 and 95 days ago; below that the list is
      // empty.
      const exchanged = sumOf(earnedBy(world, user.id)) >= 20 ? [3, 95] : []
      return paged(
        exchanged.map((days, index) => ({
          id: `exchange-${user.id}-${index + 1}`,
          mobileMno: 0,
          memberMobile: user.account,
          memberName: user.name,
          changeNo: `DH${20260001 + index}`,
          createdDate: timeText(world.now() - days * DAY),
          moneybag: 20,
        })),
        { page, limit },
      )
    },
  }),
  ...play(generalFileApi, {
    getGeneralFileListByType: ({ type }) =>
      type === 'RV_MALL_BANNER' ? [{ id: 'banner-1', fileId: 'picture-12', param: '' }] : [],
  }),
  ...play(afterSearchUserApi, {
    viewUserById({ userId }, { world }) {
      const entries = earnedBy(world, userId)
      // Counts the entries whose date begins like today's: 4 characters match the year, 7 the
      // month and 10 the day. On 2026-03-09 the month takes what begins with 2026-03.
      const since = (digits: number) => {
        const period = timeText(world.now()).slice(0, digits)
        return sumOf(entries.filter(({ createdDate }) => createdDate.startsWith(period)))
      }
      const registered = disputes(world).filter((dispute) => dispute.userId === userId)
      return {
        eventReport: events(world).filter(({ sourceUserId }) => sourceUserId === userId).length,
        disputesInfo: registered.length,
        agreementRecord: registered.filter(({ flowStatus }) => flowStatus === 2).length,
        responsiblePerson: needHelpPersons(world).filter(({ responsiblePeopleList }) =>
          responsiblePeopleList?.some(({ targetUserId }) => targetUserId === userId),
        ).length,
        pointsAll: sumOf(entries),
        pointsYear: since(4),
        pointsMonth: since(7),
        pointsToday: since(10),
      }
    },
  }),
]
