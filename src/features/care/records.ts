/** A person needing help, as lists show him. */
export interface NeedHelpResident {
  id: string
  name: string
  mobile: string
  levelName: string
  regionCode: string
  /** Empty while he belongs to no grid. */
  reGridId: string
  reGridName: string
}
