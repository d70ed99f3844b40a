import { computed, ref, shallowReactive, shallowRef } from 'vue'
import { dataOf } from '@/backend/envelope'
import { me } from '@/backend/me'
import { regionTree } from '@/backend/regions'
import { modal, showToast } from '@/kit/dialogs'
import { inPortions } from '@/ui/inPortions'
import { namesakes } from '@/ui/namesakes'
import { usePagedList } from '@/ui/usePagedList'
import type { OrgNode } from '@/backend/records'
import { orgApi } from '@/backend/userApi'

type Level = Pick<OrgNode, 'id' | 'properties' | 'regionLevel'>

const UNIT = 6
const UNITS = 99
const VILLAGE = 5

/** Divisions and the entry of the member units lead further down; the others are organisations. */
export const leadsDown = ({ properties }: Level) => properties === 0 || properties === UNITS

/** Member units stand behind one entry, before the divisions; of a village's grids `gridId` may leave one. */
function entriesOf(nodes: OrgNode[], level: Level, gridId?: string): OrgNode[] {
  if (level.properties === UNITS) return nodes
  const entries = nodes.filter(
    ({ id, properties }) =>
      properties !== UNIT && (!gridId || level.regionLevel !== VILLAGE || properties === 4 || id === gridId),
  )
  if (!nodes.some(({ properties }) => properties === UNIT)) return entries
  const divisions = entries.findIndex(({ properties }) => properties === 0)
  entries.splice(divisions < 0 ? entries.length : divisions, 0, {
    id: level.id,
    name: '成员单位',
    properties: UNITS,
    propertiesDesc: '',
    parentOrg: { id: level.id },
    children: 1,
  })
  return entries
}

/** Where the tree starts: beside the user's own organisation. Grids and member units may start below it. */
function startLevel(): Level {
  const { org, parentOrgId } = me
  return { id: (org && org.properties < 5 && org.parentOrg?.id) || parentOrgId, properties: 0 }
}

async function findTownship(orgId: string) {
  const unit = await dataOf(orgApi.getOrgDetail({ orgId }))
  return unit?.regionCode && (await regionTree(`${unit.regionCode.slice(0, 9)}000`))?.name
}

/** The organisation tree level by level, and organisations by name. */
export function useOrganisationTree(gridId?: string) {
  const text = ref('')
  const searched = ref('')
  /** Names that several of the found units have, and in which townships those lie. */
  let shared = new Set<string>()
  const townships = shallowReactive(new Map<string, string>())
  const asked = new Set<string>()
  /** The levels from the start down to the one that is shown. */
  const way = shallowRef([startLevel()])
  const list = usePagedList<OrgNode>(
    inPortions(async () => {
      if (searched.value) {
        const found = await orgApi.fetchOrgByQuery({ name: searched.value })
        shared = namesakes((found.data ?? []).map(({ name }) => name))
        return found
      }
      const level = way.value.at(-1)!
      const reply = await orgApi.fetchOrgListByOrgId({
        name: '',
        parentId: level.id,
        ...(level.properties === UNITS && { properties: UNIT }),
      })
      return reply.code === 0 ? { ...reply, data: entriesOf(reply.data ?? [], level, gridId) } : reply
    }),
  )

  /** Tells a unit from others of its name; a template that shows it follows the answer. */
  function townshipOf({ id, name }: OrgNode) {
    if (!searched.value || !shared.has(name)) return ''
    if (!asked.has(id)) {
      asked.add(id)
      void findTownship(id).then((township) => township && townships.set(id, township))
    }
    return townships.get(id) ?? ''
  }

  function show(levels: Level[]) {
    searched.value = text.value = ''
    way.value = levels
    return list.restart()
  }

  const isBelowStart = computed(() => Boolean(searched.value) || way.value.length > 1)
  /** Above the start there may be more, up to where the user's own organisation stands. */
  const isAtTop = computed(() => [undefined, way.value[0]!.id].includes(me.org?.parentOrg?.id))
  async function goAbove() {
    const above = await dataOf(orgApi.fetchOrgDetailById({ orgId: way.value[0]!.id }))
    if (!above?.parentOrg) return showToast('未能读取上级单位')
    await show([{ id: above.parentOrg.id, properties: 0 }])
  }

  return {
    text,
    list,
    townshipOf,
    enter: (node: OrgNode) => show([...(searched.value ? way.value.slice(0, 1) : way.value), node]),
    isBelowStart,
    mayGoUp: computed(() => isBelowStart.value || !isAtTop.value),
    goUp: () => (isBelowStart.value ? show(way.value.slice(0, searched.value ? 1 : -1)) : goAbove()),
    search() {
      if (!text.value && !searched.value)
        return modal({ title: '请输入单位名称', content: '', cancel: false })
      if (!text.value) return show(way.value.slice(0, 1))
      searched.value = text.value
      return list.restart()
    },
  }
}
