import type { LedgerSummary } from '../../budget/figures/ledger-summary.ts'
import { plainDayLabel } from '../../budget/money/day-labels.ts'
import { isSameAmount } from '../../budget/money/money-format.ts'
import { currencyWordsPattern, moneyMentions } from '../../budget/money/money-text.ts'
import { numbersInText } from '../../budget/money/number-text.ts'
import { moneyTokens, percentTokens } from '../../budget/query/figures-in-text.ts'
import { counted } from '../../budget/query/sentence-words.ts'
import { sentencesOf } from '../host/sentences.ts'
import { rowNouns } from '../reader/reader-words.ts'
import { byRegion } from '../reader/wording.ts'

// What a model writes in its own words is held against what it was given.

/** The sizes of the figures that a text states. A bare whole number, as a day or a year, is none. */
export function figuresInText(text: string): number[] {
  const counts = numbersInText(text).filter(({ end }) => unitBehind().test(text.slice(end, end + 20)))
  const found = [...percentTokens(text), ...moneyMentions(text, { bare: true }), ...counts]
  return found
    .filter(({ start, end }, at) => !found.slice(0, at).some((each) => start < each.end && each.start < end))
    .map(({ value }) => Math.abs(value))
}

const unitBehind = byRegion(() => new RegExp(`^\\s(?:${rowNouns}|${currencyWordsPattern()})\\b`, 'i'))

/** Whether each figure of a text stands in one of the sources, or is the sum of the others. */
export function figuresGrounded(text: string, sources: readonly string[]): boolean {
  const given = sources.flatMap((source) =>
    [...moneyTokens(source), ...numbersInText(source)].map(({ value }) => Math.abs(value)),
  )
  const isGiven = (figure: number) =>
    given.some((value) =>
      [value, Math.round(value * 10) / 10, Math.round(value)].some((each) => isSameAmount(each, figure)),
    )
  const figures = figuresInText(text)
  const found = figures.filter(isGiven)
  const others = figures.filter((figure) => !isGiven(figure))
  const sums = [found, [...new Set(found)]].map((each) => each.reduce((sum, figure) => sum + figure, 0))
  const isSum = (figure: number) => sums.some((sum) => Math.abs(sum - figure) < 0.011)
  return others.length === 0 || (found.length > 1 && others.every(isSum))
}

// "You cannot access your account until then" is about the account.
const claimsNoAccess =
  /(?<!\byou )\b(?:do not|don['’]t|cannot|can['’]t|have no|lack)\b.*\b(?:access|see|view)\b.*\b(?:your|personal|financial|transaction|account|data|records?|ledger)\b/is
const sendsElsewhere =
  /^\s*you (?:might want to|can|could)\b.*\bcheck your imported (?:data|transactions)\b/is

/** Puts right a text that claims not to see the ledger; an empty one has nothing to see. */
export function replaceNoAccessClaim(text: string, facts: LedgerSummary | null): string {
  const sentences = sentencesOf(text)
  if (!facts || facts.transactions === 0 || !sentences.some((each) => claimsNoAccess.test(each))) return text
  const rest = sentences.filter((each) => !claimsNoAccess.test(each) && !sendsElsewhere.test(each)).join('')
  const { transactions, firstDate, lastDate } = facts
  const rows = `${counted(transactions, 'transaction')}, ${plainDayLabel(firstDate!)} to ${plainDayLabel(lastDate!)}`
  return `That is not something I can look up in your ledger (${rows}). ${rest}`.trim()
}
