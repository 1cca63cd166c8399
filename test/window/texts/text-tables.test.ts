/*
 * Compares the English and Japanese text tables with each other and with the taxonomy. Both nested
 * tables are flattened once into pairs of path and text, which the tests then walk or look up by
 * path. A failure mostly names the path of the text at fault.
 */
import { deepEqual, equal } from 'node:assert/strict'
import test from 'node:test'
import { taxonomy } from '../../../src/budget/names/taxonomy.ts'
import { englishTexts, japaneseTexts } from '../../../src/window/texts/text-tables.ts'

/**
 * Tables nest to any depth, and only strings are leaves.
 */
type Texts = { [key: string]: string | Texts }

/** Every single text of a table with the path it is read by, in the table's order. */
function singleTexts(texts: Texts, above = ''): [path: string, text: string][] {
  // A text under settings, version, notesLoading gets the path "settings.version.notesLoading".
  return Object.entries(texts).flatMap(([key, value]) =>
    typeof value === 'string' ? [[above + key, value]] : singleTexts(value, `${above}${key}.`),
  )
}

/**
 * Sorted names, with repeats kept: "{b} {a} {a}" gives a, a, b. The check for repeats below needs
 * them.
 */
const placeholders = (text: string) => Array.from(text.matchAll(/\{(\w+)\}/g), (match) => match[1]!).sort()

const english = singleTexts(englishTexts)
const japanese = singleTexts(japaneseTexts)
const englishByPath = new Map(english)
const japaneseByPath = new Map(japanese)
const both = [...english, ...japanese]

test('both languages hold the same texts in the same order, none of them empty', () => {
  // The order counts here, so a key added to one table must go to the same place in the other.
  deepEqual(
    japanese.map(([path]) => path),
    english.map(([path]) => path),
  )
  deepEqual(
    both.filter(([, text]) => text.trim() === ''),
    [],
  )
})

test('a text has the same placeholders in both languages', () => {
  for (const [path, text] of english) {
    // English can say one without the number.
    const isCount = (name: string) => name === 'n' && path.endsWith('.one')
    // As a set, a name used twice in one language and once in the other still matches. The count
    // is left out on both sides.
    const namesIn = (words: string) => new Set(placeholders(words).filter((name) => !isCount(name)))
    deepEqual(namesIn(japaneseByPath.get(path)!), namesIn(text), path)
  }
})

test('no brace stands outside a placeholder, and only notes of the import name one twice', () => {
  for (const [path, text] of both) {
    // Whole placeholders are removed first, so any brace left over is a stray, such as one around
    // a name with a blank in it. Full-width braces count too.
    equal(/[{}｛｝]/.test(text.replace(/\{\w+\}/g, '')), false, `${path}: ${text}`)
    const names = placeholders(text)
    if (!path.startsWith('imports.')) equal(new Set(names).size, names.length, `${path}: ${text}`)
  }
})

test('Japanese has one form for every count', () => {
  for (const [path, text] of japanese) {
    // Each ".one" needs a ".many" beside it, or the lookup gives undefined and the comparison
    // fails.
    if (path.endsWith('.one')) equal(text, japaneseByPath.get(path.replace(/one$/, 'many')), path)
  }
})

test('every built-in category has a name to show, in English its own', () => {
  const names = taxonomy.map((entry) => entry.name).sort()
  // Checked in both directions: a category without a text fails, and so does a text without a
  // category.
  deepEqual(Object.keys(englishTexts.categoryNames).sort(), names)
  for (const name of names) equal(englishByPath.get(`categoryNames.${name}`), name)
})
