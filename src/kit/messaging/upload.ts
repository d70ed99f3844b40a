/*
 * Posts a file as a form and resolves with the server's answer, or rejects when the request fails
 * or is aborted by the time limit or the caller.
 */
import { timeLimit } from '../transfer'
import type { Phone } from './phone'

/** Browsers tell the progress of an upload only here. It may take long, as long as something goes out. */
export const upload: Phone['upload'] = (url, file, header, progress, cancel) =>
  new Promise((resolve, reject) => {
    const request = new XMLHttpRequest()
    const limit = timeLimit()
    request.open('POST', url)
    for (const [name, value] of Object.entries(header)) request.setRequestHeader(name, value)
    request.upload.onprogress = ({ loaded, total }) => {
      limit.renew()
      progress(loaded / total)
    }
    // Any HTTP status resolves, 500 as well as 200, so the caller has to check `statusCode`.
    request.onload = () => resolve({ statusCode: request.status, data: request.responseText })
    request.onerror = request.onabort = () => reject(new TypeError('the upload broke off'))
    // `loadend` follows success, error and abort alike.
    request.onloadend = limit.end
    for (const end of [limit.signal, cancel]) end?.addEventListener('abort', () => request.abort())
    const body = new FormData()
    body.set('uploadFile', file, (file as File).name ?? 'file')
    request.send(body)
  })
