/*
 * Takes the bank statements of households in three countries through import, review and reports,
 * and compares each month with sums known beforehand. For each order of the files the ledger is
 * emptied, the files are dropped, one of them is dropped again under another name, and the waiting
 * rows are answered; only then are months and accounts read. The same table serves every order, so
 * a figure that depends on which file came first shows up as a failure.
 */
import { deepEqual, equal } from 'node:assert/strict'
import { beforeEach, test } from 'node:test'
import { ledgerMethods } from '../../src/main/ledger-methods.ts'
import { emptyLedger, openFreshLedger } from '../budget/fresh-ledger.ts'
import { dropStatement, fileWaiting, rowsOfAccounts, shownMonth, statementsOf } from './first-months.ts'

// Makes October a month that has just begun: it has a few rows and no income, so its savings rate
// is null.
process.env.ORVEL_TODAY = '2026-10-04'
openFreshLedger()
beforeEach(emptyLedger)

/**
 * Names are given by position in the sorted folder, so a file that is added or renamed there
 * shifts them.
 */
const [appleJuly, appleLater, citiLater, citiJuly, checkingQuarter, checkingJuly, savings] =
  statementsOf('us')

/** The files as people might drop them. */
const orders = [
  [checkingJuly, checkingQuarter, citiJuly, citiLater, appleJuly, appleLater, savings],
  [savings, appleLater, citiLater, checkingQuarter, appleJuly, citiJuly, checkingJuly],
  [citiLater, checkingQuarter, savings, checkingJuly, appleLater, citiJuly, appleJuly],
]

/** What nobody but the household knows. */
const answers = {
  'BERKELEY BOWL': 'Groceries',
  RAMEN: 'Restaurants & Bars',
  // Half of that dinner came back from a friend.
  VENMO: 'Restaurants & Bars',
  'DANIEL REED': 'Restaurants & Bars',
  TARGET: 'Other Shopping',
  'Check 1042': 'Other Education',
  WITHDRWL: 'Withdrawal',
  'ALLY BANK': 'Account Transfer',
  'Requested transfer': 'Account Transfer',
}

/**
 * Added up from what happened, not from the files: paid to cards, put aside and taken as cash is not spent, and the
 * 214.87 of a student loan are money out alone.
 */
const months = {
  '2026-07': {
    spent: 2592.34,
    income: 4836.94,
    moneyOut: 2807.21,
    refunded: 18.4,
    savingsRate: 42,
    groups: {
      Housing: 1850,
      'Food & Dining': 249.68,
      'Bills & Utilities': 228.58,
      Education: 120,
      Shopping: 70,
      Transportation: 52.6,
      Entertainment: 15.49,
      'Fees & Charges': 3,
      Other: 2.99,
    },
    transactions: 29,
    internal: 8,
  },
  '2026-08': {
    spent: 2569.36,
    income: 4837.71,
    moneyOut: 2784.23,
    refunded: 21,
    savingsRate: 43,
    groups: {
      Housing: 1850,
      'Bills & Utilities': 235.94,
      'Fees & Charges': 222,
      Healthcare: 150,
      'Food & Dining': 92.94,
      Entertainment: 15.49,
      Other: 2.99,
    },
    transactions: 19,
    internal: 3,
  },
  '2026-09': {
    spent: 2223.4,
    income: 4838.07,
    moneyOut: 2438.27,
    refunded: 0,
    savingsRate: 49.6,
    groups: {
      Housing: 1850,
      'Bills & Utilities': 223.25,
      'Food & Dining': 83.27,
      'Fees & Charges': 29,
      Entertainment: 17.99,
      Transportation: 16.9,
      Other: 2.99,
    },
    transactions: 16,
    internal: 4,
  },
  '2026-10': {
    spent: 1952.17,
    income: 0,
    moneyOut: 1952.17,
    refunded: 0,
    savingsRate: null,
    groups: { Housing: 1850, 'Food & Dining': 102.17 },
    transactions: 3,
    internal: 0,
  },
}

test('the first months of a household in the US are true, in whatever order its files come', async () => {
  for (const [place, files] of orders.entries()) {
    // `beforeEach` runs once for the whole test, so each order has to clear away the rows of the
    // one before.
    emptyLedger()
    // Somebody looked at the sample first.
    if (place === 1) ledgerMethods.importSample()
    // Awaited one by one, because the order of the imports is what is tested. In the second order
    // the sample is already there, and the exact figures below leave no room for any of its rows.
    for (const file of files) await dropStatement(file)
    // Downloaded once more.
    equal((await dropStatement(checkingJuly, 'stmt (2).csv')).inserted, 0)
    // Has to come before the months are read, since it moves rows to other categories. An empty
    // list means that every waiting text found an answer.
    deepEqual(fileWaiting(answers), [])
    // Filing a row must also settle it, not just give it a category.
    equal(ledgerMethods.status().needsReview, 0)
    // The groups add up to `spent`: 2,592.34 in July. `moneyOut` is higher by the student loan,
    // 2,592.34 + 214.87 = 2,807.21.
    for (const [month, figures] of Object.entries(months)) deepEqual(shownMonth(month), figures, month)
    // Together 67 rows, as many as the four months hold: 29 + 19 + 16 + 3. A row taken twice from
    // overlapping files would break both counts.
    deepEqual(rowsOfAccounts(), {
      'Account ····8821': 5,
      'Apple Card': 9,
      Checking: 29,
      'Credit card': 24,
    })
  }
})

