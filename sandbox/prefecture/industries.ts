/** Units by the department they belong to, with its code in queries. */
const industries = [
  ['1', /公安局|派出所$/],
  ['2', /司法[局所]$/],
  ['3', /民政局$/],
  ['99', /专卖局$/],
] as const

/** The department of whoever has reported something; centres, villages and grids belong to none. */
export const industryOf = (orgName: string) => industries.find(([, names]) => names.test(orgName))?.[0]
