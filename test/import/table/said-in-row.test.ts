/*
 * Checks the functions that recognise wages, income, refunds, purchases and card payments by their
 * wording. Each case pairs a function with texts it must accept and texts it must refuse, and one
 * loop runs them all.
 */
import { deepEqual } from 'node:assert/strict'
import { test } from 'node:test'
import {
  isCalledPurchase,
  isCalledRefund,
  isPaymentReceived,
  speaksOfIncome,
  speaksOfWages,
} from '../../../src/import/table/said-in-row.ts'

// A file from abroad says it in the language of its bank, whatever country the ledger is in.
test('what a row says in the words of banks, and what only looks like them', () => {
  // The refused texts mostly contain a telling word in the wrong place: SALON ends like LÖN
  // without its accent, REPOS holds POS, and DISINTERESTED holds INTEREST. PURCHASE REFUND has a
  // whole word for a purchase, but the refund outweighs it.
  for (const [what, says, texts, others] of [
    [
      'wages',
      (text: string) => speaksOfWages([text]),
      ['ACME PAYROLL 12', 'LÖN', 'Lønoverførsel', '給与 カ)エース', 'Зарплата', 'משכורת'],
      ['SALON ROSE', 'ADDEBITO SU C/C', 'CASHBACK BONUS'],
    ],
    [
      'income',
      (text: string) => speaksOfIncome([text]),
      ['Interest 12', 'Habenzinsen', '利息'],
      ['DISINTERESTED', 'INTEREST CHARGED ON PURCHASES'],
    ],
    [
      'a refund',
      (text: string) => isCalledRefund([text]),
      ['REFUND ZARA', 'זיכוי', 'Kreditering', '返品 花屋', 'DEVOLUCION FALABELLA'],
      ['ZARA'],
    ],
    [
      'a purchase',
      (text: string) => isCalledPurchase([text]),
      ['POS 1234 CONAD', 'Kjøp', 'ΑΓΟΡΑ LIDL'],
      ['PURCHASE REFUND', 'REPOS 12'],
    ],
    [
      'a payment that the card has received',
      isPaymentReceived,
      [
        'PAYMENT - THANK YOU',
        'AMERICAN EXPRESS PAYMENT THANK YOU',
        'Geïncasseerd vorig saldo',
        'INNBETALING',
      ],
      ['FASTER PAYMENT J SMITH THANK YOU', 'PAYMENT FROM ANNA THANK YOU', 'REWE SAGT DANKE 4411'],
    ],
  ] as const) {
    // Filtering leaves just the texts that were judged wrongly, so a failure lists them beside the
    // name of the case.
    deepEqual([what, texts.filter((text) => !says(text))], [what, []])
    deepEqual([what, others.filter(says)], [what, []])
  }
})
