/*
 * Names the house fields that the shared rows read as grid, time and type.
 */
import { defineRows } from '../machinery/rows'
import { houses } from './houses'

export default defineRows(houses, {
  grid: 'gridId',
  time: 'createdDate',
  type: ({ categoryCode }) => categoryCode,
})
