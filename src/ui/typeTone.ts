/** Lists tell records of the first two types from all others by the colour of their mark. */
export const typeTone = (code: string | undefined) =>
  (({ 1: 'bad', 2: 'warn' }) as const)[Number(code)] ?? 'info'
