import { FileSpreadsheet } from 'lucide-react'
import type { CsvAnalysis, OpenedFile } from '../../../import/import-records.ts'
import { ErrorLine } from '../../controls/ErrorLine.tsx'
import { LabelledField } from '../../controls/LabelledField.tsx'
import { dayLabel } from '../../texts/dates.ts'
import { ledgerStyle } from '../../texts/money.ts'
import { fillTemplate, pluralize } from '../../texts/templates.ts'
import { uiTexts } from '../../texts/ui-language.ts'
import { CategoryPlanPicker } from './CategoryPlanPicker.tsx'
import { ColumnChoice } from './ColumnChoice.tsx'
import { CountryLine } from './CountryLine.tsx'
import { Counts } from './Counts.tsx'
import { CurrencyCard } from './CurrencyCard.tsx'
import { CurrencyCheckLines } from './CurrencyCheckLines.tsx'
import { DateOrderLine } from './DateOrderLine.tsx'
import { nameWithoutExtension } from './default-account-name.ts'
import { FeedOverlapBox } from './FeedOverlapBox.tsx'
import { FileNotes } from './FileNotes.tsx'
import { isStatementFile, type ReadingChoices } from './file-facts.ts'
import { PreviewTable } from './PreviewTable.tsx'
import { RejectedLines } from './RejectedLines.tsx'
import type { ImportWizard } from './use-import.ts'

type Props = {
  file: OpenedFile
  analysis: CsvAnalysis
  choices: ReadingChoices
  wizard: ImportWizard
  onClose(): void
}

/** The second step: how the file was read, what can be corrected about it, and the button that imports it. */
export function ReviewStep({ file, analysis, choices, wizard, onClose }: Props) {
  const { account, currency, nameOf, correct } = wizard
  const texts = uiTexts.imports
  const hasCard = currency.card !== null && currency.card.kind !== 'none'
  const { dateRange, fileCurrency, currencySeen } = analysis
  const othersAccounts = analysis.accounts.filter((name) => name !== account.proposed)
  const ledgerCurrency = ledgerStyle().currency
  return (
    <div className="importStep">
      <div className="fileLine">
        <FileSpreadsheet className="icon" aria-hidden />
        <strong>{file.name}</strong>
        <button type="button" className="link" onClick={wizard.startOver}>
          {texts.chooseAnother}
        </button>
      </div>
      <FileNotes file={file} analysis={analysis} hasCurrencyCard={hasCard} />
      <FeedOverlapBox {...wizard} overlap={analysis.feedOverlap} />
      {currency.card && (
        <CurrencyCard
          card={currency.card}
          answer={currency.answer}
          busy={wizard.busy}
          onAnswer={currency.give}
          onReopen={currency.reopen}
          nameOf={nameOf}
        />
      )}
      <Counts
        counts={[
          [texts.stats.rows, analysis.totalRows],
          [texts.stats.usable, analysis.usableRows],
          [texts.stats.skipped, analysis.skippedRows || null],
          [
            texts.stats.covers,
            dateRange &&
              fillTemplate(texts.range, { first: dayLabel(dateRange.first), last: dayLabel(dateRange.last) }),
          ],
        ]}
      />
      {!isStatementFile(file) && (
        <ColumnChoice
          analysis={analysis}
          isOpen={wizard.pickerOpen}
          onToggle={() => wizard.setPickerOpen(!wizard.pickerOpen)}
          onPick={(field, column) => correct({ mapping: { ...choices.mapping, [field]: column } })}
        />
      )}
      <DateOrderLine
        analysis={analysis}
        choice={choices.dayFirst}
        onFlip={() => correct({ dayFirst: !analysis.dayFirst })}
      />
      {!hasCard && <CountryLine {...wizard} />}
      {!file.currency && !fileCurrency && !currencySeen && (
        <p className="muted">{fillTemplate(texts.readNotes.noCurrency, { ledger: ledgerCurrency })}</p>
      )}
      {othersAccounts.length === 0 ? (
        <LabelledField
          label={texts.accountName.label}
          hint={
            file.account && account.proposed !== nameWithoutExtension(file.name)
              ? texts.accountName.statementHint
              : texts.accountName.hint
          }
        >
          <input
            className="field"
            value={account.typed}
            onChange={(event) => wizard.typeAccount(event.target.value)}
          />
        </LabelledField>
      ) : (
        <p>{fillTemplate(texts.accountsInFile, { list: othersAccounts.join(', ') })}</p>
      )}
      {analysis.categoryPlan.length > 0 && (
        <CategoryPlanPicker
          plan={analysis.categoryPlan}
          choices={analysis.categoryChoices}
          onPick={(label, leaf) => correct({ categoryMap: { ...choices.categoryMap, [label]: leaf } })}
        />
      )}
      {analysis.warnings.map((warning) => (
        <p key={warning} className="notice amber">
          {warning}
        </p>
      ))}
      <RejectedLines lines={analysis.rejected} />
      <PreviewTable analysis={analysis} currency={currency} />
      <ErrorLine text={wizard.error} />
      <CurrencyCheckLines currency={currency} />
      <div className="actions">
        <button type="button" className="button" onClick={onClose}>
          {texts.cancel}
        </button>
        <button
          type="button"
          className="button primary"
          disabled={wizard.busy || !currency.isSettled || analysis.usableRows === 0}
          onClick={wizard.importFile}
        >
          {wizard.isImporting ? texts.importing : pluralize(texts.importN, analysis.usableRows)}
        </button>
      </div>
    </div>
  )
}
