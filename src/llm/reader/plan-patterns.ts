import { moneyMentions } from '../../budget/money/money-text.ts'
import { tidy } from './question-text.ts'
import { everywhere, words } from './wording.ts'

// What people ask about the plan of a month, told by two kinds of words in any order: what it is about, and what is
// wanted of it.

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

const overBy = words('did|spent|was|were|had|(until|till|til) (now|today|yesterday)')

/** "Per day until July" shares out what is left, and no sum of the past. */
export function asksOfDaysAhead(question: string): boolean {
  return untilThen.test(question) && !overBy.test(question)
}

const canSpend = words('(can|could|may) (i|we) (still|also|safely)? (spend|put|use)')
const withoutOver = /\b(?:without|and (?:still )?(?:stay|be|keep))\b[^?.!]*/i

/** "Can I spend another $200 on groceries?" as what is left there, with the amount; null for all else. */
export function plannedSpend(question: string): { amount: number; rest: string } | null {
  const [mention, other] = moneyMentions(question)
  if (!mention || other || !canSpend.test(question.slice(0, mention.start))) return null
  const behind = question.slice(mention.end).replace(withoutOver, '')
  return { amount: mention.value, rest: tidy(`How much can I still spend ${behind}`) }
}

const plan = words('budgets?|plans?|planned|targets?|on track|off track')
const standing = words(
  'on track|off track|over|under|above|below|within|inside|past|beyond|ahead|behind|exceed\\w*|blown|blew|bust\\w*',
  'ok|okay|fine|alright|good|bad|well|holding|hold|held|doing|going|looking|stay|stayed|staying|stick|stuck|keep|kept|keeping|met|meet|hit|manage|managed',
  'used|used up|spent|against|versus|vs\\.?|compared? (to|with|against)|compare .* (to|with)',
  '(am|are|is|was|were) (i|we|it|that|this|all|everything) (still)? in (my|our|the)?',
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
  // "What's over budget?", "categories over plan in May"
  "(what|whats|what's|what (is|was|are|were|went)|categor\\w*) (all|already|that|which)? (is|are|was|were|went)? (over|past)",
)

/** "Where did I overspend?" wants the lines of the plan that are past their target, and not the plan as a whole. */
export function asksWhatIsOver(question: string): boolean {
  return whichLines.test(question) && overspent.test(question)
}

const linesPast = words(
  '(any|which|what) (categor\\w*|ones?) (is|are|was|were|went|go|gone|have gone|did (i|we) go|am i|are we)? (over|past)(?! (the|last)\\b)',
)

/** "Any categories over?": of the plan, though it is not named. */
export function asksForLinesPast(question: string): boolean {
  return linesPast.test(question)
}

const earnedMoney = '(income|earnings|salary|pay|paycheck)'
const intended = '(plan|planned|planning|budget|budgeted|expect|expected|expecting|intended)'
const plannedIncomeWords = words(
  `(planned|budgeted|expected|target) ${earnedMoney}`,
  `${earnedMoney} (plan|target|goal)`,
  `${earnedMoney} (did|do|have|am|are|was|were) (i|we)? ${intended}`,
  `${earnedMoney} (is|was) (planned|budgeted|expected)`,
  `${earnedMoney} .*what (i|we) ${intended}`,
  `${earnedMoney} (vs\\.?|versus|against|(compares?|compared)? (to|with)|meet|met|reach|reached|beat) (my|our|the)? (plan|planned|budget|target)`,
  `(planned|budgeted) (vs\\.?|versus|against|and|or) (actual|real) ${earnedMoney}`,
  `${earnedMoney} (over|above|under|below|beyond) (the|my|our)? (plan|budget|target)`,
  `(${earnedMoney}|earn|earned|make|made) (more|less|higher|lower) than (i|we|my|our|the)? (had)? ${intended}`,
  `(i|we) ${intended} (to (earn|make|bring in|take in|get paid)|(for|as)? (my|our)? ${earnedMoney})`,
)

/** "How much did I plan to earn?" The targets of a plan are all for what is spent. */
export function asksPlannedIncome(question: string): boolean {
  return plannedIncomeWords.test(question)
}
