/*
 * Checks the two trimmings of written text: cutting it where it starts to loop, and dropping a
 * last sentence that was not finished.
 */
import { equal } from 'node:assert/strict'
import { test } from 'node:test'
import { cutRepetition, dropUnfinishedSentence } from '../../../src/llm/host/looping-text.ts'

test('a text that begins to repeat itself ends before that', () => {
  // A repeated block goes, but a single short line said twice stays. A loop is also found inside
  // one line, even when its last round is incomplete.
  for (const [text, cut] of [
    ['- Groceries took most\n- Rent\n- Groceries took most\n- Rent', '- Groceries took most\n- Rent'],
    ['- Rent\n- Rent', '- Rent\n- Rent'],
    // Other amounts at the same shop are other purchases.
    ['12.50 at Cafe Nero Ulm\n8.20 at Cafe Nero Ulm', '12.50 at Cafe Nero Ulm\n8.20 at Cafe Nero Ulm'],
    [
      'Most of it was rent.\n\nFood came next and then it was fuel. Food came next and then it was fuel.',
      'Most of it was rent.\n\nFood came next and then it was fuel.',
    ],
    [
      'It was $12.50 for two at the cafe and for two at the cafe and',
      'It was $12.50 for two at the cafe and',
    ],
  ]) {
    equal(cutRepetition(text), cut)
  }
})

test('a sentence that stops in its middle goes where enough is left without it', () => {
  // Undefined means that the text comes back unchanged: "Yes." alone would be too little, and a
  // list item or a closing bracket does not count as broken off.
  for (const [text, left] of [
    ['Groceries took the most. You spent 412.30 there, mostly at', 'Groceries took the most.'],
    ['Yes. You spent $412.30 on groceries, and most of that at', undefined],
    ['These took the most in May.\n- Groceries: $412\n- Rent: $1,200', undefined],
    ['You spent $412 (in May)', undefined],
  ] as const) {
    equal(dropUnfinishedSentence(text), left ?? text)
  }
})
