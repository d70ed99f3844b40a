/** The signed-in user as the tobacco backend knows him. */
export interface TobaccoUser {
  roleCodeList: string[]
  currentOrg: { name: string; regionCode: string }
}
