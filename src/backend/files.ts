import { download, upload } from '@/kit/transfer'
import { addressOf, authorization, backendOf, tokenReady, type Flag } from './client'
import { RequestFailed, type ReplyEnvelope } from './envelope'

interface FileStore {
  flag: Flag
  upload: string
  download: string
  /** The field of the reply that holds the new file's id. */
  id: 'fileId' | 'id'
  form?: Record<string, string>
}

/** The file services; paths end in the file's id where one is asked for. */
const stores = {
  governance: { flag: 'loginJCZL', upload: '/file-record', download: '/file-record/download/', id: 'fileId' },
  worker: {
    flag: 'worker',
    upload: '/register-server/api/wechat/v1/file-record',
    download: '/register-server/api/wechat/v1/file-record/download/',
    id: 'fileId',
  },
  /** Videos of work reports; they are read through the worker store. */
  workVideo: {
    flag: 'worker',
    upload: '/back-stage-server/api/work-report/v1/upload-video',
    download: '/register-server/api/wechat/v1/file-record/download/',
    id: 'fileId',
  },
  tobacco: { flag: 'loginSYZL', upload: '/file-record', download: '/file-record/download/', id: 'id' },
  border: { flag: 'loginQBGF', upload: '/file-record', download: '/file-record/download/', id: 'id' },
} satisfies Record<string, FileStore>

export type FileStoreName = keyof typeof stores

const headerOf = (flag: Flag) => ({ Authorization: authorization(flag) ?? '' })

/** Stores a file and answers its id. Anything but a stored file rejects. */
export async function uploadFile(
  file: Blob,
  store: FileStoreName = 'governance',
  name?: string,
): Promise<string> {
  const { flag, upload: path, id, form }: FileStore = stores[store]
  await tokenReady(flag)
  const reply = await upload(addressOf(backendOf(flag), path), file, {
    header: headerOf(flag),
    ...(form && { form }),
    ...(name && { name }),
  }).catch((error: unknown) => {
    throw new RequestFailed(undefined, undefined, error)
  })
  let envelope: ReplyEnvelope<Record<string, string> | null> | undefined
  try {
    envelope = JSON.parse(reply.data) as typeof envelope
  } catch {
    // No envelope, no file.
  }
  const fileId = envelope?.code === 0 ? envelope.data?.[id] : undefined
  if (reply.statusCode !== 200 || !fileId) throw new RequestFailed(reply.statusCode, envelope)
  return fileId
}

/** Fetches a stored file; a resident's photo is read from the governance backend by its photo id. */
export async function downloadFile(
  fileId: string,
  store: FileStoreName | 'residentPhoto' = 'governance',
  progress?: (bytes: number) => void,
): Promise<Blob> {
  const { flag, download: path } =
    store === 'residentPhoto' ? { flag: 'loginJCZL' as const, download: '/lumo/rw/download/' } : stores[store]
  await tokenReady(flag)
  const reply = await download(addressOf(backendOf(flag), path + encodeURIComponent(fileId)), {
    header: headerOf(flag),
    ...(progress && { progress }),
  }).catch((error: unknown) => {
    throw new RequestFailed(undefined, undefined, error)
  })
  if (reply.statusCode !== 200) throw new RequestFailed(reply.statusCode, undefined)
  return reply.file
}
