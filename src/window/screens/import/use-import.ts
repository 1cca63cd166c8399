import { useEffect, useEffectEvent, useState } from 'react'
import type { CsvAnalysis, ImportResult, OpenedFile, PickedFile } from '../../../import/import-records.ts'
import { callLedger, writeLedger } from '../../ledger-query.ts'
import { mainRpc } from '../../main-rpc.ts'
import { readDropped } from '../../read-dropped.ts'
import { useSingleFlight } from '../../use-single-flight.ts'
import { defaultAccountName } from './default-account-name.ts'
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
export function useImport(initialFile: PickedFile | null) {
  const [dropped, setDropped] = useState<File | null>(null)
  const [reading, setReading] = useState<Reading | null>(null)
  const [read, setRead] = useState<{ analysis: CsvAnalysis; reading: Reading } | null>(null)
  const [readError, setReadError] = useState<string | null>(null)
  const [result, setResult] = useState<ImportResult | null>(null)
  const [isImporting, setImporting] = useState(false)
  const [account, setAccount] = useState({ typed: '', proposed: '' })
  const [skipFeedOverlap, setSkipFeedOverlap] = useState(true)
  const { busy: isActing, error: actionError, run, clearError } = useSingleFlight()

  // The last reading stays in view while the next one runs.
  const review =
    reading && read?.reading.file === reading.file ? { ...reading, analysis: read.analysis } : null
  const isReading = dropped !== null || (reading !== null && read?.reading !== reading)
  const nameOf = accountNamer(account.typed, account.proposed)
  const accounts = review ? targetAccounts(review.analysis.accounts, nameOf, account.proposed) : []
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
      callLedger('analyzeCsv', file.text, defaultAccountName(file), readingOptions(file, choices)),
    onAnswer(analysis, of) {
      setRead({ analysis, reading: of })
      setAccount((last) => (last.typed === '' ? { ...last, typed: last.proposed } : last))
    },
    onFailure(reason) {
      setReading(null)
      setReadError(reason)
    },
  })

  const openInitial = useEffectEvent(open)
  useEffect(() => {
    if (initialFile) openInitial(initialFile)
  }, [initialFile])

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
    const proposed = defaultAccountName(file)
    setAccount((last) => ({ typed: last.typed === last.proposed ? proposed : last.typed, proposed }))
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

  async function importFile(): Promise<void> {
    if (!review) return
    const { file, analysis, choices } = review
    const options = readingOptions(file, choices)
    await act(async () => {
      setImporting(true)
      const written = await writeLedger('importCsv', file.name, file.text, nameOf(account.proposed), {
        ...options,
        // The name that the person typed must not turn signs that were shown.
        cardSigned: options.cardSigned ?? analysis.cardSigned,
        skipFeedOverlap,
        ...currency.importOptions(),
      })
      currency.finish(written)
      setResult(written)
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
    pickFile: () =>
      act(async () => {
        const file = await mainRpc.pickCsv()
        if (file) open(file)
      }),
    dropFile(file: File): void {
      clearErrors()
      setReading(null)
      setDropped(file)
    },
    startOver(): void {
      clearErrors()
      setReading(null)
      setResult(null)
      currency.startOver()
    },
    typeAccount: (typed: string) => setAccount((last) => ({ ...last, typed })),
    saveTemplate: () => act(() => mainRpc.saveCsv('orvel-import-template.csv', importTemplateCsv)),
    changeRegion: (code: string) =>
      act(async () => {
        await writeLedger('setRegion', code)
        readAgain()
      }),
  }
}

export type ImportWizard = ReturnType<typeof useImport>
