import { answersByText } from '../../budget/names/answers-by-text.ts'
import { aTime } from './month-words.ts'
import { numberWords } from './reader-words.ts'

const amount = `\\d{1,2}|${numberWords.join('|')}`
const aLoan = '(?:on|for|off|towards?|to) (?:my|our|the) (?:\\S+ )?(?:loans?|debts?)'
const each = '(?:on average|usually|normally|typically|(?:an?|per|each|every) (?:day|week|month|year))'
/** Which way something goes that has not come to an end. */
const moving =
  '(?:(?:going|creeping|trending) (?:up|down)|increasing|rising|growing|climbing|getting (?:more expensive|pricier|dearer|cheaper|higher|lower))'

/** What people type, and the same in the words that the readers know: only what neither they nor the reader model understand. */
const rewordings: readonly (readonly [said: RegExp, plain: string])[] = [
  [/(?<=\b(?:what|how|when|where|who|that|it|i|we|they))['’]ll\b/gi, ' will'],
  [/\b(?:when|what)(?:['’]?s| is) (?:(?:my|the|our) )?(?:next )?pay ?day\b/i, 'when is my next paycheck'],
  [/\bpay ?day\b(?! loan)/i, 'paycheck'],
  [/(?<=\b(?:i|we) )managed? to (?=(?:keep|save|put)\b)/i, ''],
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
  [
    /^\s*(?:is|are|was|were) ((?:my|our|the) (?:\S+ )?(?:bills?|rent|mortgage|insurance|subscriptions?)) paid(?: yet| already)?(?=[\s?.!]*$| this\b)/i,
    'did I pay $1',
  ],
  // To come out with a plus is no sum, and with a minus leaves out nothing.
  [/\b(?:in )?(?:the )?plus or (?:in )?(?:the )?(?:minus|red)\b/i, 'in the black'],
  [
    /\b(?:what|how (?:much|high))(?: (?:do|does|is|would)|['’]?s) (?:my|our|an?|the) (?:average|typical|usual|normal|regular) month(?: like| (?:look like|cost|come to)(?: (?:for )?(?:me|us))?)?(?=[\s?.!]*$)/i,
    'how much do I spend per month on average',
  ],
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
    /^\s*(?:what(?:['’]?s| is| was) )?the (most|least) (?:that )?(?:i|we)(?:['’]?ve| have)?(?: ever)? (?:spent|paid) (?:on|in|for|at) (\S.*?) (?:ever )?(?:in|during) (?:a|any|one) (?:single |given )?month\b/i,
    'in which month did I spend the $1 on $2',
  ],
  [
    /\b(?:(?:which|what|the|my) )*(merchant|store|shop|place|restaurant)s? (?:with|has|had) the (most|least) (?:transactions|purchases|visits|trips|orders|charges)\b/i,
    'which $1 did I go to the $2',
  ],
  [
    /^\s*(?:(?:and|so) )?(?:is|was|are|were|did|does|do) (?:most|the majority|the bulk) of ((?:my|our) (?:spending|money|expenses|income|pay|salary)) (.+)/i,
    'is more than half of $1 $2',
  ],
  // Of what is bought anew each time, only what it came to tells whether it grows.
  [
    new RegExp(
      `^\\s*(?:(?:and|so|but) )?(?:is|are|has|have) (?!(?:it|that|this|they|i|we)\\b|.*\\b(?:income|pay|salary|savings?|balances?|debts?|bills?|subscriptions?|prices?|fees)\\b)(?:(?:my|our|the) )?(?:spending (?:on|at|for) )?(\\S.*?) (?:been )?${moving}(?=[\\s?.!]*$)`,
      'i',
    ),
    'how much did I spend on $1 this year by month',
  ],
  // What eats money is no restaurant.
  [
    /\bwhat(?:['’]?s| is| are) (?:eating|sucking|swallowing)(?: up)? (?:(?:most|all|so much)(?: of)? |into )?(?:my|our|the) (?:money|budget|paychecks?|pay|income|salary)\b/i,
    'what did I spend the most on',
  ],
  // What was planned is a side of its own, and no other time.
  [/\bthan (?:(?:i|we)(?: had|['’]d)? )?(?:planned|budgeted)(?: (?:for|to))?\b/i, 'than my budget'],
  // The month that runs may have no pay yet.
  [/\b(?:how much|what) do (i|we) (earn|make)(?=[\s?.!]*$)/i, 'how much do $1 $2 per month'],
  [
    new RegExp(
      `\\bhow much (?:money )?(?:(?:by|with|on|via|over) )?(?:(?:my|our|the) )?((?:credit |debit )?card)(?= ${aTime})`,
      'i',
    ),
    'how much did I spend with my $1',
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
  [/\buse (.{1,40}?) as (?:the|a|my) (?:comparison|comparator|baseline)\b/i, 'compared with $1'],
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
  [/\b(which (?:card|account) (?:do|did) (?:i|we) (?:use|spend)) more\b(?!.* than\b)/i, '$1 the most'],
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
