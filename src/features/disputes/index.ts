export { default as DisputeCard } from './DisputeCard.vue'
