import type { ReplyEnvelope } from '@/backend/envelope'
import { me } from '@/backend/me'
import { loginApi, mallQrLoginApi } from '@/features/accounts/api'
import { activityOf } from '@/features/volunteers'
import { modal, showToast } from '@/kit/dialogs'
import { openPage, type PagePath } from '@/kit/pages'
import { scanCode } from '@/kit/scanner'

/** QR texts: the prefix, and directly behind it the id of the user or group. */
export const AddFriendQrCodePrefix = 'com.orvanta.lumo/addFriend/'
export const AddGroupQrCodePrefix = 'com.orvanta.lumo/joinGroup/'

const OUTDATED = '二维码过期！请刷新二维码'

/** Answers what to do with a text that it knows. */
type Rule = (text: string) => (() => unknown) | false

const card =
  (prefix: string, page: PagePath): Rule =>
  (text) =>
    text.includes(prefix) && (() => openPage(page, { sourceID: text.replace(prefix, ''), isScan: true }))

/**
 * Acts on an id. Empty or of dots alone it would name another path than its own; and an address, as most codes of shops
 * and posters hold, signs in nowhere, so that nobody is asked about it.
 */
const withId = (id: string, run: (id: string) => unknown) => () =>
  /^\.{0,2}$|:\/\//.test(id) ? showToast(OUTDATED) : run(id)

/** Anybody can show his own code under a pretext, and would be in as whoever scans it: the user decides. */
const asksFirst = (system: string, run: (id: string) => Promise<unknown>) => async (id: string) => {
  if (await modal(`确认在另一台设备上登录${system}？`)) await run(id)
}

/** The code of a screen where a sign-in waits: a word, "?" and the sign-in's id. */
const signIn =
  (word: string, run: (uuid: string) => unknown): Rule =>
  (text) => {
    const [name, uuid = ''] = text.split('?')
    return name === word && withId(uuid, run)
  }

async function tell(confirmation: Promise<ReplyEnvelope>, success: string) {
  const { code } = await confirmation
  showToast(code === 0 ? success : OUTDATED)
}

async function confirmMall(uuid: string) {
  const { code } = await mallQrLoginApi.markLoginQrcode({ uuid })
  if (code !== 0) return
  await tell(mallQrLoginApi.confirmLogin({ uuid, rvUserId: me.id }), '积分商城登录成功！')
}

/** The code that the app stamps on photos holds the id under which the photo is stored. */
const photo: Rule = (text) => {
  try {
    const { type, data } = JSON.parse(text) as { type?: unknown; data?: unknown }
    return (
      type === 'antifake' &&
      typeof data === 'string' &&
      (() => openPage('/watermark/watermark', { guid: data }))
    )
  } catch {
    return false
  }
}

/** The poster of an activity, by which volunteers sign in. */
const activity: Rule = (text) => {
  const id = activityOf(text)
  return (
    Boolean(id) &&
    (() => openPage('/grassrootsGovernance/volunteersManage/activity/myActivityDetail', { id, isScan: true }))
  )
}

const rules = {
  userCard: card(AddFriendQrCodePrefix, '/pages/common/userCard/index'),
  groupCard: card(AddGroupQrCodePrefix, '/pages/common/groupCard/index'),
  desktop: signIn(
    'jczlUuid',
    asksFirst('基层治理', (uuid) => tell(loginApi.confirmLoginJczl({ uuid }), '登录基层治理成功！')),
  ),
  mall: signIn('jfsc', asksFirst('积分商城', confirmMall)),
  photo,
  activity,
  /** Takes every text. */
  worker: (text) =>
    withId(
      text,
      asksFirst('澄川', (code) => tell(loginApi.confirmLogin({ code }), '登录澄川成功！')),
    ),
} satisfies Record<string, Rule>

type RuleName = keyof typeof rules

/**
 * Does what a scanned text asks for, by the first of the named rules that knows it, or of all. A request that gets no
 * reply says nothing: the other screen goes on showing its code.
 */
export async function followCode(text: string, names = Object.keys(rules) as readonly RuleName[]) {
  const rule = names.find((name) => rules[name](text.trim()))
  const act = rule && rules[rule](text.trim())
  if (act) await Promise.resolve(act()).catch(console.warn)
}

/** Opens the scanner and follows the code: `scan()`, or where only some belong `scan(['worker'])`. */
export async function scan(names?: readonly RuleName[]) {
  const text = await scanCode()
  if (text !== undefined) await followCode(text, names)
}
