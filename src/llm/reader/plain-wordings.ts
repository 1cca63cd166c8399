import { answersByText } from '../../budget/names/answers-by-text.ts'
import { aTime } from './month-words.ts'
import { numberWords, shopNouns, superlatives } from './reader-words.ts'

const amount = `\\d{1,2}|${numberWords.join('|')}`
const aLoan = '(?:on|for|off|towards?|to) (?:my|our|the) (?:\\S+ )?(?:loans?|debts?)'
const each = '(?:on average|usually|normally|typically|(?:an?|per|each|every) (?:day|week|month|year))'
/** What people type, and the same in the words that the readers know: only what neither they nor the reader model understand. */
const rewordings: readonly (readonly [said: RegExp, plain: string])[] = [
  // "There" would be an account.
  [/\b(?:put|set)((?: \S+){0,2}) (?:aside|away)\b(?! there\b)/i, 'save$1'],
  // What is spent in any month is an average.
  [
    /(?<=\S) in (?:a|any) (?:normal |typical |usual )?month(?:[\s,]+(?:roughly|usually|normally|about|on average))?(?=[\s?.!]*$)/i,
    ' per month on average',
  ],
  // "How much a month do I make?"
  [
    new RegExp(
      `\\b(how much(?: money)?|what) (${each}(?: ${each})*) (do|did|have) (i|we) ([^?.!]+?)(?=[\\s?.!]*$)`,
      'i',
    ),
    '$1 $3 $4 $5 $2',
  ],
  [
    /\b(?:what['’]?s|(?:what|how much) (?:does|did|is|was|for|do (?:i|we) (?:pay|spend) for)) (?:one|a single|each) (visit|trip|order|purchase|time|ride|meal)\b(.*?)(?: costs?(?: (?:me|us))?)?(?=[\s?.!]*$)/i,
    'how much do I spend per $1$2 on average',
  ],
  [
    /\b(?:how much|what)(?: money)?(?: (?:would|will|does|do|is|did))?(?: (?:it|i|we))?(?: (?:take|cost|need|have))?(?: (?:me|us))? to (?:pay off|clear|settle) ((?:my|our|the|all) .+?)(?: (?:off|today|now|completely|in full))*(?=[\s?.!]*$)/i,
    'how much do I owe on $1',
  ],
  [
    /(?<=\b(?:pay|paid|paying|put|go|goes|went|gone) (?:towards?|off|down) (?:my|our|the) )(car|truck)\b(?! (?:loan|payment|insurance|note)\b)/i,
    '$1 loan',
  ],
  // "What I pay a month on my car loan" are payments on it.
  [
    new RegExp(
      `\\b(pay|paid|paying|payments?)((?: (?:an?|per|each|every) (?:month|year)| so far| already| (?:have|did|do) (?:i|we) (?:make|made|pay|paid))+) (${aLoan})\\b`,
      'i',
    ),
    '$1 $3$2',
  ],
  [
    /\b((?:spend|spent) (?:more|less)) than (?:my|our) (?:salary|wages?|pay|paychecks?|income)\b/i,
    '$1 than I earned',
  ],
  // "Against the 6 months before that"
  [
    new RegExp(
      `\\b(vs\\.?|versus|against|than|compared (?:to|with)) (?:in )?(?:the )?(${amount}) (days|weeks|months|quarters) (?:before|earlier|prior)(?: (?:that|them|those))?\\b`,
      'i',
    ),
    '$1 the previous $2 $3',
  ],
  [
    /\b(transaction|purchase|charge|payment|deposit)s? count(?=[\s?.!]*$| (?:in|for|this|last)\b)/i,
    'how many $1s',
  ],
  // "The priciest meal" is one of a restaurant, and "first" a place by size.
  [
    new RegExp(
      `\\b(${superlatives}) (?:single )?(?:meal|breakfast|brunch|lunch|dinner)\\b(?! (?:at|from|places?|spots?)\\b)`,
      'i',
    ),
    '$1 restaurant meal',
  ],
  [
    new RegExp(`\\b((?:which|what) (?:category|${shopNouns})) (?:ranks?|comes?) (?:in )?first\\b`, 'i'),
    '$1 is the biggest',
  ],
  [
    new RegExp(`\\b((?:which|what) (?:category|${shopNouns})) (?:ranks?|comes?) (?:in )?last\\b`, 'i'),
    '$1 is the smallest',
  ],
  // "What was the month I spent the most?"
  [/\bwhat(?:['’]?s| is| was) the month (?=(?:with|when|where|in which|that|i|we)\b)/i, 'which month '],
  [/\bwhen did (i|we) ([^?.!]+) for the first time\b/i, 'when did $1 first $2'],
  [/\bevery how (?:often|many (?:days|weeks|months|years))\b|\bhow (?:frequently|regularly)\b/i, 'how often'],
  // "Was most of my May spending rent?"
  [
    new RegExp(
      `^\\s*(?:(?:and|so) )?(?:is|was|are|were|did|does|do) (?:all|most|the majority|the bulk) of ((?:my|our|the) (?:(?!(?:spending|money|expenses)\\b)\\S+ ){1,3}(?:spending|money|expenses|purchases))((?: ${aTime})?) (?:(?:go|goes|come|spent|made|paid) )?(?:to |into )?(.+)`,
      'i',
    ),
    'how much of $1 was $3$2',
  ],
]

export const inPlainWords = answersByText((question) =>
  rewordings.reduce((rest, [said, plain]) => rest.replace(said, plain), question),
)
