/*
 * Shows a sheet for entering one transaction by hand and writes it to the ledger. Each field keeps
 * its own state, and the direction of the money is held apart from its amount, so a signed figure
 * exists only once add builds the row. The form goes through submit of useSheetForm, which also
 * supplies the busy flag and the error text shown in the foot. Saving is possible only while no
 * write runs, the name is not blank and the amount is above zero.
 */
import { useState } from 'react'
import type { CategoryRecord } from '../../../budget/ledger/category-list.ts'
import { today } from '../../app-state.ts'
import { CategoryPicker } from '../../controls/CategoryPicker.tsx'
import { DatePicker } from '../../controls/DatePicker.tsx'
import { Dropdown } from '../../controls/Dropdown.tsx'
import { LabelledField } from '../../controls/LabelledField.tsx'
import { MoneyInput } from '../../controls/MoneyInput.tsx'
import { Sheet } from '../../controls/Sheet.tsx'
import { SheetFoot } from '../../controls/SheetFoot.tsx'
import { Tabs } from '../../controls/Tabs.tsx'
import { takeFocus } from '../../controls/take-focus.ts'
import { writeLedger } from '../../ledger-query.ts'
import { cashAccountName } from '../../texts/account-label.ts'
import { uiTexts } from '../../texts/ui-language.ts'
import { useSheetForm } from '../../use-sheet-form.ts'
import { shortAccountName } from './short-account-name.ts'

type Props = {
  accounts: readonly string[]
  categories: readonly CategoryRecord[]
  /** Told the id of the new row. */
  onAdded(id: number): void
  onClose(): void
}

/** A transaction typed by hand: cash, or what a bank's file missed. */
export function AddTransactionSheet({ accounts, categories, onAdded, onClose }: Props) {
  const texts = uiTexts.transactions
  // Whatever month is on screen: cash is noted on its day, and who adds something older thinks of its date.
  const [date, setDate] = useState(today)
  const [name, setName] = useState('')
  const [isIncome, setIncome] = useState(false)
  // Entered without regard to direction; isIncome decides the sign in add. The starting 0 keeps
  // the save button off until an amount is given.
  const [amount, setAmount] = useState(0)
  // Null means that no category was picked, which add also turns into needsReview.
  const [categoryId, setCategoryId] = useState<number | null>(null)
  // The dropdown needs an option for this starting value, and accountOptions supplies it even when
  // accounts is empty.
  const [account, setAccount] = useState(cashAccountName)
  const { busy, error, submit } = useSheetForm(onClose)

  // Builds the row from the fields: 12.5 is written as -12.5 with moneyOut chosen and as 12.5 with
  // moneyIn. The name doubles as the merchant and is stored as typed, since trim only serves the
  // test for a blank one. The write is awaited before onAdded is called, so a failed write
  // announces no id.
  const add = async () =>
    onAdded(
      await writeLedger('addTransaction', {
        date,
        name,
        merchant: name,
        amount: isIncome ? amount : -amount,
        categoryId,
        needsReview: categoryId === null,
        account,
      }),
    )

  return (
    <Sheet title={texts.addTitle} onClose={onClose}>
      <form onSubmit={submit(add)}>
        <p>{texts.addLede}</p>
        <LabelledField label={texts.date}>
          <DatePicker value={date} onChange={setDate} label={texts.date} />
        </LabelledField>
        <LabelledField label={texts.nameField}>
          <input
            className="field"
            ref={takeFocus}
            value={name}
            onChange={({ target }) => setName(target.value)}
          />
        </LabelledField>
        <Tabs
          names={['moneyOut', 'moneyIn']}
          labelOf={(name) => texts[name]}
          chosen={isIncome ? 'moneyIn' : 'moneyOut'}
          onChoose={(name) => setIncome(name === 'moneyIn')}
        />
        <LabelledField label={texts.amount}>
          <MoneyInput value={amount} onChange={setAmount} />
        </LabelledField>
        <LabelledField label={texts.category}>
          <CategoryPicker categories={categories} leavesOnly value={categoryId} onChange={setCategoryId} />
        </LabelledField>
        <LabelledField label={texts.account}>
          <Dropdown
            size="lg"
            ariaLabel={texts.account}
            value={account}
            options={accountOptions(accounts)}
            onChange={setAccount}
          />
        </LabelledField>
        <SheetFoot
          error={error}
          cancel={texts.cancel}
          save={busy ? texts.saving : texts.addIt}
          canSave={!busy && name.trim() !== '' && amount > 0}
          onClose={onClose}
        />
      </form>
    </Sheet>
  )
}

/**
 * Puts the cash account last and exactly once, with a label of its own. It is filtered out of
 * accounts first, because a ledger that already has cash rows may list it there, and a second
 * option with the same value would be ambiguous.
 */
function accountOptions(accounts: readonly string[]) {
  return [
    ...accounts
      .filter((name) => name !== cashAccountName)
      .map((name) => ({ value: name, label: shortAccountName(name, accounts) })),
    { value: cashAccountName, label: uiTexts.transactions.cashNoAccount },
  ]
}
