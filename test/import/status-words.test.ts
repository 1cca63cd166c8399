/*
 * Checks how phrases from bank files are told apart as pending, renewed, booked or failed. The
 * first test gives each predicate texts that it has to accept and near misses that it has to pass
 * over. The second draws its phrases from the program's own word lists, so a phrase added there is
 * tested without a change here.
 */
import { deepEqual } from 'node:assert/strict'
import { test } from 'node:test'
import { bankPhrases } from '../../src/budget/names/bank-words.ts'
import { saysPending, saysRenewed, statusOf, titlesPendingList } from '../../src/import/status-words.ts'

test('words count as whole words, in any case and in both spellings, and stems with any ending', () => {
  for (const [what, says, found, passed] of [
    [
      'not booked yet',
      saysPending,
      ['VORGEMERKT', 'Ej bokförda köp', 'ikke bogført', 'nie zaksięgowana', 'Card purchase - pending'],
      ['Depending', 'spending', 'Reservation Hotel Adler', 'Authorisation of the board'],
    ],
    [
      'a status of what is on its way',
      (status: string) => statusOf(status) === 'pending',
      ['pre-authorised', 'on hold', 'awaiting funds', 'Pending', '처리중'],
      ['holding', 'not on hold', 'awaitings', 'Booked'],
    ],
    [
      'a list of what is not booked yet',
      titlesPendingList,
      ['vormerkungen', '승인대기 내역', 'Authorisations'],
      ['authorisation', 'no pending', 'excluded pending', 'Pending balance', 'November'],
    ],
    [
      'a deposit that goes on',
      saysRenewed,
      ['Auto-renewal', '自动转存', 'automatic rollover'],
      ['prolongations', 'car renewal'],
    ],
  ] as const) {
    // The misread texts are gathered and compared with an empty list, so a failure shows the case
    // together with each text that went wrong.
    deepEqual([what, found.filter((text) => !says(text))], [what, []])
    deepEqual([what, passed.filter((text) => says(text))], [what, []])
  }
})

test('a status says one thing only', () => {
  for (const status of ['booked', 'failed', 'pending'] as const) {
    // A phrase that statusOf gives to another status, or to none, stays in this list.
    const others = bankPhrases(`status-${status}`).filter((phrase) => statusOf(phrase) !== status)
    deepEqual([status, others], [status, []])
  }
})
