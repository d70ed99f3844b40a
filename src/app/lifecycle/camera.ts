import { notice } from '@/kit/dialogs'
import { defineLifecycle } from '@/kit/lifecycle'
import { storage } from '@/kit/storage'

/** Milliseconds after which its user has long taken his photo in another way. */
const STAY = 600_000

/** Cheap phones close the browser behind their camera: what its user has written is there again, his photo is not. */
function tellLoss() {
  const opened = storage.get('cameraOpened')
  if (!opened) return
  storage.remove('cameraOpened')
  if (Date.now() - opened < STAY) void notice('刚才拍的没有传上来，请先用手机相机拍好，再从相册选择')
}

export default defineLifecycle({ launch: [tellLoss] })
