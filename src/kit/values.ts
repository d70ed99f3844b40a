/**
 * What others wrote as JSON, as the app reads it: backends say null where a member has no value, and such a member is
 * missing here, so that defaults and `?.` hold for it.
 */
export function withoutNulls<Value>(value: Value): Value {
  if (typeof value !== 'object' || !value) return value ?? (undefined as Value)
  const members = value as Record<string, unknown>
  for (const name in members) {
    if (members[name] !== null) withoutNulls(members[name])
    else if (!Array.isArray(value)) delete members[name]
  }
  return value
}

/** Makes numbers of members that came as texts, wherever they stand. */
export function withNumbers<Value>(value: Value, names: string[]): Value {
  if (typeof value !== 'object' || !value) return value
  const members = value as Record<string, unknown>
  for (const name in members) {
    if (typeof members[name] === 'string' && names.includes(name)) members[name] = Number(members[name])
    else withNumbers(members[name], names)
  }
  return value
}
