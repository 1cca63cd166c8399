import { currencySymbolPattern, currencyWordsPattern } from '../../budget/money/money-text.ts'
import { numbersInText } from '../../budget/money/number-text.ts'
import type { Worksheet } from '../../budget/query/worksheet.ts'
import { type Dimension, readDimensionWord } from './grouping.ts'
import { countedNoun, groupNouns, rowNouns } from './reader-words.ts'
import { blank, type Span } from './text-spans.ts'
import type { PeriodContext } from './time-names.ts'
import { byRegion, words } from './wording.ts'

export type AmountBounds = Pick<Worksheet, 'minAmount' | 'minInclusive' | 'maxAmount' | 'maxInclusive'>

/** "Over $50", "$20 or less": the bounds that a question, in small letters, sets to single rows. */
export function readAmountBounds(question: string, context: PeriodContext): AmountBounds | null {
  const found = boundsIn(question, context)
  if (found.length === 0 || groupBounded(question, context) !== null) return null
  if (asksAboutTotal.test(question) && !asksAboutRows.test(question)) return null
  const bounds: AmountBounds = Object.assign({}, ...found.map(({ bounds }) => bounds))
  return Object.keys(bounds).length > 0 ? bounds : null
}

/** "Which months were over $5,000?": the groups that an amount is to part, which is set to no single row then. */
export function groupBounded(question: string, context: PeriodContext): Dimension | null {
  if (rowNoun.test(question) || boundsIn(question, context).length === 0) return null
  const { groups } = boundedGroup.exec(question) ?? {}
  return groups ? readDimensionWord(groups.group) : null
}

const boundedGroup = words(
  `(which|what|any|(in|there) (a|any|one|a single)) (?<group>${groupNouns})`,
  '(?<group>categories|merchants|stores|shops|places|accounts|months) (where|with|that|in which|when|over|above|under|below|(i|we) (spent|spend))',
  // "Spending by month over $4,000", but "over $50 by month" is set to rows.
  `by (?<group>${groupNouns}) (where|that (is|are|was|were)|over|above|under|below|(more|less) than)`,
)

// "Did I spend more than $500 in April?" is answered by what was spent, not by the rows over $500.
const asksAboutTotal = words(
  '(am|was|were|are|is) \\S+ (\\S+)? (over|under|above|below|more than|less than)',
  '(?<!\\b(how much|what) )(did|do|have|has|had|am|are|was|were|is|will) (i|we|my|our)\\b[^?]{0,40}?\\b(spend|spent|spending|pay|paid|paying|earn|earned|make|made|save|saved|income|go|gone)\\b[^?]{0,120}?\\b(more|less|over|under|above|below|at least|at most|up to)',
)
const rowNoun = words(rowNouns)
const asksAboutRows = words(
  'any|anything|something|single|once|one go|each|ever(?! *[?.!]*$)|how (many|often)|times',
  rowNouns,
)

/** The text without its bounds, so that their numbers and "than" are read as nothing else. */
export function withoutAmountBounds(question: string, context: PeriodContext): string {
  return boundsIn(question, context).reduce(blank, question)
}

type FoundBound = Span & { bounds: AmountBounds }

function boundsIn(question: string, context: PeriodContext): FoundBound[] {
  const numbers = numbersInText(question)
  if (numbers.length === 0) return []
  return amountPatterns().bounds.flatMap(([pattern, boundsOf]) => {
    for (const match of question.matchAll(pattern)) {
      const start = match.index
      const end = start + match[0].length
      const values = numbers.filter((number) => number.start >= start && number.end <= end)
      const hasMark = match.groups?.mark !== undefined
      const isBound = values.length > 0 && values.every(({ value }) => Number.isFinite(value))
      if (!isBound || (!hasMark && isYear(values[0].text, context))) continue
      return [
        {
          bounds: boundsOf(
            values.map(({ value }) => value),
            inclusiveWord.test(match[0]),
          ),
          at: start,
          end,
        },
      ]
    }
    return []
  })
}

const inclusiveWord = words('at least', 'at most', 'up to', '(no|not) (more|less) than', '(or|and) \\w+$')

/** Only a year that the ledger holds: in yen, "over 2000" is an amount. */
function isYear(number: string, { months, screenMonth }: PeriodContext): boolean {
  return /^\d{4}$/.test(number) && [screenMonth, ...months].some((month) => month.startsWith(number))
}

type BoundsOf = (values: number[], isInclusive: boolean) => AmountBounds

