import { nextTick, shallowRef, triggerRef, type Ref } from 'vue'
import { RequestFailed, type ReplyEnvelope } from '@/backend/envelope'
import { uploadFile, type FileStoreName } from '@/backend/files'
import { usePage } from '@/kit/pages'

/** A file on its way into a form. */
export interface Upload {
  file: File
  /** Shows the file while it is only on the phone. */
  url: string
  failed: boolean
}

interface UploadOptions {
  store?: FileStoreName | undefined
  /** Makes a chosen file ready to be sent. */
  prepare?: (file: File) => Promise<File>
  /** Hears of each file that has arrived, before its id joins the others. */
  arrived?: (id: string, upload: Upload) => void
}

const reasonOf = (error: unknown) =>
  (error instanceof RequestFailed && (error.data as ReplyEnvelope | undefined)?.desc) ||
  '文件上传失败。请重试'

/**
 * Stores files at once, whatever they are, and adds their ids to the value. They travel one after another:
 * side by side on a weak signal, all of them would run out of time.
 * A submit waits for them. What failed stays in `uploads` until the user tries again or removes it.
 */
export function useUploads(
  ids: Ref<string[]>,
  { store: service, prepare = async (file) => file, arrived }: UploadOptions,
) {
  const { track, toast } = usePage()
  const uploads = shallowRef<Upload[]>([])
  let previous: Promise<unknown> = Promise.resolve()

  function remove(upload: Upload) {
    uploads.value = uploads.value.filter((other) => other !== upload)
  }

  const isWanted = (upload: Upload) => uploads.value.includes(upload)

  async function store(upload: Upload) {
    if (!isWanted(upload)) return
    try {
      const id = await uploadFile(await prepare(upload.file), service)
      if (!isWanted(upload)) return
      arrived?.(id, upload)
      ids.value = [...ids.value, id]
      remove(upload)
      // The form takes the value over before the next id joins it.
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

  function add(files: File[]) {
    const added = files.map((file) => ({ file, url: URL.createObjectURL(file), failed: false }))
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
