import dayjs from 'dayjs'
import { ref, shallowReactive } from 'vue'
import type { ReplyEnvelope } from '@/backend/envelope'
import { me } from '@/backend/me'
import { onShow, openPage, useInterval, type PageAddress } from '@/kit/pages'
import { asking } from './turns'

/** Figures by name; one that nobody has read yet is missing, which is not the same as 0. */
export type Figures = Record<string, number | undefined>

/** One request that brings some of the figures. */
export type FigureSource = () => Promise<Figures | undefined>
export const source =
  <Data>(load: () => Promise<ReplyEnvelope<Data>>, take: (data: Data) => Figures): FigureSource =>
  async () => {
    const { code, data } = await load()
    return code === 0 && data ? take(data) : undefined
  }

/** The page behind a figure; `within` sends the first and the last second of today or of this month along. */
export interface FigureLink {
  path?: PageAddress
  /** The page counts other regions too, unless it is asked for the user's own. */
  ownRegion?: true
  within?: [period: 'day' | 'month', from: string, to: string]
}

export function openFigure({ path, within, ownRegion }: FigureLink) {
  if (!path) return
  const region = ownRegion && { regionCode: me.regionCode }
  if (!within) return openPage(path, region)
  const [period, from, to] = within
  const now = dayjs()
  openPage(path, {
    ...region,
    [from]: now.startOf(period).format('YYYY-MM-DD HH:mm:ss'),
    [to]: now.endOf(period).format('YYYY-MM-DD HH:mm:ss'),
  })
}

/** Figures that outlive the app. */
export interface FigureMemory {
  read: () => Promise<{ figures: Figures; time: string } | undefined>
  write: (figures: Figures, time: string) => Promise<unknown>
}

interface Options {
  memory?: FigureMemory | undefined
  /** Costly figures: a show reads again what is known only once the dashboard is older than ten minutes. */
  costly?: boolean | undefined
}

const TEN_MINUTES = 600_000
const NEXT_TRY = 10_000

/**
 * Reads figures whenever the page is shown. What cannot be read stays as it was, and is asked for again as long as
 * nobody answers.
 */
export function useFigures(sources: FigureSource[], { memory, costly }: Options = {}) {
  const figures = shallowReactive<Figures>({})
  /** When the newest of them was read. */
  const time = ref('')
  const made = Date.now()
  const known = new Set<FigureSource>()
  const unanswered = new Set<FigureSource>()

  async function read(from: FigureSource) {
    const isNewest = asking(from)
    const found = await from()
    if (!found || !isNewest()) return
    Object.assign(figures, found)
    known.add(from)
    time.value = dayjs().format('YYYY-MM-DD HH:mm:ss')
    await memory?.write({ ...figures }, time.value).catch(() => undefined)
  }
  function ask(from: FigureSource) {
    unanswered.delete(from)
    read(from).catch(() => unanswered.add(from))
  }

  async function recall() {
    const kept = await memory?.read()
    if (!kept) return
    Object.assign(figures, { ...kept.figures, ...figures })
    time.value ||= kept.time
  }

  if (memory) void recall().catch(() => undefined)
  onShow(() => {
    const isFresh = costly && Date.now() - made < TEN_MINUTES
    for (const from of sources) if (!isFresh || !known.has(from)) ask(from)
  })
  useInterval(() => unanswered.forEach(ask), NEXT_TRY)

  return { figures, time }
}
