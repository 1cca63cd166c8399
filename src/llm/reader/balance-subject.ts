/*
 * Works out whose balance a question asks about, going from the surest reading to the loosest.
 * Missing loans, number-like names, listed accounts and loans each return at once. A single named
 * account must first explain every content word of the question; if words are left over, the
 * phrase around them is looked up instead and that account is dropped. The result is null without
 * balance wording, or when neither an account, a month nor a leftover word is found.
 */
import type { PlanContext } from '../../payloads/plan-context.ts'
import { carWords, readAccountNamed, tellingWords } from './account-names.ts'
import { contentWords } from './content-words.ts'
import { entityNamed } from './entity-questions.ts'
import { readLoanAccount, readMissingLoan } from './loan-names.ts'
import { monthWordPattern } from './month-words.ts'
import { plainKey } from './name-forms.ts'
import { wordSet } from './reader-words.ts'
import { accountsListed } from './several-accounts.ts'
import { words } from './wording.ts'

type BalanceSubject = { name: string; is: 'account' | 'category' | 'merchant' | 'unknown' | 'month' }

/** Whose balance a question asks for. */
export function readBalanceSubject(question: string, context: PlanContext): BalanceSubject | null {
  const text = question.toLowerCase()
  if (!balanceWording.test(text)) return null
  const missingLoan = readMissingLoan(question, context)
  if (missingLoan !== null) return { name: missingLoan, is: 'unknown' }
  // "My 401(k) balance" is a name, too, and holds no word.
  const number = /\bmy\s+([$€£¥]\s?\d[\d,.]*|\d{3}\s?\(?[a-z]\)?)\s+balance\b/i.exec(question)?.[1]
  if (number) return { name: number, is: 'unknown' }
  // "Travel Visa and Mastercard" would leave one of them as the name of something else.
  const [first] = accountsListed(text, context)?.accounts ?? []
  if (first !== undefined) return { name: first, is: 'account' }
  const account = readAccountNamed(question, context)
  const loan = account === null ? readLoanAccount(question, context) : null
  if (loan !== null) return { name: loan, is: 'account' }

  const ownWords = plainKey(account ?? '').split(' ')
  const isOfCar = carWords.some((word) => ownWords.includes(word))
  // One car word in the account's name makes all of them count as its own, so a different car word
  // in the question is not left over as another name.
  const accountWords = new Set([...ownWords, ...tellingWords(account ?? ''), ...(isOfCar ? carWords : [])])
  const remaining = contentWords(question).filter(
    (word) => !accountWords.has(plainKey(word)) && !togetherWords.has(word.toLowerCase()),
  )
  if (remaining.length === 0) {
    // This comes before the account, so a month beside "balance" wins even where an account was
    // named. "Owe" alone does not get here.
    if (/\bbalances?\b/.test(text) && namedMonth.test(text)) return { name: '', is: 'month' }
    return account === null ? null : { name: account, is: 'account' }
  }
  return subjectOf(phraseAround(question, remaining), context)
}

const balanceWording = words('balances?|owes?|owed|owing')
const namedMonth = new RegExp(`\\b(?:${monthWordPattern}|last month|this month|last year)\\b`)
const togetherWords = wordSet(
  'combined together altogether total totals both all sum summed added alone only just itself separately individually own keep btw please pls moment',
)

/** The words of the question from the first to the last of those given, with the noun of an account behind them. */
function phraseAround(question: string, given: readonly string[]): string {
  const all = question
    .replace(/['’]s(?![\p{L}\p{N}])/gu, '')
    .replace(/[?!.,;:"“”()]/g, ' ')
    .split(/\s+/)
    .filter(Boolean)
  // Given "Blue" and "Finch" in "balance of my Blue Finch card", these are 6 and 7, and the loop
  // below moves the end past "card": "Blue Finch card". The list must not be empty, which the
  // caller has checked.
  const [first, last] = [all.indexOf(given[0]), all.lastIndexOf(given.at(-1)!)]
  // A word that was split differently here is not found, so the given words are joined as they
  // are.
  if (first < 0 || last < first) return given.join(' ')
  let end = last + 1
  while (/^(?:cards?|accounts?|loan|mortgage|savings|checking)$/i.test(all[end] ?? '')) end++
  return all.slice(first, end).join(' ')
}

function subjectOf(phrase: string, context: PlanContext): BalanceSubject {
  const thing = entityNamed(phrase, context)
  return thing ? { name: thing.name, is: thing.kind } : { name: phrase, is: 'unknown' }
}
