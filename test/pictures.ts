import { fireEvent, screen } from '@testing-library/vue'
import { vi } from 'vitest'

/** Lets a form's next picture field take a picture. */
export async function startUpload() {
  vi.spyOn(HTMLInputElement.prototype, 'click').mockImplementationOnce(function (this: HTMLInputElement) {
    Object.defineProperty(this, 'files', { value: [new File(['river'], 'river.png', { type: 'image/png' })] })
    this.onchange!(new Event('change'))
  })
  await fireEvent.click(await screen.findByRole('button', { name: '图片(3M内)' }))
}

/** The same, until the picture is stored. */
export async function addPicture() {
  await startUpload()
  await screen.findByRole('button', { name: '删除图片1' })
}
