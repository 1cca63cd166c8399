import { Check, X } from 'lucide-react'
import type { CsvAnalysis } from '../../../import/import-records.ts'
import type { ImportField } from '../../../import/table/table-records.ts'
import { Dropdown } from '../../controls/Dropdown.tsx'
import { fillTemplate } from '../../texts/templates.ts'
import { uiTexts } from '../../texts/ui-language.ts'
import { importColumns } from './file-facts.ts'

type Props = {
  analysis: CsvAnalysis
  isOpen: boolean
  onToggle(): void
  onPick(field: ImportField, column: number): void
}

/** Which columns were found, and the lists to pick them by hand. */
export function ColumnChoice({ analysis, isOpen, onToggle, onPick }: Props) {
  const { headers, mapping } = analysis
  const texts = uiTexts.imports
  const columnOf = (field: ImportField) => mapping[field] ?? -1
  const shown = ['date', 'description', 'merchant', 'amount', 'category', 'account'] as const
  const options = [
    { value: '-1', label: texts.notInFile },
    ...headers.map((header, column) => ({
      value: String(column),
      label: header.trim() || fillTemplate(texts.columnN, { n: column + 1 }),
    })),
  ]
  return (
    <section className="columns">
      <ul>
        {shown.map((field) => {
          const column = field === 'amount' && columnOf('amount') < 0 ? columnOf('debit') : columnOf(field)
          const Mark = column >= 0 ? Check : X
          return (
            <li key={field} className={column >= 0 ? 'pos' : 'muted'}>
              <Mark className="icon" aria-hidden />
              {texts.columns[field]}{' '}
              <span>{column >= 0 ? headers[column]?.trim() || '?' : texts.notFound}</span>
            </li>
          )
        })}
      </ul>
      <button type="button" className="link" aria-expanded={isOpen} onClick={onToggle}>
        {isOpen ? texts.donePicking : texts.pickColumns}
      </button>
      {isOpen && (
        <div className="card filled">
          <div className="pickers">
            {importColumns.map((field) => (
              <div key={field} className="labelled">
                <span>{texts.columns[field]}</span>
                <Dropdown
                  size="sm"
                  ariaLabel={fillTemplate(texts.columnAria, { label: texts.columns[field] })}
                  value={String(columnOf(field))}
                  options={options}
                  onChange={(value) => onPick(field, Number(value))}
                />
              </div>
            ))}
          </div>
          <small>{texts.pickHint}</small>
        </div>
      )}
    </section>
  )
}