test('the rent that is paid does not come twice in its month, though each payment has a number of its own', async () => {
  // One order is enough here, as the test above shows that the others give the same ledger.
  for (const file of orders[0]) await dropStatement(file)
  fileWaiting(answers)
  // Renamed because `months` is already the table of expected figures.
  const { months: ahead, recurring } = ledgerMethods.analysis('2026-10').projection
  deepEqual(
    recurring.slice(0, 2).map(({ merchant, chargeAmount }) => [merchant, chargeAmount]),
    [
      ['Rick Landry', 1850],
      ['Dept Education', 214.87],
    ],
  )
  // 1,952 so far, 244 for power, insurance and subscriptions, one of them dearer now, and 384 as people spend freely.
  equal(ahead[3].total, 2580)
})

/**
 * By position in the sorted folder, as for the US.
 */
const [giroOctober, giroQuarter, giroAugust, wallet, deposit, card] = statementsOf('de')

/**
 * Added up in the same way. The wallet takes each purchase from the current account, where it stands once more; on
 * September 30 the shop's charge is only noted, and booked on October 1.
 */
const germanMonths = {
  '2026-07': {
    spent: 1207.75,
    income: 3409,
    moneyOut: 1207.75,
    // Half of the dinner by a friend, and what a shop took back.
    refunded: 67.49,
    savingsRate: 64.6,
    groups: {
      Housing: 1050,
      'Food & Dining': 101.88,
      'Bills & Utilities': 19.99,
      Shopping: 19.99,
      Entertainment: 10.99,
      'Fees & Charges': 4.9,
    },
    transactions: 21,
    internal: 7,
  },
  '2026-08': {
    spent: 1412.82,
    income: 3190,
    moneyOut: 1412.82,
    refunded: 39.95,
    savingsRate: 55.7,
    groups: {
      Housing: 1050,
      Travel: 236,
      'Bills & Utilities': 75.07,
      Shopping: 39.95,
      Entertainment: 10.99,
      'Fees & Charges': 0.81,
    },
    transactions: 17,
    internal: 7,
  },
  '2026-09': {
    spent: 1115.56,
    income: 3162.34,
    moneyOut: 1115.56,
    refunded: 0,
    savingsRate: 64.7,
    groups: {
      Housing: 1050,
      'Bills & Utilities': 24.99,
      Transportation: 24.5,
      Entertainment: 12.99,
      'Fees & Charges': 3.08,
    },
    transactions: 16,
    internal: 9,
  },
  '2026-10': {
    spent: 1110.09,
    income: 0,
    moneyOut: 1110.09,
    refunded: 0,
    savingsRate: null,
    groups: { Housing: 1050, 'Food & Dining': 44.6, Shopping: 15.49 },
    transactions: 3,
    internal: 0,
  },
}

test('the first months of a household in Germany are true, in whatever order its files come', async () => {
  // The wallet comes last, first and in the middle of the current account's files. Each of its
  // purchases stands in both, and must count once whichever side is read first.
  for (const files of [
    [giroAugust, giroQuarter, giroOctober, card, deposit, wallet],
    [wallet, giroOctober, card, giroQuarter, deposit, giroAugust],
    [deposit, giroQuarter, wallet, giroAugust, card, giroOctober],
  ]) {
    emptyLedger()
    // Set before the first file, so that it holds for every import of this round.
    ledgerMethods.setRegion('DE')
    for (const file of files) await dropStatement(file)
    // The name is that of a second download. Rows are known by what they hold, so the new name
    // must not bring them in again.
    equal((await dropStatement(giroAugust, 'Umsatzliste (1).csv')).inserted, 0)
    // Answers are tried in the order written here, and the first whose words occur anywhere in the
    // bank's text wins, whatever the case of its letters. Words that also fit another row's text
    // would file that row too.
    const unanswered = fileWaiting({
      Sparen: 'Account Transfer',
      'PayPal-Konto': 'Account Transfer',
      'Von Nutzer eingeleitete Abbuchung': 'Account Transfer',
      'GA NR': 'Withdrawal',
      Abendessen: 'Restaurants & Bars',
      Erstattung: 'Clothing',
      'AMZN MKTP': 'Other Shopping',
      Fahrradladen: 'Bikes & Scooters',
      'Allgemeine Zahlung': 'Other Income',
    })
    deepEqual(unanswered, [])
    equal(ledgerMethods.status().needsReview, 0)
    // The savings rate is the share of income that is left: in July 3,409 − 1,207.75 = 2,201.25,
    // or 64.6 %.
    for (const [month, figures] of Object.entries(germanMonths)) deepEqual(shownMonth(month), figures, month)
    // Again the accounts and the months count the same rows: 5 + 32 + 10 + 10 and 21 + 17 + 16 + 3
    // are both 57.
    deepEqual(rowsOfAccounts(), {
      'Account ····2020': 5,
      'Account ····2051': 32,
      'Credit card': 10,
      Wallet: 10,
    })
  }
})

