/*
 * Checks the word table that leads a bank's label or a merchant description to a category leaf.
 * The lookups go through categoryWordMap, mostly with a key made by foldWord, so the tests cover
 * the word files and the folding together. One test reads the files themselves for clashes, and
 * the others ask for words that must be missing or phrases that must keep their leaf.
 */
import { deepEqual, equal } from 'node:assert/strict'
import { test } from 'node:test'
import { bankPhrases } from '../../src/budget/names/bank-words.ts'
import { taxonomy } from '../../src/budget/names/taxonomy.ts'
import { wordFile, wordFilesIn } from '../../src/budget/names/word-files.ts'
import { categoryWordMap } from '../../src/categories/category-words.ts'
import { emptyLabels } from '../../src/categories/label-words.ts'
import { foldWord } from '../../src/categories/word-folding.ts'

test('no word stands on two leaves, and each stands on a leaf that exists', () => {
  // Entries of the taxonomy without a group are left out, so words listed under such a name are
  // reported as standing on no leaf.
  const leaves = new Set(taxonomy.filter(({ group }) => group).map(({ name }) => name))
  const faults: string[] = []
  for (const file of [...wordFilesIn('category-words'), 'things-bought']) {
    for (const [leaf, words] of wordFile(file)) {
      if (!leaves.has(leaf)) faults.push(`${file}: ${leaf} is no leaf`)
      for (const word of words) {
        // The map holds one leaf for a key. A word listed under leaves A and B therefore differs
        // from the map on at least one of the two passes, while a word that is no key at all falls
        // back to its own leaf and counts as no fault.
        const other = categoryWordMap().get(foldWord(word)) ?? leaf
        if (other !== leaf) faults.push(`${word}: ${other} and ${leaf}`)
      }
    }
  }
  deepEqual(faults, [])
})

test('words too vague to file by are no keys', () => {
  // A label such as "Pets" or "Debt Payments" stays a category of the bank's own.
  for (const word of ['pet', 'misc', 'debt', 'payment', 'debt payment', 'zelle', 'john', 'and', '']) {
    equal(categoryWordMap().has(word), false, word)
  }
})

test('a word for a loan or wages in one language is no key where it is a bill in another', () => {
  for (const word of [
    ...['rate', 'Rates', 'rata', 'cuotas', 'mensualidad', 'mensualidades', 'premia', 'premie', 'plats'],
    ...['abonos', 'ayudas', 'aides'],
  ]) {
    equal(categoryWordMap().has(foldWord(word)), false, word)
  }
  // The same stems do work inside a longer phrase: "rate" alone is no key, but "rate auto" is a
  // car payment.
  for (const [phrase, leaf] of [
    ['rate auto', 'Car Payment'],
    ['abono transporte', 'Public Transit'],
    ['course fees', 'Other Education'],
  ] as const) {
    equal(categoryWordMap().get(foldWord(phrase)), leaf)
  }
})

test('labels that name no category are no words for one', () => {
  const known = [...bankPhrases('t-way').map(foldWord), ...emptyLabels].filter((label) =>
    categoryWordMap().has(label),
  )
  deepEqual(known, [])
})

test('descriptions of merchants that differ in a word or two keep their own leaves', () => {
  // A single word decides here: with "services" at the end the pay television phrase is Streaming,
  // without it Other Services. Folding that dropped or merged such words would send both to one
  // leaf.
  for (const [words, leaf] of [
    ['cable and other pay television services', 'Streaming'],
    ['cable and other pay television', 'Other Services'],
    ['government owned lotteries', 'Gaming'],
    ['government owned lottery', 'Taxes & Government'],
    ['financial institutions automated cash disbursements', 'Withdrawal'],
    ['financial institutions manual cash disbursements', 'Bank Fees'],
    ['transportation services (not elsewhere classified)', 'Public Transit'],
    ['transportation services not elsewhere classified travel', 'Other Travel'],
  ] as const) {
    equal(categoryWordMap().get(foldWord(words)), leaf, words)
  }
})
