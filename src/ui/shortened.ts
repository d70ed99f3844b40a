/** The beginning of a long text, by default about three lines of a card. */
export const shortened = (text = '', most = 50) => (text.length > most ? `${text.slice(0, most)}...` : text)
