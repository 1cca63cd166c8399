/*
 * Lays out what was found in a file, with the controls that correct it next to each finding. No
 * correction is kept here: each goes to the wizard, which has the file read anew and passes a
 * fresh analysis down, while the last one stays in view with aria-busy set. The foot stands
 * outside the inert block, because it has to lock its own buttons and show how the import goes.
 */
import { FileSpreadsheet } from 'lucide-react'
import type { CsvAnalysis, OpenedFile } from '../../../import/import-records.ts'
import { takeFocus } from '../../controls/take-focus.ts'
import { styleForCurrency, useLedgerStyle } from '../../texts/money.ts'
import { uiTexts } from '../../texts/ui-language.ts'
import { AccountLine } from './AccountLine.tsx'
import { CategoryPlanPicker } from './CategoryPlanPicker.tsx'
import { ColumnChoice } from './ColumnChoice.tsx'
import { CountryLine } from './CountryLine.tsx'
import { Counts } from './Counts.tsx'
import { CurrencyCard } from './CurrencyCard.tsx'
import { DateOrderLine } from './DateOrderLine.tsx'
import { daySpan } from './day-span.ts'
import { FeedOverlapBox } from './FeedOverlapBox.tsx'
import { FileNotes } from './FileNotes.tsx'
import { isStatementFile, type ReadingChoices } from './file-facts.ts'
import { unnamedCurrencyNote } from './import-currency.ts'
import { PreviewTable } from './PreviewTable.tsx'
import { RejectedLines } from './RejectedLines.tsx'
import { ReviewFoot } from './ReviewFoot.tsx'
import { resolveReadNote } from './read-notes.ts'
import { SignLine } from './SignLine.tsx'
import type { ImportWizard } from './use-import.ts'

type Props = {
  file: OpenedFile
  /**
   * Belongs to this very file, but can be one reading behind the choices: useImport keeps the
   * previous analysis until the next one arrives.
   */
  analysis: CsvAnalysis
  choices: ReadingChoices
  wizard: ImportWizard
  onClose(): void
}

/** The second step: how the file was read, what can be corrected about it, and the button that imports it. */
export function ReviewStep({ file, analysis, choices, wizard, onClose }: Props) {
  // correct lays its changes over the last choices one level deep, so a map has to be handed over
  // whole. With { Food: 3 } chosen, picking 7 for Rent sends { Food: 3, Rent: 7 }; sending Rent
  // alone would drop Food. The day order and the sign are turned from the analysis instead, since
  // the choices hold neither until the person first turns it.
  const { currency, correct } = wizard
  const texts = uiTexts.imports
  // Stands in when currency.ofAccounts is null, which means the accounts take the ledger's
  // currency. The decimals of the resulting style pick the note on an unnamed currency: with 0
  // decimals and 10 preview rows, 6 amounts with fractions give the note that doubts the currency,
  // while 5 give the plain one.
  const ledger = useLedgerStyle()
  // Any one of file.currency, fileCurrency and currencySeen is enough to drop the note on an
  // unnamed currency; it shows only when all three are empty.
  const { dateRange, fileCurrency, currencySeen } = analysis
  return (
    <div className="importStep" aria-busy={wizard.isReading}>
      {/* What is being written can no longer be corrected. */}
      <div className="findings" inert={wizard.isImporting}>
        <div className="group">
          <div className="fileLine">
            <FileSpreadsheet className="icon" aria-hidden />
            <h4 ref={takeFocus} tabIndex={-1}>
              {file.name}
            </h4>
            <button type="button" className="link" onClick={wizard.startOver}>
              {texts.chooseAnother}
            </button>
          </div>
          <FileNotes file={file} analysis={analysis} withCurrency={currency.hasNoCard} />
        </div>
        <FeedOverlapBox {...wizard} overlap={analysis.feedOverlap} />
        <CurrencyCard {...currency} busy={wizard.busy} nameOf={wizard.nameOf} />
        <div className="group">
          <Counts
            counts={[
              [texts.stats.rows, analysis.totalRows],
              [texts.stats.usable, analysis.usableRows],
              [texts.stats.skipped, analysis.skippedRows || null],
              [texts.stats.covers, dateRange && daySpan(dateRange)],
            ]}
          />
          {!isStatementFile(file) && analysis.headers.length > 0 && (
            <ColumnChoice analysis={analysis} picked={choices.mapping} onPick={wizard.pickColumn} />
          )}
          <div className="lines">
            <DateOrderLine
              analysis={analysis}
              choice={choices.dayFirst}
              onFlip={() => correct({ dayFirst: !analysis.dayFirst })}
            />
            <SignLine analysis={analysis} onTurn={() => correct({ cardSigned: !analysis.cardSigned })} />
            {currency.hasNoCard && <CountryLine {...wizard} />}
            {!file.currency && !fileCurrency && !currencySeen && (
              <p className="muted">
                {resolveReadNote(
                  unnamedCurrencyNote(
                    analysis.preview,
                    styleForCurrency(currency.ofAccounts ?? ledger.currency),
                  ),
                )}
              </p>
            )}
          </div>
        </div>
        <AccountLine {...wizard} file={file} analysis={analysis} />
        <CategoryPlanPicker
          plan={analysis.categoryPlan}
          choices={analysis.categoryChoices}
          onPick={(label, id) => correct({ categoryMap: { ...choices.categoryMap, [label]: id } })}
        />
        <div className="lines">
          {analysis.usableRows > 0 &&
            analysis.warnings.map((text) => <p key={text}>{resolveReadNote(text)}</p>)}
          <RejectedLines lines={analysis.rejected} />
        </div>
        <PreviewTable {...wizard} analysis={analysis} />
      </div>
      <ReviewFoot wizard={wizard} analysis={analysis} onClose={onClose} />
    </div>
  )
}
