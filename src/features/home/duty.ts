import { computed, ref, watch } from 'vue'
import { failureText } from '@/backend/envelope'
import { mapCentre } from '@/backend/map'
import { me } from '@/backend/me'
import { beforeSignOut } from '@/features/accounts'
import { locationRecordApi, MAP_TYPE } from '@/features/calls/api'
import { showToast } from '@/kit/dialogs'
import { askAnew, firstPosition, keepLooking, NoPosition } from '@/kit/position'
import { storage } from '@/kit/storage'

/**
 * While a user is on duty, emergency command sees where he is, or where he last had the app in view. That goes on below
 * every page and at the next start, until he goes off duty or signs out.
 */

declare module '@/kit/storage' {
  interface StorageKeys {
    /** The user is on duty. */
    onlineState: boolean
    /**
     * What the server has yet to hear of the user: that his duty has ended with a sign-out, or, where it is false, that it
     * has begun.
     */
    [key: `${string}_offDuty`]: boolean
  }
}
const untold = () => `${me.workerId}_offDuty` as const

const PERIOD = 6000

/** The governance backend, which hears of it, knows the user a moment after his sign-in. */
export const isOnDuty = computed(() =>
  Boolean(storage.get('token') && storage.get('tokenJCZL') && storage.get('onlineState')),
)
/** The phone does not tell where it is, so nobody sees the user although he is on duty. */
export const isLost = ref(false)

/** Where the user was seen last; who goes off duty needs no exact place. */
let last = mapCentre
let sending: Promise<unknown> = Promise.resolve()

/** One record after the other, so that the last one holds. */
function recordPosition(dutyStatus: 0 | 1) {
  const key = untold()
  const mark = storage.get(key)
  async function send() {
    const reply = await locationRecordApi.recordPosition({
      mapType: MAP_TYPE,
      coordinate: last,
      tencentId: storage.get('tencent_im_id') ?? '',
      // A picture is too large to travel every six seconds.
      avatarUrl: '',
      dutyStatus,
      dutyStatusDesc: dutyStatus === 0 ? '上线' : '下线',
    })
    // His duty may have changed once more meanwhile.
    if (reply.code === 0 && storage.get(key) === mark) storage.remove(key)
    return reply
  }
  const sent = sending.then(send)
  sending = sent.catch(() => undefined)
  return sent
}

/** Milliseconds of silence after which the user may have ended his duty on another phone: this one asks first. */
const BREAK = 600_000
/** When the server last heard of his duty from here, or told of it. */
let heard = 0

let endSearch = () => {}
/**
 * A phone answers with the place of the nearest mast, which may lie kilometres off. Satellites take a minute, and are heard only
 * as long as somebody asks: so it goes on looking between two reports.
 */
function goOnLooking() {
  const endFormer = endSearch
  endSearch = isOnDuty.value ? keepLooking() : () => {}
  endFormer()
}

let busy = false
/** The server has yet to hear that his duty ends; on a silent line that takes minutes. */
export const isLeaving = ref(false)
/** A slow phone or network skips reports instead of piling them up. */
async function report() {
  if (busy) return
  busy = true
  try {
    last = await firstPosition('GCJ-02').finally(goOnLooking)
    isLost.value = false
    if (Date.now() - heard > BREAK) await recallDuty()
    if (!isOnDuty.value || isLeaving.value) return
    await recordPosition(0)
    heard = Date.now()
  } catch (error) {
    if (!(error instanceof NoPosition) || !isOnDuty.value || isLost.value) return
    // Said once, not every six seconds.
    showToast(`指挥中心看不到您的位置：${error.message}`)
    isLost.value = true
  } finally {
    busy = false
  }
}

let timer: ReturnType<typeof setInterval> | undefined
watch(
  isOnDuty,
  (onDuty) => {
    clearInterval(timer)
    isLost.value = false
    if (!onDuty) {
      heard = 0
      return endSearch()
    }
    timer = setInterval(report, PERIOD)
    void report()
  },
  { immediate: true },
)

export function startDuty() {
  askAnew()
  storage.set(untold(), false)
  heard = Date.now()
  storage.set('onlineState', true)
}

/** Answers why it failed: then the user stays on duty, as emergency command still sees him. */
export async function endDuty() {
  isLeaving.value = true
  const problem = await recordPosition(1).then(({ code, desc }) => (code === 0 ? '' : desc), failureText)
  isLeaving.value = false
  if (!problem) storage.set('onlineState', false)
  return problem
}

/** The server is told, if it can be reached; else it hears at the next sign-in. */
beforeSignOut(async () => {
  if (!storage.get('onlineState')) return
  storage.set(untold(), true)
  storage.set('onlineState', false)
  await recordPosition(1)
})

/** The user may have gone on or off duty on another phone. */
export async function recallDuty() {
  const isOff = storage.get(untold())
  if (isOff) return void (await recordPosition(1))
  const known = storage.get('onlineState')
  // Where he has gone on duty without a signal, or put the phone away at once, the server still tells of his last duty.
  if (known && isOff === false) return
  const { code, data } = await locationRecordApi.getUserListByPosition({
    mapType: MAP_TYPE,
    id: me.workerId,
    ...mapCentre,
    distance: 100,
  })
  if (code === 0) heard = Date.now()
  const own = code === 0 && data?.[0]
  if (own && storage.get('onlineState') === known) storage.set('onlineState', own.dutyStatus === 0)
}
