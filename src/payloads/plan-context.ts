import { ledgerRows } from '../budget/figures/ledger-rows.ts'
import { otherCurrencyAccounts } from '../budget/ledger/account-currencies.ts'
import { accountsWithoutBalance, ledgerCurrencyAccounts } from '../budget/ledger/accounts.ts'
import { flatCategories } from '../budget/ledger/category-list.ts'
import { keptForLedger } from '../budget/ledger/kept-answers.ts'
import { ledgerMonths } from '../budget/ledger/row-operations.ts'
import { merchantText } from '../budget/names/display-name.ts'
import { lastViewedMonth } from './fragments.ts'

/** The names that a question to the chat may hold. Its lists are shared until the ledger changes: nobody changes one. */
export type PlanContext = {
  /** The month that the person looks at. */
  screenMonth: string
  /** Every month that holds rows, newest first. */
  months: readonly string[]
  categories: readonly string[]
  /** Of all visible rows, newest first. */
  merchants: readonly string[]
  /** Only accounts in the ledger's currency: the chat answers in it. */
  accounts: readonly string[]
  /** An account that only rows name has none. */
  accountKinds: Readonly<Record<string, string>>
  /** The one merchant beside whose rows the bank writes a word, given in small letters. */
  merchantOfBankWord?(word: string): BankWord | null
}

type BankWord = {
  merchant: string
  /** Whether it stands beside all of its rows: "Kindergeld" does, a bonus in the text of one salary does not. */
  isInAllRows: boolean
}

/** What a question is read against now. A turn asks for it many times: only the month on screen is read each time. */
export function planContext(): PlanContext {
  return { screenMonth: lastViewedMonth(), ...ledgerNames() }
}

const ledgerNames = keptForLedger((): Omit<PlanContext, 'screenMonth'> => {
  const accounts = ledgerCurrencyAccounts()
  const otherCurrencies = otherCurrencyAccounts()
  // Whoever has entered no balance yet asks for them by name as well.
  const rowAccounts = accountsWithoutBalance().filter((name) => !otherCurrencies.has(name))
  return {
    months: ledgerMonths(),
    categories: flatCategories().flatMap(({ name, isArchived }) => (isArchived ? [] : [name])),
    merchants: newestMerchants(),
    accounts: [...new Set([...accounts.map(({ name }) => name), ...rowAccounts])],
    accountKinds: Object.fromEntries(accounts.map(({ name, kind }) => [name, kind])),
    merchantOfBankWord: (word) => merchantsByBankWord().get(word) ?? null,
  }
})

function newestMerchants(): string[] {
  const names = new Set<string>()
  // A list of all their names takes longer to make than to go through.
  const rows = ledgerRows()
  for (let at = rows.length - 1; at >= 0; at--) names.add(merchantText(rows[at]).trim())
  names.delete('')
  return [...names]
}

/** Each word that the bank adds to the name of a merchant, or null where several merchants have it. */
const merchantsByBankWord = keptForLedger((): ReadonlyMap<string, BankWord | null> => {
  const textsOfWord = new Map<string, { merchant: string; count: number } | null>()
  const textsOfMerchant = new Map<string, number>()
  const seen = new Set<string>()
  for (const row of ledgerRows()) {
    const merchant = merchantText(row).trim()
    // Most texts of a merchant differ in their numbers alone.
    const text = `${row.name.replace(/\d+/g, ' ')}\n${merchant}`
    if (seen.has(text)) continue
    seen.add(text)
    textsOfMerchant.set(merchant, (textsOfMerchant.get(merchant) ?? 0) + 1)
    const ownName = merchant.toLowerCase()
    for (const word of new Set(row.name.toLowerCase().match(/\p{L}+/gu))) {
      if (ownName.includes(word)) continue
      const known = textsOfWord.get(word)
      if (known === undefined) textsOfWord.set(word, { merchant, count: 1 })
      else if (known?.merchant === merchant) known.count++
      else textsOfWord.set(word, null)
    }
  }
  return new Map(
    Array.from(textsOfWord, ([word, texts]) => [
      word,
      texts && { merchant: texts.merchant, isInAllRows: texts.count === textsOfMerchant.get(texts.merchant) },
    ]),
  )
})
