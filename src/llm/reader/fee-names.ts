import { taxonomyParentOf } from '../../budget/names/taxonomy.ts'
import type { PlanContext } from '../../payloads/plan-context.ts'
import { categoryOfBankWord, findCategories } from './category-names.ts'
import { isDateWordsOnly } from './month-words.ts'
import { namesLedgerThing } from './named-things.ts'
import { isReaderWord } from './reader-words.ts'

/** A question in which "electricity fee" is what electricity costs. An ATM fee is one of the bank. */
export function withCostsForFees(question: string, plan: PlanContext): string {
  const isOwnName = plan.categories.some(
    (name) => fee.test(name) && question.toLowerCase().includes(name.toLowerCase()),
  )
  if (isOwnName) return question
  return question.replace(/\bfees?\b/gi, (said, at: number) => {
    const named = nameOfFee(question.slice(0, at))
    return named && costsThere(named.name, plan) ? 'costs' : said
  })
}

const fee = /\bfees?\b/i

/** "Late", "foreign transaction": the words right before "fee" that only name it, and where they begin. */
export function nameOfFee(before: string): { name: string; at: number } | null {
  const text = before.toLowerCase()
  const named: string[] = []
  for (const word of text.trim().split(/\s+/).toReversed()) {
    const isName = feeNames.has(word) || !(isReaderWord(word) || isDateWordsOnly(word))
    if (!isName || !/^[\p{L}-]+$/u.test(word)) break
    named.unshift(word)
  }
  return named.length > 0 ? { name: named.join(' '), at: text.lastIndexOf(named[0]) } : null
}

/** Whether a word before "fee" is a thing that money is spent on, and no kind of bank fee: "gym". */
export function costsThere(name: string, plan: PlanContext): boolean {
  const ofBank = (category: string) => ['Transfers', 'Fees & Charges'].includes(taxonomyParentOf(category))
  const ofFile = categoryOfBankWord(name, plan)
  const categories = [...findCategories(name, plan), ...(ofFile ? [ofFile] : [])].filter(
    ({ category }) => !ofBank(category),
  )
  return categories.length > 0 || namesLedgerThing(name, plan)
}

const feeNames = new Set(['annual', 'service', 'transaction', 'late'])
