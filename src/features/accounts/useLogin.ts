import { reactive, ref, watch } from 'vue'
import { failureText, isTrouble, type ReplyEnvelope } from '@/backend/envelope'
import { asPartOf, newSending, tryOf } from '@/backend/sendings'
import { clearStorage } from '@/backend/session'
import { systemInfo } from '@/kit/device'
import { modal } from '@/kit/dialogs'
import { relaunch, restart, usePage, type PagePath } from '@/kit/pages'
import { storage } from '@/kit/storage'
import { loginApi } from './api'
import { signOnBorder } from './border'
import { credentials } from './credentials'
import { signOnGovernance, ticketFor } from './governance'
import { takeInterrupted } from './interruption'
import { recallLogin, rememberLogin, type LoginWay } from './loginInformation'
import { bindDevice } from './loginTypes'
import { BORDER_ACCOUNT, REFUSED, SEVERAL_ORGANISATIONS, type TokenGrant } from './records'
import { whyEnded } from './signOut'
import { startSession, trustedUntil } from './workerSession'

declare module '@/kit/storage' {
  interface StorageKeys {
    /** The last code that was sent: phones close the app while its user reads it. */
    codeSent: { account: string; at: number }
  }
}

/** How long a code holds, and how long nobody gets another one, in milliseconds. */
const CODE_LIFE = 300_000
export const CODE_PAUSE = 60_000

const HOME = '/pages/home/index2'
const BORDER_HOME = '/strongBoderProtection/index'

/** The phone's own id, once the user knows that it is kept. */
async function askDeviceId() {
  const known = storage.get('deviceId')
  if (known) return known
  const content = '登录时会记录本机标识，方便下次登录。'
  if (!(await modal({ content, cancel: '暂不登录' }))) return undefined
  storage.set('deviceId', systemInfo().deviceId)
  return storage.get('deviceId')
}

