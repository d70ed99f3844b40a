/** All network traffic gives up after a minute. */
export const NETWORK_TIMEOUT = 60_000
/** A timer that comes so many milliseconds late tells that the phone had stopped the app. */
export const ASLEEP = 5000
/** Without a signal what people write and read waits until there is one; no timer runs longer. */
export const ANY_TIME = 2 ** 31 - 1

/** Milliseconds before what broke off is tried again. */
export const PAUSE = 2000

/**
 * A time limit for a request, which `cancel` may end before. `renew` starts it anew, `end` lifts it. Older phones lack
 * `AbortSignal.timeout` and `AbortSignal.any`.
 */
export function timeLimit(cancel?: AbortSignal) {
  const request = new AbortController()
  const stop = () => request.abort()
  if (cancel?.aborted) stop()
  cancel?.addEventListener('abort', stop)
  const giveUp = () => request.abort(new DOMException('nothing arrives any more', 'TimeoutError'))
  let patience: ReturnType<typeof setTimeout> | undefined
  const end = () => clearTimeout(patience)
  function renew(time = NETWORK_TIMEOUT) {
    end()
    const due = Date.now() + time
    // Phones stop whatever their user has left: back again, it first hears what has arrived meanwhile.
    patience = setTimeout(() => (Date.now() - due > ASLEEP ? renew(ASLEEP) : giveUp()), time)
  }
  renew()
  return { signal: request.signal, renew, end }
}

/** Milliseconds after which a file is a long one. */
const LONG = 5000

/**
 * The same for a file. Phones lock by themselves half a minute after the last touch, and iPhones then cut off what travels: a
 * film would begin anew each time. So the screen stays on for a long file once something of it has travelled.
 */
function fileLimit(cancel?: AbortSignal) {
  const { signal, renew, end } = timeLimit(cancel)
  const begun = Date.now()
  let awake: Promise<void | (() => void)> | undefined
  return {
    signal,
    renew() {
      renew()
      if (Date.now() - begun > LONG)
        awake ??= import('./awake').then(({ stayAwake }) => stayAwake()).catch(console.warn)
    },
    end() {
      end()
      void awake?.then((sleep) => sleep?.())
    },
  }
}

export interface Transfer {
  statusCode: number
  /** The body of the reply to an upload. */
  data: string
}

interface Download {
  statusCode: number
  file: Blob
}

/** Whether a file has come: gateways answer with a page or a text of their own, and call that a success. */
export const isFile = ({ statusCode, file }: Download, name = '') =>
  statusCode === 200 && (/\.(html?|json)$/i.test(name) || !/^(text\/html|application\/json)/i.test(file.type))

/**
 * Phones take a chosen file back, for instance when a film was moved meanwhile. And while an iPhone is locked it may end the
 * process that holds all files of a page, also those that the page has made.
 */
export const isReadable = (file: Blob) =>
  file
    .slice(0, 1)
    .arrayBuffer()
    .then(Boolean, () => false)

export interface UploadOptions {
  field?: string
  name?: string
  form?: Record<string, string>
  header?: Record<string, string>
  /** Hears the part that has gone out, from 0 to 1. */
  progress?: (part: number) => void
  /** Stops the transfer at once. */
  cancel?: AbortSignal
}

/** Sends a file as a multipart form. It may take long, as long as something goes out; only this way browsers tell. */
export async function upload(
  url: string,
  file: Blob,
  {
    field = 'uploadFile',
    name = (file as File).name ?? 'file',
    form = {},
    header = {},
    progress,
    cancel,
  }: UploadOptions = {},
) {
  // WebKit would send an empty one in its place, and call that a success.
  if (!(await isReadable(file))) throw new TypeError('the phone no longer has the file')
  if (cancel?.aborted) throw new TypeError('the upload was given up')
  const body = new FormData()
  for (const [key, value] of Object.entries(form)) body.set(key, value)
  body.set(field, file, name)
  return new Promise<Transfer>((resolve, reject) => {
    const request = new XMLHttpRequest()
    const limit = fileLimit(cancel)
    request.open('POST', url)
    for (const [key, value] of Object.entries(header)) request.setRequestHeader(key, value)
    request.upload.onprogress = ({ loaded, total }) => {
      limit.renew()
      progress?.(loaded / total)
    }
    request.onload = () => resolve({ statusCode: request.status, data: request.responseText })
    request.onerror = request.onabort = () => reject(new TypeError('the upload broke off'))
    request.onloadend = limit.end
    limit.signal.addEventListener('abort', () => request.abort())
    request.send(body)
  })
}

/**
 * Asks the browser to drop the files that it keeps, also those of the app: without a service worker, which has its own,
 * the next start would wait for them.
 */
export function dropFiles() {
  if (navigator.serviceWorker?.controller) fetch('/signed-out').catch(() => undefined)
}

export interface DownloadOptions {
  /** Hears the bytes that have arrived, and how many there are where the server says so. */
  progress?: (bytes: number, all: number) => void
  /** Stops the transfer at once. */
  cancel?: AbortSignal
}

/** Fetches a file. It may take long, as long as something arrives. */
export async function download(
  url: string,
  { header = {}, progress, cancel }: DownloadOptions & { header?: Record<string, string> } = {},
): Promise<Download> {
  const limit = fileLimit(cancel)
  try {
    const reply = await fetch(url, { headers: header, signal: limit.signal })
    const parts: Uint8Array<ArrayBuffer>[] = []
    let bytes = 0
    const all = Number(reply.headers.get('content-length'))
    const reader = reply.body?.getReader()
    for (let part = await reader?.read(); part && !part.done; part = await reader?.read()) {
      limit.renew()
      parts.push(part.value as Uint8Array<ArrayBuffer>)
      progress?.((bytes += part.value.length), all)
    }
    return {
      statusCode: reply.status,
      file: new Blob(parts, { type: reply.headers.get('content-type') ?? '' }),
    }
  } finally {
    limit.end()
  }
}
