import { nextTick } from 'vue'

/** Brings a form into sight that opens below what its user reads. */
export async function showForm(form: HTMLElement) {
  await nextTick()
  // Its text areas find their height only now, which stops older browsers on their way.
  await nextTick()
  form.scrollIntoView({ block: 'nearest', behavior: 'smooth' })
}