/** The ways to sign in, and what follows from each answer of the server. */
export function useLogin() {
  const { loading, toast } = usePage()
  const { account, at } = storage.get('codeSent') ?? { account: '', at: 0 }
  const form = reactive({ account: Date.now() < at + CODE_LIFE ? account : '', password: '', code: '' })
  /** The account that was on this phone before. */
  const lastAccount = storage.get('account')
  const reason = ref(whyEnded())
  let busy = false
  /** What the answer is about: its user may type on while he waits, and would be in as somebody else. */
  let sent = { ...form }
  /** The password is the one of the last sign-in: somebody else may hold the phone now. */
  const isRecalled = ref(false)

  void clearStorage()
  const deviceId = storage.get('deviceId')
  /** The remembered password, unless it was refused by now. */
  let proven = ''
  if (deviceId) {
    recallLogin(deviceId).then(({ account, password }) => {
      if (form.password || (form.account && form.account !== account)) return
      form.account = account
      form.password = proven = password
      isRecalled.value = Boolean(password)
    }, console.warn)
  }
  /** A code works once: whoever sends it again, since something got lost, repeats the same sign-in. */
  const byCode = tryOf(newSending())
  let lostCode = ''
  /** The number that the password was typed for. */
  let owner = ''
  // The remembered password belongs to its account; one that was typed stays while a digit is put right.
  watch(
    () => form.account,
    () => isRecalled.value && (form.password = ''),
    { flush: 'sync' },
  )
  watch(
    () => form.password,
    (password) => {
      owner = form.account
      if (!password) isRecalled.value = false
    },
  )

  async function fail(text: string, duration?: number) {
    toast(text, duration)
    await clearStorage()
  }

  /** Whoever comes after another user starts with a fresh app. */
  function leaveFor(page: PagePath) {
    if (lastAccount && lastAccount !== storage.get('account')) return restart(page)
    relaunch(page)
  }

  async function enter(grant: TokenGrant, way?: LoginWay) {
    startSession(grant)
    const token = await ticketFor('CENTERMATERIALIZATION')
    if (!token) return fail('登录失效，请联系系统管理员处理', 4500)
    // The home tab makes up for what fails from here on.
    const signedOn = signOnGovernance(() => loginApi.loginJCZLSSO({ token })).catch(console.warn)
    const { account, deviceId: boundDevice } = grant.expand
    const deviceId = storage.get('deviceId')!
    if (way && boundDevice !== deviceId) void bindDevice(deviceId)
    // A code tells nothing of the password in the form.
    const isProven = way === 'password' || sent.password === proven
    await rememberLogin(deviceId, account, way, isProven ? sent.password : '').catch(console.warn)
    const goOn = takeInterrupted()
    if (!goOn) return leaveFor(HOME)
    await signedOn
    await goOn()
  }

  async function enterBorder() {
    const { grant, desc } = await signOnBorder(sent.account)
    if (!grant) return fail(desc === undefined ? '登录失败,无账户信息' : `登录失败${desc}`)
    storage.set('username', grant.expand.name)
    storage.set('tokenexp', trustedUntil(grant.expiresTime))
    // Or the form would go on naming who used the phone before.
    await rememberLogin(storage.get('deviceId')!, sent.account, undefined, '').catch(console.warn)
    const goOn = takeInterrupted()
    if (!goOn) return leaveFor(BORDER_HOME)
    await goOn()
  }

  /** Whoever signs in by code may still have a remembered password here, which backends ask for now. */
  function enterFirstOf(organisations: string) {
    const [{ id: deptId }] = JSON.parse(organisations) as [{ id: string }]
    return loginApi.accountlogin({ ...credentials(sent.account, sent.password), deptId })
  }

  async function follow({ code, desc, data }: ReplyEnvelope<TokenGrant>, way?: LoginWay, again = false) {
    // Somebody else may have signed in on this phone last.
    if (code === 0 && !way && data.expand.account !== sent.account) return fail('登录失败本机已绑定其他账号')
    if (code === 0) return enter(data, way)
    if (code === REFUSED) return toast(`${desc}无法登录，请联系单位管理员处理`, 4500)
    if (way && !again) {
      if (code === SEVERAL_ORGANISATIONS) return follow(await enterFirstOf(desc), way, true)
      if (code === BORDER_ACCOUNT) return enterBorder()
    }
    if (way === 'password') proven = ''
    else if (way && sent.code === lostCode)
      reason.value = '刚才的登录没有完成，验证码可能已经用过，请重新获取'
    return fail(`登录失败${desc}`)
  }

  /** One sign-in at a time, under a mask that ends with it. */
  async function signIn(send: (deviceId: string) => Promise<ReplyEnvelope<TokenGrant>>, way?: LoginWay) {
    if (busy) return
    busy = true
    let release = () => {}
    try {
      const deviceId = await askDeviceId()
      if (!deviceId) return
      release = loading('登录中...')
      reason.value = ''
      sent = { ...form }
      await follow(await send(deviceId), way)
    } catch (error) {
      console.warn(error)
      reason.value = failureText(error, { reads: true })
      if (way === 'fingerprint') lostCode = sent.code
      await fail('登录失败')
    } finally {
      release()
      busy = false
    }
  }

  /** When the last code was sent, for as long as there is no other one. */
  const codeSent = ref(Date.now() < at + CODE_PAUSE ? at : 0)
  async function handleToGetYzm() {
    if (!form.account) return toast('请输入手机号', 2000)
    if (!/^1\d{10}$/.test(form.account)) return toast('请正确输入手机号', 2000)
    if (!(await askDeviceId())) return
    const release = loading()
    try {
      const { code, desc } = await loginApi.getYzm({ mobile: form.account })
      if (code === 0) {
        codeSent.value = Date.now()
        storage.set('codeSent', { account: form.account, at: codeSent.value })
        reason.value = ''
      }
      toast(code === 0 ? '获取验证码成功' : `获取验证码失败${desc}`)
    } catch (error) {
      toast(failureText(error))
    } finally {
      release()
    }
  }

  return {
    form,
    /** Why the last session ended, when the user did not end it, or why nobody answered a sign-in. */
    reason,
    isRecalled,
    codeSent,
    handleToGetYzm,
    yzmLogin() {
      if (form.account !== owner) form.password = ''
      return signIn(
        (deviceId) => asPartOf(byCode, () => loginApi.verificationLogin({ ...form, password: '', deviceId })),
        'fingerprint',
      )
    },
    accountLogin: () =>
      signIn(
        (deviceId) => loginApi.accountlogin({ ...credentials(form.account, form.password), deviceId }),
        'password',
      ),
    /** Whoever has gone on with another phone has to say who he is: `ask` lets him. */
    mmLogin: (ask: () => void) =>
      signIn(async (deviceId) => {
        const reply = await loginApi.deviceIdLogin({ deviceId })
        const isKnown = reply.code === 0 && reply.data.expand.account === form.account
        if (!isKnown && !isTrouble(reply.code)) ask()
        return reply
      }),
  }
}
