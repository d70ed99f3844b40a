import { defineComponent, h } from 'vue'
import type { ResponsibleList, Slot } from './records'

/**
 * A route's page that answers one responsible person: for the slot that `id` and `type` name, or for one of `slots`.
 * `page: responsiblePicker({ slots: gridSlots })`
 */
export const responsiblePicker = (offered: { slots: Slot[] }) => async () => {
  const { default: Form } = await import('./PickForm.vue')
  const page = defineComponent({
    props: { id: String, type: String },
    setup: (query) => () => h(Form, { ...query, ...offered }),
  })
  return { default: page }
}

/** A route's page that adds somebody to those stored for a grid or a person needing help. */
export const responsibleForm =
  (offered: { slots: Slot[]; bizCode: ResponsibleList['bizCode'] }) => async () => {
    const { default: Form } = await import('./StoredForm.vue')
    const page = defineComponent({
      props: { id: String, name: String },
      setup: (query) => () => h(Form, { ...query, ...offered }),
    })
    return { default: page }
  }
