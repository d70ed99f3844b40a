/**
 * Resolves to the script's code itself; no file is written.
 */
export function bundle(entry: string, name: string): Promise<string>
