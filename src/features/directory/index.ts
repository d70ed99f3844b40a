export { default as IdCardField } from './IdCardField.vue'
export { regionPath, regionTree } from './regions'
export { useIdCardScan } from './useIdCardScan'
