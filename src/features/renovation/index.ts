export { default as Evaluations } from './Evaluations.vue'
export { default as GridDetail } from './GridDetail.vue'
export { linkedGrid } from './linkedGrid'
export { default as TaskHistory } from './TaskHistory.vue'
