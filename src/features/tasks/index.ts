import { defineAsyncComponent } from 'vue'

/** Publishes a task to chosen users and goes back one page. */
export const TaskForm = defineAsyncComponent(() => import('./TaskForm.vue'))
