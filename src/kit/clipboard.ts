/** The way of older browsers: they copy what is selected. */
function copySelected(text: string) {
  const field = document.createElement('textarea')
  field.value = text
  field.style.cssText = 'position:fixed;opacity:0'
  document.body.append(field)
  field.select()
  const isCopied = document.execCommand('copy')
  field.remove()
  if (!isCopied) throw new Error('the phone refuses to copy')
}

/** Rejects when the phone refuses. */
async function copyText(text: string) {
  // Over plain http there is no clipboard, and other apps refuse it to the pages that they show.
  if (!navigator.clipboard) return copySelected(text)
  return navigator.clipboard.writeText(text).catch(() => copySelected(text))
}

/** Puts a text where the user can paste it from, and says how it went. */
export const copyAndTell = (text: string, toast: (text: string) => unknown) =>
  copyText(text).then(
    () => toast('复制成功'),
    () => toast('复制失败'),
  )