const min = ([minAmount]: number[], isInclusive: boolean) =>
  isInclusive ? { minAmount, minInclusive: true as const } : { minAmount }
const max = ([maxAmount]: number[], isInclusive: boolean) =>
  isInclusive ? { maxAmount, maxInclusive: true as const } : { maxAmount }
const both = ([first, second]: number[]) => ({
  minAmount: Math.min(first, second),
  minInclusive: true as const,
  maxAmount: Math.max(first, second),
  maxInclusive: true as const,
})
const one = ([amount]: number[]) => both([amount, amount])

const lowerWord =
  'over|above|(?<!\\bnot? )(?:more|greater|bigger|larger|higher) than|at least|not? less than|exceeding|past'
const upperWord =
  'under|below|(?<!\\bnot? )(?:less|fewer|smaller|cheaper|lower) than|not? more than|at most|up to'

// "Over 7 days", "more than 5 purchases", "over 20%" and "up to 3/5" bound no amount.
const noAmount = `(?!\\d|[.,/:-]\\d|\\s*%|\\s*(?:st|nd|rd|th)\\b|\\s+(?:more |full |whole |different )?(?:${countedNoun})\\b)`

/** What sets a bound, and an amount with its currency, in the money of the country. */
const amountPatterns = byRegion(() => {
  const mark = `(?:${currencySymbolPattern()}|${currencyWordsPattern()}\\b)`
  const number = `\\d(?:[\\d.,'’]*\\d)?`
  const money = `(?:(?<mark>${mark})\\s?${number}|${number}\\s?(?<mark>${mark})|${number}${noAmount})`
  const unnamed = money.replaceAll('?<mark>', '?:')
  const marked = `(?<mark>${mark})`
  const priced = `(?:${marked}\\s?${number}|${number}\\s?${marked}|\\d+[.,]\\d\\d(?!\\d))`
  const isBound =
    '(?!\\s?[-–]\\s?\\S?\\d)(?!.*\\b(?:or|and|to) (?:more|less|above|below|over|under|up|higher|lower|greater|fewer|\\S?\\d))'
  // The group `mark` holds a currency mark, where there is one.
  const bounds: [wording: string, BoundsOf][] = [
    [`${money}\\s+(?:or|and) (?:more|above|over|higher|greater|up)\\b(?! than)`, min],
    [`${money}\\s+or (?:less|below|under|lower|fewer)\\b(?! than)`, max],
    [`\\b(?:${lowerWord})\\s*${money}`, min],
    [`\\b(?:${upperWord})\\s*${money}`, max],
    [
      `\\bbetween (?:${marked}\\s?${number}|${number}\\s?${marked}|${number}(?= and (?:${mark}|${number}\\s?${mark}))) and ${unnamed}`,
      both,
    ],
    [`(?:\\bfrom )?${marked}\\s?${number}\\s?(?:to|-|–)\\s?${unnamed}`, both],
    [`(?:\\bfrom )?${number}\\s?(?:to|-|–)\\s?(?:${marked}\\s?${number}|${number}\\s?${marked})`, both],
    // No month has 32 days.
    [
      `\\b(?:between ${number} and|from ${number} to) (?:3[2-9]|[4-9]\\d|\\d{3,})(?:[.,]\\d+)?${noAmount}`,
      both,
    ],
    // "Did I spend $500 at Costco?" is answered by what it was.
    [
      `(?<=^\\s*(?:so |and )?(?:did |have |has )?(?:i|we) (?:have |really |actually |only )?(?:spend|spent|pay|paid|earn|earned|make|made) )(?:about |around |roughly |only )?${money}(?= (?:on|at|in|to|for|last|this)\\b)`,
      () => ({}),
    ],
    // "What did I spend $42.17 on?"
    [`(?<=\\b(?:what|where) did (?:i|we) (?:spend|pay) )${priced}${isBound}`, one],
    // "Who charged me $15.49?"
    [`\\b(?:charged?|billed?) (?:me|us)\\s+${priced}${isBound}`, one],
    // "Charges of exactly $9.99"
    [`\\bexactly\\s+${money}${isBound}`, one],
    [`\\b(?:charges?|payments?|purchases?|transactions?|amounts?)\\s+(?:of|for)\\s+${priced}${isBound}`, one],
  ]
  return {
    bounds: bounds.map(([wording, boundsOf]) => [new RegExp(wording, 'gi'), boundsOf] as const),
    amount: new RegExp(`${mark}\\s?\\d|\\d\\s?${mark}`, 'i'),
  }
})
