/**
 * Whether a record has left the state in which a form is due: somebody else was faster then. A record that tells no state
 * has not, or a plain refusal would take away what its user has written.
 */
export const hasMoved = (state: string | number | null | undefined, ...due: (string | number)[]) =>
  (state ?? '') !== '' && !due.map(String).includes(String(state))
