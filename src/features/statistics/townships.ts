import type { ReplyEnvelope } from '@/backend/envelope'
import { me, tierOf } from '@/backend/me'
import { regionPath, regionTree } from '@/backend/regions'

/** Rankings are asked for with a limit, and a prefecture has over a thousand villages. */
export const ALL_REGIONS = 10_000

type Load<Data> = (asked: { regionCode: string }) => Promise<ReplyEnvelope<Data>>

/**
 * Asks for each county of the prefecture, `whole` for the prefecture before them. Side by side their figures say
 * something only when all of them came.
 */
export const ofCounties =
  <Data>(load: Load<Data>, { whole = false } = {}) =>
  async (regionCode = me.regionCode): Promise<ReplyEnvelope<{ name: string; data: Data | undefined }[]>> => {
    const prefecture = regionPath(await regionTree(), regionCode).at(-1)
    if (!prefecture) return { code: -1, desc: '', data: [] }
    const regions = [...(whole ? [prefecture] : []), ...(prefecture.children ?? [])]
    const replies = await Promise.all(regions.map(({ id }) => load({ regionCode: id })))
    const failed = replies.find(({ code }) => code !== 0)
    const { code, desc } = failed ?? { code: 0, desc: '' }
    return { code, desc, data: replies.map(({ data }, index) => ({ name: regions[index]!.name, data })) }
  }

/**
 * The townships of a region, those with most records first. Backends rank them county by county; the prefecture joins
 * what they answer.
 */
export const rankTownships =
  <Row extends { value: number }>(load: Load<Row[]>) =>
  async (regionCode: string): Promise<ReplyEnvelope<Row[] | undefined>> => {
    const sorted = (rows: Row[] | undefined) => rows?.sort((one, other) => other.value - one.value)
    if (tierOf(regionCode) !== 'prefecture') {
      const reply = await load({ regionCode })
      return { ...reply, data: sorted(reply.data) }
    }
    const reply = await ofCounties(load)(regionCode)
    return { ...reply, data: sorted(reply.data.flatMap(({ data }) => data ?? [])) }
  }
