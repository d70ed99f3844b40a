import { nextTick, onScopeDispose, reactive, shallowRef, triggerRef, type Ref } from 'vue'
import { RequestFailed, type ReplyEnvelope } from '@/backend/envelope'
import { isCutOff, isRefusal, uploadFile, type FileStoreName } from '@/backend/files'
import type { StoredFile } from '@/backend/records'
import { uuid } from '@/kit/device'
import { showOutcome } from '@/kit/dialogs'
import { foreground } from '@/kit/foreground'
import { localFiles } from '@/kit/localFiles'
import { isCommon } from '@/kit/media'
import { usePage, type Page } from '@/kit/pages'
import { isReadable, PAUSE } from '@/kit/transfer'
import { until } from '@/kit/until'
import { useDraft } from './drafts'
import type { FileKind } from './fileKinds'
import { holdAttachments } from './leaving'
import { rememberFile } from './openAttachment'
import { isInDraft } from './keptDrafts'

/** What is known of a file on its way, also when the phone closes the app meanwhile. */
interface Waiting {
  id: string
  name: string
  kind: FileKind
  /** Stored files that were chosen after it. */
  later?: string[]
}

/** A file on its way into a form. */
export interface Upload extends Waiting {
  later: string[]
  /** As it was chosen, until it is ready to be sent. After a reload it is read again from the phone. */
  file?: File | undefined
  isReady?: boolean
  /** Shows the file while it is only on the phone. */
  url: string
  failed: boolean
  /** Another try may bring it there, since nobody has refused it. */
  canPass?: boolean
  /** The phone has lost it: the user chooses it once more. */
  isGone?: boolean
  /** The part that has gone out, in percent. */
  percent: number
  /** How often it broke off on its way, and whether it waits for a signal now. */
  breaks: number
  isCut?: boolean
  transfer: AbortController
}

interface UploadOptions {
  store?: FileStoreName | undefined
  /** Makes a chosen file ready to be sent. */
  prepare: (file: File, kind: FileKind) => Promise<File>
  /** Takes a file that has arrived into the value. */
  join: (files: StoredFile[], file: StoredFile, upload: Upload) => StoredFile[]
}

/** A file that breaks off more often would use up its user's data. */
const MOST_BREAKS = 10

/**
 * Browsers write down up to a minute late what a form says, and cheap phones close them behind the camera before that: the
 * next start asks again for a file that has arrived meanwhile. Until its user is back, a note of this type lies in the place
 * of its copy and holds the id under which it is stored, so that the form says the same as before.
 */
const ARRIVED = 'text/arrived'

async function dropCopy(id: string, arrived?: StoredFile) {
  if (arrived && !foreground.value)
    await localFiles
      .keep(id, arrived.name, new Blob([arrived.id], { type: ARRIVED }))
      .then(() => until(() => foreground.value), console.warn)
  await localFiles.remove(id)
}

/** A file as it was chosen, or else its copy. */
async function findFile({ id, file }: Upload) {
  if (file && (await isReadable(file))) return file
  return localFiles.find(id).catch(() => undefined)
}

function reasonOf(error: unknown) {
  if (!(error instanceof RequestFailed)) return (error as Error).message
  if (error.statusCode === 413) return '文件太大，无法上传，请移除后换一个'
  return (error.data as ReplyEnvelope | undefined)?.desc || '文件上传失败。请重试'
}

/** What takes back all that is on its way into a field, and the page of that field. */
const fields = new Map<() => void, Page>()
/** For a form that was emptied: what is still on its way was not meant for whoever comes next. */
export const dropUploads = (page: Page) => fields.forEach((of, drop) => of === page && drop())

/**
 * Stores files at once, whatever they are, and adds them to the value. They travel one after another:
 * side by side on a weak signal, all of them would run out of time. Whatever breaks off goes on with the next signal.
 * A submit waits for them. What was refused stays in `uploads`, and keeps the form from being sent, until the user tries
 * again or removes it. After a reload all that had not arrived is sent once more.
 */
