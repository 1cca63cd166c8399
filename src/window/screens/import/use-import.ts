import { useState } from 'react'
import type { CsvAnalysis, ImportResult, OpenedFile, PickedFile } from '../../../import/import-records.ts'
import type { ImportField } from '../../../import/table/table-records.ts'
import { pickBankFile, saveTable } from '../../browser-dialogs.ts'
import { callLedger, writeLedger } from '../../ledger-query.ts'
import { readDropped } from '../../read-dropped.ts'
import { useSingleFlight } from '../../use-single-flight.ts'
import {
  accountNamer,
  noChoices,
  type ReadingChoices,
  readingOptions,
  refusalText,
  targetAccounts,
} from './file-facts.ts'
import { importTemplateCsv } from './import-template.ts'
import { useCurrencyQuestion } from './use-currency-question.ts'
import { useNewest } from './use-newest.ts'

/** A file, and what the person corrected about its reading. Another record of it has the file read anew. */
type Reading = { file: OpenedFile; choices: ReadingChoices }

/**
 * The way of a file into the ledger: chosen, read, corrected, written. Every correction has the file read anew, so that
 * what is shown last is what is written.
 */
export function useImport(initialFiles: readonly File[], onImported: (result: ImportResult) => void) {
  const [dropped, setDropped] = useState(initialFiles.at(0) ?? null)
  const [templateAt, setTemplateAt] = useState<string | null>(null)
  /** The others that were dropped with it. */
  const [waiting, setWaiting] = useState(initialFiles.slice(1))
  const [reading, setReading] = useState<Reading | null>(null)
  const [read, setRead] = useState<{ analysis: CsvAnalysis; reading: Reading } | null>(null)
  const [readError, setReadError] = useState<string | null>(null)
  const [result, setResult] = useState<ImportResult | null>(null)
  const [isImporting, setImporting] = useState(false)
  /** The account as the person typed it, for this file only. */
  const [typedAccount, setTypedAccount] = useState<string | null>(null)
  const [skipFeedOverlap, setSkipFeedOverlap] = useState(true)
  const { busy: isActing, error: actionError, run, clearError } = useSingleFlight()

  // The last reading stays in view while the next one runs.
  const review =
    reading && read?.reading.file === reading.file ? { ...reading, analysis: read.analysis } : null
  const isReading = dropped !== null || (reading !== null && read?.reading !== reading)
  const offered = review?.analysis.account ?? ''
  const account = { typed: typedAccount ?? offered, offered }
  const nameOf = accountNamer(account.typed, offered)
  const accounts = review ? targetAccounts(review.analysis.accounts, nameOf, offered) : []
  const currency = useCurrencyQuestion({
    file: review?.file ?? null,
    analysis: review?.analysis ?? null,
    accounts,
    act,
    readAgain,
  })

  useNewest(dropped, {
    work: readDropped,
    onAnswer: open,
    onFailure(reason) {
      setDropped(null)
      setReadError(reason)
    },
  })
  useNewest(reading, {
    work: ({ file, choices }) =>
      callLedger('analyzeCsv', file.text, file.name, readingOptions(file, choices)),
    onAnswer(analysis, of) {
      setRead({ analysis, reading: of })
      setTypedAccount((typed) => typed || null)
    },
    onFailure(reason) {
      setReading(null)
      setReadError(reason)
    },
  })

  /** Begins with another file, of which nothing is chosen yet. */
  function open(file: PickedFile): void {
    setDropped(null)
    clearErrors()
    if (file.refused !== undefined) {
      setReadError(refusalText(file))
      return
    }
    setReading({ file, choices: noChoices })
    setSkipFeedOverlap(true)
    currency.startOver()
    setTypedAccount(null)
  }

  function readAgain(changes: Partial<ReadingChoices> = {}): void {
    clearErrors()
    setReading((last) => last && { ...last, choices: { ...last.choices, ...changes } })
  }

  function clearErrors(): void {
    setReadError(null)
    clearError()
  }

  /** Runs one action at a time and shows why it failed. */
  function act(action: () => unknown): Promise<boolean> {
    return run(() => {
      setReadError(null)
      return action()
    })
  }

  function startOver(): void {
    clearErrors()
    setReading(null)
    setResult(null)
    currency.startOver()
  }

  async function importFile(): Promise<void> {
    if (!review) return
    const { file, analysis, choices } = review
    const options = readingOptions(file, choices)
    await act(async () => {
      setImporting(true)
      const written = await writeLedger('importCsv', file.name, file.text, nameOf(offered), {
        ...options,
        // The name that the person typed must not turn signs that were shown, nor days.
        cardSigned: options.cardSigned ?? analysis.cardSigned,
        dayFirst: options.dayFirst ?? analysis.dayFirst,
        signsChosen: choices.cardSigned !== undefined,
        offeredAccount: offered,
        skipFeedOverlap,
        ...currency.importOptions(),
      })
      currency.finish(written)
      setResult(written)
      onImported(written)
    })
    setImporting(false)
  }

  return {
    review,
    result,
    busy: isReading || isActing,
    isReading,
    isImporting,
    error: readError ?? actionError,
    account,
    nameOf,
    skipFeedOverlap,
    currency,
    importFile,
    setSkipFeedOverlap,
    correct: readAgain,
    pickColumn(field: ImportField, column: number): void {
      // Amounts of another column can be in another currency than the one that was asked about.
      if (field === 'amount' || field === 'debit' || field === 'credit') currency.reopen()
      readAgain({ mapping: { ...reading?.choices.mapping, [field]: column } })
    },
    pickFile: () =>
      act(async () => {
        const file = await pickBankFile()
        if (file) open(file)
      }),
    dropFiles([file, ...others]: File[]): void {
      clearErrors()
      setReading(null)
      setDropped(file)
      setWaiting((files) => [...others, ...files])
    },
    startOver,
    /** How many files that were dropped with others are still to be opened. */
    waiting: waiting.length,
    openNext(): void {
      startOver()
      setDropped(waiting.at(0) ?? null)
      setWaiting(waiting.slice(1))
    },
    typeAccount: setTypedAccount,
    saveTemplate: () =>
      act(async () => setTemplateAt(await saveTable('orvel-import-template.csv', importTemplateCsv))),
    /** Where the template was saved. */
    templateAt,
    changeRegion: (code: string) =>
      act(async () => {
        await writeLedger('setRegion', code)
        readAgain()
      }),
  }
}

export type ImportWizard = ReturnType<typeof useImport>
