/*
 * Checks that paying one's own card counts neither as spending nor as income, and by which signs
 * an account is taken for a card. Statements go through importCsv into the ledger, and the outcome
 * is read back as stored categories and types, as kinds of accounts, or as the totals of July
 * 2026. Within a test, later imports build on what earlier ones left there, so the order of
 * imports matters and a test with several unrelated cases empties the ledger between them.
 */
import { deepEqual, equal } from 'node:assert/strict'
import { beforeEach, test } from 'node:test'
import { periodRows } from '../../src/budget/figures/ledger-rows.ts'
import { flowsOf, monthSpend } from '../../src/budget/figures/spending.ts'
import { listAccounts, setAccount } from '../../src/budget/ledger/accounts.ts'
import { categoriesById } from '../../src/budget/ledger/category-list.ts'
import { ledgerDb } from '../../src/budget/ledger/ledger-file.ts'
import { readBankFile } from '../../src/import/readers/bank-file.ts'
import { importCsv } from '../../src/import/write.ts'
import { emptyLedger, openFreshLedger } from '../budget/fresh-ledger.ts'
import { cardsWithPayers } from './card-statements.ts'

openFreshLedger()
beforeEach(emptyLedger)

/**
 * Goes through the reader first, so the format and any account stated in the file count as well.
 * Without a stated account the file's name serves: 'Checking.csv' fills the account 'Checking'.
 */
async function importFile([name, text]: [name: string, text: string]) {
  const file = await readBankFile(name, Buffer.from(text), (bytes) => new TextDecoder().decode(bytes))
  if (file.refused !== undefined) throw new Error(file.refused)
  return importCsv(name, file.text, file.account ?? name.replace(/\.\w+$/, ''), file.options)
}

/**
 * Spending first, then income. A card payment misread on either side shows up here: for Chase,
 * 320.11 taken as spending would turn 114.27 into 434.38.
 */
const july = () => [monthSpend('2026-07').totalSpent, flowsOf(periodRows('2026-07-01', '2026-07-31')).income]

for (const { card, cardFile, payerFile, spent, income } of cardsWithPayers) {
  // Whichever file comes first is imported while the other side of the payment is still absent
  // from the ledger.
  for (const [order, files] of [
    ['card first', [cardFile, payerFile]],
    ['payer first', [payerFile, cardFile]],
  ] as const) {
    test(`paying one's own card is neither spending nor income: ${card}, ${order}`, async () => {
      for (const file of files) await importFile(file)
      deepEqual(july(), [spent, income])
    })
  }
}

/**
 * Puts the same day before each row, so a row starts at the second column, and a header passed in
 * must begin with the date. This skips readBankFile and hands the text straight to importCsv.
 */
const importRows = (rows: readonly string[], account = 'Everyday', header = 'Date,Description,Amount') =>
  importCsv('bank.csv', [header, ...rows.map((row) => `2026-07-02,${row}`)].join('\n'), account)
/**
 * The order by id matters, since the tests match stored rows to the lines they wrote by position
 * alone.
 */
const storedRows = () =>
  ledgerDb().prepare('SELECT category_id, type, needs_review FROM transactions ORDER BY id').all() as {
    category_id: number
    type: string
    needs_review: number
  }[]
const categoryNames = () => storedRows().map((row) => categoriesById().get(row.category_id)?.name)

