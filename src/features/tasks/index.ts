/** Publishes a task to chosen users and goes back one page. */
export { default as TaskForm } from './TaskForm.vue'
