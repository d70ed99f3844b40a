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

/** A group of staff that somebody commands. */
export interface CommandMeeting {
  id: string
  groupId: string
  meetingName: string
  /** 0 for as long as it runs. */
  meetingStatus: 0
  meetingStatusDesc: '启动'
  /** Who has opened it. */
  tencentId: string
  createdDate: string
}