test('a card payment is told by its words, on either side', () => {
  // The negative rows are seen from the account that pays, the last four from the card that is
  // paid. The Japanese ones mix full and half width letters and write the long vowel as a dash, so
  // they match only if such spellings are treated alike.
  const payments = [
    'CHASE CREDIT CRD AUTOPAY,-320.11',
    'CITI AUTOPAY PAYMENT 112233445566,-320.11',
    'Payment to Chase card ending in 4471 07/06,-320.11',
    'AMERICAN EXPRESS ACH PMT M1234,-320.11',
    'BARCLAYCARD DIRECT DEBIT,-320.11',
    'HSBC CREDIT CARD DD,-320.11',
    'CANADIAN TIRE MC PYMT,-320.11',
    'TD VISA PREAUTH PYMT,-320.11',
    'Kreditkartenabrechnung Juli,-320.11',
    'Lastschrift American Express Europe,-320.11',
    'VISA Abrechnung vom 20.05.,-320.11',
    'PAGO TARJETA DE CREDITO 1234,-320.11',
    'Pagamento de fatura,-320.11',
    'ADDEBITO CARTA DI CREDITO,-320.11',
    '口座振替 ラクテンカ－ドサ－ビス,-320.11',
    '口座振替 ジエ－シ－ビ－,-320.11',
    '口座振替 ｸﾚﾃﾞｲｾｿﾞﾝ,-320.11',
    'ﾗｸﾃﾝｶ-ﾄﾞｻ-ﾋﾞｽ,-320.11',
    'Transfer to Harbor Credit Card,-320.11',
    'PAYMENT - THANK YOU,320.11',
    'PAYMENT - THANKYOU,320.11',
    'PAYMENT THANK YOU/PAIEMEN T MERCI,320.11',
    'PAIEMENT MERCI,320.11',
  ]
  // Near misses: they share words with the payments above, but name a shop, a loan, a fee, an
  // insurance, savings, cash or a friend.
  const others = [
    'CARD PAYMENT TO TESCO,-20.00',
    'CAPITAL ONE AUTO FINANCE PMT,-410.00',
    'DISCOVER STUDENT LOANS PAYMENT,-210.00',
    'CREDIT CARD LATE PAYMENT FEE,-29.00',
    'CREDIT CARD PAYMENT PROTECTION,-4.00',
    'Lastschrift American Express Jahresgebühr,-55.00',
    'PAGO TARJETA DE CREDITO MERCADONA,-20.00',
    'TRANSFER TO CAPITAL ONE SAVINGS,-400.00',
    'カ－ド ＡＴＭ,-300.00',
    'カード,-300.00',
    'ミツイスミトモカ－ド 年会費,-300.00',
    '口座振替 カ－ドロ－ン,-300.00',
    'PAYMENT FROM ANNA THANK YOU,20.00',
    'REFUND OF PAYMENT THANK YOU,20.00',
    'PAYMENT RECEIVED,20.00',
  ]
  // The wages come first and mark this as an everyday account. They also take the first place in
  // the result, which is why the expected list opens with a false of its own.
  importRows(['ACME PAYROLL,2500.00', ...payments, ...others])
  const isCardPayment = categoryNames().map((name) => name === 'Credit Card Payment')
  deepEqual(isCardPayment, [false, ...payments.map(() => true), ...others.map(() => false)])

  // Twice within some days, the card is what purchases were paid with.
  emptyLedger()
  importCsv(
    'a.csv',
    'Date,Details,Amount\n2026-07-02,Carte de crédit,-9.00\n2026-07-05,Carte de crédit,-8.00',
    'A',
  )
  deepEqual(categoryNames(), ['Other', 'Other'])

  // A wallet writes the card beside each shop, and nobody saves with one.
  emptyLedger()
  const wallet = 'Date,Details,Amount,Paid with\n2026-07-02,Corner Noodles,-9.00,American Express\n'
  importCsv(
    'a.csv',
    `${wallet}2026-07-03,Old Yarn,-8.00,Balance\n2026-07-05,Blue Yarn,-8.00,American Express\n2026-07-06,Green Oven,-4.00,American Express`,
    'A',
  )
  deepEqual(categoryNames().includes('Credit Card Payment'), false)
  emptyLedger()
  // The account's name makes it a card here, so FIXED DEPOSIT must be read as part of a café's
  // name and not as money put aside.
  importRows(['FIXED DEPOSIT CAFE,-20.00', 'PAYMENT THANK YOU,20.00'], 'Visa')
  deepEqual(categoryNames(), ['Coffee Shops', 'Credit Card Payment'])

  // Some banks say only in another column that the card collected it.
  emptyLedger()
  importRows(['MBNA,DD,-212.40', 'MBNA ARENA,DEB,-20.00'], 'Everyday', 'Date,Description,Type,Amount')
  deepEqual(categoryNames(), ['Credit Card Payment', 'Other'])
})

