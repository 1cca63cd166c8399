/**
 * A question in the words and the order that the readers know. Others come from people who think in another language:
 * "how high is my rent", "how much money I have", "what have I left".
 */
export function inPlainWords(question: string): string {
  return plainWordings.reduce((text, [said, plain]) => text.replace(said, plain), question)
}

const whichThing =
  '(?:which|what) (?!(?:do|did|does|have|has|had|can|could|should|would|will|was|were|are|is|if)\\b)\\w+'

const moneyUsed =
  '(?= (?:for|on|in|at|this|last|until|till|by|per|an?|each|every|so far|already|yesterday|today)\\b|[\\s?.!]*$)'

const aLoan = '(?:on|for|off|towards?|to) (?:my|our|the) (?:\\S+ )?(?:loans?|debts?)'

const plainWordings: readonly [said: RegExp, plain: string][] = [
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
  // The month that runs may have no pay yet.
  [/\b(?:how much|what) do (i|we) (earn|make)(?=[\s?.!]*$)/i, 'how much do $1 $2 per month'],
  [/\b(?:take|bring) home(?! (?:pay|salary|wages?|income)\b)/i, 'earn'],
  [/\b(?:took|taken|brought) home(?! (?:pay|salary|wages?|income)\b)/i, 'earned'],
  [/\bhow high (is|are|was|were)\b/i, 'how much $1'],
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
  [
    /\bhow much (?:money )?do (?:i|we) have (?:saved|put aside|set aside|in reserve)(?: up)?(?=(?: (?:so far|now|already))?[\s?.!]*$)/i,
    'how much is in my savings',
  ],
  [
    /\b(?:who|which (?:companies|shops|merchants|places|firms)|what) (?:else )?(?:(?:charges?|bills?) (?:me|us)|(?:takes?|gets?) money from (?:me|us)|do (?:i|we) pay) (?:each|every) month\b/i,
    'which subscriptions do I have',
  ],
  [/\b(?:(?:automatic|auto|regular) payments|autopays|direct debits|standing orders)\b/i, 'subscriptions'],
  [/\b(?:did|have|was|were) (i|we) (?:ever )?(?:pay|paid|paying) late\b/i, 'did $1 pay any late fees'],
  [
    /\b(?:did|have|was|were) (i|we) (?:ever )?(?:late )?(?:pay|paid|paying) ((?:my|the|our) (?:\S+ )?\S+)(?: bill)? late\b/i,
    'did $1 pay any late fees on $2',
  ],
  [/\b(on|for) take ?out\b/i, '$1 takeout'],
  [/\buse (.{1,40}?) as (?:the|a|my) (?:comparison|comparator|baseline)\b/i, 'compared with $1'],
]
