import { isRefusal, uploadwmFile } from '@/backend/files'
import { me } from '@/backend/me'
import { keepable } from '@/kit/localFiles'
import { table } from '@/kit/tables'

/** The copy by which everybody can check a stamped photo, until the server has it. */
interface Copy {
  /** As the photo's code names it. */
  id: string
  /** Whose session it goes out with. */
  userID: string
  type: string
  body: ArrayBuffer | Blob
}
const copies = table<Copy>('photo_copies', 'id')

/** Milliseconds after which copies that broke off are tried again, each time after twice as long. */
const FIRST_PAUSE = 60_000
let pause = FIRST_PAUSE
let retry: ReturnType<typeof setTimeout> | undefined

/** However many have broken off together, they wait once. */
function tryLater() {
  if (retry) return
  retry = setTimeout(() => {
    retry = undefined
    void fileCopies()
  }, pause)
  pause *= 2
}

async function file(id: string) {
  const copy = await copies.get(id)
  // An earlier try may have brought it there, and another user may have the phone by now.
  if (copy?.userID !== me.id) return
  try {
    await uploadwmFile(id, new File([copy.body], `${id}.jpg`, { type: copy.type }))
    pause = FIRST_PAUSE
  } catch (error) {
    console.warn(error)
    if (!isRefusal(error)) return tryLater()
  }
  await copies.remove(id)
}

/** Side by side they would take the signal from the chat. */
let filed: Promise<unknown> = Promise.resolve()
const inTurn = (run: () => Promise<unknown>) => (filed = filed.then(run).catch(console.warn))

/** Sends what has not arrived yet, also before the app was closed. */
export const fileCopies = () =>
  inTurn(async () => {
    const ids: string[] = []
    await copies.each(({ id }) => ids.push(id))
    for (const id of ids) await file(id)
  })

/** Files the copy of a photo, now or as soon as there is a signal. */
export async function fileCopy(id: string, photo: File) {
  try {
    await copies.put({ id, userID: me.id, type: photo.type, body: await keepable(photo) })
    void inTurn(() => file(id))
  } catch {
    // A full phone tries it once.
    void inTurn(() => uploadwmFile(id, photo))
  }
}
