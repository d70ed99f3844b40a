import { build } from 'vite'

/** Puts a source file with all it needs into one script, whose exports a page finds under the given name. */
export async function bundle(entry, name) {
  const [{ output }] = await build({
    logLevel: 'warn',
    define: { 'process.env.NODE_ENV': '"production"' },
    build: {
      write: false,
      copyPublicDir: false,
      lib: { entry, name, formats: ['iife'] },
      rolldownOptions: { output: { codeSplitting: false } },
    },
  })
  return output[0].code
}
