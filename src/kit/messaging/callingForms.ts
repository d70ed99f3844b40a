import type { creations } from './creations'
import type { ServerMethods } from './methods'
import type { ownMethods } from './ownMethods'
import type { Session } from './session'

/** What a callback receives. */
export interface Result {
  /** 0 is success. */
  errCode: number
  errMsg: string
  /** The answer as JSON text. */
  data: string
}
type Callback = (result: Result) => void

type Tail<Own> = Own extends (session: Session, ...args: infer Args) => infer Data
  ? (...args: Args) => Data
  : never
type OwnMethods = { [Name in keyof typeof ownMethods]: Tail<(typeof ownMethods)[Name]> }

/** Signing in and out, and what the app tells of itself. */
export interface SessionMethods {
  login(userID: string, token: string): void
  logout(): void
  wakeUp(): void
  setAppBackgroundStatus(isBackground: boolean): void
}

/** Every method that answers a callback, without its calling form. */
export type Methods = ServerMethods & OwnMethods & SessionMethods

/** Operation id first, one callback last. */
export type Called = {
  [Name in keyof Methods]: (
    operationID: string,
    ...rest: [...args: Parameters<Methods[Name]>, callback: Callback]
  ) => void
}
/** These answer the new message at once, as JSON text. */
export type Created = {
  [Name in keyof typeof creations]: (
    operationID: string,
    ...args: Parameters<(typeof creations)[Name]>
  ) => string
}
type Method = (...args: never[]) => unknown

export const called =
  (method: Method) =>
  (_operationID: string, ...rest: never[]) => {
    const callback = rest.pop() as unknown as Callback
    const answer = async () => method(...rest)
    answer().then(
      (data) => callback({ errCode: 0, errMsg: '', data: JSON.stringify(data) ?? '' }),
      (error: Error & { errCode?: number }) =>
        callback({ errCode: error.errCode ?? -1, errMsg: error.message, data: '' }),
    )
  }

/** Gives all entries of a table the same form. */
export const each = (table: object, form: (name: string, entry: Method) => unknown) =>
  Object.fromEntries(Object.entries(table).map(([name, entry]) => [name, form(name, entry as Method)]))
