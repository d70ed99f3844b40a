import { cloneVNode, defineComponent, Fragment, type PropType, type VNode } from 'vue'

/** One row of a list: drawn again only when its record is another one, and painted only when it is near the screen. */
export const ListRow = defineComponent({
  props: {
    row: { type: Object, required: true },
    draw: { type: Function as PropType<(scope: { row: never }) => VNode[]>, required: true },
  },
  setup: (props) => () => marked(props.draw({ row: props.row as never })),
})

/** A slot that is handed on arrives in a fragment. */
const marked = (nodes: VNode[]): VNode[] =>
  nodes.flatMap((node) => {
    if (node.type === Fragment) return marked(node.children as VNode[])
    return typeof node.type === 'symbol' ? node : cloneVNode(node, { class: 'list-row' })
  })
