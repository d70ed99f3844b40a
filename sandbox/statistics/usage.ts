import type { UsageGroup } from '@/features/statistics/records'
import { usageApi } from '@/features/statistics/api'
import { signIns, type SignIn } from '../accounts/signIns'
import { Counter } from '../machinery/counter'
import { play } from '../machinery/play'
import { organisations, type Organisation } from '../prefecture/organisations'
import { liesIn } from '../prefecture/regions'
import { users, type User } from '../prefecture/users'

const groups: [title: string, level: Organisation['properties']][] = [
  ['县市综治中心登录情况', 2],
  ['乡镇综治中心登录情况', 3],
  ['村社区综治中心登录情况', 4],
  ['网格登录情况', 5],
  ['各行业部门登录情况', 6],
]
const WEEK = 7

/** How many people signed in, however often. */
const heads = ({ rows }: Counter<SignIn>) => new Set(rows.map(({ userId }) => userId)).size

/** Whoever signs in several times on a day counts once. */
function people(found: Counter<SignIn>) {
  const days = new Map<string, SignIn>()
  for (const signIn of found.rows) days.set(`${signIn.userId} ${signIn.time.slice(0, 10)}`, signIn)
  return [...days.values()]
}
const grouped = <Row>(rows: Row[], key: (row: Row) => string) => {
  const found = new Map<string, Row[]>()
  for (const row of rows) {
    const group = found.get(key(row))
    if (group) group.push(row)
    else found.set(key(row), [row])
  }
  return found
}

export default play(usageApi, {
  queryUsage({ regionCode }, { world, org, user }) {
    const here = [...organisations(world).values()].filter((other) => liesIn(other.regionCode, regionCode))
    const staff = grouped([...users(world).values()], ({ current }: User) => current.orgId)
    const all = new Counter(world, signIns(world), { time: 'time' })
    const found = all.in(regionCode)
    const today = people(found.current('day'))
    const byOrg = grouped(today, ({ orgId }) => orgId)
    const week = found.last(WEEK + 1, 'day').slice(0, WEEK)
    const lately = grouped(
      week.flatMap(({ found }) => people(found)),
      ({ orgId }) => orgId,
    )
    const own = grouped(all.where(({ orgId }) => orgId === org.id).rows, ({ userId }) => userId)
    const lastMonth = all.last(30, 'day')[0]!.from

    return {
      users: here.reduce((sum, { id }) => sum + (staff.get(id)?.length ?? 0), 0),
      today: heads(found.current('day')),
      month: heads(found.within(lastMonth)),
      compare: found.compare(heads),
      groups: groups
        .map(([title, level]): UsageGroup => ({
          title,
          organisations: here
            .filter(({ id, properties }) => properties === level && staff.has(id))
            .map(({ id, name }) => {
              const { length } = staff.get(id)!
              return {
                name,
                users: length,
                today: byOrg.get(id)?.length ?? 0,
                activity: Math.round(((lately.get(id)?.length ?? 0) / WEEK / length) * 100),
              }
            })
            .sort((a, b) => b.activity - a.activity),
        }))
        .filter(({ organisations }) => organisations.length),
      staff: (staff.get(user.current.orgId) ?? [])
        .map(({ id, name }) => {
          const times = (own.get(id) ?? []).map(({ time }) => time).sort()
          return {
            name,
            last: times.at(-1) ?? '',
            month: times.filter((time) => time >= lastMonth).length,
            total: times.length,
          }
        })
        .sort((a, b) => b.last.localeCompare(a.last)),
    }
  },
})
