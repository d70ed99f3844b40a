import vue from '@vitejs/plugin-vue'
import { fileURLToPath } from 'node:url'
import UnoCSS from 'unocss/vite'
import { defineConfig } from 'vitest/config'
import app from './package.json' with { type: 'json' }
import { appFiles } from './scripts/appFiles.ts'
import { firstScreen } from './scripts/firstScreen.ts'
import { iconFont } from './scripts/icons.ts'
import { release } from './scripts/release.ts'
import { sandboxPlugin } from './scripts/sandboxPlugin.ts'
import { checkSettings } from './scripts/settings.ts'
import { textSizes } from './scripts/textSizes.ts'
import { changedVant, vantComponents } from './scripts/vant.ts'

const here = (path: string) => fileURLToPath(new URL(path, import.meta.url))

export default defineConfig({
  plugins: [
    // No component is written the old way; those that tests are made with are.
    vue({ features: { optionsAPI: Boolean(process.env.VITEST) } }),
    UnoCSS(),
    iconFont(),
    vantComponents(),
    changedVant(),
    appFiles(),
    firstScreen(),
    release(),
    checkSettings(),
    sandboxPlugin(),
    {
      name: 'fresh-globs',
      // What gathers other files is compiled anew, since a new one among them wouldn't be noticed.
      configureVitest({ experimental_defineCacheKeyGenerator: defineKey }) {
        defineKey(({ sourceCode }) => (sourceCode.includes('import.meta.glob') ? false : undefined))
      },
    },
  ],
  css: { postcss: { plugins: [textSizes] } },
  define: { __APP_VERSION__: JSON.stringify(app.version) },
  resolve: { alias: { '@': here('./src'), '@sandbox': here('./sandbox'), '@test': here('./test') } },
  // Checkouts that share their packages keep caches of their own.
  cacheDir: '.cache/vite',
  // Tests play all backends: what `.env.local` sets for a site would lead them to the real ones.
  envDir: process.env.VITEST || process.env.TESTED ? false : '.',
  // The oldest phones the app runs on; ESLint keeps out what they lack and no build can add.
  build: { outDir: 'dist/app', target: ['es2022', 'chrome100', 'safari15.4'], reportCompressedSize: false },
  test: {
    experimental: { fsModuleCache: true, fsModuleCachePath: '.cache/vitest' },
    projects: [
      {
        extends: true,
        test: {
          name: 'pages',
          environment: 'happy-dom',
          include: ['src/**/*.test.ts', 'sandbox/**/*.test.ts'],
          setupFiles: ['test/setup.ts'],
          css: false,
          // The first test of a file waits until its pages are compiled, on a busy machine for long. Waiting costs
          // nothing when all is well, so no test needs a limit of its own.
          testTimeout: 180_000,
          expect: { poll: { timeout: 15_000 } },
        },
      },
      {
        extends: true,
        test: {
          name: 'journeys',
          environment: 'node',
          include: ['e2e/**/*.test.ts'],
          globalSetup: ['e2e/server.ts'],
          // Each takes a browser or two, so a machine may be busy for a while.
          maxWorkers: 4,
          retry: 1,
          expect: { poll: { timeout: 45_000 } },
          testTimeout: 360_000,
          hookTimeout: 180_000,
        },
      },
    ],
  },
})
