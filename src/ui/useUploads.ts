import { nextTick, onScopeDispose, reactive, shallowRef, triggerRef, type Ref } from 'vue'
import { RequestFailed, type ReplyEnvelope } from '@/backend/envelope'
import { uploadFile, type FileStoreName } from '@/backend/files'
import type { StoredFile } from '@/backend/records'
import { uuid } from '@/kit/device'
import { localFiles } from '@/kit/localFiles'
import { usePage } from '@/kit/pages'
import { useDraft } from './drafts'
import { isInDraft } from './written'

/** What is known of a file on its way, also when the phone closes the app meanwhile. */
interface Waiting {
  id: string
  name: string
  type: string
}

/** A file on its way into a form. */
export interface Upload extends Waiting {
  /** Read again from the phone after a reload. */
  file?: File | undefined
  /** Shows the file while it is only on the phone. */
  url: string
  failed: boolean
  /** The phone has lost it: the user chooses it once more. */
  isGone?: boolean
  /** The part that has gone out, in percent. */
  percent: number
  transfer: AbortController
}

interface UploadOptions {
  store?: FileStoreName | undefined
  /** Makes a chosen file ready to be sent; rejects one that can't be, with what to tell the user. */
  prepare: (file: File) => Promise<File>
  /** Hears of each file that has arrived, before it joins the others. */
  arrived: (id: string, upload: Upload) => void
}

function reasonOf(error: unknown) {
  if (!(error instanceof RequestFailed)) return (error as Error).message
  if (error.statusCode === 413) return '文件太大，无法上传，请移除后换一个'
  return (error.data as ReplyEnvelope | undefined)?.desc || '文件上传失败。请重试'
}

/**
 * Stores files at once, whatever they are, and adds them to the value. They travel one after another:
 * side by side on a weak signal, all of them would run out of time.
 * A submit waits for them. What failed on its way stays in `uploads`, and keeps the form from being sent, until the
 * user tries again or removes it. After a reload all that had not arrived is sent once more.
 */
export function useUploads(files: Ref<StoredFile[]>, { store: service, prepare, arrived }: UploadOptions) {
  const { page, track, toast } = usePage()
  const uploads = shallowRef<Upload[]>([])
  let previous: Promise<unknown> = Promise.resolve()

  const waiting = useDraft(reactive({ files: [] as Waiting[] }), `files ${page.failures.size}`)
  function settle({ id }: Waiting) {
    waiting.files = waiting.files.filter((file) => file.id !== id)
    localFiles.remove(id).catch(console.warn)
  }

  const hasFailed = () => uploads.value.some(({ failed }) => failed)
  page.failures.add(hasFailed)
  onScopeDispose(() => {
    page.failures.delete(hasFailed)
    // What has not arrived stays on the phone, for whoever comes back to the form.
    const left = uploads.value
    uploads.value = []
    left.forEach(({ transfer }) => transfer.abort())
    // Nobody comes back to a form without a draft.
    void nextTick(() => waiting.files.filter(({ id }) => !isInDraft(id)).forEach(settle))
  })

  function remove(upload: Upload) {
    uploads.value = uploads.value.filter((other) => other !== upload)
    upload.transfer.abort()
    settle(upload)
  }

  const isWanted = (upload: Upload) => uploads.value.includes(upload)

  async function fileOf(upload: Upload) {
    if (upload.file) return upload.file
    const file = await localFiles.find(upload.id).catch(() => undefined)
    upload.isGone = !file
    if (!file) throw new Error('有附件还没有上传，手机里已找不到，请移除后重新选择')
    upload.url = URL.createObjectURL(file)
    return (upload.file = file)
  }

  async function store(upload: Upload) {
    if (!isWanted(upload)) return
    const progress = (part: number) => {
      upload.percent = Math.floor(part * 100)
      triggerRef(uploads)
    }
    let file: File | undefined
    try {
      file = await prepare(await fileOf(upload))
      const cancel = upload.transfer.signal
      const id = await uploadFile(file, service, { progress, cancel })
      if (!isWanted(upload)) return
      arrived(id, upload)
      files.value = [...files.value, { id, name: file.name }]
      uploads.value = uploads.value.filter((other) => other !== upload)
      settle(upload)
      // The form takes the value over before the next file joins it.
      await nextTick()
    } catch (error) {
      if (!isWanted(upload)) return
      // Another try doesn't make a file smaller: it would only stand in the form's way.
      if (upload.file && !file) remove(upload)
      upload.failed = true
      triggerRef(uploads)
      toast(reasonOf(error))
      throw error
    }
  }

  function send(upload: Upload) {
    previous = track(previous.then(() => store(upload))).catch(() => undefined)
  }

  function start(files: (Waiting & { file?: File })[]) {
    const added = files.map((file) => ({
      ...file,
      url: file.file ? URL.createObjectURL(file.file) : '',
      failed: false,
      percent: 0,
      transfer: new AbortController(),
    }))
    uploads.value = [...uploads.value, ...added]
    added.forEach(send)
  }
  start(waiting.files)

  async function keepCopy({ id, name, file }: Waiting & { file: File }) {
    await localFiles.keep(id, name, file)
    // It may be sent or refused by then.
    if (!waiting.files.some((other) => other.id === id)) await localFiles.remove(id)
  }

  function add(chosen: File[]) {
    const files = chosen.map((file) => ({ id: uuid(), name: file.name, type: file.type, file }))
    waiting.files = [...waiting.files, ...files.map(({ file: _, ...known }) => known)]
    for (const file of files) keepCopy(file).catch(console.warn)
    start(files)
  }

  function retry(upload: Upload) {
    upload.failed = false
    triggerRef(uploads)
    send(upload)
  }

  return { uploads, add, retry, remove }
}
