/** They turn what stands behind them around: the address of a link, or the name of a program, would read as another one. */
const TURNS = /[\u202a-\u202e\u2066-\u2069]/g

/**
 * What others wrote as JSON, as the app reads it: texts read as what they are, and where backends say null a member is
 * missing, so that defaults and `?.` hold for it.
 */
export function fromOthers<Value>(value: Value): Value {
  if (typeof value !== 'object' || !value) return value ?? (undefined as Value)
  const members = value as Record<string, unknown>
  for (const name in members) {
    const member = members[name]
    if (typeof member === 'string') members[name] = member.replace(TURNS, '')
    else if (member !== null) fromOthers(member)
    else if (!Array.isArray(value)) delete members[name]
  }
  return value
}

/** Makes numbers of members that came as texts, wherever they stand. What is no number, or a code such as 01, stays a text. */
export function withNumbers<Value>(value: Value, isNumber: (name: string) => boolean): Value {
  if (typeof value !== 'object' || !value) return value
  const members = value as Record<string, unknown>
  for (const name in members) {
    const member = members[name]
    if (typeof member !== 'string') withNumbers(member, isNumber)
    else if (/^-?(0|[1-9]\d*)(\.\d+)?$/.test(member) && isNumber(name)) members[name] = Number(member)
  }
  return value
}

/** Writes 0 into every record that has no value under one of these names. */
export function withZeros<Value>(value: Value, names: string[]): Value {
  if (typeof value !== 'object' || !value) return value
  const members = value as Record<string, unknown>
  for (const name in members) withZeros(members[name], names)
  if (!Array.isArray(value)) for (const name of names) members[name] ||= 0
  return value
}