test('a friend who says thank you pays no card', () => {
  const header = 'Date,Merchant,Description,Amount'
  for (const [row, columns] of [
    ['Anna Huber,Zahlung Pizza danke,12.00', header],
    ['ANNA HUBER ZAHLUNG PIZZA DANKE,12.00'],
    ['FASTER PAYMENT J SMITH THANK YOU,12.00'],
  ] as const) {
    emptyLedger()
    importRows([row], 'Giro', columns)
    // Both are checked because a thank you could go wrong twice: by making the row a transfer, and
    // by making the whole account a card.
    deepEqual([storedRows()[0].type, listAccounts()[0].kind], ['income', 'unknown'], row)
  }
})

test('wages are income, also where an earlier file made the account a card', () => {
  importRows(['SHOP,-20.00', 'PAYMENT THANK YOU,12.00'])
  importRows(['ACME PAYROLL,2500.00', 'SOMEONE,50.00'])
  // Income is 2500.00 and 50.00. The 12.00 of the first file stays out of it as a card payment,
  // though the later rows show that this is no card.
  deepEqual(july(), [20, 2550])
})

test('the words for a card payment come before the history', () => {
  const payments = ['CHASE CREDIT CRD AUTOPAY,-99.00', 'CHASE CREDIT CRD AUTOPAY,-98.00']
  importRows(['ZORBA,-1.00', 'ZORBA,-2.00', ...payments])
  // Files all four rows under Clothing and marks them as reviewed, the card payments too. The next
  // import then has a history that speaks against the words: ZORBA must follow it, the autopay
  // must not.
  ledgerDb().exec(
    "UPDATE transactions SET needs_review = 0, category_id = (SELECT id FROM categories WHERE name = 'Clothing')",
  )
  importRows(['ZORBA,-3.00', 'CHASE CREDIT CRD AUTOPAY,-97.00'])
  deepEqual(categoryNames().slice(4), ['Clothing', 'Credit Card Payment'])
})

test('the account of a card is known by its file', () => {
  const sales = 'Date,Description,Amount,Type'
  // An account or header left out of a case falls back to the defaults of importRows, so
  // 'Everyday' is the name wherever the name should tell nothing.
  for (const [what, kind, rows, account, header] of [
    ['a thanked payment', 'credit', ['SAFEWAY,-10.00', 'PAYMENT THANK YOU,320.11']],
    ['purchases written positive', 'credit', ['SAFEWAY,10.00', 'SHELL,30.00', 'PAYMENT THANK YOU,-320.11']],
    ['its name', 'credit', ['SAFEWAY,-10.00'], 'Blue Visa'],
    ['a card for the money of an account', 'unknown', ['SAFEWAY,-10.00'], 'Visa Debit'],
    ['an account with a card', 'unknown', ['SAFEWAY,-10.00'], 'Checking and card'],
    ['sales and payments', 'credit', ['SAFEWAY,-10.00,Sale', 'BANK,320.11,Payment'], 'A', sales],
    [
      'one label for payments and credits',
      'credit',
      ['SAFEWAY,-10.00,Groceries', 'PYMT,320.11,Payment/Credit', 'SAFEWAY,4.00,Groceries'],
      'A',
      sales,
    ],
    [
      'purchases and bills paid',
      'unknown',
      ['SAFEWAY,-10.00,Purchase', 'RENT,-900.00,Payment', 'FLATMATE,450.00,Payment'],
      'A',
      sales,
    ],
    ['wages on a card', 'unknown', ['SAFEWAY,-10.00', 'ACME PAYROLL,2500.00'], 'My card'],
    [
      'a balance of its own',
      'unknown',
      ['SAFEWAY,-10.00,90.00'],
      'My card',
      'Date,Description,Amount,Balance',
    ],
    ['nothing', 'unknown', ['SAFEWAY,-10.00', 'SOMEONE,20.00']],
    ['purchases called those of a credit card', 'credit', ['ZORBA,-10.00,Credit card purchase'], 'A', sales],
    ['savings', 'unknown', ['INTEREST PAID,2.00', 'TRANSFER TO CHECKING,-10.00'], 'A'],
    ['a loan', 'unknown', ['INTEREST CHARGED,-20.00', 'PAYMENT RECEIVED,300.00'], 'A'],
    [
      'a quiet month of an account, with something given back',
      'unknown',
      ['SAFEWAY,-10.00', 'SHELL,-30.00', 'ZORBA,-20.00', 'ZORBA,5.00'],
    ],
  ] as const) {
    // The hook runs once per test, not per case. Without this, a kind found for 'A' or 'Everyday'
    // would carry over into the next case.
    emptyLedger()
    importRows(rows, account, header)
    deepEqual(
      listAccounts().map((each) => each.kind),
      [kind],
      what,
    )
  }
})

