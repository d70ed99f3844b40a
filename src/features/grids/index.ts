export { gridCriterion } from './criterion'
export { changeResponsible } from './responsible'
export { default as ResponsibleForm } from './ResponsibleForm.vue'