export function useUploads(files: Ref<StoredFile[]>, { store: service, prepare, join }: UploadOptions) {
  const { page, track, toast } = usePage()
  const uploads = shallowRef<Upload[]>([])
  /** Pictures are made smaller ahead of what travels, but one by one: phones have no memory for several. */
  let prepared: Promise<unknown> = Promise.resolve()
  let kept: Promise<unknown> = Promise.resolve()
  let stored: Promise<unknown> = Promise.resolve()

  const waiting = useDraft(reactive({ files: [] as Waiting[] }), `files ${page.failures.size}`)
  function settle({ id }: Waiting, arrived?: StoredFile) {
    waiting.files = waiting.files.filter((file) => file.id !== id)
    // Its copy may still be on its way to the phone's storage.
    void kept.then(() => dropCopy(id, arrived)).catch(console.warn)
  }

  const hasFailed = () => uploads.value.some(({ failed }) => failed)
  page.failures.add(hasFailed)
  const release = holdAttachments(page, () => [...files.value, ...uploads.value].map(({ id }) => id))
  onScopeDispose(() => {
    page.failures.delete(hasFailed)
    release()
    // What has not arrived stays on the phone, for whoever comes back to the form.
    const left = uploads.value
    uploads.value = []
    left.forEach(({ transfer }) => transfer.abort())
    // Nobody comes back to a form without a draft.
    void nextTick(() => waiting.files.filter(({ id }) => !isInDraft(id)).forEach((file) => settle(file)))
  })

  function remove(upload: Upload) {
    uploads.value = uploads.value.filter((other) => other !== upload)
    upload.transfer.abort()
    settle(upload)
  }

  const drop = () => uploads.value.forEach(remove)
  fields.set(drop, page)
  onScopeDispose(() => fields.delete(drop))

  const isWanted = (upload: Upload) => uploads.value.includes(upload)

  const isWaiting = (id: string) => waiting.files.some((file) => file.id === id)
  async function keepCopy({ id, name, file }: Waiting & { file: File }) {
    // It may be sent by then.
    if (isWaiting(id)) await localFiles.keep(id, name, file)
  }

  async function prepareFile(upload: Upload) {
    if (!isWanted(upload)) return
    const chosen = await findFile(upload)
    if (chosen && chosen === upload.file && upload.isReady) return
    upload.isGone = !chosen
    if (!chosen) throw new Error('有附件还没有上传，手机里已找不到，请移除后重新选择')
    if (chosen.type === ARRIVED) return void (upload.file = chosen)
    upload.file = await prepare(chosen, upload.kind)
    // Without a signal a photo may have missed its decoder, which comes with another try.
    upload.isReady = upload.kind !== 'picture' || isCommon(upload.file)
    upload.url = URL.createObjectURL(upload.file)
    triggerRef(uploads)
  }

  function makeReady(upload: Upload) {
    const ready = prepared.then(() => prepareFile(upload))
    prepared = ready.catch(() => undefined)
    return ready
  }

  async function store(upload: Upload, ready: Promise<void>): Promise<void> {
    try {
      await ready
      if (!isWanted(upload)) return
      const file = upload.file!
      const progress = (part: number) => {
        upload.percent = Math.ceil(part * 100)
        upload.isCut = false
        triggerRef(uploads)
      }
      const hasArrived = file.type === ARRIVED
      const id = hasArrived
        ? await file.text()
        : await uploadFile(file, service, { progress, cancel: upload.transfer.signal })
      if (!isWanted(upload)) return
      if (!hasArrived) rememberFile(file, id, service)
      const arrived = { id, name: file.name, kind: upload.kind }
      files.value = join(files.value, arrived, upload)
      for (const earlier of uploads.value.slice(0, uploads.value.indexOf(upload))) earlier.later.push(id)
      uploads.value = uploads.value.filter((other) => other !== upload)
      settle(upload, arrived)
      // The form takes the value over before the next file joins it.
      await nextTick()
    } catch (error) {
      if (!isWanted(upload)) return
      // Where nothing has gone out, another try costs nothing.
      if (isCutOff(error) && (!upload.percent || ++upload.breaks < MOST_BREAKS)) {
        // Whoever waits for his form is told all the while.
        if (!upload.isCut || (page.hold && page.shown)) toast('信号中断，恢复后会自动继续上传')
        Object.assign(upload, { isCut: true, percent: 0 })
        triggerRef(uploads)
        await new Promise((resolve) => setTimeout(resolve, PAUSE))
        return store(upload, makeReady(upload))
      }
      upload.failed = true
      upload.canPass = error instanceof RequestFailed && !isRefusal(error)
      triggerRef(uploads)
      showOutcome(reasonOf(error), toast)
      throw error
    }
  }

  function send(upload: Upload) {
    const ready = makeReady(upload)
    stored = track(stored.then(() => store(upload, ready))).catch(() => undefined)
  }

  function start(files: (Waiting & { file?: File })[]) {
    const added = files.map((file) => ({
      later: [],
      ...file,
      url: '',
      failed: false,
      percent: 0,
      breaks: 0,
      transfer: new AbortController(),
    }))
    uploads.value = [...uploads.value, ...added]
    added.forEach(send)
  }
  start(waiting.files)

  function add(chosen: File[], kind: FileKind) {
    const files = chosen.map((file) => ({ id: uuid(), name: file.name, kind, later: [], file }))
    waiting.files = [...waiting.files, ...files.map(({ file: _, ...known }) => known)]
    for (const file of files) kept = kept.then(() => keepCopy(file)).catch(console.warn)
    start(files)
  }

  function retry(upload: Upload) {
    Object.assign(upload, { failed: false, breaks: 0 })
    triggerRef(uploads)
    send(upload)
  }

  // Whoever sends his form once the backend is back need not look for each of his photos.
  const retryAll = () => uploads.value.filter(({ failed, canPass }) => failed && canPass).forEach(retry)
  page.retries.add(retryAll)
  onScopeDispose(() => page.retries.delete(retryAll))

  return { uploads, add, retry, remove }
}
