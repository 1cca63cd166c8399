import { useState } from 'react'
import { Dropdown } from '../../controls/Dropdown.tsx'
import { Flag } from '../../controls/Flag.tsx'
import { regionOptions } from '../../controls/region-options.ts'
import { takeFocus } from '../../controls/take-focus.ts'
import { useLedgerStyle } from '../../texts/money.ts'
import { splitTemplate } from '../../texts/templates.ts'
import { uiTexts } from '../../texts/ui-language.ts'
import type { ImportWizard } from './use-import.ts'

type Props = Pick<ImportWizard, 'regions' | 'loadRegions' | 'changeRegion' | 'busy'>

/** In which currency the amounts land, and the way to another country. */
export function CountryLine({ regions, loadRegions, changeRegion, busy }: Props) {
  const { region, currency } = useLedgerStyle()
  const [isAsked, setAsked] = useState(false)
  const texts = uiTexts.imports.currency
  const [before, after] = splitTemplate(texts.lead, 'currency')
  return (
    <p>
      {before}
      <Flag code={region} size={16} /> <strong>{currency}</strong>
      {after}{' '}
      {regions ? (
        <span ref={isAsked ? focusInside : undefined}>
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
          onClick={() => {
            setAsked(true)
            void loadRegions()
          }}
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
