import { defineComponent, type PropType, type VNode } from 'vue'

/** One row of a list: drawn again only when its record is another one. */
export const ListRow = defineComponent({
  props: {
    row: { type: Object, required: true },
    draw: { type: Function as PropType<(scope: { row: never }) => VNode[]>, required: true },
  },
  setup: (props) => () => props.draw({ row: props.row as never }),
})