/**
 * Ten files by position in the sorted folder; the card and the store have one for each month.
 */
const [
  cardJuly,
  cardAugust,
  cardSeptember,
  bankJuly,
  bankLater,
  payments,
  storeJuly,
  storeAugust,
  storeSeptember,
  nest,
] = statementsOf('jp')

/** Added up in the same way. What is bought in three parts counts once, on the day on which it was bought. */
const japaneseMonths = {
  '2026-07': {
    spent: 173546,
    income: 287430,
    moneyOut: 173546,
    refunded: 1980,
    savingsRate: 39.6,
    groups: {
      Housing: 98000,
      Shopping: 49840,
      'Food & Dining': 14916,
      'Bills & Utilities': 7420,
      Services: 3150,
      'Fees & Charges': 220,
    },
    transactions: 19,
    internal: 4,
  },
  '2026-08': {
    spent: 102324,
    income: 699550,
    moneyOut: 102324,
    refunded: 1980,
    // The bonus is no income of a usual month.
    savingsRate: 64.4,
    groups: { Housing: 98000, Services: 3180, 'Food & Dining': 1120, 'Fees & Charges': 24 },
    transactions: 14,
    internal: 5,
  },
  '2026-09': {
    spent: 118468,
    income: 287430,
    moneyOut: 118468,
    refunded: 0,
    savingsRate: 58.8,
    groups: { Housing: 98000, 'Bills & Utilities': 17068, Entertainment: 2200, 'Food & Dining': 1200 },
    transactions: 7,
    internal: 1,
  },
  '2026-10': {
    spent: 98760,
    income: 0,
    moneyOut: 98760,
    refunded: 0,
    savingsRate: null,
    groups: { Housing: 98000, 'Food & Dining': 760 },
    transactions: 2,
    internal: 0,
  },
}

test('the first months of a household in Japan are true, in whatever order its files come', async () => {
  // Within this test `card` is this list and hides the German file of the same name.
  const card = [cardJuly, cardAugust, cardSeptember]
  const store = [storeJuly, storeAugust, storeSeptember]
  // The second and third orders read September's card file before July's, so later parts of a
  // purchase may arrive ahead of the purchase itself.
  for (const files of [
    [bankJuly, ...card, ...store, bankLater, payments, nest],
    [nest, ...store.toReversed(), payments, bankLater, ...card.toReversed(), bankJuly],
    [
      cardSeptember,
      storeAugust,
      bankLater,
      nest,
      cardJuly,
      storeSeptember,
      bankJuly,
      storeJuly,
      payments,
      cardAugust,
    ],
  ]) {
    emptyLedger()
    ledgerMethods.setRegion('JP')
    for (const file of files) await dropStatement(file)
    equal((await dropStatement(bankJuly, 'NBG_202607のコピー.csv')).inserted, 0)
    // One name stands here twice, in full-width and in half-width letters: `fileWaiting` evens out
    // case but not width, so each spelling needs an answer of its own.
    const unanswered = fileWaiting({
      ローソンＡＴＭ: 'Withdrawal',
      チャージ: 'Account Transfer',
      'サトウ　ユキ': 'Account Transfer',
      'ｻﾄｳ ﾕｷ': 'Account Transfer',
      送った金額: 'Restaurants & Bars',
      しまむら: 'Clothing',
      返金: 'Home Goods',
      OPENAI: 'Other Services',
    })
    deepEqual(unanswered, [])
    equal(ledgerMethods.status().needsReview, 0)
    // August's income of 699,550 holds the bonus, but its rate rests on the usual 287,430: 102,324
    // of that is 35.6 %, which leaves 64.4 %.
    for (const [month, figures] of Object.entries(japaneseMonths))
      deepEqual(shownMonth(month), figures, month)
    // The accounts add up to 42 rows, as do the months: 19 + 14 + 7 + 2.
    deepEqual(rowsOfAccounts(), {
      'Credit card': 6,
      NBG: 19,
      Wallet: 6,
      '三井住友カード 4980-01····': 7,
      '信用金庫 ····4567': 4,
    })
  }
})
