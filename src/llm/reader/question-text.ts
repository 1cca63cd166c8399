import { amountsInDigits } from './amount-words.ts'
import { normalizeDateWords } from './date-words.ts'
import { normalizeGroupingWords } from './grouping.ts'
import { againstUsualPattern } from './reader-words.ts'
import { words } from './wording.ts'

/** A question in small letters, its dates, groupings and measures in the words that the readers know. */
export function normalizeQuestion(question: string): string {
  const text = [amountsInDigits, moneyInAsIncome, sameAsBefore, wentUpOrDown, normalizeDateWords].reduce(
    (rewritten, rewrite) => rewrite(rewritten),
    question.toLowerCase().trim(),
  )
  // "How much do I spend per month?" wants an average, and no list of months.
  return habitByMonth.test(text) ? text : normalizeGroupingWords(text)
}

/** "Was it the same as last month?" wants both figures. */
function sameAsBefore(text: string): string {
  return text.replace(/\b(?:(?:about|roughly|exactly) )?(?:the )?same as\b/, 'more than')
}

const habitByMonth = words(
  '(how much|what) (do|does|is|are)\\b[^?]*\\b(per|each|every) month',
  'how (often|many \\S+) (do|does|am|are)\\b[^?]*\\bper month',
  'how (often|many \\S+) per month (do|does)',
)

const moneyIn =
  /(?<!\b(?:spend|spent|spending|put)\s+)(?!(?<=\b(?:my|our)\s+)money in (?:this|last|the|20\d\d|today|yesterday)\b)\bmoney in(?=\s*(?:$|[?.!,])|\s+(?:\S+ (?:days?|weeks?|months?|years?) ago|yesterday|today|ytd|overall|altogether|the (?:month|week|year|quarter|previous|last|past)|this|last|next|in|on|at|compare[ds]?|versus|vs|against|above|below|more|less|higher|lower|than|for|during|over|since|so far|to date|by|per|is|was|were|did)\b)/g

function moneyInAsIncome(text: string): string {
  return text.replace(moneyIn, 'income')
}

const change =
  /(?<=^(?:(?:and|so|but)\s+)?(?:did|do|does|has|have|had)\b.*)(?<!\b(?:an?|any|the|i|we)\s)\b(?:(?<down>drop(?:ped)?|fall(?:en)?|decreased?)|rise|risen|increased?|grow|grown)\b(?!\s+(?:its|their|the|my|our)\b)/g

/** "Did my groceries drop in May?" */
function wentUpOrDown(text: string): string {
  return text.replace(change, (_, down) => (down ? 'go down' : 'go up'))
}

/** A text without its comparison with the usual month. */
export function withoutUsual(text: string): string {
  return tidy(text.replace(againstUsualPattern, ' '))
}

/** A text without the names that stand in quotation marks. */
export function withoutQuoted(text: string): string {
  return text.replace(quotedPhrase, ' ')
}

const quotedPhrase = /["“”„][^"“”„]*["“”„]|(?<![\p{L}\p{N}])'[^']{3,}'(?![\p{L}\p{N}])/gu

/** A text from which words were taken, with its blanks in order again. */
export function tidy(text: string): string {
  return text
    .replace(/\s+/g, ' ')
    .replace(/\s(?=[?.!,])/g, '')
    .trim()
}
