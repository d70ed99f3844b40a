import { helpLevels } from './records'

const tones = ['bad', 'warn', 'info'] as const

/** The colour of a class, by its name: the first needs most help. */
export const toneOf = (levelName: string | null | undefined) =>
  tones[helpLevels.findIndex(({ name }) => name === levelName)]
