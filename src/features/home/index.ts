import { governanceMenus } from './apps/governance'

/** Whether the apps tab offers the user a function of governance. */
export const isOffered = (title: string) =>
  Object.values(governanceMenus.value).some((tiles) => tiles.some((tile) => tile.title === title))
