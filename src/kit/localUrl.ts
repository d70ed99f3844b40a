/**
 * An address by which the app shows a file that others have sent. In a tab of its own a drawing with scripts would
 * act with the user's session, so its address is none of the app's; of the others only the content tells their kind.
 */
export async function localUrl(file: Blob) {
  if (file.type.startsWith('image/svg')) return `data:image/svg+xml,${encodeURIComponent(await file.text())}`
  const isPlain = /^(image|audio|video)\//.test(file.type)
  return URL.createObjectURL(isPlain ? file : new Blob([file], { type: 'application/octet-stream' }))
}
