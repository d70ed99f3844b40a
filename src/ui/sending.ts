import { nextTick, onMounted, shallowReactive, watch } from 'vue'
import { RequestFailed } from '@/backend/envelope'
import { asPartOf, DAY, keyOf, newSending, tryOf, type Sent, type Try } from '@/backend/sendings'
import { dialogs, modal } from '@/kit/dialogs'
import { isBackOn, isOnTop, livePages, maskPage, pressBack, type Page } from '@/kit/pages'
import { isLong, valueOf } from './changes'
import { askBeforeLeaving } from './leaving'
import {
  draftOf,
  draftsOn,
  endSending,
  forgetDraft,
  formsOn,
  freezeDraft,
  isAsSent,
  isUnheard,
  keepDraft,
  renewForms,
  resume,
  typedIn,
  type Draft,
} from './written'

/**
 * Sends a part of a form, unless the user has left by then. `change` is for a list that is read, changed and stored as a
 * whole: a second try says it as it is by then, and is the same one as long as that text is.
 */
export type Part = <Result>(run: () => Promise<Result>, change?: string) => Promise<Result>

/**
 * A try of what the page's form says. As long as that is what it said before, each request goes out as it did then:
 * whatever the app has read, lost or looked up meanwhile, and the hour, makes no difference.
 */
function tryAgain(page: Page, popup: string): Try {
  const sendingNow = () => draftOf(page, popup)?.sending
  const { requests = [], said, ...sending } = sendingNow()!
  if (!Object.keys(said ?? {}).length) return tryOf(sending)
  const earlier = [...requests]
  const now = new Map<string, string>()
  function repeated({ url, body }: Sent) {
    const sameUrl = earlier.filter((one) => one.url === url)
    const found = sameUrl.find((one) => one.body === body) ?? sameUrl[0]
    if (found) earlier.splice(earlier.indexOf(found), 1)
    else {
      const known = sendingNow()
      if (known)
        keepDraft(
          page,
          { sending: { ...known, requests: [...(known.requests ?? []), { url, body }] } },
          popup,
        )
    }
    return found?.body ?? body
  }
  return {
    outgoing(url, written) {
      const text = `${url} ${written}`
      const body = now.get(text) ?? repeated({ url, body: written })
      now.set(text, body)
      return { body, key: keyOf(sending, url, body) }
    },
  }
}

/** Keys of what has arrived, also after its form was left and opened again. */
const arrived = shallowReactive(new Set<string>())

/** The popup that the user writes in. */
export const seenPopup = (page: Page) => formsOn(page).find(({ isSeen }) => isSeen?.())?.popup ?? ''

/**
 * From the tap on its button until a backend has answered, a form is unheard: it holds its user, and asks whoever wants
 * to leave. Who leaves all the same, or loses the reply, the session or the whole app, keeps his draft and the key it
 * went out with: when he opens the form again, `useDraft` offers to go on, and what was stored is not stored twice.
 * An answer ends that, though a refusal tells nothing of an earlier try.
 */
