import type { AtUserInfo } from './records'

/** Letters of a name: one as long as a book, a thousand times in a text, would stop the phone. */
const MOST = 100

/** A text with mentions by name in place of the user ids that it travels with. */
export function withNames(text: string, users: AtUserInfo[] = []) {
  // In one go: a name that is a mention itself would grow without end.
  const names = new Map(users.map(({ atUserID, groupNickname }) => [atUserID, groupNickname]))
  return text.replace(/@([^\s@]+)\s/g, (mention, id: string) =>
    names.has(id) ? `@${names.get(id)!.slice(0, MOST)} ` : mention,
  )
}
