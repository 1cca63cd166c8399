import { Check, X } from 'lucide-react'
import { useState } from 'react'
import type { CsvAnalysis } from '../../../import/import-records.ts'
import type { ColumnMapping, ImportField } from '../../../import/table/table-records.ts'
import { Dropdown } from '../../controls/Dropdown.tsx'
import { fillTemplate } from '../../texts/templates.ts'
import { uiTexts } from '../../texts/ui-language.ts'
import { importColumns, lacksColumn } from './file-facts.ts'

type Props = {
  analysis: CsvAnalysis
  /** The columns that the person picked. */
  picked: Partial<ColumnMapping>
  onPick(field: ImportField, column: number): void
}

/** Which columns were found, and the lists to pick them by hand. */
export function ColumnChoice({ analysis, picked, onPick }: Props) {
  const [isOpen, setOpen] = useState(lacksColumn(analysis))
  const texts = uiTexts.imports
  return (
    <section className="lines">
      <FoundColumns {...analysis} />
      <p>
        <button type="button" className="link" aria-expanded={isOpen} onClick={() => setOpen(!isOpen)}>
          {isOpen ? texts.donePicking : texts.pickColumns}
        </button>
      </p>
      {isOpen && <ColumnPickers {...analysis} picked={picked} onPick={onPick} />}
    </section>
  )
}

const shownColumns = ['date', 'description', 'merchant', 'amount', 'category', 'account'] as const

function FoundColumns({ headers, mapping }: Pick<CsvAnalysis, 'headers' | 'mapping'>) {
  const texts = uiTexts.imports
  return (
    <dl className="factRow">
      {shownColumns.map((field) => {
        const sides = field === 'amount' && mapping.amount < 0 ? [mapping.debit, mapping.credit] : []
        const columns = [mapping[field], ...sides].filter((column) => column >= 0)
        const header = columns.map((column) => headerName(headers, column)).join(' · ') || null
        const Mark = header === null ? X : Check
        return (
          <div key={field}>
            <dt>
              <Mark className={`icon ${header === null ? 'muted' : 'pos'}`} aria-hidden />
              {texts.columns[field]}
            </dt>
            <dd className={header === null ? 'muted' : ''} title={header ?? undefined}>
              {header ?? texts.notFound}
            </dd>
          </div>
        )
      })}
    </dl>
  )
}

function ColumnPickers({
  headers,
  mapping,
  picked,
  onPick,
}: Pick<CsvAnalysis, 'headers' | 'mapping'> & Pick<Props, 'picked' | 'onPick'>) {
  const texts = uiTexts.imports
  const options = [
    { value: '-1', label: texts.notInFile },
    ...headers.map((_header, column) => ({ value: String(column), label: headerName(headers, column) })),
  ]
  return (
    <div className="card filled columnPickers">
      {importColumns.map((field) => (
        <div key={field} className="labelled">
          <span>{texts.columns[field]}</span>
          <Dropdown
            size="sm"
            ariaLabel={fillTemplate(texts.columnAria, { label: texts.columns[field] })}
            // A pick shows at once, the file is read meanwhile.
            value={String(picked[field] ?? mapping[field])}
            options={options}
            onChange={(value) => onPick(field, Number(value))}
          />
        </div>
      ))}
      <small>{texts.pickHint}</small>
    </div>
  )
}

/** What a column is called; one without a name by its place. */
function headerName(headers: readonly string[], column: number): string {
  return headers[column]?.trim() || fillTemplate(uiTexts.imports.columnN, { n: column + 1 })
}
