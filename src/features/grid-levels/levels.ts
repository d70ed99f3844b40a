import { gridTypes } from '@/features/grids/records'
import { responsibleSlots } from '@/features/responsible/records'

/** The slots of a grid whose level is decided. */
export const levelSlots = [...responsibleSlots.slice(0, 3), { value: 4, text: '网格整治评估员' }]

/** A type as forms send it: its name ends in a blank there. */
export const sentType = (gridType: string | number) => ({
  gridType,
  gridTypeDesc: `${gridTypes[Number(gridType)]!.label} `,
})
/** The types as a form offers them. */
export const typeOptions = gridTypes.map(({ label }, value) => ({ value: String(value), text: label }))

export const typeNameOf = (json: string) => {
  const { gridTypeDesc = '' } = JSON.parse(json || '{}') as { gridTypeDesc?: string }
  return gridTypeDesc.trim()
}
