/*
 * Checks which browser findChromium picks from a temporary folder of executables, with the PATH
 * and the setting passed in as an object so that the browsers of this machine play no part.
 */
import { equal, throws } from 'node:assert/strict'
import fs from 'node:fs'
import path from 'node:path'
import { test } from 'node:test'
import { findChromium } from '../../src/platform/find-chromium.ts'
import { temporaryFolder } from '../temporary-folder.ts'

test('the browser of the setting comes first, then any that is no snap', () => {
  const folder = temporaryFolder()
  const program = (name: string, text = '') => {
    fs.writeFileSync(path.join(folder, name), text, { mode: 0o755 })
    return path.join(folder, name)
  }
  // This script hands over to the snap, so the search has to look into the file and go on to
  // chromium-browser, although the name chromium fits.
  program('chromium', '#!/bin/sh\nexec /snap/bin/chromium "$@"')
  const own = program('own-browser')
  const other = program('chromium-browser')
  equal(findChromium({ PATH: folder }), other)
  equal(findChromium({ PATH: folder, ORVEL_LOCAL_BROWSER: 'own-browser' }), own)
  // A full path in the setting needs no PATH, whereas a bare name, as above, is looked up there.
  equal(findChromium({ PATH: '', ORVEL_LOCAL_BROWSER: own }), own)
  throws(
    () => findChromium({ PATH: folder, ORVEL_LOCAL_BROWSER: 'missing' }),
    /“missing”, which is no program/,
  )
})
