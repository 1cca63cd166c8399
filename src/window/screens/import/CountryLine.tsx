import { Dropdown } from '../../controls/Dropdown.tsx'
import { Flag } from '../../controls/Flag.tsx'
import { regionOptions } from '../../controls/region-options.ts'
import { useLedgerStyle } from '../../texts/money.ts'
import { splitTemplate } from '../../texts/templates.ts'
import { uiTexts } from '../../texts/ui-language.ts'
import type { ImportWizard } from './use-import.ts'

/** In which currency the amounts land, and the way to another country. */
export function CountryLine({
  regions,
  loadRegions,
  changeRegion,
  busy,
}: Pick<ImportWizard, 'regions' | 'loadRegions' | 'changeRegion' | 'busy'>) {
  const { region, currency } = useLedgerStyle()
  const texts = uiTexts.imports.currency
  const [before, after] = splitTemplate(texts.lead, 'currency')
  return (
    <p className="withFlag">
      {before}
      <Flag code={region} size={16} /> <strong>{currency}</strong>
      {after}{' '}
      {regions ? (
        <Dropdown
          size="sm"
          ariaLabel={texts.aria}
          value={region}
          options={regionOptions(regions)}
          onChange={changeRegion}
          disabled={busy}
        />
      ) : (
        <button type="button" className="link" onClick={loadRegions}>
          {texts.change}
        </button>
      )}
    </p>
  )
}
