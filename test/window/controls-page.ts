import path from 'node:path'
import type { Page } from 'puppeteer-core'
import { build } from 'vite'
import { openTestWindow, showPage } from '../platform/open-test-window.ts'
import { temporaryFolder } from '../temporary-folder.ts'

/**
 * Builds a small page that draws parts of the window, and shows it in a browser that nobody sees. Its folder holds
 * an `index.html` and what that loads.
 */
export async function openControlsPage(folder = path.join(import.meta.dirname, 'controls/page')) {
  const outDir = temporaryFolder()
  await build({
    configFile: path.join(import.meta.dirname, '../../vite.config.ts'),
    root: folder,
    build: { outDir, minify: false },
    logLevel: 'warn',
  })
  const window = openTestWindow({ pageFolder: outDir, width: 1000, height: 700 })
  await showPage(window)
  const page: Page = await window.page
  return { page, close: () => window.close() }
}
