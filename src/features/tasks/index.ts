import { lateComponent } from '@/ui/lateComponent'

/** Publishes a task to chosen users and goes back one page. */
export const TaskForm = lateComponent(() => import('./TaskForm.vue'))
