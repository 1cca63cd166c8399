import { useState } from 'react'
import { allAccountKinds, holdingOf } from '../../../bridge/all-account-kinds.ts'
import type { AccountRecord } from '../../../budget/ledger/accounts.ts'
import { Dropdown } from '../../controls/Dropdown.tsx'
import { LabelledField } from '../../controls/LabelledField.tsx'
import { MoneyInput } from '../../controls/MoneyInput.tsx'
import { takeFocus } from '../../controls/take-focus.ts'
import { writeLedger } from '../../ledger-query.ts'
import { accountLabel } from '../../texts/account-label.ts'
import { fillTemplate } from '../../texts/templates.ts'
import { uiTexts } from '../../texts/ui-language.ts'
import { type AccountEntry, accountKindLabel, missingEntry } from './account-entry.ts'
import { RecordSheet } from './RecordSheet.tsx'

type Props = {
  account: AccountEntry
  /** All accounts that something is stored about. */
  accounts: readonly AccountRecord[]
  onClose(): void
}

/** What an account is called, and what it holds or owes today, which is not taken from bank files. */
export function AccountBalanceSheet({ account, accounts, onClose }: Props) {
  const texts = uiTexts.habits.accounts
  const isNew = account.name === ''
  const hasBalance = accounts.some(({ name, has_balance }) => name === account.name && has_balance === 1)
  const [draft, setDraft] = useState<Partial<AccountEntry>>({})
  const change = (changes: Partial<AccountEntry>) => setDraft((before) => ({ ...before, ...changes }))

  const label = accountLabel(account.name)
  const name = draft.name ?? label
  // A new name can be that of an account that an import knows as a card: its debt must not begin as cash.
  const known = isNew ? missingEntry(name.trim(), accounts) : account
  const { kind, balance, limit } = { ...known, ...draft }
  // Without a limit the ledger keeps the one it has.
  const newLimit = kind === 'credit' ? limit : null
  const newName = name.trim() === label ? account.name : name.trim()
  async function save(): Promise<void> {
    const isRenamed = !isNew && newName !== account.name
    if (isRenamed) await writeLedger('renameAccount', account.name, newName)
    // A new name alone says nothing of the balance today.
    const isOnlyRenamed = isRenamed && Object.keys(draft).every((field) => field === 'name')
    if (!isOnlyRenamed) await writeLedger('setAccount', newName, kind, balance, newLimit)
  }
  return (
    <RecordSheet
      title={isNew ? texts.add : fillTemplate(texts.balanceFor, { name: label })}
      isComplete={newName !== ''}
      onSave={save}
      removal={
        // What has none yet would stand in the table as before.
        hasBalance
          ? { label: uiTexts.habits.remove, onRemove: () => writeLedger('removeAccount', account.name) }
          : undefined
      }
      onClose={onClose}
    >
      <LabelledField label={texts.fieldName} hint={isNew ? texts.fieldNameHint : texts.renameHint}>
        <input
          className="field"
          ref={isNew ? takeFocus : undefined}
          value={name}
          onChange={({ target }) => change({ name: target.value })}
        />
      </LabelledField>
      <LabelledField label={texts.colKind}>
        <Dropdown
          size="lg"
          ariaLabel={texts.colKind}
          value={kind}
          options={allAccountKinds.map((value) => ({ value, label: accountKindLabel(value) }))}
          placeholder={accountKindLabel(kind)}
          onChange={(value) => change({ kind: value })}
        />
      </LabelledField>
      <LabelledField
        label={texts.colBalance}
        hint={holdingOf(kind) === 'debt' ? texts.balanceHintOwed : texts.balanceHintHeld}
      >
        <MoneyInput autoFocus={!isNew} value={balance} onChange={(value) => change({ balance: value })} />
      </LabelledField>
      {kind === 'credit' && (
        <LabelledField label={texts.colLimit} hint={texts.limitHint}>
          <MoneyInput value={limit ?? 0} onChange={(value) => change({ limit: value })} />
        </LabelledField>
      )}
    </RecordSheet>
  )
}
