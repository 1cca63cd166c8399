/*
 * Checks that an atomic write replaces a file completely, or fails and leaves the folder as it
 * was.
 */
import { deepEqual, equal, throws } from 'node:assert/strict'
import fs from 'node:fs'
import path from 'node:path'
import { test } from 'node:test'
import { writeFileAtomic } from '../../src/state/atomic-file.ts'
import { temporaryFolder } from '../temporary-folder.ts'

const folder = temporaryFolder()

test('a file is replaced whole, or stays as it was', () => {
  const file = path.join(folder, 'mode.json')
  writeFileAtomic(file, 'a long first text')
  // The shorter text would leave a tail of the first if the file were overwritten in place.
  writeFileAtomic(file, 'ä')
  equal(fs.readFileSync(file, 'utf8'), 'ä')
  fs.mkdirSync(path.join(folder, 'taken', 'inside'), { recursive: true })
  // A file cannot replace a folder; the listing below shows that no temporary file stays behind.
  throws(() => writeFileAtomic(path.join(folder, 'taken'), 'x'))
  throws(() => writeFileAtomic(path.join(folder, 'nowhere', 'x'), 'x'), { code: 'ENOENT' })
  deepEqual(fs.readdirSync(folder).sort(), ['mode.json', 'taken'])
})
