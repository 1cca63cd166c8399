import type { CsvAnalysis, OpenedFile } from '../../../import/import-records.ts'
import { ledgerStyle } from '../../texts/money.ts'
import { ownText } from '../../texts/own-text.ts'
import { uiTexts } from '../../texts/ui-language.ts'
import { CheckedLine } from './CheckedLine.tsx'
import { isStatementFile, lacksColumn } from './file-facts.ts'
import { currencyNoteKey } from './import-currency.ts'
import { resolveReadNote } from './read-notes.ts'

type Props = {
  file: OpenedFile
  analysis: CsvAnalysis
  /** Unless the currency card says what the note on the currency would. */
  withCurrency: boolean
}

/** What kind of file it is, and what the reading decided, assumed or left out. */
export function FileNotes({ file, analysis, withCurrency }: Props) {
  const { formatNote, statementNote } = uiTexts.imports
  const isStatement = isStatementFile(file)
  const kind = file.format.replace(/^camt05\d$/, 'camt')
  const notes = [
    ...file.warnings,
    ...(analysis.notes ?? []),
    ...(withCurrency ? [currencyNote(file, analysis)] : []),
    // Why nothing can be imported; else they stand beside the rows.
    ...(analysis.usableRows === 0 ? analysis.warnings : []),
  ].filter((note) => note !== null)
  const hasNamedColumns = !lacksColumn(analysis) && analysis.headers.some((header) => header.trim())
  const kindNote = ownText(statementNote, kind) ?? statementNote.other
  return (
    <>
      <div className="lines">
        {!isStatement && hasNamedColumns && <CheckedLine>{formatNote[analysis.format]}</CheckedLine>}
        {file.format !== 'csv' && (isStatement ? <CheckedLine>{kindNote}</CheckedLine> : <p>{kindNote}</p>)}
      </div>
      {notes.length > 0 && (
        <ul className="notice amber noteList">
          {[...new Set(notes.map(resolveReadNote))].map((note) => (
            <li key={note}>{note}</li>
          ))}
        </ul>
      )}
    </>
  )
}

function currencyNote(
  { currency }: OpenedFile,
  { fileCurrency, fileCurrencyBy, currencySeen }: CsvAnalysis,
): string | null {
  const ledger = ledgerStyle()
  if (currency) return currencyNoteKey(currency, ledger.currency)
  const isGuess = fileCurrencyBy !== undefined && fileCurrencyBy !== 'stated'
  if (fileCurrency && !isGuess) return currencyNoteKey(fileCurrency, ledger.currency)
  if (currencySeen && currencySeen !== ledger.symbol && currencySeen !== ledger.currency) {
    return currencyNoteKey(currencySeen, ledger.currency)
  }
  return currencyNoteKey(fileCurrency, ledger.currency, fileCurrencyBy)
}
