import { useState } from 'react'
import type { CurrencyStyle } from '../../../budget/money/money-style.ts'
import { Dropdown } from '../../controls/Dropdown.tsx'
import { Flag } from '../../controls/Flag.tsx'
import { regionOptions } from '../../controls/region-options.ts'
import { takeFocus } from '../../controls/take-focus.ts'
import { callLedger } from '../../ledger-query.ts'
import { useLedgerStyle } from '../../texts/money.ts'
import { splitTemplate } from '../../texts/templates.ts'
import { uiTexts } from '../../texts/ui-language.ts'
import type { ImportWizard } from './use-import.ts'

type Props = Pick<ImportWizard, 'changeRegion' | 'busy'>

/** In which currency the amounts land, and the way to another country. */
export function CountryLine({ changeRegion, busy }: Props) {
  const { region, currency } = useLedgerStyle()
  const [regions, setRegions] = useState<CurrencyStyle[] | null>(null)
  const texts = uiTexts.imports.currency
  const [before, after] = splitTemplate(texts.lead, 'currency')
  return (
    <p>
      {before}
      <Flag code={region} /> <strong>{currency}</strong>
      {after}{' '}
      {regions ? (
        <span ref={focusInside}>
          <Dropdown
            size="sm"
            ariaLabel={texts.aria}
            value={region}
            options={regionOptions(regions)}
            onChange={changeRegion}
            disabled={busy}
          />
        </span>
      ) : (
        <button
          type="button"
          className="link"
          // A failure leaves the link there, to be pressed again.
          onClick={() => callLedger('regions').then(setRegions, () => {})}
        >
          {texts.change}
        </button>
      )}
    </p>
  )
}

/** The list takes the place of the link that was pressed, and its focus. */
function focusInside(element: HTMLElement | null) {
  takeFocus(element?.querySelector('button') ?? null)
}
