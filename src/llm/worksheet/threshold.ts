import { formatAmount, isSameAmount } from '../../budget/money/money-format.ts'
import { currencySymbolPattern, currencyWordsPattern } from '../../budget/money/money-text.ts'
import { numbersInText } from '../../budget/money/number-text.ts'
import { amountsInDigits } from '../reader/amount-words.ts'
import { numberOf, numberWords, rowNouns } from '../reader/reader-words.ts'
import { byRegion, words } from '../reader/wording.ts'

/** What a yes-or-no question sets a whole figure against: "over $30", "more than three fees". */
type Threshold = {
  value: number
  /** It is a number of rows. */
  isCount: boolean
  comparison: Comparison
  /** The question without it. */
  rest: string
}

type Comparison = {
  wording: string
  /** How it is told of money, and of rows where that differs. */
  told: string
  toldOfRows?: string
  holds: (figure: number, value: number) => boolean
}

/** The first that stands in a question is meant. */
const comparisons: readonly Comparison[] = [
  {
    wording: 'at least|(?:no|not) (?:less|fewer) than',
    told: 'at least',
    holds: (figure, value) => figure > value || isSameAmount(figure, value),
  },
  {
    wording: 'at most|up to|(?:no|not) more than',
    told: 'at most',
    holds: (figure, value) => figure < value || isSameAmount(figure, value),
  },
  {
    wording: 'over|above|past|exceed(?:s|ed)?|(?:more|greater|higher|bigger|larger) than',
    told: 'over',
    toldOfRows: 'more than',
    holds: (figure, value) => figure > value && !isSameAmount(figure, value),
  },
  {
    wording: 'under|below|(?:less|fewer|lower|smaller) than',
    told: 'under',
    toldOfRows: 'fewer than',
    holds: (figure, value) => figure < value && !isSameAmount(figure, value),
  },
  {
    wording: 'about|around|roughly|close to',
    told: 'about',
    holds: (figure, value) => Math.abs(figure - value) <= Math.max(1, value / 10),
  },
  // "Was the annual fee $95?", but not "were the fees higher in 2025?"
  {
    wording: 'exactly|equal to|(?<=^(?:is|was|were)\\b.*)(?<!\\b(?:in|since|until|from|during|of))',
    told: 'exactly',
    holds: isSameAmount,
  },
]

/** Reads the threshold of a question; null where it has none. */
export function readThreshold(question: string): Threshold | null {
  const text = amountsInDigits(question.toLowerCase())
  if (!yesOrNo.test(text)) return null
  for (const { comparison, ofRows, ofMoney } of patterns()) {
    const count = ofRows.exec(text)
    if (count) {
      return { comparison, isCount: true, value: numberOf(count[1]), rest: without(count, text, question) }
    }
    const amount = asksForRows.test(text) ? null : ofMoney.exec(text)
    const value = amount && numbersInText(amount[0]).at(0)?.value
    if (value) return { comparison, isCount: false, value, rest: without(amount, text, question) }
  }
  return null
}

/** The question without a match in its text, with the capitals of its names where nothing else in it was changed. */
function without({ index, 0: match }: RegExpExecArray, text: string, question: string): string {
  const spelled = question.toLowerCase() === text ? question : text
  return `${spelled.slice(0, index)} ${spelled.slice(index + match.length)}`
}

/** Tells whether a figure meets it: "That is not over $30." */
export function thresholdVerdict({ comparison, isCount, value }: Threshold, figure: number): string {
  const { told, toldOfRows = told, holds } = comparison
  const words = isCount ? `${toldOfRows} ${value}` : `${told} ${formatAmount(value)}`
  return `That is ${holds(figure, value) ? '' : 'not '}${words}.`
}

const yesOrNo =
  /^\s*(?:(?:and|so|but|ok|okay),? )*(?:is|are|am|was|were|do|does|did|has|have|had|will|at least|at most|over|under|above|below|(?:more|fewer|less) than)\b/
const asksForRows = words('any|anything|some|a single|one|an?(?= \\S+ (over|under|above|below|of))|there')

// "Over $30 in fees", but neither "the $30 fee" nor "over 20% of".
const behindAmount = 'in|on|for|at|to|towards?|from|of|or|since|during|last|this|an?|per|worth|back|ever|so'

const patterns = byRegion(() => {
  const mark = `(?:${currencySymbolPattern()}|${currencyWordsPattern()}\\b)`
  const number = "\\d(?:[\\d.,'’]*\\d)?"
  return comparisons.map((comparison) => ({
    comparison,
    ofRows: new RegExp(
      `\\b(?:${comparison.wording}) (\\d{1,3}|${numberWords.join('|')}) (?=(?:\\S+ )?(?:${rowNouns}|fees?|refunds?|withdrawals?|paychecks?)\\b)`,
    ),
    ofMoney: new RegExp(
      `\\b(?:${comparison.wording})\\s+(?:${mark}\\s?${number}|${number}\\s?${mark}|${number})(?=\\W*$| (?:${behindAmount})\\b)`,
    ),
  }))
})
