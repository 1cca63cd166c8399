/*
 * Runs listTransactions() against a ledger database and checks which rows come back, in what
 * order, and with which sums and labels. Rows go in through addRow(), and names() reduces a result
 * to its row names, so an expected list states both the choice and the order. The database is
 * opened once and shared, with emptyLedger() run before each test, so no test may count on the
 * rows of another. Among rows of one date the one added last comes first, which several expected
 * lists rely on.
 */
import { deepEqual, equal } from 'node:assert/strict'
import { beforeEach, test } from 'node:test'
import { setAccountsCurrency } from '../../../src/budget/ledger/account-currencies.ts'
import { categoryIdsByName } from '../../../src/budget/ledger/category-list.ts'
import { recordDroppedPending } from '../../../src/budget/ledger/pending-marks.ts'
import { markReviewed, rowCounts } from '../../../src/budget/ledger/row-operations.ts'
import { listTransactions, type TransactionFilter } from '../../../src/budget/ledger/transaction-list.ts'
import { reclassify } from '../../../src/budget/ledger/transfers.ts'
import { emptyLedger, openFreshLedger } from '../fresh-ledger.ts'
import { addRow } from './add-row.ts'

const db = openFreshLedger()
beforeEach(emptyLedger)

const idOf = (name: string) => categoryIdsByName().get(name)!
const names = (filter?: TransactionFilter) => listTransactions(filter).transactions.map(({ name }) => name)

/** Marks the charge with this id of the bank as taken back. */
function drop(ref: string) {
  // The ref ties the mark to a row: drop('a') hits the row whose source_ref is 'a'. The other
  // fields stay blank because no test here looks at them.
  const row = { ref, connection_id: 'c', name: '', amount: 0, date: '', account: '', dropped_at: '' }
  recordDroppedPending([row])
}

test('each filter picks its rows, the newest first', () => {
  const groceries = idOf('Groceries')
  addRow({ name: 'old', date: '2025-12-31', account: "Joe's" })
  addRow({ name: 'food', date: '2026-01-01', category_id: groceries })
  addRow({ name: 'group', date: '2026-01-31', category_id: idOf('Food & Dining'), needs_review: 1 })
  addRow({ name: 'moved', date: '2026-02-01', category_id: idOf('Deposit'), is_internal: 1 })
  const parent = addRow({ name: 'parent', date: '2026-02-02', is_split_parent: 1 })
  addRow({ name: 'part', date: '2026-02-02', category_id: groceries, parent_transaction_id: parent })
  addRow({ name: 'hidden', date: '2026-02-03', is_deleted: 1 })

  // The split parent and the hidden row are left out by default. The part stands for its parent,
  // so the same money is not listed twice.
  const all = ['part', 'moved', 'group', 'food', 'old']
  // Some cases settle how filters meet: onlyDeleted wins over includeDeleted, onlyInternal with
  // excludeInternal leaves nothing, and an empty categoryIds filters nothing. Paging is brought
  // into range: a limit of 0 gives one row, and an offset of -3 starts at the first.
  for (const [filter, expected] of [
    [{}, all],
    [{ includeDropped: true }, all],
    [{ includeDeleted: true }, ['hidden', ...all]],
    [{ onlyDeleted: true, includeDeleted: true }, ['hidden']],
    [{ includeSplitParents: true }, ['part', 'parent', ...all.slice(1)]],
    [{ excludeInternal: true }, ['part', 'group', 'food', 'old']],
    [{ onlyInternal: true }, ['moved']],
    [{ onlyInternal: true, excludeInternal: true }, []],
    [{ month: '2026-01' }, ['group', 'food']],
    [{ startDate: '2026-01-01', endDate: '2026-02-01' }, ['moved', 'group', 'food']],
    [{ categoryId: groceries }, ['part', 'food']],
    [{ categoryIds: [groceries, idOf('Deposit')] }, ['part', 'moved', 'food']],
    [{ categoryIds: [] }, all],
    [{ uncategorizedOnly: true }, ['old']],
    [{ needsReview: true }, ['group']],
    [{ account: "Joe's" }, ['old']],
    [{ limit: 0 }, ['part']],
    [{ limit: 2, offset: 1 }, ['moved', 'group']],
    [{ limit: 2, offset: 4 }, ['old']],
    [{ limit: 2, offset: 9 }, []],
    [{ offset: -3, limit: 1e9 }, all],
  ] as [TransactionFilter, string[]][]) {
    deepEqual(names(filter), expected, JSON.stringify(filter))
  }
  equal(listTransactions({ limit: 2, offset: 1 }).total, 5)
})

