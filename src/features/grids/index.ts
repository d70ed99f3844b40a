export { gridCriterion } from './criterion'
export { default as GridRow } from './GridRow.vue'
export { openProblems } from './problems'
