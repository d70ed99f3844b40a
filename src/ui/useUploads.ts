import { nextTick, onScopeDispose, shallowRef, triggerRef, type Ref } from 'vue'
import { RequestFailed, type ReplyEnvelope } from '@/backend/envelope'
import { uploadFile, type FileStoreName } from '@/backend/files'
import type { StoredFile } from '@/backend/records'
import { usePage } from '@/kit/pages'

/** A file on its way into a form. */
export interface Upload {
  file: File
  /** Shows the file while it is only on the phone. */
  url: string
  failed: boolean
  /** The part that has gone out, in percent. */
  percent: number
  transfer: AbortController
}

interface UploadOptions {
  store?: FileStoreName | undefined
  /** Makes a chosen file ready to be sent; rejects one that can't be, with what to tell the user. */
  prepare?: (file: File) => Promise<File>
  /** Hears of each file that has arrived, before it joins the others. */
  arrived?: (id: string, upload: Upload) => void
}

function reasonOf(error: unknown) {
  if (!(error instanceof RequestFailed)) return (error as Error).message
  return (error.data as ReplyEnvelope | undefined)?.desc || '文件上传失败。请重试'
}

/**
 * Stores files at once, whatever they are, and adds them to the value. They travel one after another:
 * side by side on a weak signal, all of them would run out of time.
 * A submit waits for them. What failed stays in `uploads`, and keeps the form from being sent, until the user
 * tries again or removes it.
 */
export function useUploads(
  files: Ref<StoredFile[]>,
  { store: service, prepare = async (file) => file, arrived }: UploadOptions,
) {
  const { page, track, toast } = usePage()
  const uploads = shallowRef<Upload[]>([])
  let previous: Promise<unknown> = Promise.resolve()

  const hasFailed = () => uploads.value.some(({ failed }) => failed)
  page.failures.add(hasFailed)
  onScopeDispose(() => page.failures.delete(hasFailed))

  function remove(upload: Upload) {
    uploads.value = uploads.value.filter((other) => other !== upload)
    upload.transfer.abort()
  }

  const isWanted = (upload: Upload) => uploads.value.includes(upload)

  async function store(upload: Upload) {
    if (!isWanted(upload)) return
    const progress = (part: number) => {
      upload.percent = Math.floor(part * 100)
      triggerRef(uploads)
    }
    try {
      const file = await prepare(upload.file)
      const cancel = upload.transfer.signal
      const id = await uploadFile(file, service, { progress, cancel })
      if (!isWanted(upload)) return
      arrived?.(id, upload)
      files.value = [...files.value, { id, name: file.name }]
      uploads.value = uploads.value.filter((other) => other !== upload)
      // The form takes the value over before the next file joins it.
      await nextTick()
    } catch (error) {
      if (!isWanted(upload)) return
      upload.failed = true
      triggerRef(uploads)
      toast(reasonOf(error))
      throw error
    }
  }

  function send(upload: Upload) {
    previous = track(previous.then(() => store(upload))).catch(() => undefined)
  }

  function add(chosen: File[]) {
    const added = chosen.map((file) => ({
      file,
      url: URL.createObjectURL(file),
      failed: false,
      percent: 0,
      transfer: new AbortController(),
    }))
    uploads.value = [...uploads.value, ...added]
    added.forEach(send)
  }

  function retry(upload: Upload) {
    upload.failed = false
    triggerRef(uploads)
    send(upload)
  }

  return { uploads, add, retry, remove }
}
