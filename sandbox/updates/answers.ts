/*
 * Answers the app's questions about updates and serves the download, all from the `releases`
 * record. The order of `versions` matters, because the last entry counts as the current version.
 */
import { updateApi, type AppVersion } from '@/features/updates/api'
import { paged, play, playPath, refuse } from '../machinery/play'
import { defineRecords } from '../machinery/world'

/** Published versions, the newest last, and up to which one the app has to be updated. */
export const releases = defineRecords('releases', () => ({
  versions: [
    {
      id: 'app-242',
      versionCode: '2.4.2',
      updateContent: '修复了一些问题',
      createdDate: '2026-09-15 10:00:00',
      updateFlag: 1,
      fileSize: 4000,
    },
    {
      id: 'app-243',
      versionCode: '2.4.3',
      updateContent: '登录更快，弱网更稳',
      createdDate: '2026-11-20 10:00:00',
      updateFlag: 1,
      fileSize: 4000,
    },
  ] as AppVersion[],
  limitVersion: '2.4.1',
}))

/**
 * Both platforms get the same newest version. These answers are flagged `publish` further down,
 * along with the download.
 */
const answers = play(updateApi, {
  getUpdateinfo: (_, { world }) => releases(world).versions.at(-1)!,
  getIosUpdateinfo: (_, { world }) => releases(world).versions.at(-1)!,
  getUpdateLimitVersion: (_, { world }) => ({ limitVersion: releases(world).limitVersion }),
  // Without a `versionCode` all versions are listed. `filter` makes a new array, so `reverse`
  // shows the newest first without turning round the stored list.
  GetVersionInfo: ({ versionCode, ...page }, { world }) =>
    paged(
      releases(world)
        .versions.filter((version) => !versionCode || version.versionCode === versionCode)
        .reverse(),
      page,
    ),
})

/** Whoever has not signed in yet may need an update, too. */
export default [
  ...answers.map((answer) => ({ ...answer, flag: 'publish' as const })),
  playPath(
    'publish',
    'GET',
    '/back-stage-server/api/app-version/v1/download/qr/:id',
    (_, { id }, { world }) => {
      const version = releases(world).versions.find((known) => known.id === id) ?? refuse('版本不存在')
      // The body is just zero bytes in the announced size, 4000 for the versions above, or empty
      // when no size is known.
      return new Response(new Uint8Array(version.fileSize ?? 0))
    },
  ),
]
