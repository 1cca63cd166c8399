/*
 * Draws one table from two sources: first the accounts whose record carries a balance, then the
 * names that still lack one, with dashes in place of figures. Nothing is edited or stored here.
 * Each button builds an AccountEntry for its row, or takes the blank one for a new account, and
 * hands it to onEdit, so the parent decides what opens. When both sources are empty the table is
 * left out and only the heading with its add button remains.
 */
import type { AccountRecord } from '../../../budget/ledger/accounts.ts'
import { today } from '../../app-state.ts'
import { accountLabel } from '../../texts/account-label.ts'
import { fullDayLabel } from '../../texts/dates.ts'
import { formatMoney } from '../../texts/money.ts'
import { fillTemplate } from '../../texts/templates.ts'
import { uiTexts } from '../../texts/ui-language.ts'
import {
  type AccountEntry,
  accountKindLabel,
  missingEntry,
  newAccount,
  storedEntry,
} from './account-entry.ts'

type Props = {
  accounts: readonly AccountRecord[]
  /**
   * Names only: a name here may still have a record in accounts, one without a balance, and
   * missingEntry looks it up there.
   */
  missingBalances: readonly string[]
  onEdit(account: AccountEntry): void
}

/**
 * Stands for a figure that does not exist, which is not the same as zero.
 */
const none = '—'

/** The balances that the person has entered, and the accounts that still want one. */
export function AccountsTable({ accounts, missingBalances, onEdit }: Props) {
  const texts = uiTexts.habits.accounts
  // A record may exist without a balance, so the flag decides and not the presence of the record.
  // The unfiltered accounts still go to missingEntry, which takes the kind and limit from such a
  // record.
  const stored = accounts.filter((account) => account.has_balance === 1)
  return (
    <section>
      <header className="sectionHead">
        <h2>{texts.title}</h2>
        <button type="button" className="link" onClick={() => onEdit(newAccount)}>
          {texts.add}
        </button>
        <p>{texts.note}</p>
      </header>
      {stored.length + missingBalances.length > 0 && (
        <table className="table accounts">
          <thead>
            <tr>
              <th>{texts.colAccount}</th>
              <th>{texts.colKind}</th>
              <th className="figure">{texts.colBalance}</th>
              <th className="figure">{texts.colLimit}</th>
              <th />
            </tr>
          </thead>
          <tbody>
            {stored.map((account) => (
              <StoredAccount
                key={account.name}
                account={account}
                onEdit={() => onEdit(storedEntry(account))}
              />
            ))}
            {missingBalances.map((name) => (
              <tr key={name}>
                <td>{accountLabel(name)}</td>
                <td className="muted">
                  <i>{texts.noBalance}</i>
                </td>
                <td className="figure">{none}</td>
                <td className="figure">{none}</td>
                <td className="figure">
                  <button type="button" className="link" onClick={() => onEdit(missingEntry(name, accounts))}>
                    {texts.setIt}
                  </button>
                </td>
              </tr>
            ))}
          </tbody>
        </table>
      )}
    </section>
  )
}

function StoredAccount({ account, onEdit }: { account: AccountRecord; onEdit(): void }) {
  // Only a limit of null gives the dash; a limit of 0 is formatted as an amount.
  const { name, kind, balance, credit_limit: limit, as_of: day, currency } = account
  return (
    <tr>
      <td>
        {accountLabel(name)}
        {currency && <span className="muted"> · {currency}</span>}
      </td>
      <td className="muted">
        {accountKindLabel(kind)}
        {/* No bank file brings a newer one: an old balance must not pass for today's. */}
        {day < today() && (
          <small>{fillTemplate(uiTexts.habits.accounts.balanceOf, { day: fullDayLabel(day) })}</small>
        )}
      </td>
      <td className="figure">{formatMoney(balance, { currency, cents: true })}</td>
      <td className="figure">{limit === null ? none : formatMoney(limit, { currency })}</td>
      <td className="figure">
        <button type="button" className="link" onClick={onEdit}>
          {uiTexts.habits.edit}
        </button>
      </td>
    </tr>
  )
}
