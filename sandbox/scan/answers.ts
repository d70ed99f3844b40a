/*
 * Confirms on the phone's behalf the codes that other screens show: the code's id finds its entry
 * in `screens`, and confirming writes the user's name into it, which the screens page then lists.
 * Marking a mall code as scanned checks the entry and changes nothing.
 */
import { loginApi, mallQrLoginApi } from '@/features/accounts/api'
import { play, refuse, type Who } from '../machinery/play'
import { screens } from './screens'
import { screensPage } from './screensPage'

/** A phone signs its user in on the screen that shows the code; each code works once. */
const confirm = (system: string, id: string, { world, user }: Who) => {
  const screen = screens(world).get(id)
  // An unknown id gives `undefined`, which equals no system, so it is refused with the same words
  // as a code of another system, one past its end or one already used.
  if (screen?.system !== system || screen.end < world.now() || screen.user) refuse('二维码已过期')
  screen.user = user.name
}

export default [
  screensPage,
  ...play(loginApi, {
    confirmLogin: ({ code }, who) => confirm('worker', code, who),
    confirmLoginJczl: ({ uuid }, who) => confirm('desktop', uuid, who),
  }),
  ...play(mallQrLoginApi, {
    markLoginQrcode({ uuid }, { world }) {
      if (screens(world).get(uuid)?.system !== 'mall') refuse('二维码已过期')
    },
    confirmLogin: ({ uuid }, who) => confirm('mall', uuid, who),
  }),
]
