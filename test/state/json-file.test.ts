import { deepEqual, equal } from 'node:assert/strict'
import fs from 'node:fs'
import path from 'node:path'
import { test } from 'node:test'
import { createJsonFile } from '../../src/state/json-file.ts'
import { temporaryFolder } from '../temporary-folder.ts'

const folder = temporaryFolder()
const file = path.join(folder, 'small.json')

test('what is missing, broken or no record reads as an empty one', () => {
  const small = createJsonFile('small.json')
  for (const [text, expected] of [
    [null, {}],
    ['{"on":true}', { on: true }],
    ['{"on":tr', {}],
    ['null', {}],
    ['[true]', {}],
  ] as const) {
    if (text) fs.writeFileSync(file, text)
    small.setFolder(folder)
    deepEqual(small.read(), expected, `${text}`)
  }
})

test('a record is written whole, and holds for this run where it cannot be written', () => {
  fs.rmSync(file, { force: true })
  const small = createJsonFile('small.json')
  small.write({ on: 1 })
  deepEqual([small.read(), small.readDisk()], [{ on: 1 }, null])
  small.setFolder(folder)
  deepEqual([small.read(), fs.readdirSync(folder)], [{}, []])
  small.write({ on: 2 })
  equal(fs.readFileSync(file, 'utf8'), '{"on":2}\n')

  small.setFolder(path.join(folder, 'nowhere'))
  small.write({ on: 3 })
  deepEqual([small.read(), small.readDisk()], [{ on: 3 }, {}])
})
