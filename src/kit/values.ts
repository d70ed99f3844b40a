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
