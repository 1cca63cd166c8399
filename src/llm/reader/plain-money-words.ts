import { aTime, monthWordPattern } from './month-words.ts'
import { moneyUsed, whichThing } from './reader-words.ts'
import type { Rewording } from './rewordings.ts'

const aLoan = '(?:on|for|off|towards?|to) (?:my|our|the) (?:\\S+ )?(?:loans?|debts?)'

/** The same of accounts, debts, pay, plans and bills. */
export const moneyRewordings: readonly Rewording[] = [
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
  [/\bwhat(?: else)? is fixed\b/i, 'what are my recurring charges'],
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
  // "Did the landlord take the rent yet?", "has the gym been charged?"
  [
    /\b(?:did|has|have) (?:the|my|our) \S+ (?:taken?|collect(?:ed)?|withdrawn?|debit(?:ed)?|pull(?:ed)?) (?:the|my|our) (.+?) (yet|already)(?=[\s?.!]*$)/i,
    'did I pay the $1 $2',
  ],
  // The month that runs may have no pay yet.
  [/\b(?:how much|what) do (i|we) (earn|make)(?=[\s?.!]*$)/i, 'how much do $1 $2 per month'],
  [/\b(?:take|bring) home(?! (?:pay|salary|wages?|income)\b)/i, 'earn'],
  [/\b(?:took|taken|brought) home(?! (?:pay|salary|wages?|income)\b)/i, 'earned'],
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
  // "What did I buy at Target last time?", "how much was it last time at Costco?"
  [
    /\b(?:what|how much) did (?:i|we) (?:buy|get|spend|pay) (?:at|from) (\S[^?.!,]*?),? (?:the )?last time(?=[\s?.!]*$)/i,
    'what was my latest purchase at $1',
  ],
  // Between two cards "more" is the most, and no change since another month.
  [
    /\bwhich (?:one )?of (?:my|our|the) (?:(?:two|three|four|\d) )?cards ((?:do|did) (?:i|we) (?:use|spend)) (?:more|(?:the )?most)(?: on| with)?\b(?! than\b)([^?.!]*)/i,
    'which account $1 the most$2 on my credit cards',
  ],
  [/\bwhich (?:one )?of (?:my|our|the) (?:(?:two|three|four|\d) )?(card|account)s\b/i, 'which $1'],
  [/\b(which (?:card|account) (?:do|did) (?:i|we) (?:use|spend)) more\b(?!.* than\b)/i, '$1 the most'],
  // Balances have no month.
  [
    /^\W*compare (?:(?:my|our|the|both|all) )+(?:(?:two|three|four|\d) )?accounts(?= (?:in|for|during|this|last)\b)/i,
    'spending by account',
  ],
  [
    /^\W*compare (?=(?:my|our|the|both)\b[^?]*\b(?:cards|accounts)\b)(?![^?]*\b(?:balances?|spending|limits?)\b)/i,
    'compare spending on ',
  ],
  [
    /\bhow much(?: money)? is (?:in|on) (?:my|our|the) (?:bank )?account(?=[\s?.!]*$)/i,
    'how much money is in the bank',
  ],
  [
    /\b(?:how much|what)(?: money)?(?:['’]?s| is| do (?:i|we) have)?(?: still)? left (?:in|on|at) (?:(?:my|our|the) )?(?:bank|accounts?)\b/i,
    'how much money is in the bank',
  ],
  [
    /^\s*(?:(?:is|was) )?(?:my|our|the) (?:budget (?:for|on) (\S[^?.!]*?)|(\S[^?.!]*?) budget) (?:(?:is|was|are) )?(?:already )?(?:over|exceeded|blown|used up)(?=[\s?.!]*$)/i,
    'am I over budget on $1$2',
  ],
  [
    /\bhow many times (?:did |do |have )?(i|we) used? (?:(?:my|our|the) )?((?:credit |debit )?card)\b/i,
    'how many purchases did $1 make with my $2',
  ],
  [
    /\b(?:what(?:['’]?s| is)|how much(?: money)?(?: is)?) (?:on|in) (?:my|our|the) ((?:savings|checking|current|bank) account)(?=[\s?.!]*$)/i,
    'what is my $1 balance',
  ],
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
  // Money is used up, and a card is used.
  [
    new RegExp(`\\b(how much(?: money)? (?:can|could|did|do) (?:i|we)(?: still)?) use${moneyUsed}`, 'i'),
    '$1 spend',
  ],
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
    /\bwhat(?:['’]?s| is) the (?:(?:current|latest|new|monthly) )?price (?:of|at|for) (.+?)(?=[\s?.!]*$)/i,
    'how much does $1 cost',
  ],
  [/\b(how much(?: money| cash)?|what) have (i|we) (still )?(?:got )?left\b/i, '$1 do $2 have $3left'],
  [
    /^\s*where (?:can|could|do) (?:i|we) (?:see|find|view) (?=(?:my|our|the|all) (?:\S+ )?(?:refunds|transactions|purchases|fees|deposits|payments|charges|subscriptions)\b)/i,
    'show me ',
  ],
  [
    /\b(?:how much|what)(?: money)?(?: (?:would|will|does|do|is|did))?(?: (?:it|i|we))?(?: (?:take|cost|need|have))?(?: (?:me|us))? to (?:pay off|clear|settle) ((?:my|our|the|all) .+?)(?: (?:off|today|now|completely|in full))*(?=[\s?.!]*$)/i,
    'how much do I owe on $1',
  ],
  [/^\s*(?:the )?money (?:still )?left(?= (?:for|this|in)\b|[\s?.!]*$)/i, 'how much money is left'],
  [
    /\bwhat (?:all )?am i (?:still )?paying for(?= (?:each|every) month\b|[\s?.!]*$)/i,
    'what subscriptions do I have',
  ],
  // A meal at no place is one at a restaurant, and no purchase of any kind.
  [
    /\b(?<!\b(?:restaurant|pet|meal) )meal(s?)\b(?! (?:out|kit|plan|deliver\w*|prep)\b)(?!.*\b(?:at|from|with|on) )/i,
    'restaurant purchase$1',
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
    'what are my recurring charges',
  ],
  [
    /\b(?:(?:automatic|regular) payments|(?<!\b(?:on|for|towards?) )auto payments|autopays|direct debits|standing orders)\b/i,
    'recurring charges',
  ],
  [/\b(?:did|have|was|were) (i|we) (?:ever )?(?:pay|paid|paying) late\b/i, 'did $1 pay any late fees'],
  [
    /\b(?:did|have|was|were) (i|we) (?:ever )?(?:late )?(?:pay|paid|paying) ((?:my|the|our) (?:\S+ )?\S+)(?: bill)? late\b/i,
    'did $1 pay any late fees on $2',
  ],
  [/\b(car|auto|vehicle|student|house) note\b/i, '$1 loan'],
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
  [
    /\b(?:any |what |which )?(?:other |more )?(subscriptions|memberships|recurring charges) (?:that )?(?:i|we)(?:['’]?ve| have| may have| might have)? (?:forgot|forgotten|missed|overlooked)(?: about)?\b/i,
    'what $1 do I have',
  ],
  [
    /\bhave (i|we) (?:still )?got (?:(?:anything|something|any|much)(?: money)? )?left\b/i,
    'how much do $1 have left',
  ],
  [
    /\bis there (?:still )?(?:anything|something|any money|money|much) (?:still )?left\b/i,
    'how much is left',
  ],
  [
    /^\s*(?:is|are) ((?:my|our|the) \S.*?) (?:fully |completely |all )?paid off(?: yet)?(?=[\s?.!]*$)/i,
    'how much do I owe on $1',
  ],
  [
    /\b(where|how) (can|could|do|should) (i|we) make (?:some |any |more )?(?:savings|cuts|cutbacks)\b/i,
    '$1 $2 $3 save',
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
