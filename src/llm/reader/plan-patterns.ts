import { moneyMentions } from '../../budget/money/money-text.ts'
import { withCurrency } from './amount-words.ts'
import { tidy } from './question-text.ts'
import { everywhere, says, words } from './wording.ts'

// What people ask about the plan of a month, told by two kinds of words in any order: what it is about, and what is
// wanted of it.

// "Three times a week" is said of one thing, "how many times a week" asks for each.
const notOnce = '(?<!\\b(in|on|for|one|of|once|twice|by)\\s+)(?<!(?<!how many )\\btimes\\s+)'
const eachUnit = {
  day: everywhere(`${notOnce}(per|a|each|every) (single)? day`, 'daily'),
  week: everywhere(`${notOnce}(per|a|each|every) (single)? week`, 'weekly'),
}
const onAverage = everywhere('(on|in)? (an|the)? average')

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
export function plannedSpend(typed: string): { amount: number; rest: string } | null {
  const question = withCurrency(typed)
  const [mention, other] = moneyMentions(question)
  if (!mention || other || !canSpend.test(question.slice(0, mention.start))) return null
  const behind = question.slice(mention.end).replace(withoutOver, '')
  return { amount: mention.value, rest: tidy(`How much can I still spend ${behind}`) }
}

/** Whether a plan is named, and not only money that is left. */
export const namesPlan = words('budgets?|plans?|planned|targets?|on track|off track')
const standing = words(
  'on track|off track|over|under|above|below|within|inside|past|beyond|ahead|behind|exceed\\w*|blown|blew|bust\\w*',
  'ok|okay|fine|alright|good|bad|well|holding|hold|held|doing|going|looking|stay|stayed|staying|stick|stuck|keep|kept|keeping|met|meet|hit|manage|managed',
  'used|used up|spent|against|versus|vs\\.?|compared? (to|with|against)|compare .* (to|with)',
)

/** "Did I stay within budget?" asks how the plan of a month stands. */
export function asksHowPlanStands(question: string): boolean {
  return namesPlan.test(question) && standing.test(question) && !otherAims.test(question)
}

const otherAims = words('save|saving|savings|retire\\w*|goals?|debts?|pay|loan|mortgage')

/** "Will I be over budget?" wants to know where the month ends. */
export const asksWhereMonthEnds = says(
  "will|won't|gonna|going to|on track|at this (rate|pace)|end up|finish|headed|by the end",
)

/** "What percent of my budget is used?" */
export const asksForPercent = says('percent\\w*|share')

/** "My budget", "what is left": the plan, by its name alone. */
export const asksForPlan = says('budgets?|plans?|allowances?|targets?|limits?|left|remaining')

/** Whether it is asked as "am I over?", to which what is left is a no. */
export const asksWhetherOver = says(
  // "Over the past three months" is a time.
  'over(?! (the)? (last|past|previous|course|weekend)\\b)|overspen\\w*|(?<!\\b(the|over|in) )past|exceed\\w*|blow|blown|blew|bust\\w*',
)

/** "How much did I go over?" */
export const asksHowFarOver = says('how (much|far) (\\S+ ){0,4}over')

const severalMonths = everywhere(
  '(in|for|during)? (how many|which|what|any) months?',
  'how (often|many times)',
)

/** "How many months was I over budget?" as "was I over budget?", to be asked of each; null for all else. */
export function withoutWhichMonths(question: string): string | null {
  const rest = tidy(question.replace(severalMonths, ' '))
  const isOfPlan = asksWhetherOver(question) || (namesPlan.test(question) && standing.test(question))
  return isOfPlan && rest !== question && moneyMentions(question).length === 0 ? rest : null
}

const whichLines = words(
  // "Over budget categories", "lines past their target"
  'where|why|anywhere|anything|category|categories|lines|budgets|targets|(which|what|any|how many) (target|budget|things?|areas?|ones?|parts?)',
  // "What's over budget?"
  "(what|whats|what's|what (is|was|are|were|went)) (all|already|that|which)? (is|are|was|were|went)? (over|past)",
)

/** "Where did I overspend?" wants the lines of the plan that are past their target, and not the plan as a whole. */
export function asksWhatIsOver(question: string): boolean {
  return whichLines.test(question) && asksWhetherOver(question)
}

/** "Any categories over?": of the plan, though it is not named. */
export const asksForLinesPast = says(
  '(any|which|what) (categor\\w*|ones?) (is|are|was|were|went|go|gone|have gone|did (i|we) go|am i|are we)? (over|past)(?! (the|last)\\b)',
)

const earnedMoney = '(income|earnings|salary|pay|paycheck)'
const intended = '(plan|planned|planning|budget|budgeted|expect|expected|expecting|intended)'

/** "How much did I plan to earn?" The targets of a plan are all for what is spent. */
export const asksPlannedIncome = says(
  `(planned|budgeted|expected|target) (as|for)? ${earnedMoney}`,
  `${earnedMoney} (is|was)? (planned|budgeted|expected)`,
  `${earnedMoney} (did|do|have|am|are|was|were) (i|we)? ${intended}`,
  `${earnedMoney} (vs\\.?|versus|against|(compares?|compared)? (to|with)|meet|met|reach|reached|beat) (my|our|the)? (plan|planned|budget|target)`,
  `(${earnedMoney}|earn|earned|make|made) (more|less|higher|lower) than (i|we|my|our|the)? (had)? ${intended}`,
  `(i|we) ${intended} (to (earn|make|bring in|take in|get paid)|(for|as)? (my|our)? ${earnedMoney})`,
)
