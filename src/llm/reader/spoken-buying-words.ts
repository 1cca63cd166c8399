import { monthWordPattern } from './month-words.ts'
import { ordinalWords } from './reader-words.ts'
import type { Rewording } from './rewordings.ts'

const refunds = '(?:(?:the|any|all|my) )*(?:refunds|returns)'

const takenOff = '(?:taken off|taken out|deducted|subtracted|removed)'

const after = '(?:after|net of|minus|(?<!\\b(?:get|got|have|had|received?|there)\\s+)less)'

/** What people say of shops and purchases, in plain words. */
export const buyingRewordings: readonly Rewording[] = [
  // The first three show "the second and third biggest" as well.
  ...[...ordinalWords].map(
    ([ordinal, value]): Rewording => [
      new RegExp(
        `\\b(?:the |my |our )?(?:${[...ordinalWords.keys()].join('|')}) (?:and|to|through|-) (?:the )?${ordinal} (?=(?:biggest|largest|highest|priciest|most expensive|smallest|lowest|cheapest)\\b)`,
        'i',
      ),
      `the ${value} `,
    ],
  ),
  // "Is Aldi or Lidl worse?"
  [
    /^(\W*(?:(?:and|so|but) )?)(?:is|was|are|were) ([^?.!,]+? or [^?.!,]+?) (?:any |even )?worse(?=[\s?.!]*$)/i,
    '$1which is higher, $2',
  ],
  [/\bhow many (?:nights|evenings)(?= (?:was|were|is) (?:that|it|those)[\s?.!]*$)/i, 'how many days'],
  [/(?<=\b(?:i|we) )managed? to (?=(?:keep|save|put)\b)/i, ''],
  // What a shop takes each time is its price.
  [
    /(?<=\bwhat does (?!(?:i|we|it|that|this)\b)\p{L}[^?.!,]{1,30} )take(?: (?:from|off) (?:me|us))?(?=[\s?.!]*$)/iu,
    'cost',
  ],
  // A home that is paid for each month is rented.
  [
    /(?<=\b(?:am i|are we|do i|do we) pay(?:ing)? for )(?:my|our|the) (?:flat|apartment)(?=[\s?.!]*$)/i,
    'rent a month',
  ],
  // Among all that was bought, not at the shop that was told.
  [
    /^\W*(?:is|was) (?:that|it|this) (?:my|our) (biggest|largest|most expensive) (?:buy|purchase|expense)(?= (?:last|this) (?:month|year)[\s?.!]*$)/i,
    'what was my $1 purchase',
  ],
  // Where somebody is says nothing of what is asked: "just home from the office. How much …"
  [
    /^\s*(?:(?:so|well|and|ok|okay)[\s,]+)*(?:(?:just|only|finally|now) )*(?:(?:(?:got|came) )?(?:back|home)|at (?:home|work)|on (?:the|my) (?:train|bus|sofa|couch|break|lunch break|way))(?: (?:home|back|again|now|rn|late|early|already|finally|today|to work|from (?!\d)\p{L}+(?: \p{L}+){0,2}))*\s*[,.!]+\s*(?=(?:so |and |but )*(?:how|what|which|where|when|who|did|do|am|is|are)\b)/iu,
    '',
  ],
  // "Is that a lot compared to May?"
  [
    /(?<=^\s*(?:(?:and|so|but|ok)[\s,]+)*(?:is|was) (?:that|it|this) )(?:a lot|much|high|low|normal|good|bad|expensive|ok|okay)(?=,? (?:compared (?:to|with)|against|vs\.?|versus) )/i,
    'higher',
  ],
  [
    /(?<=\b(?:is|was) (?:that|it|this) higher),? (?:compared (?:to|with)|against|vs\.?|versus)(?= )/i,
    ' than',
  ],
  [
    /\b((?:most|least) expensive|biggest|priciest|dearest|cheapest|last|latest) (?:dinner|lunch|brunch)(?=[\s?.!]*$| (?:in|this|last|so far|ever)\b)/i,
    '$1 restaurant purchase',
  ],
  [/\bover there\b/i, 'there'],
  // "How many nights out at the taproom?"
  [/(?<=\bhow many )(?:(?:nights?|evenings?|days?) out|(?:pit )?stops?|outings?)\b/i, 'visits'],
  [/\brunning (?=(?:me|us)\b)/i, 'costing '],
  [/\bruns? (?=(?:me|us)\b)/i, 'cost '],
  // "What's the most I've ever spent there?"
  [
    /\b(?:what(?:['’]?s| is| was) )?the most (?:i|we)(?:['’]?ve| have)?(?: ever)? (?:spent|paid|blown|dropped) there(?: (?:at once|in one go|in one visit))?(?=[\s?.!]*$)/i,
    'what was the most i ever spent there',
  ],
  [
    /(?<= or [^?.!]*\bwhich(?: one)? (?:do|did) (?:i|we) )(?:use|visit) more(?=[\s?.!]*$)/i,
    'go to more often',
  ],
  // "How often do I go in a month?"
  [
    /\bhow (?:often|many times) ((?:do|did) (?:i|we) [^?.!,]*?) (?:in an?|per) (day|week|month|year)(?=[\s?.!]*$)/i,
    'how many times a $2 $1 on average',
  ],
  [
    /^(\W*(?:(?:and|so|ok) )?)(?!(?:how|what|which|who|where|when|is|are|was|were|did|do)\b)([^,?.!]+ or [^,?.!]+?) more(?=[\s?.!]*$)/i,
    '$1did i spend more at $2',
  ],
  // "Which place do we hit the most?"
  [/(?<=\b(?:do|did|have|i|we) (?:i |we )?)hit(?: up)?(?= (?:the )?(?:most|least|more|less)\b)/i, 'go to'],
  [/(?<=\S\s+\S+) all (?:up|in|told)(?=[\s?.!]*$)/i, ' in total'],
  [
    /^(\W*(?:(?:and|so|but) )?(?:is|was|are|were) (?!(?:it|that|this)\b)[^?.!,]+?) (?:any |even )?worse(?=[\s?.!]*$)/i,
    '$1 higher than that',
  ],
  [
    /\b(?:what|how much) did (?:i|we) (?:spend|pay) (?:at|on|for|to) ([^?.!]+?) (?:the )?last time(?=[\s?.!]*$)/i,
    'what was the latest charge at $1',
  ],
  // "Everything medical this year, what does it come to?"
  [
    /^\W*(?:(?:and|ok|so) )*everything (?!(?:i|we|else|is|was|that)\b)([^?.!,]+?),? (?:what|how much)(?:['’]s|s| is| was| does| did) (?:it|that|this) (?:come to|cost|add up to|in total)(?=[\s?.!]*$)/i,
    'how much did I spend in total on $1',
  ],
  [
    /\b(?:what|how much) did (?!(?:i|we|it|that)\b)([^?.!]+?) (?:charge|cost)(?: me| us)? (?:the )?last time(?=[\s?.!]*$)/i,
    'what was the latest charge at $1',
  ],
  [/\b(?:which|what) day was (?=(?:the|my|our) (?:last|latest|first|biggest|most)\b)/i, 'when was '],
  // The time stays anyway.
  [/(?<=\S),? (?:(?:in|for) )?(?:the )?same (?:month|year|week|period|time)(?=[\s?.!]*$)/i, ''],
  [
    /\b(did (?:i|we) (?:spend|pay) (?:more|less) (?:on|at|for) [^?.!]+? )last (year|month|week)(?=[\s?.!]*$)/i,
    '$1last $2 than this $2',
  ],
  [
    /\b(?:what|how much)(?:['’]s|s| is) ((?:(?:my|our|the|all) )*[^?.!]{2,40}? (?:come|add up) to)\b/i,
    'what does $1',
  ],
  // Without a time it would be the whole history.
  [
    /(?<=\b(?:how (?:much|many|often)|what)\b[^?.!]*\b(?:spend|spent|spending|pay|paid|order|ordered|go|gone|went|been|buy|bought|buying|costs?|costing|on|at)\b[^?.!]*) (?:lately|recently)(?=[\s?.!]*$)/i,
    ' in the last 3 months',
  ],
  [
    /^(?!.*\b(?:how|what|which|who|where|when|why|is|are|am|has|have|did|do|any|anything)\b)([^?.!,]{3,40}?) (?:lately|recently)(?=[\s?.!]*$)/i,
    '$1 in the last 3 months',
  ],
  [
    /\b(?:what|which)(?:['’]?s| is| was| were)? (?:the |my |our )?(?:weirdest|oddest|strangest|craziest|most unusual) (?:charge|purchase|payment|transaction|expense|thing)s?(?: i (?:bought|paid(?: for)?))?(?= (?:in|this|last)\b|[\s?.!]*$)/i,
    'is there anything odd',
  ],
  [/\bhow bad is it\b(?! (?:if|to|that|when)\b)/i, 'how am I doing'],
  [
    /\bwhere (?:did|does|has) (?:it|everything|all of it|all of that) (?:all )?(?:go|gone)(?=[\s?.!]*$| (?:in|this|last|since|so far)\b)/i,
    'where did all my money go',
  ],
  // "The last time we ate out, where was that?"
  [
    /^\s*(?:the )?last time (?:that )?(i|we) ([^?.!,]+?)(?:,? (?:how much|when|where|what) (?:was|did)(?: (?:it|that))?(?: cost)?)?(?=[\s?.!]*$)/i,
    'when did $1 last $2',
  ],
  // "Starbucks or Doutor more often?"
  [
    /^\s*(?:(?:and|so|ok)[\s,]+)*(?!(?:how|what|which|who|where|when|did|do|does|is|are|was|were)\b)(\S[^,?.!]*) or ([^,?.!]+?),? more often(?=[\s?.!]*$| (?:in|this|last)\b)/i,
    'how many times did I go to $1 and $2',
  ],
  // "Do I save any money?" is answered by no month that still waits for its pay.
  [
    /^\s*(?:(?:and|so|but|ok)[\s,]+)*(?:do|am|are) (i|we) (?:really |actually |even )?(?:manag(?:e|ing) to save|sav(?:e|ing)|put(?:ting)? aside)(?: (?:any|some|much))? (?:money|anything|something)(?: (?:at all|each month|every month|an? month|per month|every now and then))*(?=[\s?.!]*$)/i,
    'how much do $1 save per month on average',
  ],
  [/^\s*(?:can|could|may) (?:i|we) (?:see|look at) (?=(?:all|everything)\b)/i, 'show me '],
  [
    /\b(last|latest) (?:(?:big|weekly) )?(?:grocery )?(?:shop|shopping)(?=[\s?.!]*$| (?:there|at)\b)/i,
    '$1 purchase',
  ],
  // Food is ordered where it is cooked.
  [/\b(?:order|get) food(?=[\s?.!,]*$| (?:in|this|last|so far)\b)/i, 'eat out'],
  [
    /\bwhat(?:['’]?s| is) ((?:(?:my|our|the) )?\S+(?: \S+)?) (?:these days|nowadays)(?=[\s?.!]*$)/i,
    'how much is $1',
  ],
  [
    /^\s*(?:\p{L}+ ){1,3}(?:q|question|check):\s+(?=(?:how|what|when|where|which|who|did|do|am|is|are)\b)/iu,
    '',
  ],
  // Of all accounts none is meant.
  [/\b(?:came|come|comes|went|go|goes) out of (?:my|our|the) (?:bank )?accounts?\b/i, 'went out'],
  [/\b(came|comes) in ?to (?:my|our|the) (?:bank )?accounts?\b/i, '$1 in'],
  [/\b(is|do (?:i|we) have) (?:sitting|parked|stashed|tucked away) in\b/i, '$1 in'],
  [/\bthe bank (?:take|took|taken) from (me|us)\b/i, 'the bank charge $1'],
  [
    /\b((?:did|has) (?!(?:i|we)\b)[^?.!]*) (?:clear|cleared|post|posted)(?=[\s?.!]*$| (?:yet|already|this|today|yesterday)\b)/i,
    '$1 go out',
  ],
  [
    /\b(?:did|has) (?:anyone|anybody|someone|somebody) (venmo|paypal|zelle|cash ?app)(?:ed)? (me|us)(?: (?:any |some )?money)?\b/i,
    'how much did I receive from $1',
  ],
  [/\b(do (?:i|we) have) to (?:my|our) name\b/i, '$1 in total'],
  [/\bin the hole\b/i, 'in the red'],
  [/\b(?:gonna|gunna) (?=\S)/i, 'going to '],
  [
    /\b(pay|paid|paying) (?:on|for) (my|our|the) (car|truck|auto)(?= (?:an?|per|each|every) month\b)/i,
    '$1 for $2 car payment',
  ],
  [/\b(?:am|are) (i|we) supposed to (?=(?:still )?have\b)/i, 'will $1 '],
  [
    /\bwhat (?:all )?(?:has |have |just )?(?:hit|posted to|cleared|went through) (?:my|our) (?:bank )?accounts?(?=[\s?.!]*$| (?:this|last|in|on|since|today|yesterday)\b)/i,
    'list all transactions',
  ],
  // The row that was told is named by what it was.
  [
    /\b((?:how much|when|where) (?:was|is) (?:that|this)) (?:payment|charge|purchase|transaction|deposit|transfer)(?=[\s?.!]*$)/i,
    '$1',
  ],
  [/\b(where|how|when|what|who|why)['’]d (?=(?:i|we|it|that|they|he|she)\b)/i, '$1 did '],
  [
    /\bwhat(?:['’]s|s| is) (that|it) (?=(?:an?|per|each|every) (?:year|month|week)[\s?.!]*$)/i,
    'how much is $1 ',
  ],
  [/\bwhat(?:['’]s|s| is| was) the damage(?=[\s?.!]*$)/i, 'how much was that'],
  [
    /\bwhat (?:did|does|do) (it|that|this|they|those) all (?:come to|cost|add up to)(?: (?:me|us))?(?=[\s?.!]*$)/i,
    'how much was $1 in total',
  ],
  // "And gas went down, right?"
  [
    /^\W*(?:(?:and|so|but) )?(?!(?:how|what|which|who|where|when|why|did|i|we|it|that)\b)([^?.!,]{2,30}?) went (up|down),? (?:right|no|huh|yeah)(?=[\s?.!]*$)/i,
    'did $1 go $2',
  ],
  // "And parking on top", "the most I paid at once"
  [/(?<=\S\s+\S+) (?:on top(?: of (?:that|it))?|at once|in one go)(?=[\s?.!]*$)/i, ''],
  // Money is counted in its units: "how many euros did I spend?"
  [
    /\bhow many (?:euros?|yen|dollars?|bucks?|pounds?|quid)(?! (?:is|are|in|for|to) (?:an?|one|that|it|\d|[$€£¥]))\b/i,
    'how much',
  ],
  [
    /(?<=\b(?:do|did) (?:i|we) (?:(?:just|really|actually|even|usually) )?)(?:blow|splurge|waste|drop|burn|shell out|fork (?:out|over))(?: (?:money|cash))?(?= (?:on|at|in|for|there)\b)/i,
    'spend',
  ],
  [/(?<=\bhow much (?:money )?(?:have|did|do) (?:i|we) )given(?: out)?\b/i, 'paid'],
  [/(?<=\bhow much (?:money )?(?:have|did|do) (?:i|we) )give(?: out)?\b/i, 'pay'],
  // To come out with a plus is no sum, and with a minus leaves out nothing.
  [/\b(?:in )?(?:the )?plus or (?:in )?(?:the )?(?:minus|red)\b/i, 'in the black'],
  [/\b(am|are|was|were|is) (i|we) (still )?in (?:the )?(?:plus|minus|green)\b/i, '$1 $2 $3in the black'],
  // "Purchases that aren't groceries"
  [
    /(?<=\b(?:spen[dt]|spending|expenses|purchases|transactions|charges|payments|restaurants|shops|stores|places)\b[^.?!]{0,25}\s)that (?:are not|aren['’]?t|were not|weren['’]?t|is not|isn['’]?t|was not|wasn['’]?t) (?=(?:at |on |from )?(?!\S+ed\b)\p{L})/iu,
    'excluding ',
  ],
  [/\b(?:at (?:the|this) moment|at present|as we speak)\b/gi, 'right now'],
  [
    /\b(?:what|how (?:much|high))(?: (?:do|does|is|would)|['’]?s) (?:my|our|an?|the) (?:average|typical|usual|normal|regular) month(?: like| (?:look like|cost|come to)(?: (?:for )?(?:me|us))?)?(?=[\s?.!]*$)/i,
    'how much do I spend per month on average',
  ],
  // Shopping at a supermarket lies in no category of that name, and a lunch at its restaurant.
  [
    /\b(how much|what) (?:was|is|were) (?:(?:my|our|the|last|weekly) )*(?:shopping|lunch|dinner|breakfast|brunch|drinks) (?=(?:at|in) (?:the )?(?!(?:home|work|may)\b)\p{L}+(?:[\s,?.!]*$|,| (?:in|on|last|this|yesterday|today)\b))/iu,
    '$1 did I spend ',
  ],
  // Refunds are always taken off.
  [/\bnet (?=(?:spending|spend|expenses|costs)\b)/i, ''],
  // "What did Netflix set me back?"
  [/\bsets? (me|us) back\b/i, 'cost $1'],
  // "$90 split between 4 people" is a sum, and worked out before.
  [
    /^\s*(?:how much (?:did|do|have) (?:i|we) |what(?:['’]?s| is| was) the )?split between (?!\d)(?=[^?.!]+ and )/i,
    'how much did I spend on ',
  ],
  [/(?<=\b(?:what|how|when|where|who|that|it|i|we|they))['’]ll\b/gi, ' will'],
  // "Netflix and Spotify: what do they cost?"
  [
    /^\s*(?<things>[^?.!:]{3,60}):\s+(?<before>(?:how|what|when)\b[^?.!]*?)\b(?:they|these|those|it|that)\b(?<after>.*)$/i,
    '$<before>$<things>$<after>',
  ],
  // "Spending in May after refunds": it is always told so. "Did I get less refunds?" counts them.
  [
    new RegExp(
      `^\\s*${after} ${refunds},\\s*(?=how|what|which)|` +
        `(?<=\\S)(?:\\s+${after} ${refunds}|\\s+with ${refunds} ${takenOff}|,\\s+${refunds} ${takenOff})` +
        '(?=[\\s?.!]*$|,| (?:in|on|at|for|from|by|this|last|during|since)\\b)',
      'i',
    ),
    ' ',
  ],
  // "Groceries in April and how much in May"
  [
    new RegExp(
      `(?<=${monthWordPattern}[\\s,]+and) how much (?:was it |did (?:i|we) spend )?(in ${monthWordPattern})(?=[\\s?.!]*$)`,
      'i',
    ),
    ' $1 by month',
  ],
  // "What did the trip last summer cost?"
  [
    /(?<=^\s*(?:(?:and|so) )?(?:what|how much) (?:did|does|do|has|have) )(?<thing>\S.*?) (?<time>(?:last|this) (?:week|month|quarter|year|spring|summer|autumn|fall|winter)) (?<cost>costs?(?: (?:me|us))?)(?=[\s?.!]*$)/i,
    '$<thing> $<cost> $<time>',
  ],
]
