/*
 * Runs each opening and closing phrase of the shared word list through the line reader, so a
 * phrase added there is covered here without a new case.
 */
import { equal } from 'node:assert/strict'
import { test } from 'node:test'
import { bankPhrases } from '../../../src/budget/names/bank-words.ts'
import { summaryLineKind } from '../../../src/import/table/summary-lines.ts'

test('every word for a balance is found again, alone and with its day and amount', () => {
  for (const [meaning, kind] of [
    ['balance-open', 'open'],
    ['balance-close', 'close'],
  ] as const) {
    for (const phrase of bankPhrases(meaning)) {
      // Upper case and a trailing day with an amount must not change the kind.
      for (const line of [phrase, phrase.toUpperCase(), `${phrase} per 31.12.2025: 1.234,56 EUR`]) {
        equal(summaryLineKind(line), kind, line)
      }
    }
  }
})
