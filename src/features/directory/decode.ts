/** Older Chinese files are not in UTF-8. */
export function decode(bytes: BufferSource) {
  try {
    return new TextDecoder('utf-8', { fatal: true }).decode(bytes)
  } catch {
    return new TextDecoder('gb18030').decode(bytes)
  }
}
