/*
 * Checks how a bank's own category label is mapped to a category of the ledger. The result is
 * either a known leaf, with the way it was found (name, dictionary, part or keywords), or the
 * label kept as a category of its own. The tests use the shipped taxonomy, split into names,
 * groups and leaves, and swap in other sets where the ledger differs from it. Labels come in many
 * languages and as paths or card statement texts, and the last test looks at very long ones.
 */
import { deepEqual, equal } from 'node:assert/strict'
import { test } from 'node:test'
import { taxonomy } from '../../src/budget/names/taxonomy.ts'
import {
  categoryPathParts,
  findLedgerCategoryName,
  mapBankCategory,
} from '../../src/categories/bank-categories.ts'
import { keepsPace } from '../keeps-pace.ts'

const names = new Set(taxonomy.map(({ name }) => name))
const groups = new Set(taxonomy.map(({ group }) => group))
/**
 * A name that is also a group is no leaf, so a label like "Travel" has to end at a leaf such as
 * "Other Travel".
 */
const leaves = new Set([...names].filter((name) => !groups.has(name)))

/**
 * Flattens the result into one string, so a table row can check the category and the way it was
 * found together.
 */
function answer(label: string, ledgerNames = names, leafNames = leaves) {
  const match = mapBankCategory(label, ledgerNames, leafNames)
  return match.kind === 'own' ? `own: ${match.name}` : `${match.leaf}, ${match.via}`
}

test('a label of the bank finds its category', () => {
  // A label that matches nothing is kept with its own spelling, just trimmed, as " Pets " shows.
  // In a path the part that names a known category decides: "Utilities - Water" becomes Water.
  for (const [label, expected] of [
    ['Gifts', 'Gifts, name'],
    ['Fees', 'Other Fees, name'],
    ['Other', 'Other, name'],
    ['Travel', 'Other Travel, dictionary'],
    ['Bills & Utilities', 'Other Bills, dictionary'],
    ['Transfers', 'Account Transfer, dictionary'],
    ['Gifts & Donations', 'Donations, dictionary'],
    ['Fees & Charges', 'Bank Fees, dictionary'],
    ['Lebensmittel', 'Groceries, dictionary'],
    ['식료품', 'Groceries, dictionary'],
    ['Courses', 'Groceries, dictionary'],
    ['スーパー', 'Groceries, dictionary'],
    ['Merchandise & Supplies-Groceries', 'Groceries, dictionary'],
    ['grocery stores, supermarkets', 'Groceries, dictionary'],
    ['GROCERY STORES SUPERMARKETS', 'Groceries, dictionary'],
    ['Groceries budget', 'Groceries, dictionary'],
    ['Food & Dining > Restaurants', 'Restaurants & Bars, part'],
    ['Auto & Transport: Gas', 'Gas & Fuel, part'],
    ['Utilities - Water', 'Water, part'],
    ['Zelle to John', 'Other Transfer, keywords'],
    ['Debt Payments', 'own: Debt Payments'],
    [' Pets ', 'own: Pets'],
    ['Misc', 'own: Misc'],
    ['', 'own: '],
  ] as const) {
    // The label serves as the message, so a failure tells which row of the table it was.
    equal(answer(label), expected, label)
  }
})

test('a word of one language does not take the labels of another', () => {
  // "Thuê nhà" is rent and "Thuế" is tax, and their first words differ just in accents, so accents
  // must not be dropped before the lookup.
  for (const [label, expected] of [
    ['Bank charges', 'Bank Fees, dictionary'],
    ['Bank Interest', 'Interest & Dividends, dictionary'],
    ['Renters Insurance', 'Insurance, dictionary'],
    ['Hóa đơn & Tiện ích', 'Other Bills, dictionary'],
    ['Кафе та ресторани', 'Restaurants & Bars, dictionary'],
    ['Thuê nhà', 'Rent/Mortgage, dictionary'],
    ['Thuế', 'Taxes & Government, dictionary'],
    ['Bil utiliti', 'Other Bills, dictionary'],
    ['카페/간식', 'Coffee Shops, dictionary'],
    ['Gas/Automotive', 'Gas & Fuel, dictionary'],
  ] as const) {
    equal(answer(label), expected, label)
  }
})

