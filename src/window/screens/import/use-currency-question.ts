import { useEffect, useState } from 'react'
import type { CurrencyCard, CurrencyCardAnswer } from '../../../import/currency-card.ts'
import type { CsvAnalysis, ImportOptions, ImportResult, OpenedFile } from '../../../import/import-records.ts'
import { callLedger, writeLedger } from '../../ledger-query.ts'
import { errorText } from '../../texts/error-text.ts'
import { learnCurrencyStyles, ledgerStyle } from '../../texts/money.ts'
import type { CurrencyAnswer } from './import-currency.ts'

/** What the ledger says to the currency of a file, and for which reading it said so. */
type Check = { answer: CurrencyCardAnswer; subject: string; analysis: CsvAnalysis }

/** In which currency the accounts of an import are, and how that can be changed. */
export type AfterImport = {
  file: string
  home: string
  code: string
  accounts: string[]
  /** The country from before, when the ledger was switched for the file. */
  previousRegion: string | null
  firstId: number | null
}

type Props = {
  file: OpenedFile | null
  analysis: CsvAnalysis | null
  /** The accounts that the rows will land in. */
  accounts: string[]
  /** Runs one action at a time and shows its failure. */
  run(action: () => unknown): Promise<boolean>
  /** Reads the file anew, since another country can read it otherwise. */
  readAgain(): Promise<void>
}

/** Asks about the currency of a file before its import, and keeps what the person answered. */
export function useCurrencyQuestion({ file, analysis, accounts, run, readAgain }: Props) {
  const [check, setCheck] = useState<Check | null>(null)
  const [error, setError] = useState<string | null>(null)
  const [answer, setAnswer] = useState<CurrencyAnswer | null>(null)
  const [previousRegion, setPreviousRegion] = useState<string | null>(null)
  const [retries, setRetries] = useState(0)
  const [after, setAfter] = useState<AfterImport | null>(null)

  const subject = JSON.stringify(accounts)
  // biome-ignore lint/correctness/useExhaustiveDependencies: the subject stands for the accounts.
  useEffect(() => {
    if (!file || !analysis || answer !== null) return
    let isWanted = true
    const { fileCurrency, fileCurrencyBy, currencySeen, currencySplit } = analysis
    const facts = {
      statementCurrency: file.currency ?? null,
      fileCurrency: fileCurrency ?? null,
      fileCurrencyBy: fileCurrencyBy ?? null,
      currencySeen,
      split: currencySplit ?? [],
    }
    callLedger('importCurrency', facts, accounts).then(
      (found) => {
        if (!isWanted) return
        learnCurrencyStyles(found.styles)
        setCheck({ answer: { ...found, card: possibleCard(found) }, subject, analysis })
        setError(null)
      },
      (failure) => {
        if (isWanted) setError(errorText(failure))
      },
    )
    return () => {
      isWanted = false
    }
  }, [file, analysis, subject, answer, retries])

  const card: CurrencyCard | null = check?.answer.card ?? null
  const mustAnswer = card !== null && card.kind !== 'none' && card.kind !== 'remembered' && answer === null
  const isChecked =
    answer !== null || (check?.subject === subject && check.analysis === analysis && error === null)

  function forgetAnswer(): void {
    setAnswer(null)
    setPreviousRegion(null)
  }

  return {
    card,
    styles: check?.answer.styles ?? {},
    answer,
    error,
    mustAnswer,
    /** The present file and accounts are checked, and what had to be answered is. */
    isSettled: isChecked && !mustAnswer,
    after,
    forgetAnswer,
    retry: () => setRetries((count) => count + 1),

    give(value: CurrencyAnswer): void {
      const switchRegion = card?.kind === 'ledger' && value === 'file' ? check!.answer.switchRegion : null
      void run(async () => {
        if (!switchRegion) {
          setAnswer(value)
          return
        }
        const { region } = ledgerStyle()
        await writeLedger('setRegion', switchRegion)
        setPreviousRegion(region)
        setAnswer(value)
        await readAgain()
      })
    },

    /** Takes the answer back, and the country with it. */
    reopen(): void {
      void run(async () => {
        if (previousRegion) {
          await writeLedger('setRegion', previousRegion)
          await readAgain()
        }
        forgetAnswer()
      })
    },

    importOptions(): Pick<ImportOptions, 'accountCurrency'> {
      if (card?.kind !== 'ledger' && card?.kind !== 'account') return {}
      const currency = card.kind === 'account' && answer === 'file' ? card.file : null
      return { accountCurrency: { currency, accounts } }
    },

    finish({ currencySet }: ImportResult): void {
      const asked = card?.kind === 'ledger' || card?.kind === 'account' ? card : null
      setAfter(
        asked && currencySet
          ? {
              file: asked.file,
              home: asked.home,
              code: answer === 'file' ? asked.file : asked.home,
              accounts: currencySet.accounts,
              previousRegion: asked.kind === 'ledger' && answer === 'file' ? previousRegion : null,
              firstId: currencySet.firstId,
            }
          : null,
      )
    },

    /** After the import: takes the change of country back, or puts the accounts into the other currency. */
    changeAfter(): void {
      if (!after) return
      void run(async () => {
        const { file: fileCurrency, previousRegion: before, accounts: landed, firstId } = after
        if (before) {
          const { style } = await writeLedger('undoLedgerSwitch', before, landed, fileCurrency, firstId)
          setAfter({ ...after, home: style.currency, code: fileCurrency, previousRegion: null })
        } else {
          const code = after.code === fileCurrency ? after.home : fileCurrency
          await writeLedger('setAccountCurrency', landed, code === after.home ? null : code)
          setAfter({ ...after, code })
        }
      })
    },

    startOver(): void {
      forgetAnswer()
      setCheck(null)
      setError(null)
      setAfter(null)
    },
  }
}

export type CurrencyQuestion = ReturnType<typeof useCurrencyQuestion>

/** A ledger cannot be switched to a currency that no country uses; its accounts can still be kept in it. */
function possibleCard({ card, switchRegion }: CurrencyCardAnswer): CurrencyCard {
  return card.kind === 'ledger' && !switchRegion ? { ...card, kind: 'account' } : card
}
