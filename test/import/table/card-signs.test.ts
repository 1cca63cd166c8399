/*
 * Checks how a table is recognised as one of a card, where purchases are positive and payments
 * negative. Names and headings are tested first, then the reason that cardSignReason gives for a
 * whole table, where null means that nothing calls for turning the signs. Most cases come in pairs
 * that differ in one clue, such as a wage among the rows or a masked number above them, so a
 * changed rule shows up on both sides.
 */
import { equal } from 'node:assert/strict'
import { test } from 'node:test'
import { isCardHeading, isCardName } from '../../../src/import/table/card-names.ts'
import { cardSignReason } from '../../../src/import/table/card-signs.ts'
import { emptyMapping } from '../../../src/import/table/column-mapping.ts'
import type { SignReason } from '../../../src/import/table/table-records.ts'
import { tableOf } from './table-of.ts'

test('a name tells a card', () => {
  // The word for a card is found between underscores, inside a compound, in camel case and in
  // other scripts. 'Discard pile.csv' below shows that the bare letters are not enough.
  for (const name of [
    'my_mastercard-2024.csv',
    'Barclaycard.CSV',
    'Kreditkartenumsätze',
    'Visa',
    'カード明細',
    'KrediKartiHareketleri.csv',
    'פירוט חיובים לכרטיס ויזה 1234.xlsx',
  ]) {
    equal(isCardName(name), true, name)
  }
  for (const name of ['Discard pile.csv', 'girokonto.csv', '']) equal(isCardName(name), false, name)
  // A wallet explains above its table that it leaves out how cards were paid.
  equal(isCardHeading('注：\n1. 充值/提现/信用卡还款等交易'), false)
})

const purchases = 'Grocer|20 \n Bakery|4 \n Tailor|90 \n Kiosk|3 \n Cinema|12'
/**
 * The payment is the sum of the five purchases, 20 + 4 + 90 + 3 + 12 = 129, as when a card is paid
 * off in full.
 */
const repaid = `Text|Amount \n ${purchases} \n PAYMENT - THANK YOU|-129`

