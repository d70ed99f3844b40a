import {
  download,
  isFile,
  upload,
  type DownloadOptions,
  type Transfer,
  type UploadOptions,
} from '@/kit/transfer'
import { addressOf, authorization, backendOf, isReplaced, tokenReady, type Flag } from './client'
import { envelopeOf, isTrouble, RequestFailed, type ReplyEnvelope } from './envelope'
import { addressEnd } from './session'
import { settings, type BackendName } from './settings'

interface FileStore {
  flag: Flag
  /** The backend, where it is not the flag's own. */
  backend?: BackendName
  upload: string
  /** Ends in the file's id. */
  download: string
  /** The field of the reply that holds the new file's id. */
  id: 'fileId' | 'id'
  form?: Record<string, string>
  /** It takes no token: each address is signed. */
  signed?: true
}

const fileSystem = {
  upload: '/file-system',
  download: '/download/',
  id: 'id',
  form: { accessType: '0' },
} as const

/** The file services of the backends. */
export const fileStores = {
  governance: { flag: 'loginJCZL', upload: '/file-record', download: '/file-record/download/', id: 'fileId' },
  worker: {
    flag: 'worker',
    upload: '/register-server/api/wechat/v1/file-record',
    download: '/register-server/api/wechat/v1/file-record/download/',
    id: 'fileId',
  },
  /** What the back office publishes for the staff. */
  published: {
    flag: 'worker',
    upload: '/back-stage-server/api/wechat/v1/file-record',
    download: '/back-stage-server/api/wechat/v1/file-record/download/',
    id: 'fileId',
  },
  /** Videos of work reports; they are read through the worker store. */
  workVideo: {
    flag: 'worker',
    upload: '/back-stage-server/api/work-report/v1/upload-video',
    download: '/register-server/api/wechat/v1/file-record/download/',
    id: 'fileId',
  },
  tobacco: { flag: 'loginSYZL', ...fileSystem },
  /** The same files, for whoever has no account there. */
  tobaccoOpen: {
    flag: 'publish',
    backend: 'SYZL',
    upload: '/sys/no-auth-file-record/:signature/:time',
    download: '/sys/no-auth-file-record/download/:signature/:fileId/:time',
    id: 'id',
    signed: true,
  },
  border: { flag: 'loginQBGF', ...fileSystem },
  /** The messaging backend takes the worker's token here. */
  messaging: {
    flag: 'worker',
    backend: 'IM',
    upload: '/file/file-system',
    download: '/file/download/',
    id: 'fileId',
    form: { accessType: '0' },
  },
} satisfies Record<string, FileStore>

export type FileStoreName = keyof typeof fileStores

const lost = (error: unknown): never => {
  throw new RequestFailed(undefined, undefined, error)
}

/** Whether the line broke off on the way of a file; a refusal tells its status. */
export const isCutOff = (error: unknown) => error instanceof RequestFailed && !error.statusCode

/** Of a session that has ended, a slow line and a busy server: they take it later. */
const PASSING = [401, 408, 429]
/** Whether a backend has refused a file, so that another try would only use up data. A gateway's page refuses nothing. */
export function isRefusal(error: unknown) {
  if (!(error instanceof RequestFailed) || !error.statusCode) return false
  const { statusCode, data } = error
  if (statusCode >= 300) return statusCode < 500 && !PASSING.includes(statusCode)
  const { code } = (data ?? {}) as Partial<ReplyEnvelope>
  return code !== undefined && !isTrouble(code)
}

export const signatureOf = async (time: string) =>
  String((await import('crypto-es').catch(lost)).MD5(time + settings.signingKey))
/** A path of a store that is signed for each transfer. */
async function sign(path: string) {
  const time = String(Date.now())
  return path.replace(':signature', await signatureOf(time)).replace(':time', time)
}

/** Transfers with the token of the session, once more when that had to be renewed. */
async function transfer<Reply extends { statusCode: number }>(
  flag: Flag,
  send: (header: Record<string, string>) => Promise<Reply>,
  isSecondTry = false,
): Promise<Reply> {
  await tokenReady(flag)
  const Authorization = authorization(flag) ?? ''
  const reply = await send({ Authorization }).catch(lost)
  const again = reply.statusCode === 401 && !isSecondTry && isReplaced(flag, Authorization)
  return again ? transfer(flag, send, true) : reply
}
/** The reply of a stored file; anything else rejects. */
function stored({ statusCode, data }: Transfer) {
  let envelope: ReplyEnvelope<Record<string, string> | undefined> | undefined
  try {
    envelope = envelopeOf(JSON.parse(data))
  } catch {
    // No envelope, no file.
  }
  if (statusCode !== 200 || envelope?.code !== 0) throw new RequestFailed(statusCode, envelope)
  return envelope
}

/** Stores a file and answers its id. */
export async function uploadFile(
  file: Blob,
  store: FileStoreName = 'governance',
  options: Pick<UploadOptions, 'name' | 'progress' | 'cancel'> = {},
): Promise<string> {
  const { flag, backend = backendOf(flag), upload: path, id, form, signed }: FileStore = fileStores[store]
  const address = signed ? await sign(path) : path
  const reply = await transfer(flag, (header) =>
    upload(addressOf(backend, address), file, { header, ...(form && { form }), ...options }),
  )
  const envelope = stored(reply)
  const fileId = envelope.data?.[id]
  if (!fileId) throw new RequestFailed(reply.statusCode, envelope)
  return fileId
}

/** Fetches whatever a backend answers as a file. */
export async function fetchFile(url: string, flag: Flag, name?: string, options?: DownloadOptions) {
  const reply = await transfer(flag, (header) => download(url, { header, ...options }))
  if (!isFile(reply, name)) throw new RequestFailed(reply.statusCode, undefined)
  return reply.file
}

/** Fetches a stored file; a resident's photo is read from the governance backend by its photo id. */
export async function downloadFile(
  fileId: string,
  store: FileStoreName | 'residentPhoto' = 'governance',
  name?: string,
  options?: DownloadOptions,
): Promise<Blob> {
  const {
    flag,
    backend = backendOf(flag),
    download: path,
    signed,
  }: Pick<FileStore, 'flag' | 'backend' | 'download' | 'signed'> = store === 'residentPhoto'
    ? { flag: 'loginJCZL', download: '/lumo/rw/download/' }
    : fileStores[store]
  const id = encodeURIComponent(fileId)
  const address = signed ? (await sign(path)).replace(':fileId', id) : path + id + addressEnd()
  return fetchFile(addressOf(backend, address), flag, name, options)
}

const watermarked = (path: string) => addressOf('JCZL', `/watermark-file/${path}`)

/** Files a picture as the watermarked one of an id that the caller chose. */
export async function uploadwmFile(id: string, file: Blob) {
  stored(
    await transfer('loginJCZL', (header) => upload(watermarked(encodeURIComponent(id)), file, { header })),
  )
}

export const downloadwmFile = (id: string) =>
  fetchFile(watermarked(`download/${encodeURIComponent(id)}`), 'loginJCZL')
