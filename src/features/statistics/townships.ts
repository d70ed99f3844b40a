import type { ReplyEnvelope } from '@/backend/envelope'
import { tierOf } from '@/backend/me'
import { regionPath, regionTree } from '@/backend/regions'

type Load<Data> = (asked: { regionCode: string }) => Promise<ReplyEnvelope<Data>>

/** The counties of the prefecture; other regions have none. */
export const countiesOf = async (regionCode: string) =>
  tierOf(regionCode) === 'prefecture'
    ? (regionPath(await regionTree(), regionCode).at(-1)?.children ?? [])
    : []

/** Asks for several regions at once: figures side by side say something only when all of them came. */
export async function ofEach<Data>(codes: string[], load: Load<Data>): Promise<ReplyEnvelope<Data[]>> {
  const replies = await Promise.all(codes.map((regionCode) => load({ regionCode })))
  const failed = replies.find(({ code, data }) => code !== 0 || !data)
  return failed
    ? { ...failed, data: undefined as never }
    : { ...replies[0]!, data: replies.map(({ data }) => data) }
}

/**
 * The townships of a region, those with most records first. Backends rank them county by county; the prefecture joins
 * what they answer.
 */
export const rankTownships =
  <Row extends { value: number | string }>(load: Load<Row[]>) =>
  async (regionCode: string) => {
    const counties = await countiesOf(regionCode)
    const reply = await ofEach(counties.length ? counties.map(({ id }) => id) : [regionCode], load)
    return {
      ...reply,
      data: reply.data?.flat().sort((one, other) => Number(other.value) - Number(one.value)),
    }
  }
