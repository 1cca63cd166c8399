import { Check } from 'lucide-react'
import type { CsvAnalysis, OpenedFile } from '../../../import/import-records.ts'
import { ledgerStyle } from '../../texts/money.ts'
import { uiTexts } from '../../texts/ui-language.ts'
import { isStatementFile } from './file-facts.ts'
import { currencyNoteKey } from './import-currency.ts'
import { resolveReadNote } from './read-notes.ts'

type Props = {
  file: OpenedFile
  analysis: CsvAnalysis
  /** The currency card says what the note on the currency would. */
  hasCurrencyCard: boolean
}

/** What kind of file it is, and what the reading decided, assumed or left out. */
export function FileNotes({ file, analysis, hasCurrencyCard }: Props) {
  const { formatNote, statementNote } = uiTexts.imports
  const isStatement = isStatementFile(file)
  const kind = file.format.replace(/^camt05\d$/, 'camt')
  const ownNote = Object.hasOwn(statementNote, kind)
    ? statementNote[kind as keyof typeof statementNote]
    : null
  const notes = [
    ...file.warnings,
    ...(analysis.notes ?? []),
    ...(hasCurrencyCard ? [] : [currencyNote(file, analysis)]),
  ].filter((note) => note !== null)
  return (
    <>
      {!isStatement && <KindLine text={formatNote[analysis.format]} isSure />}
      {file.format !== 'csv' && <KindLine text={ownNote ?? statementNote.other} isSure={isStatement} />}
      {notes.map((note) => (
        <p key={note} className="notice amber">
          {resolveReadNote(note)}
        </p>
      ))}
    </>
  )
}

function KindLine({ text, isSure }: { text: string; isSure: boolean }) {
  return (
    <p className="kind">
      {isSure && <Check className="icon" aria-hidden />}
      {text}
    </p>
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
