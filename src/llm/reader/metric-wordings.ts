import type { Metric } from '../../budget/query/worksheet.ts'
import { monthWordPattern } from './month-words.ts'
import { groupNouns, numberWords, purchaseNoun, rowNouns, salaryNouns, superlatives } from './reader-words.ts'
import { words } from './wording.ts'

/** A text that has one of the wordings of `says`, and none of those of `unless`, asks for `metric`. */
type MetricWording = { metric: Metric; says: RegExp; unless?: RegExp }

/** "Most of my money in May" went out. */
export const moneyIn = `(?<!(spend|spent) )money in(?! (the)? (${monthWordPattern}|\\d|this|last))`

const earning = `earn|earned|earning|earnings|earns|make|made|making|makes|income|${moneyIn}|came in|comes in`
const spending = 'spend|spent|spending|spends|expenses|outgoings|money out|outflow|went out|goes out'
const against = 'vs\\.?|versus|than|minus|less|against|compared? (to|with)'

/** What came in is set against what went out. */
export const earningAgainstSpending = words(
  `(${earning})\\b[^?]*\\b(${against})[^?]*\\b(${spending})`,
  `(${spending})\\b[^?]*\\b(${against})[^?]*\\b(${earning})`,
  `(${earning}) (and|or) (${spending})`,
  'in (and|vs\\.?|versus) (money)? out',
)

/** Where money could be saved. */
export const whereToSave = words(
  '(how|where|what(?! do (i|we) save\\b)) (can|could|do|should|would|to) (i|we)? (save|cut|trim|reduce|spend less|lower)',
  'where (is|does) (all)? my money (going|go)',
)

// What a bill is for makes it one charge of many.
const singleBills =
  'electric|electricity|phone|mobile|cell|internet|cable|gas|water|power|energy|utility|utilities|card|medical|dental|dentist|vet|hospital|doctor|repair|garage|plumber|insurance|tax|heating|grocery|groceries|restaurant|restaurants|food|dining|bar|pharmacy|gym|daycare|childcare|pet|fuel|coffee|takeout|hotel|travel|shopping|tab'
const iHave = '(do (i|we) (have|keep|own)|have (i|we) (got)?|is there)'
const plan = 'budgets?|plans?|targets?'
/** "Other food & dining": what a line of the plan is for, and no "point of a budget". */
const ofThing = '(((?!(a|an|the|of|to|for|between|with)\\b)\\S+\\s+){0,4})'
const count = `\\d{1,3}|${numberWords.slice(1, 10).join('|')}`
const go = 'go|went|gone|going'
const noEarning =
  '(a|any|the|my|our)? (purchases?|payments?|transfers?|mistakes?|changes?|charges?|trips?|visits?|orders?)'
const noPlanLine =
  'am|are|is|was|were|do|does|did|how|what|which|why|when|where|who|can|could|should|will|would|have|has|had|i|we|you|they'

const ownPay = `(my|our|the|that|this)? (\\S+)? (${salaryNouns}|pay|income|earnings)`
/** "What is left of my salary?" */
export const leftOfPay = words(
  `(left|remain|remains|remained|remaining) (over)? (of|from|out of|in) ${ownPay}`,
)

