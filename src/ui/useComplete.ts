import { nextTick, reactive, watch } from 'vue'
import { usePage } from '@/kit/pages'

export interface CompleteOptions<Field extends string> {
  /** Messages for the fields that are not right yet; an empty record lets the form go. */
  check?: () => { [Name in Field]?: string | false | undefined }
  /** The toast of a form that is not complete. */
  incomplete?: string
}

/** The first field with a message may be far above the button that was tapped. */
async function showFirstError() {
  await nextTick()
  const messages = [...document.querySelectorAll<HTMLElement>('.van-field__error-message')]
  messages.find((message) => message.offsetParent)?.scrollIntoView({ block: 'center', behavior: 'smooth' })
}

/** Tells what a form still lacks, at its fields, and lets it go once its attachments are stored too. */
export function useComplete<Field extends string>({ check, incomplete }: CompleteOptions<Field>) {
  const { loading, toast, uploadsSettled, hasUploads, hasFailures } = usePage()
  const errors = reactive<Record<string, string>>({}) as { [Name in Field]?: string }

  function isFilled() {
    const found = Object.entries(check?.() ?? {}).filter(([, message]) => message) as [Field, string][]
    for (const field of Object.keys(errors) as Field[]) delete errors[field]
    Object.assign(errors, Object.fromEntries(found))
    if (!found.length) return true
    toast(incomplete ?? found[0]![1])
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

  /** Whoever uploads tells what went wrong; a form without its picture does not go. */
  async function isStored() {
    if (hasUploads()) {
      const release = loading('文件上传中...')
      if (!(await uploadsSettled().finally(release))) return false
    }
    if (hasFailures()) toast('有附件没有上传成功，请重试或移除后再提交')
    return !hasFailures()
  }

  return { errors, isFilled, isStored }
}
