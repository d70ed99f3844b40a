import { loginEncrypt } from '@/backend/ciphers'

/** The server reads the enciphered text only when it is in Base64 once more. */
const enciphered = (text: string) => btoa(loginEncrypt(text))

/** Account and password as they travel. */
export const credentials = (account: string, password: string) =>
  ({ account: enciphered(account), password: enciphered(password), encipher: 'YES' }) as const
