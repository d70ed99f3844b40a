import { fireEvent, screen } from '@testing-library/vue'
import { vi } from 'vitest'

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
