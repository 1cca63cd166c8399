import { kindOfAccountName } from '../budget/names/account-kind-words.ts'
import { bankWordsIn, phrasesOfLine } from '../budget/names/bank-words.ts'
import { interfaceLanguage, type Language } from '../state/language.ts'
import { numberInKey } from './account-keys.ts'
import type { BankTable } from './bank-table.ts'
import { findCardAccounts } from './card-accounts.ts'
import { type FilePart, numberedNames } from './file-accounts.ts'
import type { ImportOptions, ImportRow } from './import-records.ts'
import { wordsOf } from './row-words.ts'
import { isCardName } from './table/card-names.ts'

type NamedPart = Omit<FilePart, 'newNames'> & { name: string }

/**
 * What a new account is called, the first of these that is free. A file that only says that it lists transactions leaves
 * its bank, or a plain word for the kind of account.
 */
export function newAccountNames(part: NamedPart, bankTable: BankTable, options: ImportOptions): string[] {
  const { key, name, names } = part
  const bank = bankIn([names[0], options.fileTitle, bankTable.table.heading].join('\n'))
  if (numberInKey(key) !== null) {
    const numbered = name === '' ? names : numberedNames(name)
    return numbered.map((each) => (bank === null ? each : each.replace(/^\S+/, bank)))
  }
  if (name !== '') return [name]
  const { told, digits } = readFileName(names[0])
  return [
    told ||
      [bank ?? kindWords[interfaceLanguage()][kindOf(part, bankTable, options)], digits].join(' ').trim(),
  ]
}

/** The first bank or maker of cards that a text names, as it stands there. */
function bankIn(text: string): string | null {
  const found = bankWordsIn(text).find(({ meaning }) => meaning === 'bank' || meaning === 'card-maker')
  return found ? text.slice(found.from, found.to).replace(/[\s_]+/g, ' ') : null
}

/** What the name of a file says beside "transactions" and "account", and the last digits of a number in it. */
function readFileName(name: string): { told: string; digits: string } {
  const parted = name.replaceAll('_', ' ').replace(wordStart, ' ')
  const listWords = ['h-statement', 'h-account']
    .flatMap((line) => phrasesOfLine(line, parted))
    .filter(({ from, to }) => !isCardName(parted.slice(from, to)))
  const rest = listWords.reduce(
    (text, { from, to }) => text.slice(0, from) + ' '.repeat(to - from) + text.slice(to),
    parted,
  )
  const told = (listWords.length > 0 ? rest : name.replaceAll('_', ' '))
    .replace(/[\p{L}\dx*•]+(?:-\d+)*/gu, (word) => lastDigits(word) || word)
    .replace(/\s+/g, ' ')
    .replace(/ [.,-]+(?= )/g, '')
    .replace(/^[\s.,-]+|[\s.,-]+$/g, '')
  const isName = listWords.length > 0 ? /\p{L}{3}|\p{Lo}{2}/u.test(told) : /\p{L}/u.test(told)
  return { told: isName ? told : '', digits: told.match(/\d{3,}/g)?.at(-1) ?? '' }
}

// "CreditCardStatement", "CSVData", "Chase9876"
const wordStart = /(?<=\p{Ll})(?=\p{Lu})|(?<=\p{Lu})(?=\p{Lu}\p{Ll})|(?<=(?<![\p{L}\d])\p{L}{3,})(?=\d{4})/gu

/** Of a number of an account or a card the last four digits, or fewer where others are hidden; empty for any other word. */
function lastDigits(word: string): string {
  const isNumber = word.replace(/\D/g, '').length > 4
  return isNumber ? word.replace(/^.*\d[x*•]+(?=\d)|\D/gi, '').slice(-4) : ''
}

type Kind = 'credit' | 'savings' | 'wallet' | 'checking'

const kindWords: Record<Language, Record<Kind, string>> = {
  en: { credit: 'Credit card', savings: 'Savings', wallet: 'Wallet', checking: 'Checking' },
  ja: { credit: 'クレジットカード', savings: '貯蓄口座', wallet: '電子マネー', checking: '普通預金' },
}

// A wallet is filled up again and again.
const rowsLookedAt = 500

function kindOf({ rows }: NamedPart, bankTable: BankTable, options: ImportOptions): Kind {
  if (findCardAccounts(bankTable, rows, '', options).size > 0) return 'credit'
  if (kindOfAccountName(bankTable.table.heading) === 'savings') return 'savings'
  const isTopUp = (row: ImportRow) => bankWordsIn(wordsOf(row)).some(({ meaning }) => meaning === 'top-up')
  return rows.slice(0, rowsLookedAt).some((row) => row.amount > 0 && isTopUp(row)) ? 'wallet' : 'checking'
}
