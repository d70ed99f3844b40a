import { nextTick, onScopeDispose, reactive, ref, watch } from 'vue'
import { failureText, type ReplyEnvelope } from '@/backend/envelope'
import { dialogs, notice, showToast } from '@/kit/dialogs'
import { formatAddress, isOnTop, onBackPress, openPage, usePage, type PageAddress } from '@/kit/pages'
import { draftOf, forgetDraft } from './drafts'

export interface SubmitOptions<Field extends string, Data> {
  /** Messages for the fields that are not right yet; an empty record lets the form go. */
  check?: () => { [Name in Field]?: string | false | undefined }
  /** The toast of a form that is not complete. */
  incomplete?: string
  mask?: string
  /** Sends the form. Build the body afresh as a copy: the form may change while it travels. */
  send: () => Promise<ReplyEnvelope<Data>>
  /** The text of success, or what makes it of the form; `{ modal }` asks for a tap. */
  success?: string | (() => string) | { modal: string; confirm?: string }
  /** What follows success, unless the user has left the page by then: going back, opening another page, telling others. */
  then?: (data: Data) => unknown
  /** Milliseconds between the toast of success and what follows. */
  pause?: number
  /** In front of the server's text, or in its place when it is `{ text }`. */
  refusal?: string | { text: string }
}

/** The first field with a message may be far above the button that was tapped. */
async function showFirstError() {
  await nextTick()
  const messages = [...document.querySelectorAll<HTMLElement>('.van-field__error-message')]
  messages.find((message) => message.offsetParent)?.scrollIntoView({ block: 'center', behavior: 'smooth' })
}

/** One submit at a time, from the first tap until the page is left. */
export function useSubmit<Field extends string, Data = unknown>(options: SubmitOptions<Field, Data>) {
  const { loading, toast, uploadsSettled, hasUploads, hasFailures, page } = usePage()
  const busy = ref(false)
  const errors = reactive<Record<string, string>>({}) as { [Name in Field]?: string }

  function isComplete() {
    const found = Object.entries(options.check?.() ?? {}).filter(([, message]) => message) as [
      Field,
      string,
    ][]
    for (const field of Object.keys(errors) as Field[]) delete errors[field]
    Object.assign(errors, Object.fromEntries(found))
    if (!found.length) return true
    toast(options.incomplete ?? found[0]![1])
    void showFirstError()
    return false
  }

  // A message goes as soon as its field is right.
  watch(
    () => Object.keys(errors).length && options.check?.(),
    (found) => {
      if (found) for (const field of Object.keys(errors) as Field[]) if (!found[field]) delete errors[field]
    },
  )

  let left = false
  onScopeDispose(() => (left = true))

  /** Whoever presses "back" has read the toast. */
  let goOn: (() => void) | undefined
  onBackPress(() => {
    goOn?.()
    return Boolean(goOn)
  })
  async function read(pause: number) {
    const release = loading('')
    await new Promise<void>((resolve) => {
      goOn = resolve
      setTimeout(resolve, pause)
    })
    goOn = undefined
    release()
  }

  async function succeed(data: Data) {
    const { success = '提交成功', pause = 1500 } = options
    if (typeof success === 'object') await notice(success.modal, success.confirm)
    else {
      toast(typeof success === 'function' ? success() : success)
      if (options.then) await read(pause)
    }
    if (!left && isOnTop(page)) await options.then?.(data)
  }

  /** Who has gone on meanwhile comes back to what was not stored, with all that he wrote. */
  function fail(text: string) {
    if (left && draftOf(page)) openPage(formatAddress(page) as PageAddress)
    showToast(text)
  }

  async function submit() {
    if (busy.value || !isComplete()) return
    busy.value = page.sending = true
    // What the last try said holds no longer.
    dialogs.toast = ''
    let release = loading(hasUploads() ? '文件上传中...' : options.mask)
    try {
      if (hasUploads()) {
        // Whoever uploads tells what went wrong; a form without its picture is not sent.
        if (!(await uploadsSettled())) return
        release()
        release = loading(options.mask)
      }
      if (hasFailures()) return toast('有附件没有上传成功，请重试或移除后再提交')
      const { code, desc, data } = await options.send()
      release()
      if (code === 0) {
        forgetDraft(page)
        return await succeed(data)
      }
      const { refusal = '' } = options
      fail(typeof refusal === 'object' ? refusal.text : refusal + desc)
    } catch (error) {
      fail(failureText(error))
    } finally {
      release()
      busy.value = page.sending = false
    }
  }

  return { submit, busy, errors }
}
