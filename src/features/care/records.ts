/** A person needing help, as lists show him. */
export interface NeedHelpResident {
  id: string
  name: string
  mobile: string
  levelName: string
  /** His classes within the level. */
  detailSet: { id: string; name: string }[]
  regionCode: string
  /** Empty while he belongs to no grid. */
  reGridId: string
  reGridName: string
  createdDate: string
  /** Empty while nobody has helped him yet. */
  firstHelpTime: string
}

/** The class of those who petition outside the normal channels. */
export const PETITIONER = '0c2d672d-463d-41a7-bb9d-8714dc63b457'
