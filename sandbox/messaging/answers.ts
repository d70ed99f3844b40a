/*
 * Plays the messaging backends' plain requests: settings, people, a waiting call and files. Most
 * go through forPeople, which finds the person by the token, checks the body and wraps what the
 * answer returns; served alone leaves such checks to its answer. Refusals in forPeople travel as
 * ordinary replies with an errCode, while files use HTTP statuses.
 */
import { addressOf } from '@/backend/client'
import type { BackendName } from '@/backend/settings'
import { imBusinessApi, imServerApi, type OnlineState } from '@/features/messaging/api'
import { uuid } from '@/kit/device'
import type { SelfInfo } from '@/kit/messaging/records'
import { demoFile, findFile, storeFile, type StoredFile } from '../files/store'
import type { Played } from '../machinery/play'
import { pendingInvitation } from './calls'
import { isWellFormed, personOfToken } from './lines'
import { changeProfile } from './people'
import { messaging } from './messaging'
import { findPeople, type Messaging, type Person } from './state'

interface Row {
  name: string
  path: string
  backend: BackendName
}
/**
 * One shape for all requests: profile fields for an update, userIDList for lookups, content for a
 * search.
 */
type Body = Partial<SelfInfo> & { userIDList?: string[]; content?: string }

const TOKEN_EXPIRED = 705
const success = (data: unknown) => Response.json({ errCode: 0, errMsg: '', data })

const served = ({ name, path, backend }: Row, answer: Played['answer'], method = 'POST'): Played => ({
  method,
  path: addressOf(backend, path),
  name,
  backend,
  flag: 'publish',
  answer,
})

/** Answers whoever sends a good messaging token. */
const forPeople = ({ row }: { row: Row }, answer: (im: Messaging, me: Person, body: Body) => unknown) =>
  served(row, async (request, _, { world }) => {
    const me = personOfToken(world, request.headers.get('token') ?? '')
    if (!me) return Response.json({ errCode: TOKEN_EXPIRED, errMsg: 'token expired' })
    const body = (await request.json()) as Body
    if (!isWellFormed(body)) return Response.json({ errCode: 302, errMsg: '数据格式错误' })
    // Nothing awaits the answer, so it must return its data at once: a promise would be sent as an
    // empty object.
    return success(answer(messaging(world), me, body))
  })

const platforms: Record<number, string> = { 1: 'iOS', 2: 'Android' }

function onlineState({ info: { userID }, lines }: Person): OnlineState {
  // A set, so that two phones of one kind count once: platforms 1, 1 and 2 give iOS and Android.
  const names = new Set([...lines].map(({ platform }) => platforms[platform] ?? '手机'))
  const detailPlatformStatus = [...names].map((platform) => ({ platform, status: 'online' }))
  return names.size ? { userID, status: 'online', detailPlatformStatus } : { userID, status: 'offline' }
}

/**
 * The total counts everybody found, though at most 20 are sent: 35 people give a total of 35 and a
 * list of 20.
 */
const search = (people: Person[]) => ({
  totalNumber: people.length,
  userFullInfoList: people.slice(0, 20).map(({ info }) => info),
})

/**
 * Both the route and the key in the store begin with this, so the download finds a file by putting
 * it before the id again.
 */
const FILES = '/third/files/'

/** Phones ask for sound and film piece by piece. */
function partOf({ body, type }: StoredFile, range: string | null) {
  const headers = {
    'Content-Type': type || 'application/octet-stream',
    'Accept-Ranges': 'bytes',
    'Cache-Control': 'private, max-age=31536000, immutable',
    // Whatever somebody has stored runs no script on the app's own address.
    'Content-Security-Policy': 'sandbox',
    'X-Content-Type-Options': 'nosniff',
  }
  // A missing range, or one in another form such as several pieces at once, leaves both parts
  // undefined and gets the whole file.
  const [, first, last] = /^bytes=(\d*)-(\d*)$/.exec(range ?? '') ?? []
  if (!first && !last) return new Response(body, { headers })
  // Without a first byte the number counts from the end: `bytes=-500` means the last 500, or
  // everything if the file is shorter.
  const start = first ? Number(first) : Math.max(0, body.length - Number(last))
  // The last byte is included. Of 1000 bytes, `bytes=900-2000` gives 900 to 999, a hundred bytes.
  const end = first && last ? Math.min(Number(last), body.length - 1) : body.length - 1
  // `bytes=1000-` of 1000 bytes starts behind the last one, 999; the reply then tells the true
  // length.
  if (start > end) {
    const whole = { 'Content-Range': `bytes */${body.length}` }
    return new Response(null, { status: 416, headers: whole })
  }
  const part = { 'Content-Range': `bytes ${start}-${end}/${body.length}` }
  // subarray leaves its end out, hence the one more.
  return new Response(body.subarray(start, end + 1), {
    status: 206,
    headers: { ...headers, ...part },
  })
}

/**
 * The settings need no token. A search matches part of a nickname but only a whole phone number or
 * user ID, and finds nobody when content is empty.
 */
export default [
  served(imBusinessApi.getAppConfigFromSvr.row, (_, __, { world }) => success(messaging(world).config)),

  forPeople(imServerApi.getOnlineStateFromSvr, (im, _, { userIDList = [] }) =>
    findPeople(im, userIDList).map(onlineState),
  ),
  forPeople(imServerApi.getRtcInvitaion, (im, me) => pendingInvitation(im, me) ?? {}),
  forPeople(imBusinessApi.businessInfoUpdate, changeProfile),
  forPeople(imBusinessApi.businessGetUserInfo, (im, _, { userIDList = [] }) =>
    search(findPeople(im, userIDList)),
  ),
  forPeople(imBusinessApi.businessSearchUserInfo, (im, _, { content = '' }) =>
    search(
      findPeople(im, content ? [...im.users.keys()].map((id) => `im-${id}`) : []).filter(
        ({ info: { nickname, phoneNumber, userID } }) =>
          nickname.includes(content) || [phoneNumber, userID].includes(content),
      ),
    ),
  ),

  served(
    { name: 'messagingUpload', path: '/third/upload', backend: 'IMServer' },
    async (request, _, { world }) => {
      const me = personOfToken(world, request.headers.get('token') ?? '')
      if (!me) return new Response(null, { status: 401 })
      const path = FILES + uuid()
      // Awaited before the reply, so that the address is given out only once storing has
      // succeeded.
      await storeFile(world, (await request.formData()).get('uploadFile') as File, path)
      return success({ url: addressOf('IMServer', path) })
    },
  ),
  /** Pictures are fetched without a token; nobody can guess their addresses. */
  served(
    { name: 'messagingFile', path: `${FILES}:id`, backend: 'IMServer' },
    (request, { id = '' }, { world }) => {
      // Demo files go by the bare id and come first; uploads are kept under their whole path.
      const file = demoFile(id) ?? findFile(world, FILES + id)
      return file ? partOf(file, request.headers.get('range')) : new Response(null, { status: 404 })
    },
    'GET',
  ),
]
