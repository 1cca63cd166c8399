import { answersByText } from '../../budget/names/answers-by-text.ts'
import { aTime } from './month-words.ts'
import { numberWords } from './reader-words.ts'

const amount = `\\d{1,2}|${numberWords.join('|')}`
const aLoan = '(?:on|for|off|towards?|to) (?:my|our|the) (?:\\S+ )?(?:loans?|debts?)'
const each = '(?:on average|usually|normally|typically|(?:an?|per|each|every) (?:day|week|month|year))'
/** What people type, and the same in the words that the readers know: only what neither they nor the reader model understand. */
const rewordings: readonly (readonly [said: RegExp, plain: string])[] = [
  [/\b(?:when|what)(?:['’]?s| is) (?:(?:my|the|our) )?(?:next )?pay ?day\b/i, 'when is my next paycheck'],
  [/\bpay ?day\b(?! loan)/i, 'paycheck'],
  [/(?<=\b(?:i|we) )managed? to (?=(?:keep|save|put)\b)/i, ''],
  // Nothing has come in with "how much have I got left?"
  [/\bhave (i|we) got(?=(?: [a-z]+)? left\b)/i, 'do $1 have'],
  // "What did coffee come to for the year?"
  [
    /(?<=^\W*(?:(?:and|so|ok) )?(?:how (?:much|many)|what)\b[^?.!]*\S) (?:for|over) the year(?=(?: so far)?[\s?.!]*$)/i,
    ' this year',
  ],
  // Without a time it would be the whole history.
  [
    /(?<=\b(?:how (?:much|many|often)|what)\b[^?.!]*\b(?:spend|spent|spending|pay|paid|on|at)\b[^?.!]*) (?:lately|recently)(?=[\s?.!]*$)/i,
    ' in the last 3 months',
  ],
  // "There" would be an account.
  [/\b(?:put|set)((?: \S+){0,2}) (?:aside|away)\b(?! there\b)/i, 'save$1'],
  [/\bleft (?:over )?(?:at|by) the end of (?:the|a|each|every) month\b/i, 'saved'],
  // What is spent in any month is an average.
  [
    /(?<=\S) in (?:a|any) (?:normal |typical |usual )?month(?:[\s,]+(?:roughly|usually|normally|about|on average))?(?=[\s?.!]*$)/i,
    ' per month on average',
  ],
  // They are taken off all that was spent.
  [
    /(?<=\S\s+\S+)[\s,]+(?:(?:including|incl\.?|counting|net of|after) (?:(?:the|any|my|all) )*refunds?|(?:with )?refunds included)\b/i,
    '',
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
    /\b(?:(?:which|what|the|my) )*(merchant|store|shop|place|restaurant)s? (?:with|has|had) the (most|least) (?:transactions|purchases|visits|trips|orders|charges)\b/i,
    'which $1 did I go to the $2',
  ],
  [
    /^\s*(?:(?:and|so) )?(?:is|was|are|were|did|does|do) (?:most|the majority|the bulk) of ((?:my|our) (?:spending|money|expenses|income|pay|salary)) (.+)/i,
    'is more than half of $1 $2',
  ],
  [
    /\b((?:pay|paid|spend|spent|buy|bought|goes|go|went)(?: (?!by\b)\S+){0,3}) (?:by|over|via|with) (?:the |an? )?((?:credit |debit )?card)\b/i,
    '$1 with my $2',
  ],
  [/\b(pay|paid|spend|spent|buy|bought) (?:by|on|with) (credit|debit)\b(?! cards?\b)/i, '$1 with my $2 card'],
  [
    /\b(?:what['’]?s|(?:what|how much) (?:does|did|is|was|for|do (?:i|we) (?:pay|spend) for)) (?:one|a single|each) (visit|trip|order|purchase|time|ride|meal)\b(.*?)(?: costs?(?: (?:me|us))?)?(?=[\s?.!]*$)/i,
    'how much do I spend per $1$2 on average',
  ],
  // Of what, the answer before it says.
  [
    /^\W*(?:and |so )?(?:what|how many|which) (?:percent(?:age)?|share)(?: of (?:all|the total|everything))? (?:is|was) (?:that|it|this)(?= *[?.!]*$)/i,
    'what percent of my spending is that',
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
  [
    /\b(which) (?:one )?of (?:my|our|the) (?:(?:two|three|four|\d) )?(?=(?:\S+ )?(?:card|account)s\b)/i,
    '$1 ',
  ],
  [/\b(which (?:card|account)s? (?:do|did) (?:i|we) (?:use|spend)) more\b(?!.* than\b)/i, '$1 the most'],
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
