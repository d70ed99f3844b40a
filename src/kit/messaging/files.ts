import { upload } from '../transfer'
import type { Session } from './session'

/** Stores a file of this phone with the messaging server and answers its address. */
export async function storeFile({ config, phone, token }: Session, path: string) {
  const reply = await upload(`${config.api_addr}third/upload`, await phone.readFile(path), {
    header: { token },
  })
  const { data } = JSON.parse(reply.data) as { data?: { url?: string } }
  if (!data?.url) throw new Error('the file was not stored')
  return data.url
}
