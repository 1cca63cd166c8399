// Readies what the tests and the application need besides the packages: a browser and the built page.
import { missingBrowser } from './browser.ts'
import { buildPage } from './page.ts'

const missing = missingBrowser()
if (missing) {
  console.error(missing)
  process.exit(1)
}
await buildPage()
