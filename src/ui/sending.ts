import { RequestFailed } from '@/backend/envelope'
import { asPartOf, DAY, newSending } from '@/backend/sendings'
import { modal } from '@/kit/dialogs'
import { isOnTop, livePages, pressBack, type Page } from '@/kit/pages'
import { forgetSent, holdDraft, longTexts, popupOn } from './drafts'
import { keepSending, sendingOf } from './written'

/** Sends a part of a form, unless the user has left by then. */
export type Part = <Result>(run: () => Promise<Result>) => Promise<Result>

/**
 * From the tap on its button until a backend has answered, a form is unheard: it holds its user, and asks whoever wants
 * to leave. Who leaves all the same, or loses the reply, the session or the whole app, keeps his draft and the key it
 * went out with: when he opens the form again, `useDraft` offers to go on, and what was stored is not stored twice.
 * An answer ends that.
 */
export function beginSending(page: Page) {
  const popup = popupOn(page)
  const earlier = sendingOf(page, popup)
  let sending = earlier && Date.now() - earlier.time < DAY ? earlier : newSending()
  /** Something may be stored without anybody knowing. */
  let isUnheard = Boolean(earlier)

  let wantsToLeave = false
  let leave!: () => void
  const left = new Promise<void>((resolve) => (leave = resolve))
  const isLeft = () => wantsToLeave || !livePages.value.includes(page)
  async function ask() {
    const stays = await modal({
      content: '还没有提交成功。现在离开，内容会保留到您再次打开这个页面',
      confirm: '继续等待',
      cancel: '离开',
      while: () => page.hold === ask && isOnTop(page),
    })
    if (stays !== false) return
    wantsToLeave = true
    page.hold = undefined
    leave()
    pressBack()
  }

  keepSending(page, sending, popup)
  page.sending = true
  page.hold = ask

  return {
    /** An earlier try is stored: what goes out now is another change, also in the same words as before. */
    renew() {
      sending = { ...newSending(), tries: sending.tries }
      keepSending(page, sending, popup)
    },
    isLeft,
    left,
    part: (async (run) => {
      if (isLeft()) throw new Error('the form was left')
      try {
        const reply = await asPartOf(sending, run)
        isUnheard = false
        return reply
      } catch (error) {
        isUnheard ||= error instanceof RequestFailed && error.unheard
        throw error
      }
    }) as Part,
    hold: () => holdDraft(page, popup),
    longTexts: () => longTexts(page, popup),
    forget: () => forgetSent(page, popup, sending.key),
    end() {
      page.sending = false
      page.hold = undefined
      if (!isLeft() && !isUnheard) keepSending(page, undefined, popup)
    },
  }
}
export type Sending = ReturnType<typeof beginSending>
