import { saveToDownloads } from './downloads'

/** The phone's installer, where a native shell brings one; it starts the app again when it is done. */
interface PackageInstaller {
  install(file: Blob, name: string): Promise<void>
}

declare global {
  var packageInstaller: PackageInstaller | undefined
}

/** In a browser the app's own files come with the page, so that only the whole app is worth fetching. */
export const comesWithPage = (name: string) => !globalThis.packageInstaller && !name.endsWith('.apk')

/** Installs a package; in a browser the phone takes it from its downloads. */
export async function installPackage(file: Blob, name: string) {
  if (globalThis.packageInstaller) return globalThis.packageInstaller.install(file, name)
  saveToDownloads(file, name)
}
