import { currencySymbolPattern, currencyWordsPattern, moneyMentions } from '../../budget/money/money-text.ts'
import { numbersInText } from '../../budget/money/number-text.ts'
import { amountsInDigits } from './amount-words.ts'
import { everywhere, words } from './wording.ts'

// What people ask about a month without naming anything in it. Each is told by two kinds of words in any order: what
// it is about, and what is wanted of it.

// "Three times a week" is said of one thing, "how many times a week" asks for each.
const notOnce = '(?<!\\b(in|on|for|one|of|once|twice|by)\\s+)(?<!(?<!how many )\\btimes\\s+)'
const eachUnit = {
  day: everywhere(
    `${notOnce}(per|a|each|every) (single)? day`,
    'on an? (normal|average|typical|usual) day',
    'daily',
  ),
  week: everywhere(
    `${notOnce}(per|a|each|every) (single)? week`,
    'in an? (normal|average|typical|usual) week',
    'weekly',
  ),
}
const onAverage = everywhere('(on|in)? (an|the)? average', 'usually|normally|typically|roughly|about')

/** "How much a day is left?" as "How much is left?" by the day; null for a question that is not about each of them. */
export function withoutEach(question: string): { rest: string; unit: 'day' | 'week' } | null {
  for (const unit of ['day', 'week'] as const) {
    const rest = question.replace(eachUnit[unit], ' ')
    if (rest !== question) return { rest: tidy(rest.replace(onAverage, ' ')), unit }
  }
  return null
}

