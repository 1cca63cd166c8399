import { aTime } from './month-words.ts'
import { groupNouns, numberWords, ordinalWords, rowNouns } from './reader-words.ts'
import type { Rewording } from './rewordings.ts'

const rankedNoun = `(?:${groupNouns}|${rowNouns})\\b`

const severalRows = '(?:purchases|transactions|charges|payments|expenses|deposits|orders)\\b'

const howOften = '(?:on average|usually|normally|typically|(?:an?|per|each|every) (?:day|week|month|year))'

const ordinal = [...ordinalWords.keys()].join('|')

const yesOrNo = '(?:is|was|are|were|did|does|do)'

const whichIs = "(?:what|which)(?:['’]?s| is| was| are| were)"

const aPlace = '(merchant|store|shop|place|restaurant)s?'

const mostOf =
  "^\\s*(?:what(?:['’]?s| is| was) )?the (most|least) (?:that )?(?:i|we)(?:['’]?ve| have)?(?: ever)?"

const inOneMonth = '(?:ever )?(?:in|during) (?:a|any|one) (?:single |given )?month\\b'

const ofLate =
  '(?:lately|recently|these days|nowadays|over time|over the (?:last|past) (?:few )?months|month (?:over|by|after) month|every month)'

/** Which way something goes that has not come to an end. */
const moving =
  '(?:(?:going|creeping|trending|heading|inching|edging|moving) (?:up|down|higher|lower)|increasing|rising|growing|climbing|getting (?:worse|better|higher|lower|bigger|smaller|out of (?:hand|control)))(?: or (?:not|up|down|higher|lower|falling|shrinking|better|worse))?'

/** Of these there is another answer: what came in, what is left, the price of a single charge, all that was spent. */
const notBought =
  '(?:it|that|this|they|these|those|i|we|things?|everything)\\b|.*\\b(?:income|pay|salary|wages?|paychecks?|earnings|savings?|balances?|debts?|worth|bills?|subscriptions?|prices?|fees|interest|refunds?|(?:my|our|the) (?:spending|expenses|costs)(?! (?:on|at|for)))\\b'

/** "Takes the biggest chunk", "'s eating up most of my money" */
const tookMost =
  "(?: (?:took|takes?|ate|eats?|swallow(?:ed|s)|used|soaked|sucked|burn(?:ed|t|s))|(?:['’]?s| is| are) (?:taking|eating|swallowing|using|soaking|sucking|burning))(?: up| through)? (?:the )?(?:most|biggest (?:chunk|share|bite|part|slice))(?: of)?(?: (?:my |our )?money)?(?= (?:in|during|this|last|besides|apart|aside|except|excluding|other|without)\\b|[\\s?.!]*$)"

/** Rankings, trends and averages in the words that the readers know. */
export const trendRewordings: readonly Rewording[] = [
  // "How much a month do I make on average?"
  [
    new RegExp(
      `\\b(how much(?: money)?|what) (${howOften}(?: ${howOften})*) (do|did|have) (i|we) ([^?.!]+?)(?=[\\s?.!]*$)`,
      'i',
    ),
    '$1 $3 $4 $5 $2',
  ],
  // "What's the most I've paid in fees in a single month?"
  [
    new RegExp(`${mostOf} (?:spent|paid) (?:on|in|for|at) (\\S.*?) ${inOneMonth}`, 'i'),
    'in which month did I spend the $1 on $2',
  ],
  [new RegExp(`${mostOf} (?:spent|paid) ${inOneMonth}`, 'i'), 'in which month did I spend the $1'],
  [new RegExp(`${mostOf} (?:earned|made) ${inOneMonth}`, 'i'), 'in which month did I earn the $1'],
  // What was visited the most is counted, and not added up.
  [
    new RegExp(
      `\\b(?:${whichIs} )?(?:my |our |the )?(most|least)(?: often| frequently)? (?:visited|frequent(?:ed)?) ${aPlace}\\b`,
      'i',
    ),
    'which $2 did I go to the $1',
  ],
  [
    new RegExp(
      `\\b(?:(?:which|what|the|my) )*${aPlace} (?:with|has|had) the (most|least) (?:transactions|purchases|visits|trips|orders|charges)\\b`,
      'i',
    ),
    'which $1 did I go to the $2',
  ],
  // "What did I spend the second most on?"
  [
    new RegExp(
      `\\b(what|where) (?:did|do|have) (?:i|we) (?:spend|spent|pay|paid) the (${ordinal}) (most|least)(?: money)?(?: on| for| at)?\\b`,
      'i',
    ),
    'which was my $2 $3 expensive $1',
  ],
  // "Did most of my money go to rent?" is more than half of it.
  [
    new RegExp(
      `^\\s*(?:(?:and|so) )?${yesOrNo} (?:most|the majority|the bulk) of ((?:my|our) (?:spending|money|expenses|income|pay|salary)) (.+)`,
      'i',
    ),
    'is more than half of $1 $2',
  ],
  [
    new RegExp(
      `^\\s*(?:(?:and|so) )?${yesOrNo} (?:all|most|the majority|the bulk) of ((?:my|our|the) (?:(?!(?:spending|money|expenses)\\b)\\S+ ){1,3}(?:spending|money|expenses|purchases))((?: ${aTime})?) (?:(?:go|goes|come|spent|made|paid) )?(?:to |into )?(.+)`,
      'i',
    ),
    'how much of $1 was $3$2',
  ],
  [
    new RegExp(
      `^\\s*(?:(?:and|so|but) )?(?:is|are|has|have) (?!${notBought})(?:(?:my|our|the) )?(?:spending (?:on|at|for) )?(\\S.*?)(?: (?:spending|costs?|expenses))? (?:been )?${moving}(?: ${ofLate})?(?=[\\s?.!]*$)`,
      'i',
    ),
    'how much did I spend on $1 this year by month',
  ],
  [
    new RegExp(
      `^\\s*(?:(?:and|so|but) )?(?:is|are|has|have) (?:my|our) (?:income|pay|salary|wages?|paychecks?|earnings) (?:been )?${moving}(?: ${ofLate})?(?=[\\s?.!]*$)`,
      'i',
    ),
    'how much did I earn this year by month',
  ],
  [
    new RegExp(
      `^\\s*((?:am|are) (?:i|we) spending) (?:more|less) ((?:on|at|for) \\S.*?) ${ofLate}(?=[\\s?.!]*$)`,
      'i',
    ),
    '$1 more and more $2',
  ],
  [new RegExp(`\\b(?:big|large|major|huge) (?=${severalRows})`, 'i'), 'biggest '],
  [new RegExp(`\\b(?:small|little|minor|tiny) (?=${severalRows})`, 'i'), 'smallest '],
  // "The runner-up category", "the number two merchant"
  [new RegExp(`\\brunners?[\\s-]?up (?=${rankedNoun})`, 'i'), 'second biggest '],
  [new RegExp(`\\b(${ordinal}) place (?=${rankedNoun})`, 'i'), '$1 biggest '],
  ...['second', 'third', 'fourth', 'fifth'].map((place, at): [RegExp, string] => [
    new RegExp(`(?:\\b(?:number|no\\.?)|#) ?(?:${numberWords[at + 1]}|${at + 2}) (?=${rankedNoun})`, 'i'),
    `${place} biggest `,
  ]),
  [new RegExp(`\\bwhat${tookMost}`, 'i'), 'what did I spend the most on'],
  [
    new RegExp(
      `\\b(which (?:category|categories|shops?|stores?|merchants?|places?|things?))${tookMost}`,
      'i',
    ),
    '$1 cost the most',
  ],
]
