/*
 * Checks a JSON record that is held in memory and kept in the data folder, and how it reads when
 * the disk fails it.
 */
import { deepEqual, equal } from 'node:assert/strict'
import fs from 'node:fs'
import path from 'node:path'
import { test } from 'node:test'
import { setDataFolder } from '../../src/state/data-folder.ts'
import { createJsonFile } from '../../src/state/json-file.ts'
import { temporaryFolder } from '../temporary-folder.ts'

const small = createJsonFile('small.json')

test('a record is written whole, and holds for this run where it cannot be written', () => {
  small.write({ on: 1 })
  // Without a data folder the record lives in memory only, and the disk answers null, not an empty
  // record.
  deepEqual([small.read(), small.readDisk()], [{ on: 1 }, null])
  const folder = temporaryFolder()
  setDataFolder(folder)
  // Setting a folder drops what was held before, and writes nothing by itself.
  deepEqual([small.read(), fs.readdirSync(folder)], [{}, []])
  equal(small.write({ on: 2 }), true)
  equal(fs.readFileSync(path.join(folder, 'small.json'), 'utf8'), '{"on":2}\n')

  setDataFolder(path.join(folder, 'nowhere'))
  equal(small.write({ on: 3 }), false)
  // The failed write still holds in memory, while the disk has nothing.
  deepEqual([small.read(), small.readDisk()], [{ on: 3 }, {}])
})

test('what is missing, broken or no record reads as an empty one', () => {
  const folder = temporaryFolder()
  // The case without a file must come first, since the later ones leave theirs behind.
  for (const [text, expected] of [
    [null, {}],
    ['{"on":true}', { on: true }],
    ['{"on":tr', {}],
    ['null', {}],
    ['[true]', {}],
  ] as const) {
    if (text) fs.writeFileSync(path.join(folder, 'small.json'), text)
    setDataFolder(folder)
    deepEqual(small.read(), expected, `${text}`)
  }
})
