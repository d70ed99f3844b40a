export { default as WarningForm } from './WarningForm.vue'
