import { aTime, monthWordPattern } from './month-words.ts'
import { moneyUsed, numberWords, whichThing } from './reader-words.ts'
import type { Rewording } from './rewordings.ts'

/** The same of shops and purchases. */
export const buyingRewordings: readonly Rewording[] = [
  // "What day did I get paid?", but not "what day did I spend the most?"
  [
    /\b(?:on )?(?:what|which) (?:day|date) (?=(?:did|do|will) (?:i|we) get paid\b|(?:did|does|do|will|is|was) (?:my|our|the) [^?]*\b(?:due|paid|(?:come|go|went|came) (?:in|out|through))\b)/i,
    'when ',
  ],
  [
    /\bwho charged (?:me|us)(?= (?:on|in|this|last|yesterday|today)\b(?! (?:twice|more|too)\b))/i,
    'who did I pay',
  ],
  // "What do I pay now?" behind a price that went up.
  [
    /^((?:(?:and|so|ok|okay)[\s,]+)*)(?:what|how much) (?:(?:do|did|would) (?:i|we) pay|(?:am|are) (?:i|we) paying)(?: for (?:it|that))? (?:now|right now|currently|these days|nowadays)(?=[\s?.!]*$)/i,
    '$1how much is it now',
  ],
  // Every purchase is made once.
  [/\b(?:one[\s-]time|one[\s-]off) (?=(?:purchase|expense|payment|charge|buy|cost)s?\b)/i, ''],
  // "Any month I spent way more than normal?" is about all of them.
  [
    /^\s*(?:(?:and|so) )?(?:(?:was|were|is|are) there )?any months? (?:(?:that|where|when|in which) )?(i|we) (?:spent|went) (?:(?:way|a lot|much|far) )?(more|less|over|above|under|below)(?: than)? (?:my |the )?(?:normal|usual|average|typical)\b/i,
    'which months did $1 spend $2 than usual',
  ],
  [
    /\bwhat (?:do|did|have|am|are) (?:i|we)(?: been)?(?: (?:usually|mostly|actually|even|really))* (?:spend|spent|spending|waste|wasted|wasting|blow|blowing)(?:(?: (?:all|most of))?(?: (?:my|our))? money)? on(?= (?:in|during|this|last)\b|[\s?.!]*$)/i,
    'where did my money go',
  ],
  [/\bthe (bigger|larger|smaller) (?:part|chunk|share|slice)(?=[\s?.!]*$)/i, '$1'],
  [/\b(most|least) expensive what\b/i, '$1 expensive category'],
  [/\b(most|least) expensive where\b/i, '$1 expensive merchant'],
  [/\b(what) (?:(?:was|were|am|are) (i|we) buying|have (i|we) been buying)\b/i, '$1 did $2$3 buy'],
  // Of what is bought anew each time, only what it came to tells that.
  [
    /^\s*(?:is|are|has|have) (?:(?:my|our|the) )?(\S.*?) (?:getting|got|gotten|becoming|become) (?:any |more and |a lot |much )?(?:more expensive|pricier|dearer|costlier|cheaper|less expensive)(?=[\s?.!]*$)/i,
    'how much did I spend on $1 this year by month',
  ],
  [
    /^\s*(?:am|are) (i|we) spending (?:more and more|less and less) (on|at|for) (\S.*?)(?=[\s?.!]*$)/i,
    'how much did $1 spend $2 $3 this year by month',
  ],
  [
    /\b(who|what|which (?:shop|store|place|merchant))(?:['’]?s| is| was) (?:the )?(?:worst|biggest|main) (?:offender|culprit)\b/i,
    '$1 did I spend the most at',
  ],
  [/\bhow high (is|are|was|were)\b/i, 'how much $1'],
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
  [/\b(?:the )?(?:sum|total amount) (?:of|for) (?:(?:all|my|our|the) )*(?=\p{L})/iu, 'total '],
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
    /^\s*(?:(?:and|so) )?(\S[^,?.!]*) or ([^,?.!]+?),? (?:which|where) (?:(?:one )?(?:do|did) (?:i|we) go(?: to)?|am i|are we|was i|were we)(?: more)? (?:more )?often(?=[\s?.!]*$| (?:in|this|last)\b)/i,
    'how many times did I go to $1 and $2',
  ],
  [/\b(?:dearest|costliest) (?=(?:day|week|month|year|shop|store|purchase|one)\b)/i, 'most expensive '],
  [/\bany tax(?=[\s?.!]*$| (?:in|this|last)\b)/i, 'any taxes'],
  [
    /\b((?:how much|what)(?: \p{L}+)? (?:do (?:i|we)|for|on|at) .*?) in an? (?=(?:day|week|month|year)\b)/iu,
    '$1 per ',
  ],
  // "Groceries in a month, roughly", but not "what I spent in a week".
  [
    /^(?!.*\b(?:did|was|were|spent|paid|most|least|ever|more|less)\b)(.*\S) in an? (?=(?:day|week|month|year)(?:,? (?:roughly|about|or so))?[\s?.!]*$)/i,
    '$1 on average per ',
  ],
  [new RegExp(`\\b(how much(?: money)? have (?:i|we)(?: already)?) used${moneyUsed}`, 'i'), '$1 spent'],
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
    /\b(?:what costs? (?:me|us)|how much costs?(?: (?:me|us)|(?= (?:my|our|the) \S))) (?!(?:the )?(?:most|least|more|less)\b)(.+?)(?= (?:in|per|an?|each|every)\b|[\s?.!]*$)/i,
    'how much does $1 cost me',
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
  [
    /\bcompar(?:e|ing) (.+?) (?:with|to|against) (?:(?:my|the|our|an?) )?(?:usual|normal|typical|average)(?: months?)?(?=[\s?.!]*$)/i,
    'is $1 higher than usual',
  ],
  // "Does the car payment count as spending?" asks for no number.
  [
    /\b(transaction|purchase|charge|payment|deposit)s? count(?=[\s?.!]*$| (?:in|for|this|last)\b)/i,
    'how many $1s',
  ],
  // "Out this month" is no side of a comparison.
  [/\b(?:money )?in (?:vs\.?|versus|against) (?:money )?out\b/i, 'money in and out'],
  [/\bbefore (?:the |any |my )?refunds?\b/i, 'without refunds'],
  // "Since I moved in October" is since then.
  [
    new RegExp(
      `\\bsince (?:i|we) (?:(?!(?:in|on)\\b)\\S+ ){1,4}(?:in|on),? (?=${monthWordPattern}\\b|20\\d\\d\\b)`,
      'i',
    ),
    'since ',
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
  // "Against the month before that"
  [
    /(?<=\b(?:vs\.?|versus|against|than|compared? (?:to|with)) (?:in )?the (?:day|week|weekend|month|quarter|year) (?:before|after)) (?:that|this|it)(?=[\s?.!]*$)/i,
    '',
  ],
  // Of what, the answer before it says.
  [
    /^\W*(?:and |so )?(?:what|how many|which) (?:percent(?:age)?|share)(?: of (?:all|the total|everything))? (?:is|was) (?:that|it|this)(?= *[?.!]*$)/i,
    'what percent of my spending is that',
  ],
  [
    /\b(?:accounted for|made up|took up|took) the (?:largest|biggest) (?:share|part|portion)(?: of (?:(?:my|our|the|all) )*(?:spending|expenses))?/i,
    'did I spend the most on',
  ],
  [/\b(on|for) take ?out\b/i, '$1 takeout'],
  [/\buse (.{1,40}?) as (?:the|a|my) (?:comparison|comparator|baseline)\b/i, 'compared with $1'],
  [/\bthan (?:in |for )?(?:my |the )?other months\b/i, 'than usual'],
  [/\bwho else (?=(?:sent|wired|transferred|gave|paid) (?:me|us)\b)/i, 'who '],
  // Who pays me sends me money, and gets none.
  [/\b(?:sent|wired|transferred|gave) (me|us)(?: (?:any |some |the )?money)?\b/i, 'paid $1'],
  [
    /\b(did|do|have) (i|we) finish(?:ed)?(?: up| out)? (?=ahead\b|behind\b|in the (?:black|red)\b)/i,
    '$1 $2 come out ',
  ],
  [/\b(?:am|are|was|were) (i|we) (?:still )?in the black\b/i, 'did $1 come out ahead'],
  [/^\s*(?:what is|what was|what's|whats) (.+?) made (?:up )?of(?=[\s?.!]*$)/i, 'break down $1'],
  [
    new RegExp(`^\\s*(?:the |some )?(?:details?|make-?up|composition) (?:of|for) (?=${aTime})`, 'i'),
    'break down ',
  ],
  [
    /\b(biggest|largest|smallest|cheapest|priciest|(?:most|least) expensive) (?:single )?(?:haul|tab|outing|checkout|receipt)(?=s?\b)/i,
    '$1 purchase',
  ],
]
