export { default as CombinedSearch } from './CombinedSearch.vue'
