import { isNamedMerchant, type Worksheet } from '../../budget/query/worksheet.ts'
import { shopNouns } from './reader-words.ts'
import { everywhere, words } from './wording.ts'

const place = `${shopNouns}|businesses|companies`
const been = '(paid|seen|used|visited|tried|shopped at|bought from|been to|been at|been)'
// "Shops I had never used"
const neverThere = `(?<=\\b(?:${place})\\s+)(that|where|which)? (i|we|i'd|we'd|i've|we've) (had|have)? (never|haven't|havent|hadn't|hadnt) ${been} (at|to)? (before)?`
// "Is Blue Finch new this month?", but not "is there a new car in this".
const isNew =
  '(is|are|was|were) (?!(there|it|that|this|anything|something)\\b)[^?.!]{1,40}? new(?= (in|this|last|since|here|to me|to us)\\b|[\\s?.!]*$)'
// "Which shops were new in May?"
const areNew = `(?<=\\b(?:${place})\\s+)(is|are|was|were) new`
// "Which shops did I go to for the first time in May?"
const firstTime = `(?<=\\b(?:${place})\\b[^?.!]*) for the first time`

/** Marks a question about merchants that are new to the ledger. */
export const newMerchantPattern = words(
  `new (${place})`,
  "(who's|whos|who is) new",
  'when did (i|we) first',
  neverThere,
  isNew,
  areNew,
  firstTime,
)

/** What stands in place of each wording, in this order. */
const replacements: readonly (readonly [RegExp, string | ((...match: string[]) => string)])[] = [
  [new RegExp(`\\b(?:brand[ -])?new\\s+(?=(?:${place})\\b)`, 'gi'), ''],
  [everywhere("(who's|whos|who is) new"), 'which merchants'],
  [
    /\bwhen did (i|we) first (?:go to|go|pay|shop at|shop|buy from|buy|visit|use|try|spend money at|spend at|spend)\b/gi,
    'how much did $1 spend at',
  ],
  [everywhere(areNew), ' '],
  [everywhere(isNew), (match) => match.replace(/\s+new$/i, '')],
  [everywhere(neverThere), ' '],
  [everywhere(firstTime), ' '],
  [/\b(?:at|to|from)\s+(?=(?:at|to|from)\b)/gi, ''],
  [/\s{2,}/g, ' '],
]

/** The same question as one about plain spending. */
export function stripNewMerchantWording(question: string): string {
  return replacements
    .reduce(
      (text, [pattern, put]) =>
        typeof put === 'string' ? text.replace(pattern, put) : text.replace(pattern, put),
      question,
    )
    .trim()
}

const opening =
  /^(?:(?:and|so|ok,?|okay,?) )?(?:(?:are|were) there |(?:did|have|do) (?:i|we) (?:have|had|see|seen|get|got|pay|paid) )?(?:any )?/i
const places = everywhere(place)

/** "Any new places in May?", stripped of it, as "how much did I spend in May". */
export function asPlainSpending(question: string): string {
  const rest = question.replace(opening, '').replace(places, ' ').replace(/ +/g, ' ')
  return `how much did I spend ${rest.trim()}`.trim()
}

/** The worksheet for merchants that are new alone. */
export function atNewMerchants(worksheet: Worksheet): Worksheet {
  const { compareWith, compareMonths, rank, asCount, ranked, pick, latest, yearly, ...rest } = worksheet
  const { metric, scope, groupBy, limit } = worksheet
  const isSpending = metric === 'outflow' || metric === 'any' || metric === 'debit'
  return {
    ...rest,
    metric: asCount ? 'count' : isSpending ? 'spend' : metric,
    groupBy: isNamedMerchant(scope) ? 'none' : groupBy === 'transaction' ? 'transaction' : 'merchant',
    compare: 'none',
    aggregate: 'total',
    sort: 'amount',
    limit: Math.max(limit, 8),
    newMerchants: true,
  }
}
