/*
 * Checks what `planContext` gathers from the ledger for understanding a question: months,
 * merchants, accounts, categories and the words of bank texts. Each test fills the shared ledger,
 * which is emptied first, and asks for the context. The lists are kept from one call to the next
 * until the ledger changes, while the month on screen is read anew.
 */
import { deepEqual } from 'node:assert/strict'
import { beforeEach, test } from 'node:test'
import { setAccountsCurrency } from '../../src/budget/ledger/account-currencies.ts'
import { setAccount } from '../../src/budget/ledger/accounts.ts'
import { createCategory, updateCategory } from '../../src/budget/ledger/category-changes.ts'
import { rememberMonth } from '../../src/payloads/fragments.ts'
import { planContext } from '../../src/payloads/plan-context.ts'
import { emptyLedger, openFreshLedger } from '../budget/fresh-ledger.ts'
import { addRow } from '../budget/ledger/add-row.ts'

openFreshLedger()
beforeEach(emptyLedger)

test('the names of a question are those in use, newest merchants first', () => {
  addRow({ date: '2026-03-01', name: 'OLD 1', merchant: ' Market ' })
  addRow({ date: '2026-03-02', name: 'KIOSK 7', merchant: ' ' })
  addRow({ date: '2026-03-03', name: 'CARD 4', merchant: 'Market' })
  addRow({ date: '2026-03-04', name: ' ' })
  setAccount('__proto__', 'savings', 10)
  setAccount('Everyday', 'checking', 10)
  setAccount('Konto', 'checking', 10)
  setAccountsCurrency(['Konto'], 'SEK')
  // No balance is entered for it yet.
  addRow({ date: '2026-03-04', name: ' ', account: 'Cash' })
  addRow({ date: '2026-03-04', name: ' ', account: 'Konto' })
  createCategory({ name: 'Sailing' })
  updateCategory(createCategory({ name: 'Riding' }).id, { isArchived: true })

  const { categories, merchantOfBankWord, ...context } = planContext()
  // Spaces around a merchant are dropped, so both spellings of Market are one, placed by its
  // newest row. A blank merchant gives way to the name of the row, and where that is blank too
  // nothing is listed. Konto is in kronor and left out; Cash is listed but has no kind.
  deepEqual(context, {
    screenMonth: '2026-03',
    months: ['2026-03'],
    merchants: ['Market', 'KIOSK 7'],
    accounts: ['Everyday', '__proto__', 'Cash'],
    accountKinds: JSON.parse('{"Everyday":"checking","__proto__":"savings"}'),
  })
  deepEqual([categories.includes('Sailing'), categories.includes('Riding')], [true, false])
})

test('merchants of long ago are known, and the lists stay the same until the ledger changes', () => {
  addRow({ date: '2023-05-02', name: 'VELLMART 2', merchant: 'Vellmart' })
  addRow({ date: '2026-03-01', name: 'CORNER 1', merchant: 'Corner' })
  const context = planContext()
  deepEqual(context.merchants, ['Corner', 'Vellmart'])

  // The month on screen is a setting, read each time; what was compiled from a list can stay.
  rememberMonth('2023-05')
  const later = planContext()
  // Comparing by identity shows that the list was not built again, which equal contents would not.
  deepEqual([later.screenMonth, later.merchants === context.merchants], ['2023-05', true])
  addRow({ date: '2026-03-02', name: 'NEW 1', merchant: 'New' })
  deepEqual(planContext().merchants, ['New', 'Corner', 'Vellmart'])
})

test('a word of the bank belongs to the merchant beside whose rows alone it stands', () => {
  addRow({ date: '2026-01-05', name: 'GUTSCHRIFT KINDERGELD 01', merchant: 'Familienkasse' })
  addRow({ date: '2026-02-05', name: 'GUTSCHRIFT KINDERGELD 02', merchant: 'Familienkasse' })
  addRow({ date: '2026-02-27', name: 'GUTSCHRIFT GEHALT', merchant: 'Harlow' })
  addRow({ date: '2026-02-28', name: 'GUTSCHRIFT BONUS', merchant: 'Harlow' })
  const { merchantOfBankWord } = planContext()
  // Kindergeld is in both rows of its merchant, bonus in one of two. Gutschrift stands beside two
  // merchants and so belongs to neither, and familienkasse is a merchant's name that no bank text
  // contains.
  deepEqual(
    ['kindergeld', 'bonus', 'gutschrift', 'familienkasse'].map((word) => merchantOfBankWord!(word)),
    [
      { merchant: 'Familienkasse', isInAllRows: true },
      { merchant: 'Harlow', isInAllRows: false },
      null,
      null,
    ],
  )
})
