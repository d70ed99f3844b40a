/** A report from the public: a consultation, complaint, offence or suggestion. */
export interface TobaccoEventReport {
  id: string
  /** "01" consultation, "02" complaint, "03" offence, "04" suggestion. */
  bizCategoryCode: string
  bizCategoryName: string
  content: string
  regionCode: string
  createdDate: string
  /** 0 not yet accepted, 3 answered, 9 evaluated. */
  delStatus: number
  /** The step that is due in the report's flow. */
  flowStatus: number
  flowStatusDesc: string
}
