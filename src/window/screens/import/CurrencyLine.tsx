import type { ReactNode } from 'react'
import { Flag } from '../../controls/Flag.tsx'
import { flagForCurrency } from '../../controls/flags.ts'
import { styleForCurrency } from '../../texts/money.ts'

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

/** The flag that stands for a currency; nothing for one that no country uses. */
export function CurrencyFlag({ currency }: { currency: string }) {
  const code = flagForCurrency(currency, styleForCurrency(currency).region)
  return <Flag code={code} size={16} />
}
