import path from 'node:path'
import { build } from 'vite'
import { temporaryFolder } from '../temporary-folder.ts'

/**
 * Builds a small page that uses parts of the window, and gives the folder it is in. `source`, beside this file, holds
 * an `index.html` and what that loads.
 */
export async function buildTestPage(source: string): Promise<string> {
  const outDir = temporaryFolder()
  await build({
    configFile: path.join(import.meta.dirname, '../../vite.config.ts'),
    // Any other way writes beside the packages, which another user may have installed.
    configLoader: 'native',
    root: path.join(import.meta.dirname, source),
    build: { outDir, minify: false },
    logLevel: 'warn',
  })
  return outDir
}
