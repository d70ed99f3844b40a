/** What somebody has typed on his phone has lines in place of markup, and "<B类标准" in it is no tag. */
export const isTyped = (text: string) => !/<\/?[a-z][\w:-]*(\s[^<>]*|\/)?>|&#?\w+;/i.test(text)
