import type { ReactNode } from 'react'
import { Flag } from '../../controls/Flag.tsx'
import { flagForCurrency } from '../../controls/flags.ts'
import { styleForCurrency } from '../../texts/money.ts'
import { fillTemplate, type PluralForms, pluralize } from '../../texts/templates.ts'
import { uiTexts } from '../../texts/ui-language.ts'

type Props = {
  /** Whose flag stands first; none for a line about several. */
  currency?: string
  children: ReactNode
  /** What can be done about it. */
  action?: { label: string; busy: boolean; onAct(): void }
}

/** A line that says which currency something is in. */
export function CurrencyLine({ currency, children, action }: Props) {
  return (
    <p>
      {currency && <CurrencyFlag currency={currency} />} {children}
      {action && (
        <>
          <span className="muted"> · </span>
          <button type="button" className="link" disabled={action.busy} onClick={action.onAct}>
            {action.label}
          </button>
        </>
      )}
    </p>
  )
}

type ChosenProps = {
  code: string
  accounts: readonly string[]
  /** The whole ledger was switched to it. */
  isSwitched: boolean
  /** How the accounts are told to be in it. */
  forms: PluralForms
  busy: boolean
  /** Missing where there is no way back. */
  onAct?(): void
}

/** The currency that the person chose for a file, and the way back. */
export function ChosenCurrencyLine({ code, accounts, isSwitched, forms, busy, onAct }: ChosenProps) {
  const { switched, undo, change } = uiTexts.imports.currencyCard
  return (
    <CurrencyLine currency={code} action={onAct && { label: isSwitched ? undo : change, busy, onAct }}>
      {isSwitched ? fillTemplate(switched, { code }) : pluralize(forms, accounts.length, { code })}
    </CurrencyLine>
  )
}

/** The flag that stands for a currency; nothing for one that no country uses. */
export function CurrencyFlag({ currency }: { currency: string }) {
  const code = flagForCurrency(currency, styleForCurrency(currency).region)
  return <Flag code={code} />
}
