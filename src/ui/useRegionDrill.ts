import { computed, ref } from 'vue'
import type { ReplyEnvelope } from '@/backend/envelope'
import { me } from '@/backend/me'
import { parentRegion } from '@/backend/regions'
import { useReading } from './useReading'

/** Figures of a region, or of a grid below a village. */
export interface RegionRow {
  /** 12 digits, or the id of a grid's organisation. */
  region: string
  /** "currentLevel" marks what the asked region has itself, without the regions below it. */
  levelType?: string
}

/** A number of a region with what a tap on it opens. */
export interface Figure<Row> {
  label: string
  value: (row: Row) => number | string | undefined
  unit?: string
  /** A smaller number below it. */
  note?: (row: Row) => string
  /** What a tap on that one opens, where it is something else. */
  openNote?: (row: Row) => unknown
  /** Gives the number a box in this colour. */
  tone?: 'good' | 'warn' | 'bad' | 'info'
  /** Counts everything there is, whatever the conditions of the query. */
  all?: true
  open?: (row: Row) => unknown
}

export interface RegionDrillOptions<Row> {
  /** Asks for a region's own figures and those of the regions directly below it. */
  load: (regionCode: string) => Promise<ReplyEnvelope<Row[]>>
  /** What the regions are ordered by, largest first; numbers may come as texts. */
  count: (row: Row) => number | string
  /** Where it starts, by default in the user's own region. */
  start?: string | undefined
  /** Where the user was when the phone has closed the app. */
  left?: string | undefined
  /** The grid whose row is all that is shown: `me.grid?.id` for pages where users of a grid see nothing else. */
  grid?: string | undefined
}

/** A region's own row, which may stand anywhere among those of the regions below, and the others. */
export function splitRegions<Row extends RegionRow>(
  rows: Row[],
  code: string,
  count: RegionDrillOptions<Row>['count'],
  grid?: string,
) {
  const sorted = [...rows].sort((a, b) => (Number(count(b)) || 0) - (Number(count(a)) || 0))
  const here = sorted.filter(({ region }) => region === (grid ?? code))
  return {
    /** The region with everything below it; a grid has nothing below, so that its only row may be either. */
    total: here.find(({ levelType }) => levelType !== 'currentLevel') ?? (grid ? here[0] : undefined),
    /** Its own level first, then the regions below. */
    rows: grid
      ? []
      : [
          ...here.filter(({ levelType }) => levelType === 'currentLevel'),
          ...sorted.filter(({ region }) => region !== code),
        ],
  }
}

/** Figures by region: down into the regions below, and up again to the user's own. */
export function useRegionDrill<Row extends RegionRow>({
  load,
  count,
  start,
  left,
  grid,
}: RegionDrillOptions<Row>) {
  const home = me.regionCode
  const first = start || home
  const code = ref(left || first)
  /** On a weak signal it takes a while to learn what lies above. */
  const isLeaving = ref(false)

  const reading = useReading(async () => {
    const asked = code.value
    const reply = await load(asked)
    return { ...reply, data: splitRegions(reply.data ?? [], asked, count, grid) }
  })

  function show(regionCode: string) {
    code.value = regionCode
    return reading.reload()
  }

  return {
    code,
    grid,
    reading,
    reload: reading.reload,
    /** Grids and the region itself cannot be entered. */
    canEnter: ({ region }: Row) => region.length === 12 && region !== code.value,
    enter: (row: Row) => show(row.region),
    canLeave: computed(() => !grid && code.value !== home),
    /** The user has followed the figures down from where they began, and isn't on his way up yet. */
    isBelow: computed(
      () => !isLeaving.value && code.value !== first && code.value.startsWith(first.replace(/0+$/, '')),
    ),
    async leave() {
      const from = code.value
      isLeaving.value = true
      const parent = await parentRegion(from)
      isLeaving.value = false
      if (code.value === from) await show(parent?.id ?? home)
    },
  }
}
