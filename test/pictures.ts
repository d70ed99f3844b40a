import { fireEvent, screen } from '@testing-library/vue'
import { onTestFinished, vi } from 'vitest'

/** Lets a form's next picture field take a picture, or whatever else that button asks one for. */
export async function startUpload(button: string | RegExp = /^(图片\(3M内\)|点击添加)$/) {
  vi.spyOn(HTMLInputElement.prototype, 'click').mockImplementationOnce(function (this: HTMLInputElement) {
    Object.defineProperty(this, 'files', { value: [new File(['river'], 'river.png', { type: 'image/png' })] })
    this.onchange!(new Event('change'))
  })
  await fireEvent.click((await screen.findAllByRole('button', { name: button }))[0]!)
}

/** The same, until the picture is stored. */
export async function addPicture() {
  await startUpload()
  await screen.findByRole('button', { name: '删除图片1' })
}

/**
 * While an iPhone is locked it may lose all files that its pages have by then: none can be read, and WebKit sends an empty
 * one in its place. Answers what tells the lost ones.
 */
export async function loseFiles() {
  const locked = Date.now() + 1
  const isLost = ({ lastModified }: File) => lastModified < locked
  const { slice } = Blob.prototype
  const reading = vi.spyOn(Blob.prototype, 'slice').mockImplementation(function (this: File, ...part) {
    const found = slice.apply(this, part)
    if (isLost(this)) found.arrayBuffer = () => Promise.reject(new DOMException('', 'NotFoundError'))
    return found
  })
  onTestFinished(() => reading.mockRestore())
  await new Promise((resolve) => setTimeout(resolve, 2))
  return isLost
}