test('what tells that purchases are positive and payments negative', () => {
  // For 'what is owed', the replacement adds a third cell of 500 to each line and then turns the
  // first of them into the header 'Balance due'. In the account that pays a card, the balance runs
  // 20, 110, 122 and 23, following the amounts with their signs: 122 - 99 = 23. There the positive
  // rows are money that came in, so the reason is null despite the words of the payment.
  const cases: [what: string, table: string, reason: SignReason | null, cardNamed?: boolean][] = [
    ['a payment among purchases', repaid, 'thanks'],
    ['purchases written negative', 'Text|Amount \n Grocer|-20 \n Bakery|-4 \n PAYMENT RECEIVED|24', null],
    ['a refund beside the payment', `${repaid} \n Florist|-8`, 'thanks'],
    ['wages among the positive rows', `${repaid} \n Salary|900 \n Salary|900`, null, true],
    [
      'an account that pays a card',
      `Text|Amount|Balance \n Ann|20|20 \n Bob|90|110 \n Cyd|12|122 \n CARD PAYMENT|-99|23`,
      null,
    ],
    ['what is owed', repaid.replace(/$/gm, '|500').replace('|500', '|Balance due'), 'thanks'],
    ['nothing but purchases', `Text|Amount \n ${purchases}`, 'purchases'],
    ['one of them came back', `Text|Amount \n ${purchases} \n Tailor|-90`, 'purchases'],
    ['nothing but two payees', 'Text|Amount \n Zorba|20 \n Al|9 \n Al|9', null],
    ['two payees, a card in a header', 'Card|Amount \n Zorba|20 \n Al|9', 'card'],
    [
      'two payees, a card above',
      'Text|Amount \n Zorba|20 \n Al|9',
      'card',
      isCardHeading('No. 4400 XXXX XXXX 1234'),
    ],
    [
      'two payees, a whole number above',
      'Text|Amount \n Zorba|20 \n Al|9',
      null,
      isCardHeading('No. 4400 1111 2222 1234'),
    ],
    ['friends who paid by transfer', 'Text|Amount \n Transfer from Al|9 \n Bo|9 \n Cy|9 \n Di|9', null],
    ['an account with wages and no signs', `Text|Amount \n ${purchases} \n Salary|900`, null],
    ['a header that only cards have', 'Card Member|Amount \n Ann|-5 \n Ann|7', 'cardColumns'],
    [
      'a return among few purchases',
      'ご利用先|ご利用金額 \n 西友|20 \n しまむら|9 \n しまむら|-9',
      'cardColumns',
    ],
    [
      'a month with a refund, whose holder stands beside',
      `Karteninhaber|Betrag \n ${purchases} \n Grocer|-20 \n Zahlung erhalten besten Dank|-129`,
      'thanks',
    ],
    [
      'hardly anything bought',
      'Text|Amount \n Zorba|20 \n Al|9 \n Bo|7 \n Thank you|-29 \n Thank you|-7',
      'thanks',
    ],
    [
      'paid from an account',
      'Text|Amount \n Safeway|20 \n Shell|9 \n Starbucks|7 \n Trsf from acct|-29 \n Trsf from acct|-7',
      'purchases',
    ],
    [
      'known shops, one of which gave something back',
      'Text|Amount \n Netflix|12 \n Shell|48 \n Ikea|89 \n Ikea|-89',
      'purchases',
    ],
    [
      'refunds of known shops',
      'Text|Amount \n Shell|-48 \n Netflix refund|12 \n Ikea refund|89 \n Aldi|9',
      null,
    ],
    ['few rows with thanks', 'Text|Amount \n Grocer|20 \n Thank you|-20', 'thanks'],
    ['most of few rows are thanks', 'Text|Amount \n Grocer|20 \n Thank you|-20 \n Thank you|-30', 'thanks'],
    [
      'few rows, thanks to friends',
      'Text|Amount \n Al|20 \n J Roe thank you|-20 \n A Poe thank you|-30',
      null,
    ],
    ['a refund with a minus', 'Text|Amount \n Grocer|20 \n Refund|-20', 'refunds'],
    [
      'a large refund, in another town',
      'Text|Amount \n Zorba Oslo|20 \n Harbor Mall|9 \n Kiosk|3 \n Harbor Town|-900',
      'purchases',
    ],
    [
      'a refund in the words of another country',
      'Text|Amount \n Zorba|20 \n Al|9 \n זיכוי Bo|-900',
      'refunds',
    ],
    ['instalments, which only cards have', 'Detalle|Monto|Cuotas \n Zorba|20|1 \n Al|9|3', 'card'],
    [
      'a payment and a refund that are written with a plus',
      'Text|Amount \n Zorba|-9 \n Al|+20 \n Bo|+90',
      null,
      true,
    ],
    ['nothing but money that is marked as credited', 'Text|Amount \n Zorba|20.00 CR', null, true],
    ['wages again and again, and one purchase', 'Text|Amount \n Nómina|900 \n Nomina|900 \n Zorba|-9', null],
    [
      'savings',
      'Text|Amount \n Zinsgutschrift|2 \n Umbuchung Al|20 \n Umbuchung Bo|30 \n Umbuchung Cy|30 \n Umbuchung Al|-9',
      null,
    ],
    ['a loan', 'Text|Amount \n Interest charged|-20 \n Payment received|300 \n Interest charged|-19', null],
    [
      'who sends money by wire, and calls it paid',
      'Text|Amount \n Pix recebido Ana Lima|80 \n Pagamento efetuado Padaria Real|-9 \n Pagamento efetuado Mercado Sul|-7',
      null,
    ],
  ]
  // Few cases say whether a name or heading already told of a card; the others count as not named.
  // Even a named card gives null where the rows contradict it, as with repeated wages or with
  // payments written with a plus.
  for (const [what, text, reason, cardNamed = false] of cases) {
    const rows = tableOf(text)
    // The columns are fixed by hand, so a case needs its text first and its amount second,
    // whatever its headers say. That keeps the search for columns out of these results.
    const mapping = { ...emptyMapping(), description: 0, amount: 1 }
    const table = { headers: rows[0], rows, mapping, decimal: null, cardNamed }
    equal(cardSignReason(table), reason, what)
  }
})
