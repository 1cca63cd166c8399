import { answersByText } from '../../budget/names/answers-by-text.ts'
import { monthWordPattern } from './month-words.ts'
import { groupNouns, numberWords, ordinalWords, rowNouns } from './reader-words.ts'

/**
 * A question in the words and the order that the readers know. Others come from people who think in another language:
 * "how high is my rent", "how much money I have", "what have I left".
 */
export const inPlainWords = answersByText((question) =>
  plainWordings.reduce((text, [said, plain]) => text.replace(said, plain), question),
)

const whichThing =
  '(?:which|what) (?!(?:do|did|does|have|has|had|can|could|should|would|will|was|were|are|is|if)\\b)\\w+'

const moneyUsed =
  '(?= (?:for|on|in|at|this|last|until|till|by|per|an?|each|every|so far|already|yesterday|today)\\b|[\\s?.!]*$)'

const aTime = `(?:(?:in|for|during) )?(?:${monthWordPattern}\\b|20\\d\\d\\b|(?:this|last) (?:month|quarter|year)\\b)`

const rankedNoun = `(?:${groupNouns}|${rowNouns})\\b`

const severalRows = '(?:purchases|transactions|charges|payments|expenses|deposits|orders)\\b'

const aLoan = '(?:on|for|off|towards?|to) (?:my|our|the) (?:\\S+ )?(?:loans?|debts?)'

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

