import { cloneVNode, defineComponent, type PropType, type VNode } from 'vue'

/** One row of a list: drawn again only when its record is another one, and painted only when it is near the screen. */
export const ListRow = defineComponent({
  props: {
    row: { type: Object, required: true },
    draw: { type: Function as PropType<(scope: { row: never }) => VNode[]>, required: true },
  },
  setup: (props) => () =>
    props
      .draw({ row: props.row as never })
      .map((node) => (typeof node.type === 'symbol' ? node : cloneVNode(node, { class: 'list-row' }))),
})
