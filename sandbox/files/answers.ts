/*
 * Answers uploads to and downloads from the file stores. An upload is taken out of the form,
 * stored, and answered with its id in the ordinary stores; a download looks the id up and sends
 * the body, or a 404. The paths for callers without a token check a signature before anything
 * else. Watermark files share the same storage under a prefix of their own.
 */
import { randomUUID } from 'node:crypto'
import { fileStores, signatureOf, type FileStoreName } from '@/backend/files'
import { fileRecordApi } from '@/backend/fileApi'
import { play, playPath, refuse, type Who } from '../machinery/play'
import { drawPortrait } from './drawings'
import { digestOf, findFile, storeFile, type StoredFile } from './store'
import { DAY } from '../machinery/world'

async function sentFile(request: Request) {
  // The field may be missing or plain text instead of a file; both are refused.
  const file = (await request.formData()).get('uploadFile')
  return file instanceof File ? file : refuse('没有收到文件')
}

const answerWith = (file: StoredFile | undefined) =>
  file
    ? new Response(file.body, { headers: { 'Content-Type': file.type } })
    : new Response('not found', { status: 404 })

/**
 * tobaccoOpen is not in this list because its two paths are set up separately below, with a
 * signature.
 */
const answered: FileStoreName[] = ['governance', 'worker', 'published', 'workVideo', 'tobacco', 'border']

/** Signed addresses hold for a day, since phones' clocks differ. */
async function checkSignature({ signature, time }: Record<string, string>, { world }: Who) {
  // Clocks may be ahead or behind, hence the absolute difference. A time that is no number gives
  // NaN, which is never below a day, so it is refused too.
  const isFresh = Math.abs(world.now() - Number(time)) < DAY
  if (!isFresh || signature !== (await signatureOf(time!))) refuse('签名无效')
}

export default [
  ...answered.flatMap((name) => {
    const { flag, upload, download, id } = fileStores[name]
    // Here id is the name of the answer's field, which each store sets for itself.
    const storing = playPath(flag, 'POST', upload, async (request, _, { world }) => ({
      [id]: await storeFile(world, await sentFile(request)),
    }))
    const reading = playPath(flag, 'GET', `${download}:fileId`, (_, { fileId }, { world }) =>
      answerWith(findFile(world, fileId!)),
    )
    // Videos of work reports are read like all files of their backend.
    return name === 'workVideo' ? [storing] : [storing, reading]
  }),

  // What comes without a token is kept small, and opens nothing but its like.
  ...[
    playPath('loginSYZL', 'POST', fileStores.tobaccoOpen.upload, async (request, signed, who) => {
      await checkSignature(signed, who)
      if (Number(request.headers.get('content-length')) > 10_000_000) refuse('文件过大')
      // The prefix marks the file as one that the signed download below may hand out.
      return { id: await storeFile(who.world, await sentFile(request), `open-${randomUUID()}`) }
    }),
    playPath('loginSYZL', 'GET', fileStores.tobaccoOpen.download, async (_, signed, who) => {
      await checkSignature(signed, who)
      // Any other id is answered with the same 404 as a file that does not exist.
      const isOpen = /^(open|picture)-/.test(signed.fileId!)
      return answerWith(isOpen ? findFile(who.world, signed.fileId!) : undefined)
    }),
  ].map((open) => ({ ...open, flag: 'publish' as const })),

  // Every registered resident has a photo.
  playPath('loginJCZL', 'GET', '/lumo/rw/download/:photoId', (_, { photoId }) =>
    answerWith({
      name: photoId!,
      type: 'image/svg+xml',
      body: new TextEncoder().encode(drawPortrait(photoId!)),
    }),
  ),

  playPath('loginJCZL', 'POST', '/watermark-file/:id', async (request, { id }, { world }) => {
    // The prefix has to match the one used by the download and the digest below, or they won't
    // find the file.
    await storeFile(world, await sentFile(request), `watermark-${id}`)
  }),
  playPath('loginJCZL', 'GET', '/watermark-file/download/:id', (_, { id }, { world }) =>
    answerWith(findFile(world, `watermark-${id}`)),
  ),
  ...play(fileRecordApi, {
    // A missing file is refused here, whereas the download answers it with a 404.
    getwmMD5: ({ id }, { world }) => digestOf(findFile(world, `watermark-${id}`) ?? refuse('文件不存在')),
  }),
]
