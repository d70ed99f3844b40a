/** Where somebody on duty was last; 0 is on duty, 1 off duty. */
export interface LocationRecord {
  id: string
  name: string
  /** Longitude and latitude in GCJ-02. */
  geometryGaoDeWktX: number
  geometryGaoDeWktY: number
  tencentId: string
  avatarUrl: string
  userID: string
  dutyStatus: 0 | 1
}