const plainWordings: readonly [said: RegExp, plain: string][] = [
  // "What did the credit cards cost me in fees?" is about their fees alone.
  [
    /\b(?:what|how much) (?:did|do|does|have|has) (?:my|our|the) ((?:\S+ ){0,2}?(?:cards?|visa|mastercard|amex|checking)(?: account)?) costs? (me|us) in (fees|interest|fees and interest|interest and fees)\b/i,
    'how much did I pay in $3 on my $1',
  ],
  // "Who do we give the most money to?" is never about what came in.
  [
    /\bwho (do|did|have) (i|we) (?:give|gave|given|pay|paid|send|sent|hand|handed) the most(?: money)?(?: to)?(?=[\s?.!]*$| (?:in|this|last|since|so far|every|each)\b)/i,
    'which merchant $1 $2 spend the most money at',
  ],
  // "What day did I get paid?", but not "what day did I spend the most?"
  [
    /\b(?:on )?(?:what|which) (?:day|date) (?=(?:did|do|will) (?:i|we) get paid\b|(?:did|does|do|will|is|was) (?:my|our|the) [^?]*\b(?:due|paid|(?:come|go|went|came) (?:in|out|through))\b)/i,
    'when ',
  ],
  [
    /\bwho charged (?:me|us)(?= (?:on|in|this|last|yesterday|today)\b(?! (?:twice|more|too)\b))/i,
    'who did I pay',
  ],
  // Savings earn interest, and no pay.
  [
    /\b(?:how much|what) (did|do|does|has|have) (my|our|the) savings(?: account)? (?:earn|earned|make|made|bring in|brought in)\b/i,
    'how much interest $1 $2 savings earn',
  ],
  // What eats money is no restaurant.
  [
    /\bwhat(?:['’]?s| is| are) (?:eating|sucking|swallowing|gobbling)(?: up)? (?:(?:most|all|so much)(?: of)? |into )?(?:my|our|the) (?:money|budget|paychecks?|pay|income|salary)\b/i,
    'what did I spend the most on',
  ],
  // "What do I pay now?" behind a price that went up.
  [
    /^((?:(?:and|so|ok|okay)[\s,]+)*)(?:what|how much) (?:(?:do|did|would) (?:i|we) pay|(?:am|are) (?:i|we) paying)(?: for (?:it|that))? (?:now|right now|currently|these days|nowadays)(?=[\s?.!]*$)/i,
    '$1how much is it now',
  ],
  [/\bwhat(?: else)? is fixed\b/i, 'what are my recurring charges'],
  // Every purchase is made once.
  [/\b(?:one[\s-]time|one[\s-]off) (?=(?:purchase|expense|payment|charge|buy|cost)s?\b)/i, ''],
  // "Any month I spent way more than normal?" is about all of them.
  [
    /^\s*(?:(?:and|so) )?(?:(?:was|were|is|are) there )?any months? (?:(?:that|where|when|in which) )?(i|we) (?:spent|went) (?:(?:way|a lot|much|far) )?(more|less|over|above|under|below)(?: than)? (?:my |the )?(?:normal|usual|average|typical)\b/i,
    'which months did $1 spend $2 than usual',
  ],
  // "How much a month do I make on average?"
  [
    new RegExp(
      `\\b(how much(?: money)?|what) (${howOften}(?: ${howOften})*) (do|did|have) (i|we) ([^?.!]+?)(?=[\\s?.!]*$)`,
      'i',
    ),
    '$1 $3 $4 $5 $2',
  ],
  // What was planned and what was earned are sides of their own, and no other time.
  [/\bthan (?:(?:i|we)(?: had|['’]d)? )?(?:planned|budgeted)(?: (?:for|to))?\b/i, 'than my budget'],
  [
    /\b((?:spend|spent) (?:more|less)) than (?:my|our) (?:salary|wages?|pay|paychecks?|income)\b/i,
    '$1 than I earned',
  ],
  [
    /\b(?:overspen[dt]|spen[dt] (?:over|above|beyond)) (?:my|our) (?:salary|wages?|pay|paychecks?|income|earnings)\b/i,
    'spend more than I earned',
  ],
  [
    /\b(?:did|have) (i|we) (?:spend|spent) (?:more|less)( (?:on|at|for|in) \S.*?)? than (?:my|our|the) (?:budget|plan|target)\b/i,
    'was $1 over budget$2',
  ],
  [
    /^\s*(?:is|are|was|were) (?!(?:i|we|it|that|this) )(?:(?:my|our|the) )?(\S.*?) (?:more|higher|less|lower) than (?:my|our|the) (?:budget|plan|target)\b/i,
    'was I over budget on $1',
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
  [
    /\bwhat(?:['’]?s| is| was) the (most|least) (?:that )?(i|we)(?:['’]ve| have)? (?:ever )?(?:spen[dt]|paid)( (?!in\b)[^?.!]*?)? in (?:an?|one|any)(?: single)? month\b/i,
    'in which month did $2 spend the $1$3',
  ],
  [
    /\bwhat (?:do|did|have|am|are) (?:i|we)(?: been)?(?: (?:usually|mostly|actually|even|really))* (?:spend|spent|spending|waste|wasted|wasting|blow|blowing)(?:(?: (?:all|most of))?(?: (?:my|our))? money)? on(?= (?:in|during|this|last)\b|[\s?.!]*$)/i,
    'where did my money go',
  ],
  [/\bthe (bigger|larger|smaller) (?:part|chunk|share|slice)(?=[\s?.!]*$)/i, '$1'],
  [/\b(most|least) expensive what\b/i, '$1 expensive category'],
  [/\b(most|least) expensive where\b/i, '$1 expensive merchant'],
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
  [/\b(what) (?:(?:was|were|am|are) (i|we) buying|have (i|we) been buying)\b/i, '$1 did $2$3 buy'],
  // Of what is bought anew each time, only what it came to tells that.
  [
    /^\s*(?:is|are|has|have) (?:(?:my|our|the) )?(\S.*?) (?:getting|got|gotten|becoming|become) (?:any |more and |a lot |much )?(?:more expensive|pricier|dearer|costlier|cheaper|less expensive)(?=[\s?.!]*$)/i,
    'how much did I spend on $1 this year by month',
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
  [
    /^\s*(?:am|are) (i|we) spending (?:more and more|less and less) (on|at|for) (\S.*?)(?=[\s?.!]*$)/i,
    'how much did $1 spend $2 $3 this year by month',
  ],
  // "Did the landlord take the rent yet?", "has the gym been charged?"
  [
    /\b(?:did|has|have) (?:the|my|our) \S+ (?:taken?|collect(?:ed)?|withdrawn?|debit(?:ed)?|pull(?:ed)?) (?:the|my|our) (.+?) (yet|already)(?=[\s?.!]*$)/i,
    'did I pay the $1 $2',
  ],
  [
    /\b(who|what|which (?:shop|store|place|merchant))(?:['’]?s| is| was) (?:the )?(?:worst|biggest|main) (?:offender|culprit)\b/i,
    '$1 did I spend the most at',
  ],
  // The month that runs may have no pay yet.
  [/\b(?:how much|what) do (i|we) (earn|make)(?=[\s?.!]*$)/i, 'how much do $1 $2 per month'],
  [/\b(?:take|bring) home(?! (?:pay|salary|wages?|income)\b)/i, 'earn'],
  [/\b(?:took|taken|brought) home(?! (?:pay|salary|wages?|income)\b)/i, 'earned'],
  [/\bhow high (is|are|was|were)\b/i, 'how much $1'],
  // "Did I spend more for groceries as last month?"
  [
    /\b((?:more|less|higher|lower|cheaper|fewer) (?:(?!(?:than|as)\b)\S+ ){0,5})as (?=(?:(?:in|on|at) )?(?:before|usual|last|the (?:month|year|week)|20\d\d)\b)/i,
    '$1than ',
  ],
  [
    new RegExp(
      `\\b((?:more|less|higher|lower|cheaper|fewer) (?:(?!(?:than|as)\\b)\\S+ ){0,5})as (?=(?:in )?${monthWordPattern}\\b)`,
      'i',
    ),
    '$1than ',
  ],
  // Money goes off an account.
  [
    /\b(what|how much(?: money)?) (?:goes|go|went|gone|was) (?:off|away|out) (?:for|on) /i,
    'how much do I spend on ',
  ],
  [
    /\b(what|how much(?: money)?)(?: all)? (?:(?:went|goes|was|came) (?:off|away|out|down)|(?:was|is|got|were) (?:deducted|debited|booked|taken)(?: off| out)?) (?:(?:from|of|off|on) )*(?:my|our|the) (?:bank )?account\b/i,
    '$1 went out',
  ],
  [/\b(what|how much(?: money)?) went (?:off|away)(?= |[?.!]*$)/i, '$1 went out'],
  [
    new RegExp(
      `^(\\s*(?:did|has|have|is|was) (?:(?:my|our|the) )?\\S+(?: \\S+)?) (?:already )?(?:go|gone|went) (?:out|off|through)(?: already)? (?:for|in) (?=${aTime})`,
      'i',
    ),
    '$1 go out in ',
  ],
  [/\b(eat|ate|eaten|eating) outside\b/i, '$1 out'],
  [/\b(?:lunch|dinner|meals?|food) outside\b/i, 'eating out'],
  [
    /\bhow expensive (is|are|was|were) (?!it\b|that\b|this\b)(.+?)(?=[\s?.!]*$| (?:in|last|this)\b)/i,
    'how much $1 $2',
  ],
  // "Lidl or Edeka, which one more?"
  [
    /^\s*(?:(?:and|so|ok) )?(\S[^,?.!]* or [^,?.!]+?),? (?:which|who|where)(?: one)?(?: (?:is|was|costs?|gets?|got|took|takes|did (?:i|we) (?:spend|pay|leave)|do (?:i|we) (?:spend|pay|leave)))? more(?: money| expensive)?(?: (?:on|at|for))?(?=[\s?.!]*$| (?:in|this|last)\b)/i,
    'did I spend more at $1',
  ],
  [
    /\b(?:what['’]?s|(?:what|how much) (?:does|did|is|was|for|do (?:i|we) (?:pay|spend) for)) (?:one|a single|each) (visit|trip|order|purchase|time|ride|meal)\b(.*?)(?: costs?(?: (?:me|us))?)?(?=[\s?.!]*$)/i,
    'how much do I spend per $1$2 on average',
  ],
  [/\bhow often (?=at (?:the )?\p{L})/iu, 'how many times '],
  // "Was it card or bank account?"
  [
    /^\s*(?:(?:and|so) )?(?:was|is|did i pay) (?:it|that|this) (?:(?:paid|with|by|on|from|in|my|the|credit|debit) )*(?:card|cash|account|giro) or (?:(?:with|by|on|from|in|my|the|credit|debit|bank) )*(?:card|cash|account|giro)(?=[\s?.!]*$)/i,
    'which account was that',
  ],
  [
    /\b(?:how much|what) (?:is|will be|will) (?:(?:my|our|the) )?(?:next )?(?:credit )?card (?:bill|debit|statement)(?: be)?(?: (?:for|in|of) (?:this|(?:the )?(?:next|coming)) month)?(?=[\s?.!]*$)/i,
    'how much do I owe on my credit card',
  ],
  // "How much card this month?" asks what went over it.
  [
    new RegExp(
      `\\bhow much (?:money )?(?:(?:by|with|on|via|over) )?(?:(?:my|our|the) )?((?:credit |debit )?card)(?= ${aTime})`,
      'i',
    ),
    'how much did I spend with my $1',
  ],
  [
    /\bhow much (?:money )?(?:(?:by|with|via) )?(?:(?:my|our|the) )?((?:credit |debit )?card)(?=[\s?.!]*$)/i,
    'how much did I spend with my $1',
  ],
  [/\b(?:the )?(?:sum|total amount) (?:of|for) (?:(?:all|my|our|the) )*(?=\p{L})/iu, 'total '],
  // "What did I buy at Target last time?", "how much was it last time at Costco?"
  [
    /\b(?:what|how much) did (?:i|we) (?:buy|get|spend|pay) (?:at|from) (\S[^?.!,]*?),? (?:the )?last time(?=[\s?.!]*$)/i,
    'what was my latest purchase at $1',
  ],
  [
    /\b(?:what|how much) was (?:it )?(?:the )?last time (?:at|from) (\S[^?.!,]*?)(?=[\s?.!]*$)/i,
    'what was my latest purchase at $1',
  ],
  // "Hairdresser last time?", "last time at Costco when?"
  [
    /^\s*(?:(?:and|so) )?last time (?:at|in|to|by) (\S[^?.!,]*?)(?: when)?(?=[\s?.!]*$)/i,
    'when did I last go to $1',
  ],
  [
    /^\s*(?:(?:and|so) )?(?!(?:how|what|when|where|which|who|why|was|is|are|were|did|do|does|the|than|more|less|that|it|same|only|not|in|from|since)\b)(\S[^?.!,]*?),? last time(?: when)?(?=[\s?.!]*$)/i,
    'when did I last go to $1',
  ],
  [
    /\b(?:(?:the|my|our) )?(?:last|latest|newest) thing (?:that )?(?:i|we) (?:bought|purchased|paid for|got)\b/i,
    'my latest purchase',
  ],
  [
    /\b(biggest|largest|most expensive|priciest|smallest|cheapest) shopping(?! (?:trip|categor))\b/i,
    '$1 purchase',
  ],
  [/(?<=\bdo (?:i|we) .*) (?:in )?one (?=(?:day|week|month|year)[\s?.!]*$)/i, ' per '],
  [
    /^\s*(\S[^?.!,]*?) is (?:how many|how much|what|which) percent(?:age)? of (?=\S)/i,
    'what percent is $1 of ',
  ],
  [
    /\b(?:how much|what)(?: money)?(?: (?:is|do (?:i|we) have))?(?: still)? left (?:in|on|at) (?:(?:my|our|the) )?(?:bank|accounts?)\b/i,
    'how much money is in the bank',
  ],
  [
    /^\s*(?:(?:is|was) )?(?:my|our|the) (?:budget (?:for|on) (\S[^?.!]*?)|(\S[^?.!]*?) budget) (?:(?:is|was|are) )?(?:already )?(?:over|exceeded|blown|used up)(?=[\s?.!]*$)/i,
    'am I over budget on $1$2',
  ],
  [
    /^\s*(?:(?:and|so) )?(\S[^,?.!]*) or ([^,?.!]+?),? (?:which|where) (?:(?:one )?(?:do|did) (?:i|we) go(?: to)?|am i|are we|was i|were we)(?: more)? (?:more )?often(?=[\s?.!]*$| (?:in|this|last)\b)/i,
    'how many times did I go to $1 and $2',
  ],
  [
    /\bhow many times (?:did |do |have )?(i|we) used? (?:(?:my|our|the) )?((?:credit |debit )?card)\b/i,
    'how many purchases did $1 make with my $2',
  ],
  [
    /\b(?:what(?:['’]?s| is)|how much(?: money)?(?: is)?) (?:on|in) (?:my|our|the) ((?:savings|checking|current|bank) account)(?=[\s?.!]*$)/i,
    'what is my $1 balance',
  ],
  [/\b(?:dearest|costliest) (?=(?:day|week|month|year|shop|store|purchase|one)\b)/i, 'most expensive '],
  [/\bany tax(?=[\s?.!]*$| (?:in|this|last)\b)/i, 'any taxes'],
  // "What I pay a month on my car loan" are payments on it.
  [
    new RegExp(
      `\\b(pay|paid|paying|payments?)((?: (?:an?|per|each|every) (?:month|year)| so far| already| (?:have|did|do) (?:i|we) (?:make|made|pay|paid))+) (${aLoan})\\b`,
      'i',
    ),
    '$1 $3$2',
  ],
  // "What do I pay for rent each month?" is one amount, and no list.
  [
    /\bwhat (do|did|have) (i|we) ((?:usually |normally |typically )?(?:pay|paid|spend|spent) (?:for|on|in|at|to) (?!.*\bmost\b)(?=.+ (?:an?|per|each|every) (?:day|week|month|year)\b))/i,
    'how much $1 $2 $3',
  ],
  [
    /\b((?:how much|what)(?: money)? (?:do (?:i|we)|for|on|at) .*?) in an? (?=(?:day|week|month|year)\b)/i,
    '$1 per ',
  ],
  // Money is used up, and a card is used.
  [
    new RegExp(`\\b(how much(?: money)? (?:can|could|did|do) (?:i|we)(?: still)?) use${moneyUsed}`, 'i'),
    '$1 spend',
  ],
  [new RegExp(`\\b(how much(?: money)? have (?:i|we)(?: already)?) used${moneyUsed}`, 'i'), '$1 spent'],
  [/\b(what|how much) is (?:still )?free (in|of) (?=(?:my|our|the) (?:budget|plan)\b)/i, '$1 is left $2 '],
  [
    /\b(?:what|how much)(?:['’]?s| is) (?:still |now )?(?:due|owing|outstanding|open) (?:on|for) (?=(?:my|our|the) (?:\S+ ){0,3}(?:cards?|visa|mastercard|amex|loan)\b)/i,
    'how much do I owe on ',
  ],
  // Interest that is paid is always on a debt.
  [
    /\b(interest (?:(?:did|do|have|am|are) (?:i|we) )?(?:pay|paid|paying|charges?)) (?:on|for) (?:(?:all|my|our|the|of) )+debts?\b/i,
    '$1',
  ],
  [/\b(?:am|are) (i|we) in debt\b/i, 'how much do $1 owe'],
  [/\b(?:is|are) there (?:an? |any |still )*debts?(?=[\s?.!]*$)/i, 'how much do I owe'],
  [/\bwhat (?:all )?(?:am|are) (i|we) (?:still )?subscribed to\b/i, 'what subscriptions do $1 have'],
  [
    /\b(how much(?: money| cash)?) (i|we) have(?= (?:in|on|at|left|now|altogether|together|there)\b|[\s?.!]*$)/i,
    '$1 do $2 have',
  ],
  [
    /\bhow much is ((?:my|our|the) (?:checking|savings|credit card|bank account|checking account|savings account))(?=[\s?.!]*$)/i,
    'what is $1 balance',
  ],
  [/\b(?:did|do|have) (i|we) used? my ((?:credit |debit )?card)\b/i, 'did $1 spend with my $2'],
  [
    /\b((?:pay|paid|spend|spent|buy|bought|goes|go|went)(?: (?!by\b)\S+){0,3}) (?:by|over|via|with) (?:the |an? )?((?:credit |debit )?card)\b/i,
    '$1 with my $2',
  ],
  [/\b(pay|paid|spend|spent|buy|bought) (?:by|on|with) (credit|debit)\b(?! cards?\b)/i, '$1 with my $2 card'],
  // "Which restaurant I go most?", "when I paid the rent?"
  [
    new RegExp(
      `\\b(${whichThing}|when|where|how (?:much|often|many times)) (i|we) (go|visit|pay|buy|eat|shop)\\b`,
      'i',
    ),
    '$1 do $2 $3',
  ],
  [
    new RegExp(
      `\\b(${whichThing}|(?<!\\bmonths? )when|where) (i|we) (?=(?:went|visited|paid|bought|ate|spent|got)\\b)`,
      'i',
    ),
    '$1 did $2 ',
  ],
  [/\bwhen (?:comes?|came) (?=(?:my|our|the|next)\b)/i, 'when is '],
  [/\bwhat is ((?:my|our|the) next \S+) (?:date|day)\b/i, 'when is $1'],
  [
    /\bwhat costs? (?:me|us) (?!(?:the )?(?:most|least|more|less)\b)(.+?)(?= (?:in|per|an?|each|every)\b|[\s?.!]*$)/i,
    'how much does $1 cost me',
  ],
  [
    /\bwhat(?:['’]?s| is) the (?:(?:current|latest|new|monthly) )?price (?:of|at|for) (.+?)(?=[\s?.!]*$)/i,
    'how much does $1 cost',
  ],
  [
    /\b(transactions|rows) (?:(?:are|were|have been) (?:imported|recorded)|(?:did|have) (?:i|we) import(?:ed)?)(?= (?:in|for|from)\b)/i,
    '$1 are there',
  ],
  [
    /\btax(?= (?:did|do|have) (?:i|we) (?:pay|paid)\b)|(?<=\b(?:pay|paid) (?:in|on|for) )tax(?=[\s?.!]*$| (?:in|this|last|for)\b)/i,
    'taxes',
  ],
  [/\bwhat costs? (?:me|us) (?:the )?(most|least)\b/i, 'what do I spend the $1 on'],
  [
    /\bwhen was the last time (?:that )?(i|we) (?:was|were|went|have been) (?:at|in|to)\b/i,
    'when did $1 last go to',
  ],
  [/\b(how much(?: money| cash)?|what) have (i|we) (still )?(?:got )?left\b/i, '$1 do $2 have $3left'],
  [
    /\bcompar(?:e|ing) (.+?) (?:with|to|against) (?:(?:my|the|our|an?) )?(?:usual|normal|typical|average)(?: months?)?(?=[\s?.!]*$)/i,
    'is $1 higher than usual',
  ],
  [
    /^\s*where (?:can|could|do) (?:i|we) (?:see|find|view) (?=(?:my|our|the|all) (?:\S+ )?(?:refunds|transactions|purchases|fees|deposits|payments|charges|subscriptions)\b)/i,
    'show me ',
  ],
  [
    /\b(?:how much|what)(?: money)?(?: (?:would|will|does|do|is|did))?(?: (?:it|i|we))?(?: (?:take|cost|need|have))?(?: (?:me|us))? to (?:pay off|clear|settle) ((?:my|our|the|all) .+?)(?: (?:off|today|now|completely|in full))*(?=[\s?.!]*$)/i,
    'how much do I owe on $1',
  ],
  [/\b(transaction|purchase|charge|payment|deposit)s? count\b/i, 'how many $1s'],
  [/^\s*(?:the )?money (?:still )?left(?= (?:for|this|in)\b|[\s?.!]*$)/i, 'how much money is left'],
  // "Out this month" is no side of a comparison.
  [/\b(?:money )?in (?:vs\.?|versus|against) (?:money )?out\b/i, 'money in and out'],
  [
    /\bwhat (?:all )?am i (?:still )?paying for(?= (?:each|every) month\b|[\s?.!]*$)/i,
    'what subscriptions do I have',
  ],
  [/\bbefore (?:the |any |my )?refunds?\b/i, 'without refunds'],
  // "Since I moved in October" is since then.
  [
    new RegExp(
      `\\bsince (?:i|we) (?:(?!(?:in|on)\\b)\\S+ ){1,4}(?:in|on),? (?=${monthWordPattern}\\b|20\\d\\d\\b)`,
      'i',
    ),
    'since ',
  ],
  // A meal at no place is one at a restaurant, and no purchase of any kind.
  [
    /\b(?<!\b(?:restaurant|pet|meal) )meal(s?)\b(?! (?:out|kit|plan|deliver\w*|prep)\b)(?!.*\b(?:at|from|with|on) )/i,
    'restaurant purchase$1',
  ],
  [
    /\b(average|typical|usual|last|biggest|dearest|cheapest) (?:fill[\s-]?up|tank)\b(?! tops?\b)/i,
    '$1 gas purchase',
  ],
  [/\b(?:a|one|my|the|each|per) (?:full )?tank(?: of gas| of fuel)?\b(?! tops?\b)/i, 'a gas purchase'],
  [
    /\b(how often|how many times|when|where) (do|did|have) (i|we) ((?:usually |normally |mostly |last )?)(?:fill(?:ed)? (?:up|(?:up )?the (?:tank|car|truck))|gas(?:sed)? up|fuel(?:l?ed)? up|(?:get|got) gas)\b/i,
    '$1 $2 $3 $4buy gas',
  ],
  // "Where do I usually get gas?" is no average of shops.
  [
    /\bwhere (do|did) (i|we) (?:usually|normally|mostly|typically) (?!.*\b(?:most|least)\b)([^?.!]+?)(?=[\s?.!]*$)/i,
    'where $1 $2 $3 the most',
  ],
  // Three times side by side are a list, and no two sides.
  [new RegExp(`^(.*?\\b${aTime}) (?:vs\\.?|versus) (.+?) (?:vs\\.?|versus) (?=\\S)`, 'i'), '$1, $2 and '],
  [
    new RegExp(`\\b(${monthWordPattern}.*?) (?:separately|individually|one by one)(?=[\\s?.!]*$)`, 'i'),
    '$1 by month',
  ],
  [
    /\bhow many months (?:did|do|have) (?:i|we) (?:spend|spent) (?=(?:more|less) than \S*\d)/i,
    'which months were ',
  ],
  // "Against the 6 months before that"
  [
    new RegExp(
      `\\b(vs\\.?|versus|against|than|compared (?:to|with)) (?:in )?(?:the )?(\\d{1,2}|${numberWords.join('|')}) (days|weeks|months|quarters) (?:before|earlier|prior)(?: (?:that|them|those))?\\b`,
      'i',
    ),
    '$1 the previous $2 $3',
  ],
  // Of what, the answer before it says.
  [
    /^\W*(?:and |so )?(?:what|how many|which) (?:percent(?:age)?|share)(?: of (?:all|the total|everything))? (?:is|was) (?:that|it|this)(?= *[?.!]*$)/i,
    'what percent of my spending is that',
  ],
  // They are taken off all that was spent.
  [
    /(?<=\S\s+\S+)[\s,]+(?:(?:including|incl\.?|counting|net of|after) (?:(?:the|any|my|all) )*refunds?|(?:with )?refunds included)\b/i,
    '',
  ],
  [
    /\bhow much (?:money )?do (?:i|we) have (?:saved|(?:put|set|tucked|stashed|squirreled|salted) (?:aside|away)|stashed|in reserve)(?: up)?(?=(?: (?:so far|now|already))?[\s?.!]*$)/i,
    'how much is in my savings',
  ],
  [
    /\b(?:who|which (?:companies|shops|merchants|places|firms)|what) (?:else )?(?:(?:charges?|bills?) (?:me|us)|(?:takes?|gets?) money from (?:me|us)|do (?:i|we) pay) (?:each|every) month\b/i,
    'which subscriptions do I have',
  ],
  [
    /\b(?:(?:automatic|regular) payments|(?<!\b(?:on|for|towards?) )auto payments|autopays|direct debits|standing orders)\b/i,
    'subscriptions',
  ],
  [/\b(?:did|have|was|were) (i|we) (?:ever )?(?:pay|paid|paying) late\b/i, 'did $1 pay any late fees'],
  [
    /\b(?:did|have|was|were) (i|we) (?:ever )?(?:late )?(?:pay|paid|paying) ((?:my|the|our) (?:\S+ )?\S+)(?: bill)? late\b/i,
    'did $1 pay any late fees on $2',
  ],
  [/\b(on|for) take ?out\b/i, '$1 takeout'],
  [/\buse (.{1,40}?) as (?:the|a|my) (?:comparison|comparator|baseline)\b/i, 'compared with $1'],
  [/\b(car|auto|vehicle|student|house) note\b/i, '$1 loan'],
  [new RegExp(`\\b(?:big|large|major|huge) (?=${severalRows})`, 'i'), 'biggest '],
  [new RegExp(`\\b(?:small|little|minor|tiny) (?=${severalRows})`, 'i'), 'smallest '],
  [/\bthan (?:in |for )?(?:my |the )?other months\b/i, 'than usual'],
  // "The runner-up category", "the number two merchant"
  [new RegExp(`\\brunners?[\\s-]?up (?=${rankedNoun})`, 'i'), 'second biggest '],
  [new RegExp(`\\b(${ordinal}) place (?=${rankedNoun})`, 'i'), '$1 biggest '],
  ...['second', 'third', 'fourth', 'fifth'].map((place, at): [RegExp, string] => [
    new RegExp(`(?:\\b(?:number|no\\.?)|#) ?(?:${numberWords[at + 1]}|${at + 2}) (?=${rankedNoun})`, 'i'),
    `${place} biggest `,
  ]),
  [/\b(did|does|has) (my|our) (job|work|employer) (?:bring|brought) in\b/i, '$1 $2 $3 pay me'],
  // "What's the highest my electric bill ever was?"
  ...[
    ['highest|most|dearest', 'biggest'],
    ['lowest|least|cheapest', 'smallest'],
  ].map(([said, plain]): [RegExp, string] => [
    new RegExp(
      `^\\s*(?:and )?(?:what(?:['’]?s| is| was) )?the (?:${said}) (?:(?:my|our|the) )?(\\S.*?)(?: has| have)? ever (?:was|were|been|got|gotten|cost|came to|charged me)(?=[\\s?.!]*$)`,
      'i',
    ),
    `what was my ${plain} charge ever at $1`,
  ]),
  // "What else came in?" wants to hear from whom.
  [/\b(?:what|who|anything) else (?:came|comes|has come|did come) in\b/i, 'who paid me'],
  [/\bwhat else did (?:i|we) (?:earn|make|get paid)\b/i, 'who paid me'],
  [/\bwho else (?=(?:sent|wired|transferred|gave|paid) (?:me|us)\b)/i, 'who '],
  [
    /\b(?:any |what |which )?(?:other |more )?(subscriptions|memberships|recurring charges) (?:that )?(?:i|we)(?:['’]?ve| have| may have| might have)? (?:forgot|forgotten|missed|overlooked)(?: about)?\b/i,
    'what $1 do I have',
  ],
  // Who pays me sends me money, and gets none.
  [/\b(?:sent|wired|transferred|gave) (me|us)(?: (?:any |some |the )?money)?\b/i, 'paid $1'],
  [new RegExp(`\\bwhat${tookMost}`, 'i'), 'what did I spend the most on'],
  [
    new RegExp(
      `\\b(which (?:category|categories|shops?|stores?|merchants?|places?|things?))${tookMost}`,
      'i',
    ),
    '$1 cost the most',
  ],
  [
    /\b(did|do|have) (i|we) finish(?:ed)?(?: up| out)? (?=ahead\b|behind\b|in the (?:black|red)\b)/i,
    '$1 $2 come out ',
  ],
  [
    /\bhave (i|we) (?:still )?got (?:(?:anything|something|any|much)(?: money)? )?left\b/i,
    'how much do $1 have left',
  ],
  [
    /\bis there (?:still )?(?:anything|something|any money|money|much) (?:still )?left\b/i,
    'how much is left',
  ],
  [/\b(?:am|are|was|were) (i|we) (?:still )?in the black\b/i, 'did $1 come out ahead'],
  [
    /^\s*(?:is|are) ((?:my|our|the) \S.*?) (?:fully |completely |all )?paid off(?: yet)?(?=[\s?.!]*$)/i,
    'how much do I owe on $1',
  ],
  [
    /\b(where|how) (can|could|do|should) (i|we) make (?:some |any |more )?(?:savings|cuts|cutbacks)\b/i,
    '$1 $2 $3 save',
  ],
  [/^\s*(?:what is|what was|what's|whats) (.+?) made (?:up )?of(?=[\s?.!]*$)/i, 'break down $1'],
  [
    new RegExp(`^\\s*(?:the |some )?(?:details?|make-?up|composition) (?:of|for) (?=${aTime})`, 'i'),
    'break down ',
  ],
  [
    /\b(biggest|largest|smallest|cheapest|priciest|(?:most|least) expensive) (?:single )?(?:haul|tab|outing|checkout|receipt)(?=s?\b)/i,
    '$1 purchase',
  ],
  [/^\s*(?:my|our) (savings|checking)(?: account)?[\s?.!]*$/i, 'what is in my $1'],
  // What is in the savings is known for today alone.
  [
    new RegExp(
      `^\\s*(?:(?:what|how much|how high) (?:were|was|are|is) )?(?:my|our) savings (?=${aTime}[\\s?.!]*$)`,
      'i',
    ),
    'how much did I save ',
  ],
]