/** Asked in this order; the first that fits decides. */
export const metricWordings: readonly MetricWording[] = [
  // What stays of what came in
  { metric: 'net', says: leftOfPay },
  // What someone paid me
  {
    metric: 'income',
    says: words(
      '(pays?|paid|sends?|sent|gave|given|transferred|wired|deposited) (out)? (to)? (me|us)',
      `(take|took|taken) in(?! (the|a|total|all|${monthWordPattern}|\\d+|this|last)\\b)`,
      // "I get paid", but not "I got paid back".
      "(i|we|i've|we've|ive) (\\w+)? (get|got|gotten|getting|been|being|was|were|am|are) (\\w+)? paid(?! back\\b)",
      "(did|does|do|has|have|had) (?!(i|we|you|it|they|to)\\b)((the|my|our)\\s+)?[a-z][a-z\\d\\s&'’.-]{0,30}? (?<!\\b(be|been|get|got|to) )(pay|paid)(?! (for|to|on|off|down)\\b)",
    ),
  },
  // How often I went, or something is charged
  {
    metric: 'count',
    says: words(
      'how often\\b[^?]{0,40}\\b(i|we) (go|went|visit|visited|eat|ate|shop|shopped|order|ordered|stop|stopped|use|used|buy|bought|spend|spent)',
      'how often (was|were|have) (i|we)',
      // "How often am I charged?" is about the charge.
      'how often (am|are) (i|we)(?! (being|getting)? (charged|billed|debited)\\b)',
    ),
  },
  {
    metric: 'recurring',
    says: words(
      'how often\\b[^?]{0,60}\\b(charges?|charged|charging|bills?|billed|billing|renews?|renewed|pay|paid|pays|debits?|debited|takes?|took)',
    ),
  },
  {
    metric: 'count',
    says: words(
      'how many times(?! (more|less|as)\\b)',
      'how many (?!(months?|days?|weeks?|years?|accounts?|categories|merchants?|dollars?|euros?|pounds?)\\b)((\\S+\\s+){0,3})(charges?|payments?|transactions?|purchases?)',
    ),
  },
  // What repeats
  {
    metric: 'recurring',
    says: words(
      'recurring',
      'subscriptions?',
      'memberships?',
      'renewals?',
      `(?<!\\b(${singleBills})\\s)bills?(?! (me|us)\\b)`,
      'repeat(s|ing)?',
    ),
  },
  // What is owed, and what is in accounts
  {
    metric: 'balance',
    says: words(
      '(left|remaining|outstanding|still (owe|owed|owing)|to pay (off)?)\\b.{0,24}\\b(on|of)\\b.{0,30}\\b(loans?|mortgage|cards?)',
      'net worth',
      '(which|what) (\\S+ )?(cards?|accounts?|loans?) (has|have|holds?) (the|my)? (\\S+)? (money|cash|debt)',
      '(savings|checking) (accounts?)? (at|worth|now|right now|today)',
      'balances?',
      // "How much money do I spend" asks for no balance, nor does "left to spend".
      `how much (cash|money) ${iHave}(?! (spent|paid|made|earned|saved|left|gone|used|put|given|sent|lost|wasted|been|to spend|coming)\\b)`,
      'owe|owed|owing',
      'in (my|our) (checking|savings|account|bank)(?! (did|have|has)\\b)',
      '(?<=^)(what are|show|show me|list) (all)? my (loans?|mortgages?|credit cards|cards|accounts|debts)',
      '(what|which) (\\S+ )?(loans|mortgages|cards|accounts|debts) (do (i|we) have|have (i|we) (got)?)(?= *[?]?$)',
      `(${superlatives}) (loan|mortgage|debt)(?! (payments?|bills?|charges?)\\b)`,
      `how much (money|cash)? (is|is left|${iHave}) on (all|both)? (of)? (my|our|the) (credit)? cards?(?= *[?]?$)`,
      "(?<=^)(what's|whats|what is) on (my|our|the) (credit)? cards?(?= *[?]?$)",
      // "How can I clear my debt?" asks for no balance.
      '(?<!\\b(off|down|clear|out of) )(my|total|how much) (\\w+)? debts?',
    ),
  },
  // How many of something there are
  {
    metric: 'count',
    says: words(
      `(number of|count (of|(all)? (my|our|the))) (\\S+)? (${rowNouns})`,
      // "Which month had the most purchases?", but not "the most expensive purchases" or "spent the most on trips".
      `(which|what|where)\\b[^?]*\\b(most|more|fewest|fewer|least) ((amount|number) of)? ((?!(expensive|costly|pricey|recent|on|of|for|in|from|with|at|by)\\b)\\S+ ){0,2}?(${purchaseNoun})s`,
      '(go|went|been|visit|visited|shop|shopped|eat|ate|order|ordered|use|used) (to|at|from|there|out)? (the)? most',
      // "Shell or Chevron, where do I go more often?"
      '(do|did|have|am|are|was|were) (i|we) (\\S+ ){0,3}more (often|frequently)',
      '(do|did|have) (i|we) (go|been|visit|visited|stop) (to|at|there|out)? more(?= *([?.!,]|$))',
      'how many(?! (more|fewer|less|times (more|less|as)|months?|days?|weeks?|years?|hours?|accounts?|category|categories|merchants?|stores?|shops?|cards?|loans?|dollars?|percent|people|rules?|budgets?|plans?|goals?|subscriptions?|bills?|streams?)\\b)',
    ),
  },
  // The biggest of its kind
  {
    metric: 'spend',
    says: words(
      `(${superlatives}|top) (${count})? (single)? (${groupNouns})`,
      `(${groupNouns}) (was|is|were|had) (my|the|our) (\\S+)? (${superlatives})`,
    ),
  },
  // What is left to spend, and how the plan goes
  {
    metric: 'remaining',
    says: words(
      'which categor\\w*\\b.*\\b(over|under)',
      'over (my|the|our)? (budget|plan|target)',
      'how much\\b[^?]{0,20}\\b(is|was) (still)? (left|remaining)(?! over\\b)',
      `(left|remaining)\\b.{0,20}\\b(${plan})`,
      'overspen\\w*',
      `((${go}|am|was|are|were) over|(${go}) past|exceed(ed)?)\\b.*\\b(${plan})`,
      "(have|got|is|are|what's|whats) left (for|on|in|to spend)",
      '(do|did) (i|we) (still)? have (\\S+)? left',
      '(did|do|will|have|has) (i|we) (ever|already)? (go|gone) over(?! [$€£¥\\d])',
      `(stick|stuck|kept|keep|stay|stayed) (to|within|under|in|on) (my|the|our)? (${plan})`,
      '(how much|what) (more)? (can|could|may) (i|we) (still)? spend',
    ),
  },
  {
    metric: 'net',
    says: words('(come|came|end|ended|finish|finished) (out|up)? (ahead|behind)'),
  },
  {
    metric: 'remaining',
    says: words(
      '(am|was|are|were|is) (i|we|it) over(?! (the|my|our) (limit|credit)\\b)',
      `(${plan})\\b.{0,20}\\b(blew|blow|blown)`,
      `(actuals?|spent|spending) (vs\\.?|versus|against|compared (to|with)) (my|the|our)? (${plan}|planned|budgeted)`,
      `(how's|hows|how (is|was)) (my|the|our) ${ofThing}(budget|target|plan|line)`,
      // "Am I on track with groceries?"
      '(am|are|was|were) (i|we) (still)? on track (with|on|for|in)(?! (\\S+ )?(savings?|retirement|goals?|debts?|loans?|income)\\b)',
      'on (budget|plan|target)(?! (for|is|was)\\b)',
    ),
  },
  // What was planned
  {
    metric: 'planned',
    says: words(
      `(what's|whats|what (is|was|were)) (my|the|our) ${ofThing}(budget|target)(?! (left|remaining|over|under)\\b)`,
      "(what's|whats|what (were|are|was|is)|how much (is|was)|show|show me|list|see|give me) (all)? (my|the|our) (monthly)? (budgets?|targets|budget targets|plan targets|plans?)",
      '(how much|what) (did|do|have|had) (i|we) (plan|budget|set aside)(ed)?',
      'planned|budgeted',
    ),
  },
  // "My budget", "budget for June"
  {
    metric: 'planned',
    says: new RegExp(
      `^\\s*(?:the |my |our )?(?:monthly )?(?:budget|plan|targets?)(?:\\s+(?:in|for|this|last|of|${monthWordPattern})\\b[a-z\\d ]{0,25})?\\s*[?.!]*$`,
      'u',
    ),
  },
  // "Groceries budget June"
  {
    metric: 'planned',
    says: new RegExp(
      `^\\s*(?:and )?(?:the |my |our )?(?!(?:${noPlanLine})\\b)(?:[\\p{L}&'’-]+\\s+){0,4}[\\p{L}&'’-]{3,}\\s+(?:budget|target)(?:\\s+(?:in|for|this|last|of|${monthWordPattern})\\b[a-z\\d ]{0,25})?\\s*[?.!]*$`,
      'u',
    ),
  },
  // Where to save
  { metric: 'spend', says: whereToSave },
  // What was saved
  { metric: 'net', says: earningAgainstSpending },
  {
    metric: 'net',
    says: words(
      'save|saved',
      '(am|are|was|were) (i|we) (actually|really|even)? saving',
      'savings? rate|shortfall|surplus|deficit',
      // "Into savings" names a place, and so does "savings account".
      '(?<!\\b(into|to|from|of|in|my|our|the) )savings(?! accounts?\\b)',
      'cash ?flow',
      'net(?!\\s*w)',
      '(did|do|have) (i|we) (actually|really|even)? (keep|kept|have left|(hold|hang) (on to|onto))',
      'left over|leftover',
      'kept(?! (on|in|at)\\b)',
      '(after|less|minus) (all)? (my|our|the)? (spending|expenses|costs)',
    ),
  },
  // What came in
  {
    metric: 'income',
    says: words(
      'incomes?',
      'earn|earned|earnings',
      `(how much|what) (money)? (did|do|have|has) (i|we) (make|made)(?! (on(?! average\\b)|from selling|by selling)\\b)(?! ${noEarning}\\b)`,
      `(did|do|have) (i|we) (make|made) (more|less|money|anything)(?! ${noEarning}\\b)`,
      '(what|how much) (money)? (came|comes|has come|come) in(?! (under|over(?! (the)? (last|past|course|weekend))|below|above|at|on budget)\\b)',
      'deposits?',
      salaryNouns,
      'how much (\\S+)? (did|do|have|has) (i|we) (get|got|receive|received)(?! (back|charged|billed|spent|for|at)\\b)',
    ),
  },
  // What went out
  {
    metric: 'outflow',
    says: words(
      'money out|outflows?',
      // What goes out to dinner is a person.
      `went out(?! (to|for)\\b(?! (this|last|the|20\\d\\d|${monthWordPattern})\\b))`,
    ),
  },
  // Rows by their sign
  {
    metric: 'credit',
    says: words('credits|credit (rows|entries|transactions)'),
  },
  {
    metric: 'debit',
    says: words('debits|debit (rows|entries|transactions)'),
    unless: words('direct debits?'),
  },
  // A list of rows
  {
    metric: 'any',
    says: words(
      `(what are|list|show|show me|see|give me) (all)? (my|the) (recent|latest|last|newest)? (${count})? transactions`,
      `(recent|latest|last|newest) (${count})? transactions?`,
      'my transactions(?= *[?]?$)',
    ),
  },
  // What was spent
  {
    metric: 'spend',
    says: words(
      '(electric|electricity|phone|mobile|cell|internet|cable|gas|water|power|energy|utility|insurance|medical|dental|dentist|vet|doctor|repair|garage|plumber|heating) bills?',
      'spend(s|ing|ings)?',
      'spent',
      // A costume is a thing.
      'cost(s|ed|ing|ly)?',
      'paid',
      'pay|paying|payments?',
      'buy|buying|bought',
      // "Give me a list" gives nobody money.
      '(did|do|have) (i|we) (give|given|gave|donated?|send|sent)(?! (me|us|up|back)\\b)',
      'charges?|charged|charging',
      'purchases?|expenses?|outgoings?',
      '(go|gone|come) out(?! (to|for)\\b)',
      'what.{0,4}s in',
      'itemi[sz]e',
      'how much (on|for|at)',
      '(more|less|most|least|as|so) expensive|cheaper|cheapest|pricier|priciest|dearer|dearest',
      'average',
      'transactions?',
    ),
  },
]
