import { toValue } from 'vue'
import { failureText, isTrouble, RequestFailed, type ReplyEnvelope } from '@/backend/envelope'
import { modal, notice, showOutcome } from '@/kit/dialogs'
import { isBackOn, livePages, pageBelow, usePage } from '@/kit/pages'
import { isWriting } from './openForms'
import type { Part, Submission } from './submission'
import { useComplete, type CompleteOptions } from './useComplete'
import { isCorrecting, isOutdated, showNewest } from './useCorrection'

type Question = Parameters<typeof modal>[0]
type Success = string | { modal: string; confirm?: string }

export interface SubmitOptions<Field extends string, Data> extends CompleteOptions<Field> {
  /** Asked once nothing is missing; only who confirms it sends. Some choices alone need one. */
  question?: Question | (() => Question | false)
  /** The name of its button, where others send the same form. */
  action?: string | (() => string)
  mask?: string
  /**
   * The form stands in a popup of its own for each of many things: who leaves it on its way goes on with the others. On
   * any other page he waits, since what he can do there next depends on the reply.
   */
  isOneOfMany?: true
  /**
   * Sends the form, with a body built afresh. What it stores after it has waited for something goes through `part`:
   * `async (part) => { const place = await found(); return part(() => api.add({ place })) }`
   */
  send: (part: Part) => Promise<ReplyEnvelope<Data>>
  /** The text of success, or what makes it of the form; `{ modal }` asks for a tap. */
  success?: Success | (() => Success)
  /**
   * What becomes of the stored record elsewhere: its id goes to the form that asked for it, a list is read again.
   * Runs at once, also when the user has left the page.
   */
  stored?: (data: Data) => unknown
  /** Where the page leads after success, unless the user has left it by then. */
  then?: (data: Data) => unknown
  /** Milliseconds between the toast of success and what follows. */
  pause?: number
  /** In front of the server's text, or in its place when it is `{ text }`, as long as another try makes sense. */
  refusal?: string | { text: string }
  /**
   * Asked after a refusal: whether there is nothing left to send, since somebody else was faster. The same follows then
   * as after success; a longer text can be copied before.
   */
  isOver?: (() => Promise<boolean>) | undefined
  /** What is gone then beside the texts of this form: it can be copied too. */
  alsoLost?: () => string[]
  /**
   * Whether each sending makes another record, so that nobody sends other words unasked after a lost reply. Without a word
   * it does, unless the form corrects a record or takes a step that can be over.
   */
  adds?: boolean | (() => boolean)
}

/** Asked before other words than those of an earlier try go out, which may have arrived. */
export const OTHER_WORDS = {
  content: '刚才的内容可能已经提交成功，修改后再提交会多出一条记录，建议先查看是否已有记录',
  confirm: '仍要提交',
}

/**
 * One submit at a time, from the first tap until the page is left. What stands below is read in the order in which it
 * happens; `useComplete` begins it, and `submission.ts` holds the user until somebody has heard of his form.
 */
export function useSubmit<Field extends string, Data = unknown>(options: SubmitOptions<Field, Data>) {
  const { loading, toast, page } = usePage()
  const { errors, busy, sendComplete } = useComplete(options)

  async function send(submission: Submission) {
    const action = typeof options.action === 'function' ? options.action() : options.action
    if (!(await isMeant(submission.doubt(), action))) return
    const question = typeof options.question === 'function' ? options.question() : options.question
    if (question && !(await modal(question))) return
    const release = (options.isOneOfMany ? submission.cover : loading)(options.mask ?? '提交中...')
    let sent = false
    try {
      // A step that is over is told as such.
      const isNews = (await isOutdated(page, submission)) && !(await options.isOver?.())
      if (submission.isLeft()) return
      if (isNews) {
        submission.outdate()
        submission.end()
        return showNewest(page)
      }
      submission.freeze(action)
      sent = true
      const reply = await submission.part(() => options.send(submission.part))
      // After trouble it may be this very form that has ended the step: the next try tells.
      const isRefused = reply.code !== 0 && !isTrouble(reply.code)
      const isOver = isRefused && (await options.isOver?.().catch(() => false))
      release()
      await (reply.code === 0 ? succeed(reply.data, submission) : refuse(reply, Boolean(isOver), submission))
    } catch (error) {
      if (error instanceof RequestFailed && isTrouble(error.statusCode)) submission.keepKey()
      // Whoever has left was told that it is not stored yet; in a popup he is still there.
      if (livePages.value.includes(page)) showOutcome(failureText(error, { reads: !sent }))
    } finally {
      release()
    }
  }

  /** An earlier try may have come about: another button leads to another outcome, and other words to a second record. */
  async function isMeant({ action: earlier = '', isOther = false } = {}, action = '') {
    if (earlier && earlier !== action)
      return modal(`刚才的“${earlier}”没能确认是否已提交成功，仍要“${action}”吗？建议先查看是否已有记录`)
    const { adds = !options.isOver && !isCorrecting(page) } = options
    return !(toValue(adds) && isOther) || modal(OTHER_WORDS)
  }

  /** Success is told on the form, which may lie below a call by then, and leads on from there. */
  async function succeed(data: Data, submission: Submission) {
    submission.forget()
    options.stored?.(data)
    submission.hold()
    const isHere = await isBackOn(page)
    const { success: given = '提交成功', pause = 1500 } = options
    const success = typeof given === 'function' ? given() : given
    if (typeof success === 'object') {
      const told = () => notice(success.modal, success.confirm)
      const below = pageBelow(page)
      if (!below || !isWriting(below)) {
        // It stands over the page where the form has led: phones close the app before it is read, and would bring back an
        // empty form.
        await Promise.all([isHere && options.then?.(data), told()])
        return
      }
      // Over another form, which is still to be sent, it would seem to speak of that one.
      await told()
    } else {
      showOutcome(success, toast)
      if (isHere && options.then) await read(submission, pause)
    }
    await follow(data)
  }

  /** The form stays as it is, unless somebody else was faster: then there is nothing left to send. */
  async function refuse(
    { code, desc = '操作失败，请重试', data }: ReplyEnvelope<Data>,
    isOver: boolean,
    submission: Submission,
  ) {
    // Had an earlier try arrived, its reply would have come.
    if (isTrouble(code)) submission.keepKey()
    else submission.outdate()
    const { refusal = '' } = options
    const reason = typeof refusal === 'string' ? refusal + desc : isOver ? desc : refusal.text
    if (!isOver) return showOutcome(reason)
    const text = [...(options.alsoLost?.() ?? []), ...submission.longTexts()].join('\n\n')
    if (text)
      await modal({
        content: `${reason}\n您填写的内容没有提交，可长按复制：`,
        text,
        confirm: '返回',
        cancel: false,
      })
    submission.forget()
    await follow(data)
    if (!text) showOutcome(reason)
  }

  /** Whoever presses "back" has read the toast. */
  const read = (submission: Submission, pause: number) =>
    new Promise<void>((resolve) => {
      submission.hold(resolve)
      setTimeout(resolve, pause)
    })
  const follow = async (data: Data) => (await isBackOn(page)) && options.then?.(data)

  return { submit: () => sendComplete(send), busy, errors }
}
