import type { Rewording } from './rewordings.ts'

/** What people say of accounts, debts, pay, plans and bills, in the words of a bank. */
export const moneyRewordings: readonly Rewording[] = [
  // "Are we still ok on food shopping?" asks what the plan has left.
  [
    /\b(?:am i|are we) (?:still )?(?:ok|okay|fine|good|on track|alright) (?:on|with) (?!(?:(?:my|our|the) )?(?:\S+ ){0,2}(?:budget|money|cash|time|savings?|debts?|bills?|loans?|cards?|accounts?|it|that|this|them)\b)(?=\p{L})/iu,
    'how much is left on ',
  ],
  [
    /\b(?:what|how much)(?: money)? (am i|are we) (?:burning|blowing|dropping|wasting|shelling out|forking out)(?: money)? (?=(?:on|at|for)\b)/i,
    'how much $1 spending ',
  ],
  [/(?<=\b(?:did|do|have) (?:i|we) )(?:hand(?:ed)?|fork(?:ed)?) over to (?=\p{L})/iu, 'pay '],
  // "Did the gym ever put the price up?" asks for no sum.
  [
    /\b(?:did|has|have) (?!(?:i|we|you|he|she|it|they|that|this|those|these)\b)((?:(?:the|my|our) )?\S+(?: \S+)?) (?:ever )?(?:(?:put|putting) (?:the|their|its) (?:prices?|fees?|rates?) up|put up (?:the|their|its) (?:prices?|fees?|rates?)|(?:raised?|hiked?) (?:the|their|its) (?:prices?|fees?|rates?))(?=[\s?.!]*$)/i,
    'did the price of $1 go up',
  ],
  // What is put aside is saved, and "than" wants both figures.
  [/\b(?:put|set) (more|less) (?:money )?(?:aside|away)(?=\b.*\bthan\b)/i, 'save $1'],
  // "Just made coffee. How much have we spent this month?" is about no coffee.
  [
    /^\s*(?:(?:so|well|and|ok|okay)[\s,]+)*(?:(?:i|we)(?:['’](?:m|re|ve)| am| are| have)? )?(?:just|finally|currently|still) (?:ma(?:de|king)|ha(?:d|ving)|finish(?:ed|ing)|cook(?:ed|ing)|drinking|eating|woke|put|feeding|fed|watching|walking|sitting|waiting)\b[^?.!]*[.!]+\s*(?=how much (?:money )?(?:have|did) (?:i|we) (?:spen[dt]|paid|pay) (?:in|this|last|so far|since)\b)/i,
    '',
  ],
  // "And the flight over?" is past no plan.
  [/(?<=\b(?:flights?|ride|drive|ferry|train|taxi|cab|uber|lyft)) (?:over|out|back|home)(?=[\s?.!]*$)/i, ''],
  // "My coffee habit" is what goes on coffee.
  [/(?<=\b(?:my|our) (?!spending|money|saving)\p{L}+) (?:habit|addiction|obsession)\b/iu, ''],
  // What may be given up is not left out.
  [
    /^(\W*(?:(?:so|and|ok) )?)(?:(?:i|we)(?:['’](?:m|re)| am| are) )?(?:thinking (?:about|of)|considering) (?:dropping|cancell?ing|quitting|ditching|leaving) (?=[^?!.,]+[,.!]+ (?:how|what|when|which|where)\b)/i,
    '$1we have ',
  ],
  // "What did coffee come to for the year?"
  [
    /(?<=^\W*(?:(?:and|so|ok) )?(?:how (?:much|many)|what)\b[^?.!]*\S) (?:for|over) the year(?=(?: so far)?[\s?.!]*$)/i,
    ' this year',
  ],
  [
    /^(\s*(?:which|what) (?!(?:cards?|accounts?|bank|subscriptions?)\b)(?:\p{L}+ ){1,3}(?:do|did|have) (?:i|we)) (?:use[ds]?|shop at|eat at|visit(?:ed)?) (?:the )?most(?: often)?\b/iu,
    '$1 go to the most',
  ],
  [/(?<=\bhow much (?:money )?(?:did|do|have) (?:i|we) )(?:leave|left) (?=(?:at|in|with) )/i, 'spend '],
  [
    /\b(?:am i|are we) (?:still )?(?:ok|okay|fine|good|on track|alright) (?:with|on|for|in) (?=(?:my|our|the) (?:\S+ ){0,2}budget\b)/i,
    'how much is left in ',
  ],
  // What goes out of an account is not spent on going out.
  [
    /(?<=\b(?:left|budget|money|spen[dt]|spending|plan|planned)(?: (?:do|did) (?:i|we) have)? (?:for|on) )going out\b/i,
    'eating out',
  ],
  // Nothing is bought with a savings account: what was used of it was moved out.
  [
    /\b(?:(?:need(?:ed)?|have|had) to )?(?:(?:spen[dt]|used?) (?:(?:any |some )?money )?(?:from|out of|off)|use[d]?|touch(?:ed)?|dip(?:ped)? into|tap(?:ped)? into) (?=(?:my|our|the) savings(?: account)?(?=[\s?.!]*$| (?:in|this|last|so far|since|yet|already)\b))/i,
    'take money out of ',
  ],
  [
    /\b(how much(?: money)?) (?:came|went|has come|has gone) (?:out of|from|off) (?=(?:my|our|the) savings\b)/i,
    '$1 did I take out of ',
  ],
  // "How much is rent these days?"
  [/(?<=\bhow much (?:is|does|do|are) \S[^?.!]*?) (?:these days|nowadays)(?=[\s?.!]*$)/i, ''],
  [
    /\bhow much room (?:(?:do|have) (?:i|we) (?:still )?(?:have|got)|is there|is)(?: left)? on\b/i,
    'how much is left on',
  ],
  [/\bthing (?:that )?(i|we) owe(?: on)?(?=[\s?.!]*$)/i, 'debt $1 have'],
  // What is owed on a car is its loan.
  [/(?<=\bowe\b[^?.!]*(?:\band|\bon|,)(?: my| our| the)?) car(?=[\s?.!]*$|,| and\b)/i, ' car loan'],
  [
    /\b(?:am|are) (i|we) (?:(?:going to|gonna) be )?(?:ok|okay|fine|good|alright|all right) (?=(?:until|till|til|through|for the rest)\b)/i,
    'do $1 have enough ',
  ],
  [
    /(?<=\b(?:pay|paid|paying|put|go|goes|went|gone) (?:towards?|off|down) (?:my|our|the) )(car|truck)\b(?! (?:loan|payment|insurance|note)\b)/i,
    '$1 loan',
  ],
  [
    /\b(besides|apart from|outside of|other than|on top of|aside from) (?:my|our) (?:day |regular |main )?(?:job|work)\b/i,
    '$1 my salary',
  ],
  [/\bextra (?=(?:money|cash|income)\b[^?.!]*\b(?:came|come|besides|apart|from)\b)/i, ''],
  [
    /\bwhat(?:['’]?s| is) ((?:my|our) (?:\S+ ){0,2}?(?:checking|savings|visa|mastercard|amex|card|account)) at(?=[\s?.!]*$| (?:now|right now|today)\b)/i,
    'what is $1 balance',
  ],
  [
    /^\s*(?:and )?what (?:kinds?|types?|sorts?)(?: of (?:fees?|charges?|interest|refunds?))?[\s?.!]*$/i,
    'what for',
  ],
  [/\b(is|are) any cards? (?=(?:over|above|past|near|close|at|maxed)\b)/i, '$1 any of my cards '],
  [/\bwhich (debt|loan) is (?:the |my )?(biggest|largest|highest|smallest|lowest)\b/i, 'what is my $2 $1'],
  // What is paid is so by now, whatever month was spoken of.
  [
    /^\s*(?:is|are) ((?:my|our|the) (?:(?!(?:bills?|subscriptions?|cards?|loans?)\b)\p{L}+ ){1,2})paid(?: yet| already)?(?=[\s?.!]*$)/iu,
    'did I pay $1yet',
  ],
  [
    /^\s*(?:is|are|was|were) ((?:my|our|the) (?:\S+ )?(?:bills?|rent|mortgage|insurance|subscriptions?)) paid(?: yet| already)?(?=[\s?.!]*$| this\b)/i,
    'did I pay $1',
  ],
  [/\bdid (i|we) blow (it|(?:my|our|the) (?:\S+ )?budget)\b/i, 'did $1 go over $2'],
  // "Any other fees?" is about no category Other.
  [/\bother (?=(?:\S+ )?(?:fees?|interest|refunds?|deposits?|withdrawals?|transfers?)\b)/i, ''],
  // "Did I get hit with any fees?"
  [
    /\b(?:did|have|was|were|am|are) (i|we) (?:(?:get|got|gotten|getting|been|being|just) )*(?:hit|slapped|dinged|stung|whacked|nailed|smacked) (?:with|by|for)\b/i,
    'did $1 pay',
  ],
  // "What about rent, did that go out?"
  [
    /^\s*(?:(?:and|so|ok|okay)[\s,]+)*(?:what about|how about|as for) (?<thing>[^?.!,]{3,40}),\s+(?<before>(?:how|what|when|did|does|is|has|was|will)\b[^?.!]*?)\b(?:they|these|those|it|that)\b(?<after>.*)$/i,
    '$<before>$<thing>$<after>',
  ],
  // "Will the rent be covered?" asks for the money, and for no insurance.
  [
    /\b(?:is|are|will) ((?:(?:my|the|our|all) )*(?:\S+ )?(?:rent|mortgage|bills?|payments?|subscriptions?))(?: be)? covered(?=[\s?.!]*$| (?:this|next|by|in|from|with)\b)/i,
    'do I have enough for $1',
  ],
  [
    /\b(?:does|do|will|would|can|could) (that|it|this|(?:my|the|our) (?:checking|savings|balance)) cover (?=(?:(?:my|the|our|all) )*(?:\S+ )?(?:rent|mortgage|bills?|payments?|subscriptions?)\b)/i,
    'is $1 enough for ',
  ],
  [
    /\bhow(?:['’]?s| is) (my|our) ((?:checking|savings)(?: account)?|balance)(?: (?:looking|doing))?(?=[\s?.!]*$)/i,
    'what is in $1 $2',
  ],
  [/\bam (i|we) going to go over(?=[\s?.!]*$| this month\b)/i, 'am $1 going to go over budget'],
  [
    /\bwhat (?:all )?(?:has |have |just )?(?:hit|posted to|cleared|went through) (?=(?:my|our) (?:checking|savings|(?:\S+ )?(?:card|visa|mastercard|amex))\b)/i,
    'list the transactions on ',
  ],
  // "Paycheck landed Monday, right?"
  [/,?\s+right(?<!\b(?:that|it|this|all|is|was|are|the|be|just|i|you),?\s+right)[\s?.!]*$/i, '?'],
  [
    /\b(?:did|has) ((?:my|our|the) (?:\S+ )?(?:loan|mortgage))(?: payment)? (?:go|gone|come) (?:through|out|off)\b/i,
    'did I pay $1',
  ],
  // What hurts is dear.
  [
    /\b(what|which(?: \p{L}+)?|what \p{L}+)(?:['’]?s| is| are) (?:killing|draining|bleeding|hurting|sinking|ruining) (?:me|us|my (?:budget|wallet|bank account|account))(?: the most)?/iu,
    '$1 cost the most',
  ],
  [/(?<=\b(?:streaming|monthly|my|our|which|what|any|other|of) )subs\b/i, 'subscriptions'],
  // Which fee is a strange one the person can judge.
  [
    /\b(?:weird|strange|random|stupid|dumb|hidden|surprise|unexpected|annoying|crazy) (?=(?:bank )?fees?\b)/i,
    '',
  ],
  // How a fee counts is asked of fees.
  [
    /(?<=[$€£]\d[\d.,]*|\d (?:dollars?|bucks?|euros?)) fee\b(?! (?:counts?|counted|treated|considered|spending|income)\b)/i,
    ' charge',
  ],
  [
    /\bhow bad (?:is|are) (my|our) ((?:credit )?card) (?:debts?|situation|balances?)(?=[\s?.!]*$)/i,
    'how much do I owe on $1 $2s',
  ],
  // "What did I owe again?" wants to hear it once more.
  [/\bdid (i|we) owe\b(.*) again(?=[\s?.!]*$)/i, 'do $1 owe$2'],
  [
    /\bwas (in (?:(?:my|the|our) )?(?:savings|checking)|(?:my|the|our) balance)\b(.*) again(?=[\s?.!]*$)/i,
    'is $1$2',
  ],
  // "How much have we blown on takeout?", but not "drop the rent"
  [
    /(?<=\b(?:i|we|i['’]?ve|we['’]?ve) (?:(?:just|already|really|actually|even|ever) )?)(?:blow|blew|blown|splurged?|wast(?:e|ed)|drop|dropped|burn|burned|burnt|shell(?:ed)? out|fork(?:ed)? (?:out|over))(?: (?:money|cash))?(?= (?:on|at|in|for|there|this|last|so far|yesterday|today)\b|[\s?.!]*$)/i,
    'spent',
  ],
  [/\bhow much (?:is|are we|am i) (?:in (?:the )?)?minus (?=on\b)/i, 'how much do I owe '],
  // What reaches the account has no tax in it.
  [
    /(?<=\b(?:salary|pay|wages?|paychecks?|income|earnings|earn|earned|make|made)\b[^?.!]{0,20}) after tax(?:es)?\b/i,
    '',
  ],
  [/\b(how much|what)(?: is)? (?:net|netto) (?=(?:do|did|have) (?:i|we) (?:earn|make|get|have)\b)/i, '$1 '],
  [/(?<=\b(?:earn|earned|make|made)) (?:net|netto)(?= |[?.!]*$)/i, ''],
  [/\b(my|our) (?:net|netto)(?=[\s?.!]*$| (?:is|was|goes|went|in)\b)/i, '$1 salary'],
  [/^\s*(?:(?:my|our|the) )?monthly (?:charges|payments)(?=[\s?.!]*$)/i, 'recurring charges'],
]
