/** The three watched kinds of cases, as figures name them. */
export const caseKinds = [
  { id: '01', name: '寻衅滋事', tone: 'bad', color: '#E45656', field: 'zaxxzs' },
  { id: '02', name: '打架斗殴', tone: 'warn', color: '#F1A532', field: 'djdo' },
  { id: '03', name: '故意伤害', tone: 'info', color: '#398ADE', field: 'gysh' },
] as const

/** Codes come with and without their "0". */
export const kindOf = (code: string | number | undefined) =>
  caseKinds.find(({ id }) => Number(id) === Number(code))
