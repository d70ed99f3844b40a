import { nextTick, reactive, ref, watch } from 'vue'
import { currentPost } from '@/backend/session'
import { dialogs, showOutcome, showToast } from '@/kit/dialogs'
import { isBackOn, isOnTop, usePage } from '@/kit/pages'
import { isLookingUp, lookedUp } from './lookUps'
import { formsOn, isAsSent, renewForms, seenPopup } from './openForms'
import { beginSubmission, type Submission } from './submission'
import './unfinishedWords'

export interface CompleteOptions<Field extends string> {
  /** Messages for the fields that are not right yet; an empty record lets the form go. */
  check?: () => { [Name in Field]?: string | false | undefined }
  /** The toast of a form that is not complete, or what makes it of the messages; by default it is the first of them. */
  incomplete?: string | ((errors: { [Name in Field]?: string }) => string)
  /** Names what goes out beside the form of the page, which keeps its text. */
  beside?: string
}

/** The first field with a message may be far above the button that was tapped. */
async function showFirstError() {
  await nextTick()
  const messages = [...document.querySelectorAll<HTMLElement>('.van-field__error-message')]
  const first = messages.find((message) => message.offsetParent)
  first?.scrollIntoView({ block: 'center', behavior: 'smooth' })
  // Whoever works with keys goes on there; on a phone the keyboard would open.
  if (!document.activeElement?.matches('button:focus-visible')) return
  first?.closest('.van-field')?.querySelector<HTMLElement>('input, textarea')?.focus({ preventScroll: true })
}

/** Tells what a form still lacks, at its fields, and lets it go on its way once nothing is missing. */
export function useComplete<Field extends string>({ check, incomplete, beside }: CompleteOptions<Field>) {
  const { loading, toast, uploadsSettled, hasUploads, hasFailures, retryUploads, page } = usePage()
  const busy = ref(false)
  const errors = reactive<Record<string, string>>({}) as { [Name in Field]?: string }

  // Another window of the app, where the user has changed his organisation or role, changes it here too.
  let opened = currentPost()
  watch(currentPost, async (post) => {
    // A slow sign-in has told it only now.
    opened ??= post
    if (!post || post === opened || !(isOnTop(page) || (await isBackOn(page)))) return
    showToast('您的单位或角色已切换，页面已按新的身份重新打开，请核对后再提交', 4000)
    renewForms(page)
  })

  /** A file on its way may be what a list lacks, but no text or choice. */
  const isNoList = (field: string) =>
    formsOn(page).some((form) => form.fields()[field]?.startsWith('[') === false)

  function isFilled(counts: (field: string) => boolean = () => true) {
    const all = Object.entries(check?.() ?? {}) as [Field, string][]
    const found = all.filter(([field, message]) => message && counts(field))
    for (const field of Object.keys(errors) as Field[]) delete errors[field]
    Object.assign(errors, Object.fromEntries(found))
    if (!found.length) return true
    toast(typeof incomplete === 'function' ? incomplete(errors) : (incomplete ?? found[0]![1]))
    void showFirstError()
    return false
  }

  // A message goes as soon as its field is right.
  watch(
    () => Object.keys(errors).length && check?.(),
    (found) => {
      if (found) for (const field of Object.keys(errors) as Field[]) if (!found[field]) delete errors[field]
    },
  )

  /** Sends one thing at a time, once every field is right and all attachments are stored. */
  async function sendComplete(send: (submission: Submission) => unknown) {
    // What was sent before is said again: nothing that is found out by now comes into it.
    const isAgain = isAsSent(page, beside ?? seenPopup(page))
    const isWaiting = () => !isAgain && isLookingUp(page)
    if (busy.value) return
    retryUploads()
    // What is still on its way is not missing.
    if (!isWaiting() && !isFilled(hasUploads() ? isNoList : undefined)) return
    busy.value = true
    // What the last try said holds no longer.
    dialogs.toast = ''
    const submission = beginSubmission(page, beside)
    const release = hasUploads() ? loading('文件上传中...') : isWaiting() ? loading('提交中...') : undefined
    try {
      if (isWaiting()) await Promise.race([lookedUp(page), submission.left])
      // Whoever uploads tells what went wrong; a form without its picture does not go. Who leaves need not wait.
      const settled = !hasUploads() || (await Promise.race([uploadsSettled(), submission.left]))
      release?.()
      if (submission.isLeft()) return
      if (settled && hasFailures()) showOutcome('有附件没有上传成功，请重试或移除后再提交', toast)
      else if (settled && isFilled()) await send(submission)
    } finally {
      busy.value = false
      submission.end()
    }
  }

  /** For a form that only leads on: nothing of it has to be heard of. */
  const whenComplete = (run: () => unknown) =>
    sendComplete((submission) => {
      submission.end()
      return run()
    })

  return { errors, busy, isFilled, sendComplete, whenComplete }
}
