/*
 * Checks that a merchant's name can be put into a Markdown answer without turning into markup.
 * Names are changed as little as possible, and the result is proved by rendering it with a real
 * Markdown parser, both in a sentence and in a table.
 */
import { equal } from 'node:assert/strict'
import { test } from 'node:test'
import MarkdownIt from 'markdown-it'
import { nameInAnswer } from '../../../src/budget/names/name-in-answer.ts'

test('a name is written as it is, less what Markdown would make of it', () => {
  for (const [name, written] of [
    ["Trader Joe's & Sons #5", "Trader Joe's & Sons #5"],
    ['SQ *IRON  GYM\n', 'SQ *IRON GYM'],
    ['A|B `C`', "A/B 'C'"],
    ['[pay here](https://x.example)', '[pay here] (https://x.example)'],
  ])
    equal(nameInAnswer(name), written)
})

test('no name puts a link, bold letters or a cell into an answer', () => {
  const names = [
    '[a](https://x.example)',
    '![a](https://x.example)',
    '<https://x.example>',
    '**a**',
    '*a*',
    '`a`',
    'a|b',
  ]
  const markdown = new MarkdownIt()
  for (const name of names) {
    const text = nameInAnswer(name)
    // A name that has been through once must not change again.
    equal(nameInAnswer(text), text)
    // Any tag but the paragraph's own means that the name became markup.
    equal(/<(?!\/?p>)/.test(markdown.render(`You spent $5 at ${text} in June 2026.`)), false, text)
    const table = markdown.render(`| Item | Amount |\n| --- | --- |\n| ${text} | $5 |`)
    equal(table.match(/<td>/g)?.length, 2, text)
  }
})