test('what is paid for or on income, loans and transfers is neither income nor a transfer', () => {
  // These labels contain a word for income, a loan, a card or a transfer, but another word
  // decides: "Wire transfer fee" is a fee, and "Federal income tax" a tax.
  for (const [label, expected] of [
    ['Federal income tax', 'Taxes & Government'],
    ['Wire transfer fee', 'Bank Fees'],
    ['Credit card fees', 'Bank Fees'],
    ['Remboursement de prêt', 'Personal Loan'],
    ["Prime d'assurance habitation", 'Insurance'],
    ['Interessi sul mutuo', 'Rent/Mortgage'],
    ['Juros e multas', 'Bank Fees'],
    ['Rente en kosten', 'Bank Fees'],
    ['Ränta på lån', 'Bank Fees'],
    ['Kártyás fizetés', 'Other Shopping'],
    ['Gelir vergisi', 'Taxes & Government'],
    ['Thuế thu nhập cá nhân', 'Taxes & Government'],
    ['Пополнение мобильного телефона', 'Phone'],
    ['החזר משכנתא', 'Rent/Mortgage'],
    ['فوائد القرض', 'Bank Fees'],
  ] as const) {
    equal(answer(label), `${expected}, dictionary`, label)
  }
})

test('a card statement tells the kind of shop first, and then examples as far as there is room', () => {
  // "Credit Card Calls" at the end must not turn a phone bill into a bank matter, with or without
  // the code in front. "Financial Institutions" alone means fees, but the cash disbursement after
  // the dash is more exact and wins.
  for (const [label, expected] of [
    [
      'Telecommunication Services, Including Local and Long Distance Calls, Credit Card Calls',
      'Phone, dictionary',
    ],
    ['MCC 4814: Telecommunication Services - Credit Card Calls', 'Phone, dictionary'],
    ['Antique Shops - Sales, Repairs', 'Other Shopping, dictionary'],
    ['Car and Truck Dealers: Sales, Service, Leasing', 'Other Transportation, dictionary'],
    ['Financial Institutions - Automated Cash Disb', 'Withdrawal, part'],
    ['Financial Institutions', 'Bank Fees, dictionary'],
  ] as const) {
    equal(answer(label), expected, label)
  }
})

test('the categories of the ledger come first, and deleted ones are passed over', () => {
  // With Pets in the ledger the same label that was kept as its own above is now found by name,
  // whatever its case.
  equal(answer('pets', new Set([...names, 'Pets']), new Set([...leaves, 'Pets'])), 'Pets, name')

  // Groceries is missing from the ledger, so the path must not lead there. It ends at the
  // catch-all leaf for food instead.
  const kept = new Set([...leaves].filter((name) => name !== 'Groceries'))
  equal(answer('Food > Groceries', kept, kept), 'Other Food & Dining, part')
  // Hyphen and singular do not hinder the match, and the spelling of the ledger is returned. A
  // label of mere punctuation finds nothing.
  equal(findLedgerCategoryName('coffee-shop', names), 'Coffee Shops')
  equal(findLedgerCategoryName('--', names), null)
})

test('a path is read from its last part', () => {
  // Dash, ">", "|" and "/" all divide a path, and the empty piece after the last slash is dropped.
  deepEqual(categoryPathParts(' Home – Garden | Tools /'), ['Tools', 'Garden', 'Home'])
  // One part alone is no path, so the list is empty; "&" belongs to the name and does not divide
  // it.
  deepEqual(categoryPathParts('Home & Garden:'), [])
})

test('a cell that holds a book becomes a name quickly', async () => {
  const book = 'Qwerty, '.repeat(100_000).trim()
  // Even a label of 799,999 characters comes back whole as its own name, not shortened.
  deepEqual(mapBankCategory(book, names, leaves), { kind: 'own', name: book })
  // Cuts the same text into 3,333 cells of 240 characters, so it can be mapped both in short
  // pieces and as the single huge cell.
  const cells = book.match(/.{240}/g)!
  await keepsPace((labels) => labels.map((label) => mapBankCategory(label, names, leaves)), cells, [[book]])
})
