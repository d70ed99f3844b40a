/** The single characters of a text; an emoji is one, whatever it consists of. */
export const lettersOf = (text: string) =>
  Array.from(new Intl.Segmenter().segment(text), ({ segment }) => segment)

/** The beginning of a long text, by default about three lines of a card. */
export function shortened(text = '', most = 50, end = '...') {
  // Most are short enough at a glance.
  const letters = text.length > most ? lettersOf(text) : []
  return letters.length > most ? letters.slice(0, most).join('') + end : text
}
