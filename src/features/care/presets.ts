import { me } from '@/backend/me'
import { quickRange } from '@/ui/quickRange'
import type { PersonQuery } from './api'
import { helpLevels, PETITIONER } from './records'

/** What a page with a certain name lists. */
const presets: Record<string, () => PersonQuery> = {
  新增帮扶: () => ({ startTime: quickRange('本月').from }),
  失管漏控: () => ({ izHelpRecord: 1 }),
  非正常上访: () => ({ helpLevel: helpLevels[1].id, helpTypeDetail: PETITIONER }),
  帮扶对象当日新增: today,
}
function today(): PersonQuery {
  const { from, to } = quickRange('当日')
  return { startTime: from, endTime: to }
}

/** The conditions that a link brings besides a whole query. */
export const presetOf = ({
  pageName = '',
  member,
  day,
}: { [Field in 'pageName' | 'member' | 'day']?: string | undefined }) => ({
  ...(day && today()),
  ...presets[pageName]?.(),
  ...(member && { orgId: me.org?.id }),
})
