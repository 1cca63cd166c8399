import path from 'node:path'
import { type ChromiumWindow, openChromiumWindow } from '../../src/platform/chromium-window.ts'
import type { WindowOptions } from '../../src/platform/desktop.ts'
import { patience } from '../patience.ts'
import { temporaryFolder } from '../temporary-folder.ts'

/** Opens the small page beside this file in a browser that shows nothing. */
export function openTestWindow(options: Partial<WindowOptions> = {}) {
  return openChromiumWindow(
    {
      pageFolder: path.join(import.meta.dirname, 'page'),
      profileFolder: temporaryFolder(),
      width: 1440,
      height: 940,
      allows: () => false,
      hosts: [],
      ...options,
    },
    { headless: true },
  )
}

/** Loads the page and waits until its own scripts have run. */
export async function showPage(window: ChromiumWindow) {
  const loaded = new Promise<void>((resolve) => window.on('loaded', resolve))
  await window.load()
  await loaded
  ;(await window.page).setDefaultTimeout(patience)
}
