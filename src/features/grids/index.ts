export { gridCriterion } from './criterion'