test('an account of unknown kind becomes a card, one that the person calls something else does not', () => {
  setAccount('Loan', 'loan', -900)
  importRows(['SAFEWAY,-10.00'], 'A')
  // Both accounts get the same rows, so only the kind they had before can make the difference.
  for (const account of ['A', 'Loan']) importRows(['SHELL,-10.00', 'PAYMENT THANK YOU,320.11'], account)
  deepEqual(
    listAccounts().map(({ name, kind }) => [name, kind]),
    [
      ['A', 'credit'],
      ['Loan', 'loan'],
    ],
  )
})

test('each account of a file is looked at by itself', () => {
  importRows(
    [
      'SAFEWAY,-10.00,Blue',
      'PAYMENT THANK YOU,320.11,Blue',
      'SOMEONE,70.00,Green',
      'ACME PAYROLL,2500.00,Green',
    ],
    'Everyday',
    'Date,Description,Amount,Account',
  )
  deepEqual(
    listAccounts().map(({ name, kind }) => [name, kind]),
    [
      ['Blue', 'credit'],
      ['Green', 'unknown'],
    ],
  )
  // 10 is the purchase on Blue, 2570 is 70.00 and 2500.00 on Green. The 320.11 that Blue received
  // is in neither.
  deepEqual(july(), [10, 2570])
})

test('what else comes in on a card was spent there before, rewards too', () => {
  setAccount('Blue', 'credit', 0)
  importRows(['SOMEONE,50.00', 'DEPOSIT,30.00', 'CASH BACK REWARD,20.00', 'AUTOPAY,90.00'], 'Blue')
  // Money back on a card is kept as an expense with a positive amount, so it does not raise
  // income. Rows whose words do not explain them wait for review; the reward and the autopay are
  // clear enough to go without.
  deepEqual(
    storedRows().map(({ type, needs_review }) => [type, needs_review]),
    [
      ['expense', 1],
      ['expense', 1],
      ['expense', 0],
      ['transfer', 0],
    ],
  )
  equal(july()[1], 0)
})

test("a card's label for all that brings down the debt makes no payment of a refund", () => {
  setAccount('Blue', 'credit', 0)
  // Each row gets the same label, so the label cannot decide alone. It settles only the cheque,
  // whose own words say nothing of a refund or a reward.
  const credit = (text: string) => `${text},50.00,Payments and Credits`
  importRows(
    ['MAILED CHEQUE', 'TARGET REFUND', 'CASHBACK BONUS'].map(credit),
    'Blue',
    'Date,Description,Amount,Category',
  )
  deepEqual(categoryNames(), ['Credit Card Payment', 'Other Shopping', 'Other Fees'])
})
