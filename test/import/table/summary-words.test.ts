import { equal } from 'node:assert/strict'
import { test } from 'node:test'
import { summaryLineKind } from '../../../src/import/table/summary-lines.ts'
import { summaryWords } from '../../../src/import/table/summary-words.ts'

test('every summary word is found again, alone and with its day and amount', () => {
  for (const kind of ['open', 'close', 'other'] as const) {
    for (const word of summaryWords[kind]) {
      for (const line of [word, word.toUpperCase(), `${word} per 31.12.2025: 1.234,56 EUR`]) {
        equal(summaryLineKind(line), kind, line)
      }
    }
  }
})
