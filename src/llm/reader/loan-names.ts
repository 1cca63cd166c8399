/*
 * Finds the loan word in a question and compares its family of words with the names of the
 * ledger's accounts. One reader returns the single account that fits, the other the word itself
 * where every known loan is of another family.
 */
import type { PlanContext } from '../../payloads/plan-context.ts'
import { carWords } from './account-names.ts'
import { holdsKey, plainKey } from './name-forms.ts'
import { words } from './wording.ts'

/** The one loan that words like "my house" or "the car loan" point at. */
export function readLoanAccount(question: string, { accounts, accountKinds }: PlanContext): string | null {
  const asked = loanWordIn(question)
  if (asked === null) return null
  // An account without a kind counts as a loan here, whereas `readMissingLoan` goes only by those
  // marked as loans.
  const loans = accounts.filter(
    (account) => (accountKinds[account] ?? 'loan') === 'loan' && isOfFamily(account, familyOf(asked)),
  )
  // Two fitting loans leave the question open, so neither is picked.
  return loans.length === 1 ? loans[0] : null
}

/** "Mortgage" where all loans of the ledger say in their names that they are others: the car loan would pass for it. */
export function readMissingLoan(question: string, { accounts, accountKinds }: PlanContext): string | null {
  const asked = loanWordIn(question)
  const loans = accounts.filter((account) => accountKinds[account] === 'loan')
  if (asked === null || loans.length === 0) return null
  const others = loanFamilies.filter((family) => !family.includes(asked)).flat()
  // A loan whose name has no family word might be the one asked for, so it alone makes the answer
  // null.
  const isOther = (loan: string) => isOfFamily(loan, others) && !isOfFamily(loan, familyOf(asked))
  return loans.every(isOther) ? asked : null
}

function loanWordIn(question: string): string | null {
  const text = question.toLowerCase()
  if (severalLoans.test(text)) return null
  // The earlier match wins: in "is my house or the student loan bigger", "house" at 6 comes before
  // "student" at 19.
  const [first] = [loanBefore.exec(text), loanBehind.exec(text)]
    .flatMap((found) => (found ? [{ at: found.index, word: found[1] }] : []))
    .sort((one, other) => one.at - other.at)
  return first?.word ?? null
}

function familyOf(loan: string): readonly string[] {
  return loanFamilies.find((words) => words.includes(loan)) ?? []
}

function isOfFamily(account: string, family: readonly string[]): boolean {
  return family.some((word) => holdsKey(plainKey(account), word))
}

const loanFamilies: readonly (readonly string[])[] = [
  ['mortgage', 'home', 'house'],
  carWords,
  ['student', 'school'],
]
/**
 * These brackets are the first group of both patterns below, which `found[1]` reads, so groups
 * added before them must not capture.
 */
const loanWord = `(${loanFamilies.flat().join('|')})`
const severalLoans = words(`(including|incl|plus|counting|with|and) (the|my|our)? ${loanWord}`)
const loanBefore = new RegExp(`\\b${loanWord}(?: (?:loans?|balance|debt|note)\\b|[\\s?.!]*$)`)
/**
 * The lookbehind keeps "my" out of the match, so its index is that of the loan word, as in
 * `loanBefore`.
 */
const loanBehind = new RegExp(
  `\\b(?<=(?:the|my|our|for|on) )${loanWord}\\b(?! (?:goods|improvement|insurance|repairs?|maintenance|wash|payments?|fuel|care)\\b)`,
)
