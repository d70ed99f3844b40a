import dayjs, { type Dayjs } from 'dayjs'
import type { PeriodCompare } from '@/features/statistics/records'
import { organisations } from '../prefecture/organisations'
import { inAreaOf, regionOfRow, type Area } from '../prefecture/area'
import { allRegions, liesIn } from '../prefecture/regions'
import { refuse } from './play'
import { timeText, type World } from './world'

/** What a domain's records are counted by. */
export interface Measures<Row> {
  /** The field that tells when a record came. */
  time: keyof Row
  /** The field with the id of the grid that a record belongs to; without one its `regionCode` counts. */
  grid?: keyof Row
  /** The field with the id of the organisation that reported a record: a grid also sees its own from other grids. */
  reporter?: keyof Row
  type?: (row: Row) => string | number
  state?: (row: Row) => string | number
}

/** A region or a grid with the records that belong there. */
interface Place<Row extends object> {
  region: string
  regionName: string
  /** "lowLevel" with everything below it, "currentLevel" without; empty for the places directly below. */
  levelType: '' | 'lowLevel' | 'currentLevel'
  found: Counter<Row>
}

type Unit = 'hour' | 'day' | 'week' | 'month' | 'year'
const labels: Record<Unit, string> = {
  hour: 'H时',
  day: 'MM-DD',
  week: 'MM-DD',
  month: 'YYYY-MM',
  year: 'YYYY',
}
const startOf = (time: Dayjs, unit: Unit) =>
  unit === 'week' ? time.startOf('day').subtract((time.day() + 6) % 7, 'day') : time.startOf(unit)

/**
 * Counts records by place, type, state and time. Every figure of the sandbox comes from here and from the
 * records that lists show, so that it is as long as the list behind it.
 */
export class Counter<Row extends object> {
  constructor(
    readonly world: World,
    readonly rows: Row[],
    private readonly by: Measures<Row>,
    /** The only grid that is looked at. */
    private readonly grid = '',
  ) {}

  get total() {
    return this.rows.length
  }
  where(fits: (row: Row) => unknown) {
    return new Counter(this.world, this.rows.filter(fits), this.by, this.grid)
  }

  ofType(type: string | number) {
    return this.where((row) => this.by.type!(row) === type)
  }
  inState(...states: (string | number)[]) {
    return this.where((row) => states.includes(this.by.state!(row)))
  }

  /** What an organisation looks after, or what lies in a region. */
  in(area: Area | string) {
    const region = typeof area === 'string' ? ({ id: '', properties: 1, regionCode: area } as const) : area
    const { grid, reporter } = this.by
    return new Counter(
      this.world,
      inAreaOf(this.world, region, this.rows, grid, reporter),
      this.by,
      this.grid,
    )
  }
  /** What a user may see: those who work for a grid see only theirs. */
  seenBy({ org }: { org: Area }): Counter<Row> {
    return org.properties === 5 ? new Counter(this.world, this.in(org).rows, this.by, org.id) : this
  }
  /** What belongs to a region itself and to none of the regions and grids below it. */
  own(code: string) {
    const { grid } = this.by
    const inGrid = (row: Row) => grid && organisations(this.world).has(String(row[grid]))
    return this.where((row) => regionOfRow(this.world, row, grid) === code && !inGrid(row))
  }
  /**
   * A region as a whole, what belongs to it alone, and each region or grid directly below. A record has one place, so
   * that the rows add up to the first.
   */
  places(code: string): Place<Row>[] {
    const { name, children } = allRegions(this.world).get(code) ?? refuse('区划不存在')
    const here = this.in(code)
    const own = here.own(code)
    const grids = [...organisations(this.world).values()].filter(
      ({ id, properties, regionCode }) =>
        properties === 5 && regionCode === code && (!this.grid || id === this.grid),
    )
    const below = [...children, ...grids].map(({ id, name: regionName }): Place<Row> => ({
      region: id,
      regionName,
      levelType: '',
      found: id.length === 12 ? here.in(id) : here.where((row) => row[this.by.grid!] === id),
    }))
    return [
      { region: code, regionName: name, levelType: 'lowLevel', found: here },
      ...(own.total
        ? [{ region: code, regionName: name, levelType: 'currentLevel' as const, found: own }]
        : []),
      ...below,
    ]
  }
  /** A region and those directly below it, without its own level. */
  regions(code: string) {
    return this.places(code).filter(
      ({ region, levelType }) => region.length === 12 && levelType !== 'currentLevel',
    )
  }
  /** The townships of a region, or the villages of a township, those with most records first. */
  townships(code: string) {
    const ranked = Math.max(3, (allRegions(this.world).get(code)?.level ?? 0) + 1)
    return [...allRegions(this.world).values()]
      .filter(({ id, level }) => level === ranked && liesIn(id, code))
      .map(({ id, name }) => ({ code: id, name, found: this.in(id) }))
      .sort((a, b) => b.found.total - a.found.total)
  }

  /** Moments as texts; the later ones of a day need their time. */
  within(from = '', until = '') {
    return this.where((row) => {
      const time = String(row[this.by.time])
      return (!from || time >= from) && (!until || time <= until)
    })
  }
  private span(first: Dayjs, unit: Unit) {
    return this.within(
      timeText(first.valueOf()),
      timeText(first.add(1, unit).subtract(1, 'second').valueOf()),
    )
  }
  /** What the present hour, day, week … brought, or an earlier one. */
  current(unit: Unit, before = 0) {
    return this.span(startOf(dayjs(this.world.now()), unit).subtract(before, unit), unit)
  }
  /** Hours, days, weeks … from the one of a moment to the one of another. */
  course(unit: Unit, from: dayjs.ConfigType, until: dayjs.ConfigType = this.world.now()) {
    const found: { name: string; from: string; found: Counter<Row> }[] = []
    // Nothing is known of what is still to come.
    const end = dayjs(Math.min(dayjs(until).valueOf(), this.world.now()))
    for (let at = startOf(dayjs(from), unit); !at.isAfter(end); at = at.add(1, unit))
      found.push({ name: at.format(labels[unit]), from: timeText(at.valueOf()), found: this.span(at, unit) })
    return found
  }
  /** The hours of a day, or the days of a week or a month: of the present one, or of an earlier one. */
  parts(unit: 'day' | 'week' | 'month', before = 0) {
    const first = startOf(dayjs(this.world.now()), unit).subtract(before, unit)
    return this.course(unit === 'day' ? 'hour' : 'day', first, first.add(1, unit).subtract(1, 'second'))
  }
  /** The last days, weeks, months …, the present one at the end. */
  last(count: number, unit: Unit) {
    return this.course(unit, dayjs(this.world.now()).subtract(count - 1, unit))
  }
  months(count: number) {
    return this.last(count, 'month')
  }

  /** All, and how many of them today brought. */
  get totalAndToday() {
    return { total: this.total, today: this.current('day').total }
  }
  /** The present day, week and month beside those before, by default by their records. */
  compare(count = (found: Counter<Row>) => found.total): PeriodCompare {
    const pair = (unit: Unit) => [count(this.current(unit)), count(this.current(unit, 1))] as const
    const ratio = ([now, before]: readonly [number, number]) =>
      before ? Math.round(((now - before) / before) * 1000) / 10 : now && 100
    const [day, week, month] = [pair('day'), pair('week'), pair('month')]
    return {
      today: day[0],
      yesterday: day[1],
      dayRatio: ratio(day),
      thisWeek: week[0],
      lastWeek: week[1],
      weekRatio: ratio(week),
      thisMonth: month[0],
      lastMonth: month[1],
      monthRatio: ratio(month),
    }
  }
}
