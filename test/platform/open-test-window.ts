import fs from 'node:fs'
import os from 'node:os'
import path from 'node:path'
import { after } from 'node:test'
import { openChromiumWindow } from '../../src/platform/chromium-window.ts'
import type { WindowOptions } from '../../src/platform/desktop.ts'

/** Opens the small page beside this file in a browser that shows nothing; the window closes after the tests. */
export function openTestWindow(options: Partial<WindowOptions> = {}) {
  const window = openChromiumWindow(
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
  after(() => window.close())
  return window
}

/** An empty folder that goes when the process ends. */
export function freshFolder(): string {
  const folder = fs.mkdtempSync(path.join(os.tmpdir(), 'orvel-'))
  process.once('exit', () => fs.rmSync(folder, { recursive: true, force: true, maxRetries: 5 }))
  return folder
}
