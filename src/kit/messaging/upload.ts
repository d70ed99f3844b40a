import type { Phone } from './phone'

/** Browsers tell the progress of an upload only here. */
export const upload: Phone['upload'] = (url, file, header, progress, cancel) =>
  new Promise((resolve, reject) => {
    const request = new XMLHttpRequest()
    request.open('POST', url)
    for (const [name, value] of Object.entries(header)) request.setRequestHeader(name, value)
    request.upload.onprogress = ({ loaded, total }) => progress(loaded / total)
    request.onload = () => resolve({ statusCode: request.status, data: request.responseText })
    request.onerror = request.onabort = () => reject(new TypeError('the upload broke off'))
    cancel?.addEventListener('abort', () => request.abort())
    const body = new FormData()
    body.set('uploadFile', file, (file as File).name ?? 'file')
    request.send(body)
  })
