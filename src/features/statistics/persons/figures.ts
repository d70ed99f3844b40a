import { helpLevels } from '@/features/care/records'
import { openPage } from '@/kit/pages'
import type { Figure } from '@/ui/useRegionDrill'

type Levels = Record<'one' | 'two' | 'three', number>
/** The classes with the fields that count them. */
export const levels = [
  { ...helpLevels[0], field: 'one', tone: 'bad', color: '#E45656' },
  { ...helpLevels[1], field: 'two', tone: 'warn', color: '#F1A532' },
  { ...helpLevels[2], field: 'three', tone: 'info', color: '#398ADE' },
] as const

/** Persons needing help by their class; each figure leads to who they are, the total to wherever `openAll` does. */
export function levelFigures(regionCode: string, openAll?: () => unknown): Figure<Levels>[][] {
  const open = (helpLevel = '') =>
    openPage('/grassrootsGovernance/statistical/needHelpPersonFenXi', { regionCode, helpLevel })
  return [
    [
      {
        label: '帮扶对象',
        unit: '人',
        value: ({ one, two, three }) => one + two + three,
        open: openAll ?? (() => open()),
      },
      ...levels.map(({ id, name, field, tone }) => ({
        label: name,
        tone,
        unit: '人',
        value: (row: Levels) => row[field],
        open: () => open(id),
      })),
    ],
  ]
}
