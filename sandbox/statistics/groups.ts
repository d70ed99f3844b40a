/*
 * Sorts people into groups by their 18-digit identity numbers, in which digits 7 to 10 are the
 * birth year and digit 17 is odd for men and even for women.
 */
import type { World } from '../machinery/world'

/** People by sex, from their identity numbers. */
export const bySex = (idCards: string[]) =>
  ['女', '男'].map((name, odd) => ({
    name,
    ct: idCards.filter((idCard) => Number(idCard[16]) % 2 === odd).length,
  }))

/**
 * The lower bound belongs to a band and the upper doesn't, so someone aged 35 counts in `35-60岁`
 * only.
 */
const bands = [
  ['20岁以下', 0, 20],
  ['20-35岁', 20, 35],
  ['35-60岁', 35, 60],
  ['60岁以上', 60, 200],
] as const

/** The same by age. */
export function byAge(world: World, idCards: string[]) {
  // Age is the difference between years: whoever was born in December counts as a year older from
  // January on.
  const year = new Date(world.now()).getFullYear()
  const ages = idCards.map((idCard) => year - Number(idCard.slice(6, 10)))
  return bands.map(([name, from, until]) => ({
    name,
    ct: ages.filter((age) => age >= from && age < until).length,
  }))
}
