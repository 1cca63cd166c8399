/*
 * Checks which language the interface takes: a supported one from the environment, then the one in
 * the file, then that of the machine.
 */
import { deepEqual, equal } from 'node:assert/strict'
import fs from 'node:fs'
import path from 'node:path'
import { afterEach, test } from 'node:test'
import { setDataFolder } from '../../src/state/data-folder.ts'
import {
  interfaceLanguage,
  isSupportedLanguage,
  machineLanguage,
  setInterfaceLanguage,
} from '../../src/state/language.ts'
import { temporaryFolder } from '../temporary-folder.ts'

const folder = temporaryFolder()
const file = path.join(folder, 'language.json')
// A value from outside would go before the file and decide the tests.
delete process.env.ORVEL_UI_LANG
afterEach(() => delete process.env.ORVEL_UI_LANG)

test('the machine speaks English unless it speaks Japanese', () => {
  const spoken = ['ja-JP', 'JA', 'fr-FR', 'en_GB', 'de'].map((locale) => machineLanguage(locale))
  deepEqual(spoken, ['ja', 'ja', 'en', 'en', 'en'])
  // `toString` exists on every object, and `['en']` becomes "en" as a key, so a bare property
  // lookup would accept both.
  deepEqual(['en', 'ja', 'EN', 'toString', null, ['en']].filter(isSupportedLanguage), ['en', 'ja'])
})

test('the language is read from its file', () => {
  for (const [text, expected] of [
    ['{"language":"ja"}', 'ja'],
    ['{"language":"de"}', machineLanguage()],
  ]) {
    fs.writeFileSync(file, text)
    // Setting the folder again makes the next read take the new text.
    setDataFolder(folder)
    equal(interfaceLanguage(), expected, text)
  }
})

test('the environment goes before a language that was set', () => {
  setDataFolder(folder)
  process.env.ORVEL_UI_LANG = 'ja'
  setInterfaceLanguage('en')
  equal(fs.readFileSync(file, 'utf8'), '{"language":"en"}\n')
  equal(interfaceLanguage(), 'ja')
  process.env.ORVEL_UI_LANG = 'de'
  // An unsupported language in the environment is passed over, and the one that was set shows
  // through.
  equal(interfaceLanguage(), 'en')
})
