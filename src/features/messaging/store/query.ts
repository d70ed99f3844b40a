import type { Methods } from '@/kit/messaging'
import { compatibleAPI, uuidv4, type Args, type Data } from '../compatibleIM'

/** Starts a query and doesn't wait for it; when it fails everything stays as it was. */
export function query<Name extends keyof Methods>(
  method: Name,
  commit: (data: Data<Name>) => void,
  ...args: Args<Name>
) {
  compatibleAPI(method, uuidv4(), ...args).then(
    ({ data }) => commit(data),
    () => undefined,
  )
}