test('half of a transfer stops waiting once the other half is settled', () => {
  const half = { category_id: idOf('Credit Card Payment'), needs_review: 1 }
  const bank = addRow({ name: 'bank', amount: -320, account: 'Bank', ...half })
  addRow({ name: 'card', amount: 320, account: 'Card', ...half })
  // Pairs bank and card. It runs before the two parts are added, since it sets groups itself and
  // could replace the made-up 'split'.
  reclassify()
  // The parts of a split row belong to one transfer, and each is the person's to file.
  addRow({ name: 'settled part', transfer_group_id: 'split' })
  addRow({ name: 'open part', transfer_group_id: 'split', needs_review: 1 })
  const waiting = () => [rowCounts().needsReview, names({ needsReview: true })]
  deepEqual(waiting(), [3, ['open part', 'card', 'bank']])

  // Only the bank row is marked, yet the card row stops waiting as the other half of the pair. The
  // open part waits on beside its settled sibling, so sharing a group is not enough.
  markReviewed([bank])
  deepEqual(waiting(), [1, ['open part']])
  equal(listTransactions({ account: 'Card' }).transactions[0].needs_review, 0)
})

test('a search finds the rows that have each of its words in a text, the category or the amount', () => {
  addRow({ name: 'CAFÉ ÅRE  KÖP', merchant: null, amount: -1234.5, category_id: idOf('Coffee Shops') })
  addRow({
    name: 'POS 4411 B & Q',
    merchant: "Joe's Diner",
    amount: 45.9,
    notes: 'Für Großmutter, 50% off_peak',
  })
  addRow({ name: 'BAECKEREI 7-KORN', merchant: null, amount: -7380, account: 'Girokonto Köln' })
  // Each entry holds the row to find and the searches for it, separated by bars; an empty name
  // means that no row may match. 'offee' and '380' fail because a match inside Coffee or 7380 does
  // not count, and '7380 tea' because one of its words is nowhere. In 'pos%11' and 'jo_s' the %
  // and _ are plain characters, not the wildcards of SQL LIKE.
  for (const [found, searchTerms] of [
    [
      'CAFÉ ÅRE  KÖP',
      'café| åRE |cafe kop|1,234.50|1234.5|1.234,50|−$1,234|Coffee|カフェ|dining|coffees|shop and 1234 café',
    ],
    [
      'POS 4411 B & Q',
      'JOE\'S|joes|großmutter|fur gross|45|45,9 €|diner 45.90|b&q|b & q|#4411|"diner"|50%|off_p|_',
    ],
    ['BAECKEREI 7-KORN', 'Bäckerei|girokonto koln|¥7,380|7380円|7 380 kr|７３８０|7 korn|7korn|köln bäcker'],
    ['', 'tea|offee|380|45.8|7380 tea|\\|pos%11|60%|jo_s'],
  ]) {
    for (const searchTerm of searchTerms.split('|')) {
      deepEqual(names({ searchTerm }), found ? [found] : [], searchTerm)
    }
  }
  // Nothing is left to look for in these, so they filter nothing and all three rows count.
  for (const searchTerm of ['  ', '-', '"']) equal(listTransactions({ searchTerm }).total, 3)
  // Written by plain SQL, so the next search must see the row as it is stored now; text remembered
  // from the searches above would miss 'Größe L'.
  db.exec(`UPDATE transactions SET notes = 'Größe L' WHERE account = 'Girokonto Köln'`)
  deepEqual(names({ searchTerm: 'grosse l' }), ['BAECKEREI 7-KORN'])
})

test('whatever is pasted into the search, it answers', () => {
  addRow({ name: 'CAFÉ' })
  for (const text of ['x', '明細', '😀', '%a', '%', '_', '9', '9,', '(', '\n', '\0']) {
    // Between 25,001 and 50,001 UTF-16 units long. The search has to come back with no match
    // instead of throwing.
    const { total } = listTransactions({ searchTerm: `.${text.repeat(25_000)}` })
    equal(total, 0, text)
  }
})

test('a search finds what a Japanese bank printed in other letters than people type', () => {
  const rows = ['ＮＴＴドコモ', 'ス－パ－玉出', 'ﾃﾞﾋﾞｯﾄ ｾﾌﾞﾝ-ｲﾚﾌﾞﾝ', 'サトウ　ユキ', '東京ガス', 'コ―ヒ―館']
  for (const name of rows) addRow({ name, merchant: null })
  // The pairs differ in full or half width, in hiragana or katakana, and in the dash that marks a
  // long vowel. The single ｔ at the end of すーぱーｔ is not in the name at all, and the row is still
  // found.
  for (const [searchTerm, expected] of [
    ['nttドコモ', 'ＮＴＴドコモ'],
    ['スーパー玉出', 'ス－パ－玉出'],
    ['すーぱーｔ', 'ス－パ－玉出'],
    ['デビット セブンイレブン', 'ﾃﾞﾋﾞｯﾄ ｾﾌﾞﾝ-ｲﾚﾌﾞﾝ'],
    ['さとう ゆき', 'サトウ　ユキ'],
    ['東京', '東京ガス'],
    ['ｺ-ﾋ-', 'コ―ヒ―館'],
  ]) {
    deepEqual(names({ searchTerm }), [expected], searchTerm)
  }
})

