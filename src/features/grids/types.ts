/** The three types of grids; a type's number is its place, its `field` holds its count in summaries. */
export const gridTypes = [
  { label: '常态网格', tone: 'good', color: '#18B566', field: 'grid_type_01' },
  { label: '关注网格', tone: 'warn', color: '#F1A532', field: 'grid_type_02' },
  { label: '重点网格', tone: 'bad', color: '#E45656', field: 'grid_type_03' },
] as const

export const typeOf = (gridType: number | string) => gridTypes[Number(gridType)] ?? gridTypes[0]
