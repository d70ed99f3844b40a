import { watch } from 'vue'
import { RequestFailed } from '@/backend/envelope'
import { asPartOf, DAY, keyOf, newSending, tryOf, type Sent, type Try } from '@/backend/sendings'
import { currentPost } from '@/backend/session'
import { modal } from '@/kit/dialogs'
import { isOnTop, livePages, maskPage, pressBack, type Page } from '@/kit/pages'
import { isLong, valueOf } from './changes'
import { draftOf, keepDraft, typedIn } from './keptDrafts'
import { endSending, forgetDraft, freezeDraft, isAsSent, seenPopup } from './openForms'
import { arrived } from './reopening'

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

/**
 * From the tap on its button until a backend has answered, a form is unheard: it holds its user, and asks whoever wants
 * to leave. Who leaves all the same, or loses the reply, the session or the whole app, keeps his draft and the key it
 * went out with: when he opens the form again, `useDraft` offers to go on, and what was stored is not stored twice.
 * An answer ends that, though a refusal tells nothing of an earlier try.
 */
export function beginSubmission(page: Page, popup = seenPopup(page)) {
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

  keepDraft(page, { sending, sentAt: Date.now(), sentAs: currentPost() }, popup)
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
    /** A backend in trouble may have stored it all the same: said again in the same words, it is a second try. */
    keepKey() {
      unheard ??= { ...sending, tries: draftOf(page, popup)?.sending?.tries }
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
export type Submission = ReturnType<typeof beginSubmission>
