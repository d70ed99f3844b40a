import { ocrApi, residentStatApi } from '@/backend/recognitionApi'
import { digestOf, findFile } from '../files/store'
import { play, refuse } from '../machinery/play'
import { residents } from '../prefecture/residents'

export default [
  ...play(ocrApi, {
    /** Nobody reads the picture: the same one always shows the same resident, another one most likely another. */
    baiDuOCRByRXM({ fileId }, { world }) {
      const picture = findFile(world, fileId) ?? refuse('文件不存在')
      const all = [...residents(world).values()]
      const { name, idCard } = all[parseInt(digestOf(picture).slice(0, 8), 16) % all.length]!
      return { name, idCard }
    },
  }),
  ...play(residentStatApi, {
    getCheckResident: ({ idCard }, { world }) => residents(world).get(idCard) ?? null,
  }),
]
