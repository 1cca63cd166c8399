/*
 * Checks that damage to the shipped model files and phrase files is noticed and does no harm.
 * Reader files are compared with their stored sums, first as they ship and then in a temporary
 * folder where some are altered. Phrases and notes are damaged while they are read, through a
 * mocked readFileSync, so nothing on disk changes.
 */
import { deepEqual, equal } from 'node:assert/strict'
import fs from 'node:fs'
import path from 'node:path'
import { test } from 'node:test'
import { phraseBank, vectorLength } from '../../../src/llm/host/phrase-bank.ts'
import { damagedReaderFiles, readerFolder } from '../../../src/llm/host/reader-files.ts'
import { matchTradeoff } from '../../../src/llm/written/notes.ts'
import { temporaryFolder } from '../../temporary-folder.ts'

test('the sums are those of the files that ship', async () => {
  deepEqual(await damagedReaderFiles(), [], 'python3 training/sums.py writes them anew')
})

test('a file that has changed by a bit, is cut off or gone is known, and without the sums none is trusted', async () => {
  const folder = temporaryFolder()
  const names = fs.readdirSync(readerFolder)
  for (const name of names) fs.symlinkSync(path.join(readerFolder, name), path.join(folder, name))
  const replace = (name: string, bytes: Buffer) => {
    // The link has to go first: writing through it would overwrite the shipped file itself.
    fs.rmSync(path.join(folder, name))
    fs.writeFileSync(path.join(folder, name), bytes)
  }
  const vocabulary = fs.readFileSync(path.join(readerFolder, 'vocabulary.txt'))
  // One flipped bit leaves the length as it was, so the content has to be checked and not just the
  // size.
  vocabulary[9000] ^= 1
  replace('vocabulary.txt', vocabulary)
  replace('signs.txt', fs.readFileSync(path.join(readerFolder, 'signs.txt')).subarray(0, 4096))
  fs.rmSync(path.join(folder, 'fits.onnx'))
  deepEqual((await damagedReaderFiles(folder)).sort(), ['fits.onnx', 'signs.txt', 'vocabulary.txt'])
  fs.rmSync(path.join(folder, 'sums.txt'))
  // Without the sums each remaining file is reported, even those that are unchanged.
  deepEqual(
    (await damagedReaderFiles(folder)).sort(),
    names.filter((name) => name !== 'sums.txt'),
  )
})

test('damaged phrases and notes find nothing, and break no answer', async (t) => {
  t.mock.method(console, 'error', () => {})
  // Taken before the mock is set, or damage would call itself without end.
  const { readFileSync } = fs
  const damage = (file: fs.PathOrFileDescriptor, encoding: BufferEncoding) => {
    const text = readFileSync(file, encoding)
    const changed = new Map([
      // One letter makes a number of it as large as any.
      ['router-bank.json', text.replace(/("vectors":".{7}).{6}/, '$1f39/f3')],
      ['tradeoffs.json', text.slice(0, 4096)],
    ])
    return changed.get(path.basename(String(file))) ?? text
  }
  t.mock.method(fs, 'readFileSync', damage as typeof readFileSync)
  equal(phraseBank('router'), null)
  const bank = phraseBank('tradeoffs')!
  // This bank still loads, and its first vector is as close to a phrase as a question can be. It
  // finds nothing because the notes behind it are cut off.
  equal(matchTradeoff(bank.vectors.subarray(0, vectorLength)), null)
})