test('by merchant, the statement line stands for a blank merchant and small letters count as capitals', () => {
  addRow({ name: 'x', merchant: 'beta' })
  addRow({ name: 'Delta', merchant: '  ' })
  addRow({ name: 'y', merchant: ' Alpha', date: '2026-01-01' })
  addRow({ name: 'z', merchant: 'ALPHA', date: '2026-01-02' })
  addRow({ name: 'CHARLIE', merchant: null })
  // z and y are both Alpha once blanks and case are set aside, so the newer date goes first. By
  // raw character codes 'beta' would come after 'Delta'.
  deepEqual(names({ order: 'merchant' }), ['z', 'y', 'x', 'CHARLIE', 'Delta'])
})

test('money out and in cover every matching row, and leave out moves between own accounts', () => {
  for (const amount of [-0.1, -0.2, 5]) addRow({ amount })
  addRow({ amount: -100, is_internal: 1 })
  addRow({ amount: -7, is_deleted: 1 })
  // The sums ignore the limit, and -0.1 with -0.2 gives 0.3, not the 0.30000000000000004 of plain
  // addition. Hidden rows count once the filter asks for them: 0.3 + 7 = 7.3, still without the
  // internal 100.
  for (const [filter, sumOut, sumIn] of [
    [{ limit: 1 }, 0.3, 5],
    [{ onlyInternal: true }, 100, 0],
    [{ onlyDeleted: true }, 7, 0],
    [{ includeDeleted: true }, 7.3, 5],
    [{ searchTerm: 'nothing' }, 0, 0],
  ] as [TransactionFilter, number, number][]) {
    // What remains in sums must be exactly two fields, so otherSums has to be absent while all
    // rows are in the ledger's own currency.
    const { transactions, total, ...sums } = listTransactions(filter)
    deepEqual(sums, { sumOut, sumIn }, JSON.stringify(filter))
  }
})

test('money of another currency is added up by itself', () => {
  setAccountsCurrency(['Stockholm', 'Malmö'], 'SEK')
  setAccountsCurrency(['Oslo', 'Bergen'], 'NOK')
  addRow({ amount: 50, account: 'Oslo' })
  deepEqual(listTransactions().otherSums, [{ currency: 'NOK', out: 0, in: 50 }])

  addRow({ amount: -3000, account: 'Stockholm' })
  addRow({ amount: -50, account: 'Malmö' })
  addRow({ amount: -20, account: 'Bergen' })
  addRow({ amount: -1.5 })
  const { transactions, ...totals } = listTransactions()
  const otherSums = [
    { currency: 'NOK', out: 20, in: 50 },
    { currency: 'SEK', out: 3050, in: 0 },
  ]
  deepEqual(totals, { total: 5, sumOut: 1.5, sumIn: 0, otherSums })
  deepEqual(
    transactions.map((row) => row.currency),
    [undefined, 'NOK', 'SEK', 'SEK', 'NOK'],
  )
})

test('a charge that the bank took back is shown with its parts, and never counts', () => {
  const bankRow = { source: 'plaid', is_deleted: 1 } as const
  addRow({ ...bankRow, name: 'dropped', source_ref: 'a' })
  const parent = addRow({ ...bankRow, name: 'split', source_ref: 'b', is_split_parent: 1 })
  addRow({ name: 'its part', is_deleted: 1, parent_transaction_id: parent })
  addRow({ ...bankRow, name: 'hidden by hand', source_ref: 'c' })
  addRow({ name: 'visible' })
  drop('a')
  drop('b')

  deepEqual(names(), ['visible'])
  const { transactions, total, sumOut } = listTransactions({ includeDropped: true })
  // The split row itself is not listed, and its part is marked as dropped although drop() named
  // only the parent. The row with ref 'c' got no mark, so it stays hidden.
  deepEqual(
    transactions.map(({ name, dropped }) => [name, dropped]),
    [
      ['visible', undefined],
      ['its part', true],
      ['dropped', true],
    ],
  )
  deepEqual([total, sumOut], [3, 10])
})

test('a row comes with the names behind its ids', () => {
  const category = idOf('Groceries')
  db.prepare("UPDATE categories SET color = '#123456' WHERE id = ?").run(category)
  db.exec("INSERT INTO rules (id, rule_name) VALUES (1, 'Files it'), (2, 'Names it')")
  addRow({ name: 'FRUIT SHOP 04521', merchant: ' ', category_id: category, rule_id: 1, rename_rule_id: 2 })
  // No rule 99 exists, so the label has to come back as null and the row must still be listed.
  addRow({ name: '#7 DELI', category_id: idOf('Food & Dining'), rule_id: 99 })

  const [deli, fruit] = listTransactions().transactions
  const shown = ({
    category_name,
    category_color,
    parent_name,
    rule_label,
    rename_rule_label,
    display,
  }: typeof deli) => [category_name, category_color, parent_name, rule_label, rename_rule_label, display]
  deepEqual(shown(fruit), ['Groceries', '#123456', 'Food & Dining', 'Files it', 'Names it', 'Fruit Shop'])
  deepEqual(shown(deli).toSpliced(1, 1), ['Food & Dining', null, null, null, '#7 DELI'])
})
