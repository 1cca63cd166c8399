import { useEffect, useRef, useState } from 'react'
import type { CurrencyStyle } from '../../../budget/money/money-style.ts'
import type { CsvAnalysis, ImportResult, OpenedFile, PickedFile } from '../../../import/import-records.ts'
import { callLedger, writeLedger } from '../../ledger-query.ts'
import { mainRpc } from '../../main-rpc.ts'
import { readDropped } from '../../read-dropped.ts'
import { errorText } from '../../texts/error-text.ts'
import { useSingleFlight } from '../../use-single-flight.ts'
import { defaultAccountName } from './default-account-name.ts'
import {
  accountNamer,
  isStatementFile,
  lacksColumn,
  noChoices,
  type ReadingChoices,
  readingOptions,
  refusalText,
  targetAccounts,
} from './file-facts.ts'
import { importTemplateCsv } from './import-template.ts'
import { useCurrencyQuestion } from './use-currency-question.ts'

/** A file as it was read, with what the person corrected. */
type Review = { file: OpenedFile; analysis: CsvAnalysis; choices: ReadingChoices }

/**
 * The way of a file into the ledger: chosen, read, corrected, written. Every correction has the file read anew, so that
 * what is shown last is what is written.
 */
export function useImport(initialFile: PickedFile | null) {
  const [review, setReview] = useState<Review | null>(null)
  const [result, setResult] = useState<ImportResult | null>(null)
  const [isReading, setReading] = useState(false)
  const [readError, setReadError] = useState<string | null>(null)
  const [account, setAccount] = useState({ typed: '', proposed: '' })
  const [pickerOpen, setPickerOpen] = useState(false)
  const [skipFeedOverlap, setSkipFeedOverlap] = useState(true)
  const [regions, setRegions] = useState<CurrencyStyle[] | null>(null)
  const [isImporting, setImporting] = useState(false)
  const { busy: isActing, error: actionError, run, clearError } = useSingleFlight()
  /** Only what the newest reading answers counts. */
  const newestReading = useRef(0)

  const nameOf = accountNamer(account.typed, account.proposed)
  const accounts = review ? targetAccounts(review.analysis.accounts, nameOf, account.proposed) : []
  const currency = useCurrencyQuestion({
    file: review?.file ?? null,
    analysis: review?.analysis ?? null,
    accounts,
    run,
    readAgain: () => (review ? read(review.file, review.choices) : Promise.resolve()),
  })

  /** Reads a file anew with what the person chose; a file of its own begins without choices. */
  async function read(file: PickedFile, choices = noChoices): Promise<void> {
    const reading = ++newestReading.current
    if (file.refused !== undefined) {
      setReading(false)
      setReadError(refusalText(file))
      return
    }
    setReadError(null)
    setReading(true)
    const isNew = file !== review?.file
    const proposed = defaultAccountName(file)
    if (isNew) {
      setSkipFeedOverlap(true)
      currency.forgetAnswer()
    }
    setAccount((last) => ({
      typed: last.typed === '' || last.typed === last.proposed ? proposed : last.typed,
      proposed,
    }))
    try {
      const analysis = await callLedger('analyzeCsv', file.text, proposed, readingOptions(file, choices))
      if (reading !== newestReading.current) return
      setReview({ file, analysis, choices })
      if (!isStatementFile(file) && lacksColumn(analysis)) setPickerOpen(true)
      else if (isNew) setPickerOpen(false)
    } catch (error) {
      if (reading !== newestReading.current) return
      setReadError(errorText(error))
      setReview(null)
    }
    setReading(false)
  }

  const pickFile = () =>
    run(async () => {
      const file = await mainRpc.pickCsv()
      if (file) await read(file)
    })

  async function dropFile(dropped: File): Promise<void> {
    const reading = ++newestReading.current
    setReading(true)
    try {
      const file = await readDropped(dropped)
      if (reading === newestReading.current) await read(file)
    } catch (error) {
      if (reading !== newestReading.current) return
      setReadError(errorText(error))
      setReading(false)
    }
  }

  // Strict mode runs effects twice, and the first of two readings is dropped.
  // biome-ignore lint/correctness/useExhaustiveDependencies: only another file begins anew.
  useEffect(() => {
    if (initialFile) void read(initialFile)
  }, [initialFile])

  function correct(changes: Partial<ReadingChoices>): void {
    if (review) void read(review.file, { ...review.choices, ...changes })
  }

  function importFile(): Promise<boolean> {
    return run(async () => {
      if (!review) return
      const { file, analysis, choices } = review
      setImporting(true)
      try {
        const options = readingOptions(file, choices)
        const written = await writeLedger(
          'importCsv',
          file.name,
          file.text,
          account.typed.trim() || 'Imported',
          {
            ...options,
            // The name that the person typed must not turn signs that were shown.
            cardSigned: options.cardSigned ?? analysis.cardSigned,
            skipFeedOverlap,
            ...currency.importOptions(),
          },
        )
        currency.finish(written)
        setResult(written)
      } finally {
        setImporting(false)
      }
    })
  }

  function startOver(): void {
    newestReading.current++
    setReading(false)
    setReadError(null)
    clearError()
    setReview(null)
    setResult(null)
    setPickerOpen(false)
    currency.startOver()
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
    pickerOpen,
    skipFeedOverlap,
    regions,
    currency,
    pickFile,
    dropFile,
    correct,
    importFile,
    startOver,
    setPickerOpen,
    setSkipFeedOverlap,
    typeAccount: (typed: string) => setAccount((last) => ({ ...last, typed })),
    saveTemplate: () => run(() => mainRpc.saveCsv('orvel-import-template.csv', importTemplateCsv)),
    /** A failure leaves the link there, to be pressed again. */
    loadRegions: () => callLedger('regions').then(setRegions, () => {}),
    changeRegion: (code: string) =>
      run(async () => {
        await writeLedger('setRegion', code)
        if (review) await read(review.file, review.choices)
      }),
  }
}

export type ImportWizard = ReturnType<typeof useImport>
