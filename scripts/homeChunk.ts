import type { Plugin } from 'vite'

/**
 * Nearly every start leads to the home tab. Its page and the dashboards of all levels are one file, which the browser
 * loads beside the app's own code instead of after it.
 */
export const homeChunk = (): Plugin => ({
  name: 'home-chunk',
  // Only the app itself: the server and scripts for tests are one file each.
  apply: ({ build }, { command, isSsrBuild }) => command === 'build' && !isSsrBuild && !build?.lib,
  config: () => ({
    build: {
      rolldownOptions: {
        output: {
          codeSplitting: {
            groups: [
              // What the app starts with stays together and needs nothing of the home tab.
              { name: 'start', tags: ['$initial'], priority: 1 },
              { name: 'home', test: /\/home\/(HomePage\.vue|dashboards\/)/ },
            ],
          },
        },
      },
    },
  }),
  transformIndexHtml: {
    order: 'post',
    handler: (_, { bundle = {} }) =>
      Object.values(bundle)
        .filter((file) => file.type === 'chunk' && file.name === 'home')
        .map(({ fileName }) => ({
          tag: 'link',
          attrs: { rel: 'modulepreload', crossorigin: true, href: `/${fileName}` },
          injectTo: 'head',
        })),
  },
})