export function beginSending(page: Page, popup = seenPopup(page)) {
  const earlier = draftOf(page, popup)?.sending
  let sending = earlier && Date.now() - earlier.time < DAY ? earlier : newSending()
  /** What may be stored whatever becomes of this try. */
  let unheard = earlier
  /** Nobody has heard of what went out last. */
  let isLost = Boolean(earlier)

  let wantsToLeave = false
  let leave!: () => void
  const left = new Promise<void>((resolve) => (leave = resolve))
  const isLeft = () => wantsToLeave || !livePages.value.includes(page)
  let held: (() => void) | undefined
  /** What a back press does. Who has left a popup may be held by another one of the page. */
  function hold(take?: () => void) {
    if (page.hold === held) page.hold = held = take
  }
  async function ask() {
    const stays = await modal({
      content: '还没有提交成功。现在离开，内容会保留到您再次打开这个页面',
      confirm: '继续等待',
      cancel: '离开',
      while: () => page.hold === ask && isOnTop(page),
    })
    if (stays !== false) return
    wantsToLeave = true
    hold()
    leave()
    pressBack()
  }

  /** Lays a mask over a popup's form: who leaves it goes on with the page, and waits again when he comes back to it. */
  function cover(text: string) {
    let release = () => {}
    function follow(isSeen: boolean) {
      release()
      if (!isSeen) return
      release = maskPage(page, text)
      hold(ask)
    }
    const stop = watch(() => seenPopup(page) === popup, follow, { immediate: true })
    return () => {
      stop()
      release()
    }
  }

  keepDraft(page, { sending }, popup)
  let current = tryOf(sending)
  page.sending = true
  page.hold = held = ask

  return {
    /** An earlier try is stored: what goes out now is another change, also in the same words as before. */
    renew() {
      sending = { ...newSending(), tries: draftOf(page, popup)?.sending?.tries }
      keepDraft(page, { sending }, popup)
    },
    isLeft,
    left,
    hold,
    cover,
    part: (async (run, change) => {
      if (isLeft()) throw new Error('the form was left')
      try {
        return await asPartOf(change ? tryOf(sending, change) : current, run)
      } catch (error) {
        isLost ||= error instanceof RequestFailed && error.unheard
        throw error
      }
    }) as Part,
    /** What may be stored of an earlier try that nobody has heard of: its button, and whether it said something else. */
    doubt: () =>
      earlier?.mayBeStored
        ? {
            action: earlier.action,
            isOther: Object.keys(earlier.said ?? {}).length > 0 && !isAsSent(page, popup),
          }
        : undefined,
    freeze(action?: string) {
      freezeDraft(page, popup, action)
      isLost = false
      current = tryAgain(page, popup)
    },
    /** What went out holds no longer: the next try says everything as it is by then. */
    outdate() {
      isLost = false
      unheard &&= { ...unheard, said: undefined, requests: undefined }
    },
    longTexts: () => typedIn(draftOf(page, popup)).flatMap(Object.values).map(valueOf).filter(isLong),
    forget() {
      unheard = undefined
      arrived.add(sending.key)
      forgetDraft(page, popup, sending.key)
    },
    end() {
      hold()
      page.sending = Boolean(page.hold)
      if (!isLeft() && !isLost) endSending(page, popup, unheard)
    },
  }
}
export type Sending = ReturnType<typeof beginSending>

/** Pages with forms: those popups, or the page itself, whose user has not said yet whether his unheard text goes on. */
const unasked = new WeakMap<Page, Set<string>>()

/** A page that is opened goes on with what was written there last. */
export function goOn(page: Page) {
  if (unasked.has(page)) return
  askBeforeLeaving(page)
  resume(page)
  const unheard = draftsOn(page).filter(isUnheard)
  unasked.set(page, new Set(unheard.map(({ popup }) => popup)))
  unheard.forEach((draft) => endOnceArrived(page, draft))
}

/** What a form still holds just as it was sent may arrive after all: then there is nothing to go on with. */
function endOnceArrived(page: Page, draft: Draft) {
  const { popup, sending } = draft
  const isUntouched = () => JSON.stringify(typedIn(draftOf(page, popup))) === JSON.stringify(typedIn(draft))
  watch(
    () => arrived.has(sending!.key),
    async () => (await isBackOn(page)) && !page.sending && isUntouched() && beginAnew(page, popup),
  )
}
function beginAnew(page: Page, popup: string) {
  forgetDraft(page, popup)
  renewForms(page)
}

/** Once he sees again what was sent and not heard of, its user says whether that is still to be done. */
export function askOnceSeen(page: Page, popup: string, isSeen: () => boolean) {
  async function ask() {
    // He is asked about it already.
    if (!unasked.get(page)!.delete(popup) || dialogs.modals.length) return
    const { key, tries } = draftOf(page, popup)!.sending!
    // Who has left while a photo was on its way knows that nothing is stored, and needn't look for a record.
    const state = tries ? '没能确认是否已提交' : '还没有提交'
    const goesOn = await modal({
      content: `上次填写的内容${state}，要继续填写吗？`,
      confirm: '继续',
      cancel: '清空重填',
      while: () => isOnTop(page) && !arrived.has(key),
    })
    if (goesOn === false) beginAnew(page, popup)
  }
  // A popup takes the focus as it opens, and the question after it.
  onMounted(() => watch(isSeen, (seen) => void (seen && nextTick(ask)), { immediate: true, flush: 'post' }))
}
