import { deepEqual } from 'node:assert/strict'
import { beforeEach, test } from 'node:test'
import { setAccountsCurrency } from '../../src/budget/ledger/account-currencies.ts'
import { setAccount } from '../../src/budget/ledger/accounts.ts'
import { createCategory, updateCategory } from '../../src/budget/ledger/category-changes.ts'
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
  createCategory({ name: 'Sailing' })
  updateCategory(createCategory({ name: 'Riding' }).id, { isArchived: true })

  const { categories, ...context } = planContext()
  deepEqual(context, {
    screenMonth: '2026-03',
    months: ['2026-03'],
    merchants: ['Market', 'KIOSK 7'],
    accounts: ['Everyday', '__proto__'],
    accountKinds: JSON.parse('{"Everyday":"checking","__proto__":"savings"}'),
  })
  deepEqual([categories.includes('Sailing'), categories.includes('Riding')], [true, false])
})

test('no more than 400 merchants are named', () => {
  for (let number = 0; number < 450; number++) addRow({ name: `SHOP ${number}` })
  const { merchants } = planContext()
  deepEqual([merchants.length, merchants[0], merchants[399]], [400, 'SHOP 449', 'SHOP 50'])
})
