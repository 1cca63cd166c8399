import { useMemo, useState } from 'react'
import type { CurrencyCard, CurrencyCardAnswer, CurrencyFacts } from '../../../import/currency-card.ts'
import type { CsvAnalysis, ImportOptions, ImportResult, OpenedFile } from '../../../import/import-records.ts'
import { callLedger, writeLedger } from '../../ledger-query.ts'
import { learnCurrencyStyles, ledgerStyle } from '../../texts/money.ts'
import { type CurrencyAnswer, importAccountCurrency } from './import-currency.ts'
import { useNewest } from './use-newest.ts'

/** A file as it was read, and the accounts that its rows will land in. */
type Question = { file: OpenedFile; analysis: CsvAnalysis; accounts: string[] }

/** In which currency the accounts of an import are, and how that can be changed. */
type AfterImport = {
  file: string
  home: string
  code: string
  accounts: string[]
  /** The country from before, when the ledger was switched for the file. */
  previousRegion: string | null
  /** Nothing but the file is in these accounts. Else their older rows would change with it. */
  canChange: boolean
}

/** What the person answered, and the country from before when the ledger was switched for it. */
type Given = { answer: CurrencyAnswer; previousRegion: string | null }

type Props = {
  file: OpenedFile | null
  analysis: CsvAnalysis | null
  /** The accounts that the rows will land in. */
  accounts: string[]
  /** Runs one action at a time and shows why it failed. */
  act(action: () => unknown): Promise<boolean>
  /** Has the file read anew, since another country can read it otherwise. */
  readAgain(): void
}

/** Asks about the currency of a file before its import, and keeps what the person answered. */
export function useCurrencyQuestion({ file, analysis, accounts, act, readAgain }: Props) {
  const [check, setCheck] = useState<(CurrencyCardAnswer & { question: Question }) | null>(null)
  const [error, setError] = useState<string | null>(null)
  const [given, setGiven] = useState<Given | null>(null)
  const [retries, setRetries] = useState(0)
  const [after, setAfter] = useState<AfterImport | null>(null)
  const answer = given?.answer ?? null

  const accountList = JSON.stringify(accounts)
  // biome-ignore lint/correctness/useExhaustiveDependencies: the list stands for the accounts, and a retry asks anew.
  const question = useMemo(
    () => (file && analysis && answer === null ? { file, analysis, accounts } : null),
    [file, analysis, accountList, answer, retries],
  )
  useNewest(question, {
    work: (asked) => callLedger('importCurrency', currencyFacts(asked), asked.accounts),
    onAnswer(found, asked) {
      learnCurrencyStyles(found.styles)
      setCheck({ ...found, card: possibleCard(found), question: asked })
      setError(null)
    },
    onFailure: setError,
  })

  const card = check?.card ?? null
  const mustAnswer = card !== null && card.kind !== 'none' && card.kind !== 'remembered' && answer === null
  const isChecked = answer !== null || (check !== null && check.question === question && error === null)

  return {
    card,
    answer,
    error,
    /** The currency that the accounts will be in; null for the ledger's. */
    ofAccounts: card && importAccountCurrency(card, answer),
    mustAnswer,
    /** Nothing is asked about the currency, nor will be. */
    hasNoCard: card ? card.kind === 'none' : error !== null,
    /** The present file and accounts are checked, and what had to be answered is. */
    isSettled: isChecked && !mustAnswer,
    after,
    retry: () => setRetries((count) => count + 1),

    give(value: CurrencyAnswer): void {
      const switchRegion = card?.kind === 'ledger' && value === 'file' ? check!.switchRegion : null
      void act(async () => {
        const previousRegion = switchRegion && ledgerStyle().region
        if (switchRegion) {
          await writeLedger('setRegion', switchRegion)
          readAgain()
        }
        setGiven({ answer: value, previousRegion })
      })
    },

    /** Takes the answer back, and the country with it. */
    reopen(): void {
      if (!given) return
      void act(async () => {
        if (given.previousRegion) {
          await writeLedger('setRegion', given.previousRegion)
          readAgain()
        }
        setGiven(null)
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
              previousRegion: given?.previousRegion ?? null,
              canChange: !currencySet.heldRows,
            }
          : null,
      )
    },

    /** After the import: takes the change of country back, or puts the accounts into the other currency. */
    changeAfter(): void {
      if (!after) return
      void act(async () => {
        const { file: fileCurrency, previousRegion: before, accounts: landed } = after
        if (before) {
          const { style } = await writeLedger('undoLedgerSwitch', before, landed, fileCurrency)
          setAfter({ ...after, home: style.currency, code: fileCurrency, previousRegion: null })
        } else {
          const code = after.code === fileCurrency ? after.home : fileCurrency
          await writeLedger('setAccountCurrency', landed, code === after.home ? null : code)
          setAfter({ ...after, code })
        }
      })
    },

    startOver(): void {
      setGiven(null)
      setCheck(null)
      setError(null)
      setAfter(null)
    },
  }
}

function currencyFacts({ file, analysis }: Question): CurrencyFacts {
  return {
    statementCurrency: file.currency,
    fileCurrency: analysis.fileCurrency,
    fileCurrencyBy: analysis.fileCurrencyBy,
    currencySeen: analysis.currencySeen,
    split: analysis.currencySplit,
  }
}

/** A ledger cannot be switched to a currency that no country uses; its accounts can still be kept in it. */
function possibleCard({ card, switchRegion }: CurrencyCardAnswer): CurrencyCard {
  return card.kind === 'ledger' && !switchRegion ? { ...card, kind: 'account' } : card
}
