import { canBeOneAccount, compactNumber, isAccountNumber } from '../budget/names/account-numbers.ts'
import { answersByText } from '../budget/names/answers-by-text.ts'
import { headerSays } from '../budget/names/header-meanings.ts'
import { statementHeader } from './readers/statement-csv.ts'
import { shortenedName } from './shortened-name.ts'
import { accountWithoutCurrency } from './split-accounts.ts'
import { maskedCards } from './table/card-names.ts'

// A key is the same for the next file of an account. It begins with what it is made of.
const [ofNumber, ofFile, ofRows] = ['number ', 'name ', 'rows ']
const beforeColumns = ', columns '
// The columns that tell one bank from another come first.
const longestColumns = 300

export function keyOfNumber(number: string): string {
  return ofNumber + shownDigits(compactNumber(number))
}

/** A number without the letters that stand for hidden digits. */
function shownDigits(number: string): string {
  return number.replace(/(?<=^|\d)X{3,}(?=\d|$)/g, '')
}

/** The number that a key is made of; null for one of a name. */
export function numberInKey(key: string): string | null {
  return key.startsWith(ofNumber) ? key.slice(ofNumber.length) : null
}

/** Whether enough of a number is shown. Of a card it often is the last four digits, which others can have too. */
export function isWholeNumber(number: string): boolean {
  return number.replace(/\D/g, '').length >= 6
}

/** The key of a file that tells no more of its account than its own name. */
export function keyOfFile(name: string, headers: readonly string[]): string {
  return ofFile + withColumns(name, headers)
}

/** A key of an earlier version as this one makes it: of the names of some files, and of hidden digits, it took more. */
export const presentKey = answersByText((key: string): string => {
  if (key.startsWith(ofNumber)) return keyOfNumber(key.slice(ofNumber.length))
  const end = key.indexOf(beforeColumns)
  if (key.startsWith(ofFile)) return ofFile + shortenedName(key.slice(ofFile.length, end)) + key.slice(end)
  const number = isKeyOfRows(key) ? numberInName(key.slice(ofRows.length, end)) : null
  return number === null ? key : keyOfNumber(number)
})

/**
 * Whether both keys are of files with one name, to whose columns the bank may have added some. Of its accounts and its
 * cards, only the first come with their balance.
 */
export function areOfOneFile(key: string, other: string): boolean {
  const [[name, columns = ''], [otherName, others = '']] = [key, other].map((each) =>
    each.split(beforeColumns),
  )
  const [one, two] = [columns, others].map((each) =>
    each.split(',').some((header) => headerSays(header, 'balance')),
  )
  return key.startsWith(ofFile) && name === otherName && one === two && !haveOtherColumns(key, other)
}

export function isKeyOfRows(key: string): boolean {
  return key.startsWith(ofRows)
}

/** The key of rows that name their account. */
export function keyOfRows(account: string, headers: readonly string[]): string {
  return numberInName(account) === null ? ofRows + withColumns(account, headers) : keyOfNumber(account)
}

/** The number that an account is called by; null for one with another name. */
export function numberInName(account: string): string | null {
  const name = accountWithoutCurrency(account)
  const isCard = maskedCards(name)[0] === name && isWholeNumber(name)
  return isCard || isAccountNumber(name) ? compactNumber(name) : null
}

function withColumns(name: string, headers: readonly string[]): string {
  // A header can name the month that is due.
  const columns = headers.join(',').slice(0, longestColumns).replace(/\d+/g, '')
  return name.toLowerCase() + beforeColumns + columns
}

/**
 * Whether two keys are of two accounts; null where that cannot be told. Two banks can both call one "Checking": the columns
 * of their files tell them apart.
 */
export function areApart(key: string, other: string): boolean | null {
  const numbers = [key, other]
    .map(numberInKey)
    .filter((number) => number !== null)
    .filter(isWholeNumber)
  if (numbers.length === 2) return !canBeOneAccount(numbers[0], numbers[1])
  if (![key, other].every(isKeyOfRows)) return null
  if (!areCalledAlike(key, other)) return true
  // The columns of a statement are our own.
  const isStatement = (each: string) => each.includes(beforeColumns + statementHeader)
  return [key, other].some(isStatement) ? null : haveOtherColumns(key, other)
}

/** Whether the rows with these keys name their account alike. */
export function areCalledAlike(key: string, other: string): boolean {
  return isKeyOfRows(key) && key.split(beforeColumns, 1)[0] === other.split(beforeColumns, 1)[0]
}

/** Whether two files have other columns. That a bank added some, or left some out, is no sign of another one. */
export function haveOtherColumns(key: string, otherKey: string): boolean {
  const [columns, others] = [key, otherKey].map((each) => each.split(beforeColumns)[1]?.split(',') ?? [])
  // Of columns without names there is only their number.
  if ([...columns, ...others].every((name) => name === '')) return columns.length !== others.length
  const [one, other] = [new Set(columns), new Set(others)]
  return !one.isSubsetOf(other) && !other.isSubsetOf(one)
}
