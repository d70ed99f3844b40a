/** What is typed takes the place of what stands in the field. The tap that enters it still puts its caret. */
export const selectAll = ({ target }: Event) => setTimeout(() => (target as HTMLInputElement).select())
