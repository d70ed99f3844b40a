import { createHmac } from 'node:crypto'

/** Tokens carry their own proof, so that a restart of the sandbox signs nobody out. */
const secret = process.env.SANDBOX_SECRET ?? 'lanjiang'
const sign = (text: string) => createHmac('sha256', secret).update(text).digest('base64url')

export interface Claim {
  /** The backend or ticket office that gave the token. */
  for: string
  userId: string
  /** Milliseconds since 1970. */
  end: number
}

export function createToken(claim: Claim) {
  const text = Buffer.from(JSON.stringify(claim)).toString('base64url')
  return `${text}.${sign(text)}`
}

/** The claim of a genuine token that is still good. */
export function readToken(token: string, now: number): Claim | undefined {
  const [text = '', proof] = token.split('.')
  if (proof !== sign(text)) return undefined
  const claim = JSON.parse(Buffer.from(text, 'base64url').toString()) as Claim
  return claim.end > now ? claim : undefined
}
