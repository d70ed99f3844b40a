import { showToast } from './dialogs'
import { backGuards, coverPages } from './pages/stack'

/** Shows pictures over the whole screen, the tapped one first; a back press closes them. */
export async function previewPictures(urls: string[], start = 0) {
  const loaded = await Promise.all([
    import('vant/es/image-preview'),
    import('vant/es/image-preview/style'),
  ]).catch(() => undefined)
  if (!loaded) return showToast('图片打不开，请检查网络后重试')
  const [{ showImagePreview }] = loaded
  const closeOnBack = () => {
    preview.close()
    return true
  }
  const preview = showImagePreview({
    images: urls,
    startPosition: start,
    closeOnPopstate: false,
    overlayStyle: { background: '#000' },
    onClose() {
      backGuards.delete(closeOnBack)
      uncover()
    },
  })
  const uncover = coverPages()
  backGuards.add(closeOnBack)
}