const untilThen =
  /\b(?:until|till|til|before|for the rest of|through to)\b(?:\s+[\p{L}\d']+){1,6}(?=\s*[?.!]*$)/iu

/** Without "until July" or "for the rest of the month": a plan ends with its month. */
export function withoutUntil(question: string): string {
  return tidy(question.replace(untilThen, ' '))
}

function tidy(text: string): string {
  return text
    .replace(/\s+/g, ' ')
    .replace(/\s(?=[?.!,])/g, '')
    .trim()
}

const canSpend = words('(can|could|may) (i|we) (still|also|safely)? (spend|put|use)')
const withoutOver = /\b(?:without|and (?:still )?(?:stay|be|keep))\b[^?.!]*/i

/** "Can I spend another $200 on groceries?" as what is left there, with the amount; null for all else. */
export function plannedSpend(question: string): { amount: number; rest: string } | null {
  const money = moneyMentions(question)
  const [mention, ...others] = money.length > 0 ? money : numbersInText(question)
  if (!mention || others.length > 0 || !canSpend.test(question)) return null
  const [before, behind] = [
    question.slice(0, mention.start),
    question.slice(mention.end).replace(withoutOver, ''),
  ]
  // "200 more on groceries", but not "2 days at the sea".
  const isAmount = money.length > 0 || /^\s*(?:more|on|at|for)\b/i.test(behind)
  if (!isAmount || !canSpend.test(before)) return null
  return {
    amount: mention.value,
    rest: tidy(`How much can I still spend ${behind.replace(/^\s*more\b/i, '')}`),
  }
}

const plan = words('budgets?|plans?|planned|targets?|on track|off track')
const standing = words(
  'on track|off track|over|under|above|below|within|inside|past|beyond|ahead|behind|exceed\\w*|blown|blew|bust\\w*',
  'ok|okay|fine|alright|good|bad|well|holding|hold|held|doing|going|looking|stay|stayed|staying|stick|stuck|keep|kept|keeping|met|meet|hit|manage|managed',
  'used|used up|spent',
)

/** "Did I stay within budget?" asks how the plan of a month stands. */
export function asksHowPlanStands(question: string): boolean {
  return plan.test(question) && standing.test(question) && !otherAims.test(question)
}

const otherAims = words('save|saving|savings|retire\\w*|goals?|debts?|pay|loan|mortgage')
const ahead = words("will|won't|gonna|going to|on track|at this (rate|pace)|end up|finish|headed|by the end")

/** "Will I be over budget?" wants to know where the month ends. */
export function asksWhereMonthEnds(question: string): boolean {
  return ahead.test(question)
}

const percentage = words('percent\\w*|share')

/** "What percent of my budget is used?" */
export function asksForPercent(question: string): boolean {
  return percentage.test(question)
}

const planOrLimit = words('budgets?|plans?|allowances?|targets?|limits?|left|remaining')

/** "My budget", "what is left": the plan, by its name alone. */
export function asksForPlan(question: string): boolean {
  return planOrLimit.test(question)
}

const overspent = words(
  // "Over the past three months" is a time.
  'over(?! (the)? (last|past|previous|course|weekend)\\b)|overspen\\w*|(?<!\\b(the|over|in) )past|exceed\\w*|blow|blown|blew|bust\\w*',
)

/** Whether it is asked as "am I over?", to which what is left is a no. */
export function asksWhetherOver(question: string): boolean {
  return overspent.test(question)
}

const howFar = words('how (much|far) (\\S+ ){0,4}over')

/** "How much did I go over?" */
export function asksHowFarOver(question: string): boolean {
  return howFar.test(question)
}

const severalMonths = everywhere(
  '(in|for|during)? (how many|which|what|any) months?',
  'how (often|many times)',
  '(in|for|during)? (each|every) month',
  'ever',
)

/** "How many months was I over budget?" as "was I over budget?", to be asked of each; null for all else. */
export function withoutWhichMonths(question: string): string | null {
  const rest = tidy(question.replace(severalMonths, ' '))
  const isOfPlan = overspent.test(question) || (plan.test(question) && standing.test(question))
  return isOfPlan && rest !== question && moneyMentions(question).length === 0 ? rest : null
}

const whichLines = words(
  'where|why|anywhere|anything|(which|what|any|how many) (categor\\w*|targets?|budgets?|things?|areas?|ones?|parts?)',
)

/** "Where did I overspend?" wants the lines of the plan that are past their target, and not the plan as a whole. */
export function asksWhatIsOver(question: string): boolean {
  return whichLines.test(question) && overspent.test(question)
}

const eachLine = words(
  '(each|every|per|by|which|any|all) (\\S+)? (categor\\w*|lines?|targets?|budgets?|groups?)',
  'list|table|breakdown|break (it|this|that)? down|itemi[sz]e\\w*',
)

/** Whether the lines of the plan are to be listed. */
export function asksForLines(question: string): boolean {
  return eachLine.test(question)
}

const rate = words(
  '(savings?|saving) (rate|ratio|percent|percentage|quota)',
  '(rate|percentage|percent) (of|for) (savings?|saving)',
  'how (much|many percent) of (my|our|the) (\\S+)? (income|salary|pay|paychecks?|earnings|wages|money)\\b.*\\b(save|saved|saving|keep|kept|keeping|left over|put (aside|away))',
  '(what|which) (percent|percentage|share|part|portion|fraction|proportion)\\b.*\\b(save|saved|saving|keep|kept|keeping|put (aside|away))',
)
// "What is a savings rate?" and "what is a good one?" are asked of nobody's ledger.
const inGeneral = words(
  'good|healthy|normal|average|typical|ideal|recommended|sensible|decent|mean|means|meaning|explain|define|definition|should|why',
  '(an?|the) (savings?|saving) (rate|ratio)(?! (this|last|in|for|of|since)\\b)',
  'how (is|do|does|to|can|could)',
  'what if|if (i|we)|goes? (to|on|into|towards?)|went (to|on|into|towards?)',
)

export function asksSavingsRate(question: string): boolean {
  return rate.test(question) && !inGeneral.test(question)
}

const putAside = words(
  '(put|puts|putting|set|setting|lay|laid|tuck\\w*|stash\\w*|squirrel\\w*|manage\\w* to save|get|got) (\\S+ ){0,3}(aside|away|by)',
  '(did|does|do|has|have) anything (\\S+ )?(remain|remained|left)',
)

/** "Did we put anything aside in April?" */
export function asksWhatWasPutAside(question: string): boolean {
  return putAside.test(question) && !inGeneral.test(question)
}

const leftAfterAll = words(
  '(left|remains?|remained|over|have) (over)? after (all)? (of)? (my|our|the)? (expenses|bills|spending|costs|everything|outgoings|paying everything)',
)

/** "What is left after expenses?" is about money in and out, and neither about the plan nor about the expenses. */
export function asksWhatIsLeftAfterAll(question: string): boolean {
  return leftAfterAll.test(question)
}

const howLong = words(
  'how (long|far)',
  'how (many|much) (more|longer)? (months?|weeks?|time|longer)',
  'how much longer',
)
const lasting = words(
  'last|lasts|survive|manage|live|get by|go|go on|keep going|hold out|cover|covers|stretch|carry|tide|afford|cope|make it|make do|be (ok|okay|fine)|sustain',
)
const ownCash = words(
  'i|we|my|our|us|me|cash|money|savings|balances?|reserves?|emergency fund|nest egg|cushion|buffer',
)
const runwayWord = words(
  '(my|our|cash|the|financial|money)? runway',
  'months of (expenses|spending|outgoings|costs|bills|runway|savings|living)',
)
const notRunway = words(
  'did|was|were|had|ago|since|pay off|paid off|payoff|clear|until|save up|take|reach|loan|mortgage|debts?|cards?|why|mean|means|meaning|is a|should|good|explain|does it take',
  'in (my|our|the) (\\S+)? (checking|savings|accounts?|cards?|bank)',
)

/** "How long would my savings last?", "if I lost my job, how long could I manage?" */
export function asksHowLongCashLasts(question: string): boolean {
  if (notRunway.test(question)) return false
  return (
    runwayWord.test(question) || (howLong.test(question) && lasting.test(question) && ownCash.test(question))
  )
}

/** What a month is supposed to cost, in "at 3,000 a month"; null without any number, undefined where one says more. */
export function amountEachMonth(question: string): number | null | undefined {
  const text = amountsInDigits(question.toLowerCase())
  const [amount, ...others] = numbersInText(text)
  if (!amount) return null
  const isMonthly = eachMonth().test(text.slice(amount.end))
  return isMonthly && others.length === 0 && amount.value > 0 ? amount.value : undefined
}

function eachMonth(): RegExp {
  const unit = `${currencySymbolPattern()}|${currencyWordsPattern()}`
  return new RegExp(`^\\s*(?:${unit})?\\s*(?:(?:a|per|each|every|\\/)\\s*month|monthly)\\b`, 'i')
}

const limitUse = words(
  'utili[sz]ation',
  'utili[sz]ed',
  'how much credit (\\S+ ){0,3}(left|remaining|used)',
  '(credit|card) limits?\\b.*\\b(use|used|using|left)',
  '(use|used|using|left)\\b.*\\b(credit|card) limits?',
)
const limitMeaning = words(
  'mean|means|measure|measures|matter|matters|why|good|should|explain|is a|how (is|do|does)',
)

/** "How much of my card limit is used?" */
export function asksCardUse(question: string): boolean {
  return limitUse.test(question) && !limitMeaning.test(question)
}

const madeUp = everywhere(
  '(what|which things|which shops|which purchases) (made|makes|make) up',
  "(what (is|was|are|were)|what's|whats) (\\S+)? (made up of|made of|inside)",
  '(give|show|tell)? (me)? (the|a|some|all)? (details?|split|make-?up|composition) (of|for|about|on)',
)

/** "What made up groceries in May?" in the words that the readers know; null for all else. */
export function plainBreakdown(question: string): string | null {
  const plain = question.replace(madeUp, 'break down ')
  return plain === question ? null : tidy(plain)
}

const rising = words(
  'up|higher|more|much|expensive|high|grew|grown|rose|risen|increas\\w*|climb\\w*|jump\\w*|spik\\w*|dear(er)?|cost(ly)? so',
)
const falling = words(
  'down|lower|less|little|cheap|cheaper|low|dropp?\\w*|fell|fallen|decreas\\w*|shr[aiu]nk\\w*|sank',
)
const changing = words('chang\\w*|different|moved|compare|compared|comparison|ahead|behind|better|worse')
const whatOrWhy = words('what|which (categor\\w*|things?|areas?)|why|how come|reasons?|compare|explain|where')
const othersThanSpending = words(
  'bills?|subscriptions?|prices?|charges?|fees?|interest|income|earn\\w*|(i|we) (made|make)|saved?|savings?|balances?|owe|worth|plan|budget|target|money (in|out)|cash flow|came in|went out|payments?|refunds?|transactions?|purchases?|usual|usually|average|typical|normal|counts?|(which|expensive|cheapest|biggest|largest) months?|(every|each) year|credit lines?',
  'how (much|many|often)|cost me|spend the (most|least)|(most|least) (expensive|costly)',
)

const reason = words('why|how come|reasons?|explain|drove|drives|caused|causes|made')

export function asksForReason(question: string): boolean {
  return reason.test(question)
}

const besideNow = words(
  '(am|are|was|were) (i|we) (\\S+)? (ahead|behind|better|worse)',
  '(am|are) (i|we) (\\S+)? spending (more|less|as much)',
  '(is|has) (my|our) spending (\\S+)? (up|down|higher|lower|more|less|ahead|behind|rising|falling)',
)
const beside = words(
  '(do|did|have) (i|we) (\\S+)? (spend|spent) (more|less|as much)',
  '(is|was|were) \\S+ (\\S+)? (more|less) (expensive|costly)',
)

/** "Am I ahead of last month?" is about the running one. */
export function setsAgainst(question: string): boolean {
  return besideNow.test(question)
}

/** Which way a question about what changed looks: "what went up?", "why was May so cheap?"; null when it is none. */
export function askedChange(question: string): 'up' | 'down' | 'any' | null {
  const isBeside = besideNow.test(question) || beside.test(question)
  if (!(whatOrWhy.test(question) || isBeside) || othersThanSpending.test(question)) return null
  if (isBeside) return 'any'
  const [up, down] = [rising.test(question), falling.test(question)]
  if (up !== down) return up ? 'up' : 'down'
  return up || changing.test(question) ? 'any' : null
}
