import fs from 'node:fs'
import os from 'node:os'
import path from 'node:path'
import { openChromiumWindow } from '../../src/platform/chromium-window.ts'
import type { DesktopWindow, WindowOptions } from '../../src/platform/desktop.ts'

/** Opens the small page beside this file in a browser that shows nothing. */
export function openTestWindow(options: Partial<WindowOptions> = {}) {
  return openChromiumWindow(
    {
      pageFolder: path.join(import.meta.dirname, 'page'),
      profileFolder: freshFolder(),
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
export async function showPage(window: DesktopWindow) {
  const loaded = new Promise<void>((resolve) => window.on('loaded', resolve))
  await window.load()
  await loaded
}

const folders = fs.mkdtempSync(path.join(os.tmpdir(), 'orvel-'))
process.once('exit', () => fs.rmSync(folders, { recursive: true, force: true, maxRetries: 5 }))

/** An empty folder that goes when the process ends. */
export function freshFolder(): string {
  return fs.mkdtempSync(path.join(folders, 'window-'))
}
