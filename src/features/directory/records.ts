/** An entry of a dictionary: `innerId` is stored, `text` is shown. */
export interface DictItem {
  innerId: string
  text: string
}

/** A region with what lies below it; the lowest ones have no `children`. */
export interface RegionNode {
  /** 12 digits. */
  id: string
  pid: string
  name: string
  shortName: string
  children?: RegionNode[]
}
