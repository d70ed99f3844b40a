/** A count with its unit; backends sum up nothing to no value. */
export const counted = (count: number | undefined, unit: string) => `${count ?? 0}${unit}`
