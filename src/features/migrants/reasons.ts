/** Why somebody stays; only of the first ones it matters whom he joins. */
export const reasons = [
  { value: '1', text: '探亲' },
  { value: '2', text: '求医' },
  { value: '3', text: '务工' },
  { value: '4', text: '投靠亲友' },
  { value: '5', text: '旅居' },
  { value: '6', text: '安家' },
  { value: '7', text: '经商' },
  { value: '99', text: '其它' },
]
const firstColumn = ['1', '2', '3', '4']
const joining = ['1', '4']

export const joinsSomebody = (code = '') => joining.includes(code)

/** The backend keeps the choice a second time, by the column in which it stood on paper. */
export function sentReason(code: string) {
  const isFirst = firstColumn.includes(code)
  return {
    inFlowReasonCode: code,
    inFlowReason: reasons.find(({ value }) => value === code)?.text ?? '',
    inFlowReasonCodeOne: isFirst ? code : '',
    inFlowReasonCodeTwo: isFirst ? '' : code,
  }
}
