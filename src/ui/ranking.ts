/** Orders records by a field, the largest first: `rows.sort(compareList('total'))`. */
export const compareList =
  <Field extends string>(field: Field) =>
  (one: Record<Field, string | number>, other: Record<Field, string | number>) =>
    one[field] < other[field] ? 1 : one[field] > other[field] ? -1 : 0
