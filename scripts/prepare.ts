// Readies what the tests and the application need besides the packages: a browser and the built page.
import path from 'node:path'
import Database from 'better-sqlite3'
import { findChromium } from '../src/platform/find-chromium.ts'
import { missingBrowser } from './browser.ts'
import { buildPage, isPageBuilt } from './page.ts'

if (!findChromium() || !isPageBuilt()) {
  // Two starts at once would build into one folder: the second waits for the first. The lock ends with its process.
  const file = path.join(import.meta.dirname, '../node_modules/.preparing')
  const lock = new Database(file, { timeout: 600_000 })
  lock.exec('BEGIN EXCLUSIVE')
  const missing = missingBrowser()
  if (missing) {
    console.error(missing)
    process.exit(1)
  }
  if (!isPageBuilt()) await buildPage()
  lock.close()
}
