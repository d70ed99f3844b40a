/** As much of a long text as a list has room for. */
export const shortened = (text: string, most = 15) =>
  text.length > most ? `${text.slice(0, most)}...` : text
