import { deepEqual } from 'node:assert/strict'
import { test } from 'node:test'
import { inOutHeaderWords, moneyInWords } from '../../src/import/sign-words.ts'
import {
  pendingListExclusions,
  pendingListWords,
  pendingStatusWords,
  pendingWords,
  postedStatusWords,
} from '../../src/import/status-words.ts'
import { foldText } from '../../src/import/table/fold-text.ts'
import { failedStatusWords, rolloverWords } from '../../src/import/table/summary-words.ts'

test('words count as whole words, in any case and in both spellings, and stems with any ending', () => {
  for (const [pattern, found, passed] of [
    [
      pendingWords,
      ['VORGEMERKT', 'Ej bokförda köp', 'ikke bogført', 'nie zaksięgowana'],
      ['Depending', 'spending'],
    ],
    [
      pendingStatusWords,
      ['pre-authorised', 'on hold', 'awaiting funds'],
      ['holding', 'not on hold', 'awaitings'],
    ],
    [pendingListWords, ['vormerkungen', '승인대기 내역'], ['authorisation']],
    [pendingListExclusions, ['keine', 'excluded', 'no'], ['november', 'notes']],
    [moneyInWords, ['LÖN', 'ABC振込入金', 'Interest 12'], ['Disinterested', 'Salon']],
    [inOutHeaderWords, ['Paid in / out', '入出金額', 'Haben/Soll'], ['Input', 'Paid out']],
    [rolloverWords, ['Auto-renewal', '自动转存', 'automatic rollover'], ['prolongations', 'car renewal']],
  ] as const) {
    deepEqual([pattern, found.filter((text) => !pattern.test(text))], [pattern, []])
    deepEqual([pattern, passed.filter((text) => pattern.test(text))], [pattern, []])
  }
})

test('a status stands in the lists as it is looked up, and says one thing only', () => {
  const lists = [...failedStatusWords, ...postedStatusWords]
  deepEqual(
    lists.filter((word) => foldText(word) !== word),
    [],
  )
  deepEqual(
    [...postedStatusWords].filter((word) => failedStatusWords.has(word) || pendingStatusWords.test(word)),
    [],
  )
})
