import { equal } from 'node:assert/strict'
import { test } from 'node:test'
import { isCardName, isCardSigned } from '../../../src/import/table/card-signs.ts'
import { emptyMapping } from '../../../src/import/table/column-mapping.ts'
import { tableOf } from './table-of.ts'

test('a name tells a card', () => {
  for (const name of [
    'my_mastercard-2024.csv',
    'Barclaycard.CSV',
    'Kreditkartenumsätze',
    'Visa',
    'カード明細',
  ]) {
    equal(isCardName(name), true, name)
  }
  for (const name of ['Discard pile.csv', 'girokonto.csv', '']) equal(isCardName(name), false, name)
})

const purchases = 'Grocer|20 \n Bakery|4 \n Tailor|90 \n Kiosk|3 \n Cinema|12'
const repaid = `Text|Amount \n ${purchases} \n PAYMENT - THANK YOU|-129`

test('a card statement writes purchases positive and payments negative', () => {
  const cases: [what: string, table: string, cardSigned: boolean, heading?: string, named?: boolean][] = [
    ['a payment among purchases', repaid, true],
    ['purchases written negative', 'Text|Amount \n Grocer|-20 \n Bakery|-4 \n PAYMENT RECEIVED|24', false],
    ['a purchase among the negative rows', `${repaid} \n Florist|-8`, false],
    ['income among the positive rows', `${repaid} \n Salary|900 \n Salary|900`, false, '', true],
    ['an account that pays a card', repaid.replace(/$/gm, '|500').replace('|500', '|Balance'), false],
    ['what is owed', repaid.replace(/$/gm, '|500').replace('|500', '|Balance due'), true],
    ['nothing but purchases, no card', `Text|Amount \n ${purchases}`, false],
    ['nothing but purchases, a card in a header', `Card|Amount \n ${purchases}`, true],
    ['nothing but purchases, a card above', `Text|Amount \n ${purchases}`, true, 'No. 4400 XXXX XXXX 1234'],
    [
      'nothing but purchases, a whole number above',
      `Text|Amount \n ${purchases}`,
      false,
      '4400 1111 2222 1234',
    ],
    ['a card of a bank account', `Card|Amount \n ${purchases} \n Transfer from Ann|50`, false],
    ['a header that only cards have', 'Card Member|Amount \n Ann|-5 \n Ann|7', true],
    ['a return among few purchases', 'ご利用先|ご利用金額 \n 西友|20 \n しまむら|9 \n しまむら|-9', true],
    [
      'a month with a refund, whose holder stands beside',
      `Karteninhaber|Betrag \n ${purchases} \n Grocer|-20 \n Zahlung erhalten besten Dank|-129`,
      true,
    ],
    [
      'hardly anything bought',
      'Text|Amount \n Zorba|20 \n Al|9 \n Bo|7 \n Thank you|-29 \n Thank you|-7',
      true,
    ],
    [
      'paid from an account',
      'Text|Amount \n Safeway|20 \n Shell|9 \n Starbucks|7 \n Trsf from acct|-29 \n Trsf from acct|-7',
      true,
    ],
    [
      'known shops, one of which gave something back',
      'Text|Amount \n Netflix|12 \n Shell|48 \n Ikea|89 \n Ikea|-89',
      true,
    ],
    [
      'refunds of known shops',
      'Text|Amount \n Shell|-48 \n Netflix refund|12 \n Ikea refund|89 \n Aldi|9',
      false,
    ],
    ['few rows with thanks', 'Text|Amount \n Grocer|20 \n Thank you|-20', true],
    ['few rows, most of them thanks', 'Text|Amount \n Grocer|20 \n Thank you|-20 \n Thank you|-30', true],
    [
      'few rows, thanks to friends',
      'Text|Amount \n Al|20 \n J Roe thank you|-20 \n A Poe thank you|-30',
      false,
    ],
    ['few rows without', 'Text|Amount \n Grocer|20 \n Refund|-20', false],
  ]
  for (const [what, text, cardSigned, heading = '', named = false] of cases) {
    const rows = tableOf(text)
    const mapping = { ...emptyMapping(), description: 0, amount: 1 }
    equal(isCardSigned(rows[0], rows, mapping, null, heading, named), cardSigned, what)
  }
})
