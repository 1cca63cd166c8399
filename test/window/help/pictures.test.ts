/*
 * Takes the text of each help picture scene anew and compares it with the text stored in
 * pictures.json, failing with the names of those that differ.
 */
import { deepEqual } from 'node:assert/strict'
import fs from 'node:fs'
import { test } from 'node:test'
import { pictureScenes } from './picture-scenes.ts'

const texts = new URL('../../../src/window/public/help/pictures.json', import.meta.url)

test('the pictures of Help and the README show the window as it is', async () => {
  const taken: Record<string, string> = JSON.parse(fs.readFileSync(texts, 'utf8'))
  const changed: Record<string, { before: string; now: string }> = {}
  for await (const { name, text } of pictureScenes()) {
    // A scene with no stored text is reported too, with an undefined `before`.
    if (text !== taken[name]) changed[name] = { before: taken[name], now: text }
  }
  deepEqual(changed, {}, `Take these pictures again, with npm run help-pictures: ${Object.keys(changed)}`)
})
