/*
 * Answers the recognition calls from the register of residents: a picture gives the name and
 * number of whomever holderOf picks, an unknown number gives null.
 */
import { ocrApi, residentStatApi } from '@/backend/recognitionApi'
import { play } from '../machinery/play'
import { residents } from '../prefecture/residents'
import { holderOf } from './cards'

export default [
  ...play(ocrApi, {
    baiDuOCRByRXM({ fileId }, who) {
      const { name, idCard } = holderOf(fileId, who)
      return { name, idCard }
    },
  }),
  ...play(residentStatApi, {
    getCheckResident: ({ idCard }, { world }) => residents(world).get(idCard) ?? null,
  }),
]
