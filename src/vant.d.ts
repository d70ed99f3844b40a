type Vant = typeof import('vant')
/** Its components by the names that templates give them; functions begin with a small letter. */
type VantComponents = {
  [Name in keyof Vant & string as Name extends Capitalize<Name> ? `Van${Name}` : never]: Vant[Name]
}

declare module 'vue' {
  /** What every component hands on to its root. */
  interface ComponentCustomProps {
    role?: string
    tabindex?: number
    inert?: boolean
  }
  /** Each is loaded where a template names it. */
  // eslint-disable-next-line @typescript-eslint/no-empty-object-type
  interface GlobalComponents extends VantComponents {}
}

export {}
