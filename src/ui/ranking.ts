type Ranked<Field extends string> = { [Name in Field]?: string | number | null | undefined }

/** Orders records by a field, the largest first: `rows.sort(compareList('total'))`. */
export const compareList =
  <Field extends string>(field: Field) =>
  (one: Ranked<Field>, other: Ranked<Field>) =>
    one[field]! < other[field]! ? 1 : one[field]! > other[field]! ? -1 : 0
