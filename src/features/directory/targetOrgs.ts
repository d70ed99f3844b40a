import { defineComponent, h } from 'vue'

export interface TargetOrgs {
  /** Who can be picked to handle a record: organisations of the area, member units, or centres of the level below. */
  main: 'all' | 'units' | 'centres'
  /** With `tap`, those who assist are several nevertheless; with `one` nobody ever picks more. */
  choice?: 'tap' | 'one' | 'several'
}

/** A route's page that picks organisations: `page: targetOrgPicker({ main: 'units' })`. */
export const targetOrgPicker = (offered: TargetOrgs) => async () => {
  const { default: Picker } = await import('./TargetOrgPicker.vue')
  const page = defineComponent({
    props: { type: String, targetOrgIds: String, assistOrgIds: String, chosen: String },
    setup: (query) => () => h(Picker, { ...query, ...offered }),
  })
  return { default: page }
}
