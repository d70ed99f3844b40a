import { withNumbers, fromOthers } from '@/kit/values'

/** What every business backend answers. `code` 0 is success, `desc` the text for the user. */
export interface ReplyEnvelope<Data = unknown> {
  code: number
  desc: string
  data: Data
}

/** What a page has put together or known before, for whoever reads replies, such as `useReading`. */
export const asReply = <Data>(data: Data): ReplyEnvelope<Data> => ({ code: 0, desc: '', data })

/**
 * How a record stands, and of which kind it is, where pages compare numbers, and how many records there are: "0" would
 * count as some. How an office document stands is a text.
 */
const numbers =
  /^(?!docStatus$)(\w*S|s)tatus$|^i[sz][A-Z]|^(parties|apply|source)Type$|^(properties|fromClient|nodeCategory|nodeFeature|formSourceCode|totalElements)$/

const BUSY = '服务器繁忙，请稍后重试'

/** What a backend's program notes of its own trouble, and nobody has written for people. A list is for the app to read. */
const isNote = (desc: string) => /exception|\.java:|###/i.test(desc) || !/\p{Script=Han}|^\[/u.test(desc)

/** A reply as the app reads it: some backends write codes as texts, and null where there is no value. */
export function envelopeOf<Data>(json: unknown) {
  const plain = fromOthers(json as ReplyEnvelope<Data> | null) ?? undefined
  const reply = withNumbers(plain, (name) => numbers.test(name))
  if (typeof reply?.code === 'string') reply.code = Number(reply.code)
  // Pages show it as it is, or behind words of their own.
  if (reply?.code) reply.desc = !reply.desc ? '请稍后重试' : isNote(reply.desc) ? BUSY : reply.desc
  return reply
}

/** A backend in trouble may say so in a reply like any other: that refuses nothing, and tells of no earlier try. */
export const isTrouble = (code = 0) => code >= 500 && code < 600

/** The backend said no, in words for the user. */
class Refused extends Error {}

/** What a page can't do without: it fails where that can't be read, and `failureText` says why. */
export const needed = <Data>(reply: Promise<ReplyEnvelope<Data>>) =>
  reply.then(({ code, desc, data }) => {
    if (code !== 0) throw new Refused(desc)
    return data
  })

let missed = 0
/** How often something has not come that its page does without. */
export const misses = () => missed

/** What a page does without when it can't be read. A figure or a "none" that is shown is no such thing. */
export const dataOf = <Data>(reply: Promise<ReplyEnvelope<Data>>) =>
  needed(reply).catch(() => {
    missed++
    return undefined
  })

export interface PagedReply<Row> {
  content: Row[]
  totalElements: number
  totalPages: number
}

/** How lists are asked for: pages count from 1, `sorts` "-createdDate" is newest first. */
export interface PageQuery {
  page: number
  limit: number
  sorts?: string
}

/** A request that got no usable answer: no network, a time-out, or an HTTP status that is no success. */
export class RequestFailed extends Error {
  constructor(
    readonly statusCode: number | undefined,
    readonly data: unknown,
    cause?: unknown,
    /** Something was to be stored, and nobody knows whether it was. */
    readonly unheard = false,
  ) {
    super(`request failed${statusCode ? ` with status ${statusCode}` : ''}`, { cause })
  }
}

/** What to tell the user about a request that failed; one that only reads leaves no doubt about what is stored. */
export function failureText(error: unknown, { reads = false } = {}) {
  if (error instanceof Refused && error.message) return error.message
  if (!(error instanceof RequestFailed)) return '操作失败，请重试'
  if (error.statusCode === 401) return '登录已过期，请重新登录'
  if (error.unheard && !reads && navigator.onLine !== false) return '没有收到回复，请再试一次，不会重复提交'
  if (error.statusCode) return BUSY
  // Older phones do not pass on why a request was given up.
  return /^(Timeout|Abort)Error$/.test((error.cause as Error | undefined)?.name ?? '')
    ? '网络超时，请稍后重试'
    : '网络连接失败，请检查网络后重试'
}
