import { addMonths, monthOf } from '../../../bridge/days.ts'
import { plainDayLabel } from '../../../budget/money/day-labels.ts'
import { formatAmount, roundMoney } from '../../../budget/money/money-format.ts'
import { nameInAnswer } from '../../../budget/names/name-in-answer.ts'
import { formatReceiptMoney, moneyClaim } from '../../../budget/query/claims.ts'
import type { NextPay } from '../../../budget/query/money-ahead.ts'
import { onDay, periodRange } from '../../../budget/query/periods.ts'
import {
  isMoneyIn,
  type MerchantScope,
  type Period,
  plainTotal,
  type Worksheet,
  withoutComparison,
} from '../../../budget/query/worksheet.ts'
import { asksWhatIsLeftOfPay } from '../../reader/fact-patterns.ts'
import { whole, words } from '../../reader/wording.ts'
import { toldAnswers } from '../../worksheet/alike-answers.ts'
import { isPartOfPay, worksheetOfKind } from '../../worksheet/asked-kinds.ts'
import { namesTime, timeIn } from '../../worksheet/named-time.ts'
import { runWorksheet } from '../../worksheet/run-worksheet.ts'
import { resolveThing } from '../../worksheet/things.ts'
import { contextAfter } from '../../worksheet/times-after.ts'
import { toldRow } from '../../worksheet/told-part.ts'
import { worksheetOfAll } from '../../worksheet/worksheet-of-all.ts'
import { toldBefore } from '../told-before.ts'
import type { Reply, Turn } from '../turn.ts'
import type { Answer } from '../turn-records.ts'
import { writtenAnswer } from './facts-answer.ts'
import { readThing } from './thing-sums.ts'
import { isNarrow } from './whole-question.ts'

const pay = '(pay|salary|salaries|wages?|paychecks?|paycheques?)'
const payday = `(${pay} day|${pay}|payday|money comes in)`
const next = `(next|my|the) (next)? ${payday}`

const whenPaid = words(
  `when(.s)? (is|will|does|do)? (i|we)? (get)? (${next}|payday|${pay} day)`,
  `when (do|will) (i|we) get paid (next|again)?(?= *[?.!]*$)`,
  `(what|which day) (is|will be) ${next} (date|day)`,
  '(?<!\\b(did|when|have)\\s+)(i|we) get paid (again)? ((on|this|next) )*((mon|tues|wednes|thurs|fri|satur|sun)day|today|tomorrow)',
  '(do|will) (i|we) get paid (again)? (before|by|until|this|next|soon)',
  `how (long|many (days|weeks)) (is it|are left|left)? (until|till|til|to(?! pay\\b)|before) ((the|my|next) )*(${pay}|payday|pay day|(i|we) get paid)`,
)
const comesIn = '( (again|next))?( comes?( in)?| hits| lands| arrives)?'
const untilPaid = words(
  `(until|till|til|before|through to) ((i|we) get)? (${next}|${payday}|paid)${comesIn}`,
  // "What do I still have to pay?" looks to no payday.
  `to ((i|we) get paid|${next})${comesIn}`,
)
const payWord = words(`${pay}|payday|pay day|get(ting)? paid`)
const thenWord = words('(until|till|til|by|before) then')

const spentOfIt = whole(
  '((and|so|ok),? )*how much (of (it|that|this))? (have|did) (i|we) (already)? (spent|spend|used|use) (of (it|that|this))? (already|so far|yet|since)?[?.!]*',
  '((and|so|ok),? )*how much of (it|that|this) (is|was|has been) (already)? (gone|spent|used( up)?) (already|so far|yet|by now)?[?.!]*',
)

const sincePaid = words(
  `since ((my|our|the) )?((last|latest|previous) )?${payday}`,
  'since (i|we) (last)? (got|get|was|were) (last)? paid',
)

/**
 * "What did I spend since payday?" names the day of the last pay, and "how much of it is gone already?" behind the newest
 * paycheck is what was spent since it came.
 */
export function spentSincePay({ said, last, history, anew, context }: Turn): Promise<Reply> | null {
  const date = sincePaid.test(said) ? context.nextPay()?.lastDate : undefined
  if (date) return anew(said.replace(sincePaid, `since ${plainDayLabel(date)}`), history)
  const query = last?.query
  const isNewest = isPartOfPay(query?.rows) && (query?.latest === true || query?.pick?.count === 1)
  return isNewest && spentOfIt.test(said) ? anew('How much have I spent since then?', history) : null
}

/** Whether a question looks as far as the next pay: "until payday", and "until then" behind the day of it. */
export function looksToPayday({ said, history }: Turn): boolean {
  if (untilPaid.test(said)) return true
  const before = history.filter(({ role }) => role === 'user').slice(-2)
  return thenWord.test(said) && before.some(({ text }) => payWord.test(text))
}

/** "Bills before payday" with the day itself in the place of that. */
export function withDayOfPay(turn: Turn): string {
  const date = looksToPayday(turn) ? turn.context.nextPay()?.date : undefined
  return date ? turn.said.replace(untilPaid, dayBefore).replace(thenWord, dayBefore) : turn.said

  function dayBefore() {
    return `before ${plainDayLabel(date!)}`
  }
}

const whenNext = words(
  '(how much|what) (will|would) (it|that|they) (be|pay me)',
  'when (is|will|does|do|comes) (the|my)? next( one)?',
  "when's (the|my) next( one)?",
  'when (do|will|can) (i|we) (get|see|expect|receive) (the|my)? next( one)?',
  'when (will|does|is) (it|that) (come|arrive|coming|due|here|paid)',
)

/** "When do I get paid?", "when does the next Kindergeld come?", and "when is the next one?" behind the last pay. */
export function nextSalary(turn: Turn): Answer | null {
  const { question, context } = turn
  const isOfPay = whenPaid.test(question) || (isBehindPay(turn) && whenNext.test(question))
  const payer = isOfPay ? null : payerAsked(turn)
  const found = isOfPay || payer ? context.nextPay(payer?.members?.[0]) : null
  if (!found) return null
  const { date, lastDate, lastAmount } = found
  const answer = writtenAnswer(() => {
    const last = `${formatReceiptMoney(lastAmount, 'income')} came in from ${nameInAnswer(found.payer)} on ${plainDayLabel(lastDate)}`
    const what = payer ? `The next money from ${nameInAnswer(payer.name)}` : 'Your next salary'
    return `${what} is likely around ${plainDayLabel(date)}: the last ${last}.`
  })
  const newest = payer ? { ...plainTotal('income', payer, { kind: 'all' }), ...newestRow } : newestPay()
  // "What did I get last time?"
  return { ...answer, state: runWorksheet(newest, context.runQuery).state }
}

const whenFromPayer = whole(
  '(and|so)? when (is|are|will|do|does|comes?|can) (i|we)? (get|receive|expect)? (the|my|our)? (next)? (?<name>\\S.*?) (next|again|soon|paid|be paid|come|coming|come in|arrive|due|be here)*[?.!]*',
)

function payerAsked({ question, last, plan }: Turn): MerchantScope | null {
  const name = whenFromPayer.exec(question)?.groups?.name
  // "When is the next one?" behind what came in is about who sent it.
  const isOfTold = last?.query && isMoneyIn(last.query) && whenNext.test(question)
  const scope = isOfTold ? last.query?.scope : name && resolveThing(name, plan)?.constraints.scope
  return scope && scope.kind === 'merchant' && scope.members?.length === 1 ? scope : null
}

function isBehindPay({ last, context }: Turn): boolean {
  const { rows, scope, metric } = last?.query ?? {}
  // "Did Harlow pay me yet?"
  const isFromPayer = metric === 'income' && scope?.kind === 'merchant' && !!scope.members?.length
  if (isFromPayer) return scope.members!.includes(context.nextPay()?.payer ?? '')
  return rows === 'salary' || rows === 'pay'
}

const raise = words(
  '(?<=^\\s*((and|or|so|any) )?)raises? (since|in|this|last|after|yet)',
  `(an?|any|my|our|last|latest|that|this|${pay}) (raises?|rise)`,
  `(my|our) (\\S+)? ${pay} (\\S+)? (go|goes|gone|went|been)? (up|down|raised|increased?|risen|rise|changed?)(?! (from|compared|than)\\b)`,
)
const otherRaise = words('price|prices|rent|bills?|if|would|should|ask|asking')
/** With more changes than these it is paid by the hour, and none of them is a raise. */
const mostChanges = 6

/** "How much was it before?" behind a paycheck */
const priceBefore = whole(
  '(and|so|ok)? (since|from) when( (is|was|has) (it|that)( been)?( (so|this|that) (much|high))?| (do|did|have) (i|we) (get|earn|make|had|have) (that|it|this|so much|that much))?',
  '(and|so|ok)? ((when|how|why) )?(did|has|have) (it|that|they) (ever)? (change|changed|go up|gone up|go down|gone down|rise|risen|increase|increased)',
  '(and|so|ok)? (how much|what) (was|did) (it|that|i|we|they) (get|earn|make|pay me)? (before|earlier|previously)( that| then)?',
  '(and|so|ok)? (how much|what) (more|extra|less) (a|per|in a|every) year (is|does) (it|that) (make|come to)?',
  '(and|so|ok)? (how much|what) (more|extra|less) (is|does|would) (it|that) (be|make|come to)? (a|per|in a|over a|every) (year|month)',
  '(and|so|ok)? (how much|what) (more|extra|less) (am|do) (i|we) (make|making|earn|earning|get|getting) ((a|per|each|every) (year|month)|now)?',
  '(is|was|has) (it|that) (been)? always (been)? (that|so|this) ?(much|high|low)?',
  '(is|are|was|were|has) (it|that|they|those|both) ((been|all|both|always) )*the same (amount)? ((every|each) (\\S+ )?(months?|times?|weeks?|paychecks?))?',
)

/** "Did I get a raise this year?" is told by the paychecks: the month that runs may have none yet. */
export function payRaise(turn: Turn): Answer | null {
  const { question, plan, context } = turn
  const isAsked = raise.test(question) && !otherRaise.test(question)
  if (!isAsked && !(isBehindPay(turn) && priceBefore.test(question.replace(/[\s?.!]+$/, '')))) return null
  const found = context.nextPay()
  if (!found) return null
  const told = toldBefore(turn)
  const { explicit, period } = timeIn(question, told ? contextAfter(told, plan) : plan)
  const { from, to } = periodRange(period)
  const { steps, lastDate, lastAmount } = found
  const changes = steps
    .slice(1)
    .map((now, at) => ({ before: steps[at].price, now: now.price, since: now.since }))
  const asked = changes.findLast(({ since }) => !isAsked || !explicit || (from <= since && since <= to))
  const change = changes.length > mostChanges ? undefined : (asked ?? changes.at(-1))
  const answer = writtenAnswer(() => {
    const money = (value: number) => formatReceiptMoney(value, 'income')
    const name = `Your salary from ${nameInAnswer(found.payer)}`
    if (changes.length > mostChanges)
      return `${name} is another amount each time. The last was ${money(lastAmount)} on ${plainDayLabel(lastDate)}.`
    if (!change)
      return `${name} has not changed: it has been ${money(lastAmount)} since ${plainDayLabel(steps[0].since)}, the first in your ledger.`
    const { before, now, since } = change
    const [way, more] = now > before ? ['up', 'more'] : ['down', 'less']
    const size = roundMoney(Math.abs(now - before))
    const inYear = money(roundMoney(size * found.aYear))
    return `${asked ? '' : 'Not in that time. '}${name} went ${way} on ${plainDayLabel(since)}, from ${money(before)} to ${money(now)}: ${money(size)} ${more} each time, ${inYear} a year.`
  })
  return change
    ? { ...answer, state: runWorksheet(besideBefore(found, change.since), context.runQuery).state }
    : answer
}

/** The first paycheck of a new size beside the last old one: "in percent?" and "when was that?" go on from it. */
function besideBefore({ steps }: NextPay, since: string): Worksheet {
  const before = steps[steps.findIndex((step) => step.since === since) - 1]
  return { ...salaryIn(onDay(since)), compare: 'previous', compareWith: onDay(before.since) }
}

function newestPay(): Worksheet {
  return { ...salaryIn({ kind: 'all' }), ...newestRow }
}

const newestRow = { groupBy: 'transaction', sort: 'date', pick: { start: 0, count: 1 } } as const

/** Of nobody by name: "how much do I spend a month?" is about no payer. */
function salaryIn(period: Period): Worksheet {
  return { ...plainTotal('credit', { kind: 'all' }, period), rows: 'salary' }
}

const leftAfter =
  /\b(?:left|stays?|remains?)\b(?: over)?(?: (?:of|from) (?:it|that|(?:my|our|the|\w+['’]?s) \w+))? after (?:paying )?(?:(?:my|the|our) )?(?<thing>\S.*?)[\s?.!]*$/i
const andAfter =
  /^\s*(?:(?:and|or|what about|how about)\s+)+after (?:(?:my|the|our) )?(?<thing>\S.*?)[\s?.!]*$/i
/** "Income in May minus rent" */
const payLess =
  /^\s*(?:(?:and|so|what(?:['’]s| is| was))\s+)*(?:(?:my|our|the|all|total|whole|monthly|yearly)\s+)*(?:income|pay|salary|wages|earnings)\b[^?.!]*?\s(?:minus|less)\s+(?:(?:my|the|our)\s+)?(?<thing>\S.*?)[\s?.!]*$/i
/** "Less rent" behind what came in */
const less = /^\s*(?:(?:and|so|then)\s+)*(?:minus|less)\s+(?:(?:my|the|our)\s+)?(?<thing>\S.*?)[\s?.!]*$/i
const bills = words('and (the|my|our|all|other)? (bills|subscriptions)')
const pointing = /^(?:that|it|this|those|these|them)$/i

/** "What is left of my salary then?" behind the rent, and "what is left after rent?", are the pay of that time less the rent. */
export function leftOfPay(turn: Turn): Answer | null {
  const { said, plan, last, context } = turn
  const asked = last?.query?.metric === 'balance' ? null : spentOfPay(turn)
  if (!asked || !isNarrow(asked.spent) || !isSum(asked.spent)) return null
  const { spent, isTold } = asked
  // "In March, what was left after rent?" names it apart from the rent.
  const named = timeIn(said, plan)
  const period = isTold ? spent.period : named.explicit ? named.period : timeOfPay(turn)
  const combined = [payIn(period, turn), { ...spent, period }]
  const answers = combined.map((each) => runWorksheet(each, context.runQuery))
  const results = answers.flatMap((answer) => answer.results ?? [])
  const [came, went] = results
  if (!went || came.empty) return null
  // "Less interest" takes off a part of what came in.
  if (went.empty && less.test(said)) return null
  const left = roundMoney(came.total - went.total)
  const end = `${formatAmount(Math.abs(left))} ${left < 0 ? 'is missing' : 'is left'}.`
  return {
    path: 'query',
    text: `${end} ${answers.map(({ text }) => text).join(' ')}`,
    // "And coffee?" goes on from what was spent.
    state: { ...answers[1].state, combined },
    results,
    claims: [moneyClaim(left, 'remaining', { label: 'left' })],
    readAs: '',
  }
}

/** What is taken off the pay: a thing that the question names, or what was told last. */
function spentOfPay(turn: Turn): { spent: Worksheet; isTold: boolean } | null {
  const { said, plan, history, context } = turn
  const named = leftAfter.exec(said)?.groups?.thing
  const isOfTold = named ? pointing.test(named) : asksWhatIsLeftOfPay(said) && !namesTime(said, plan)
  if (isOfTold) {
    const told = toldAnswers(history, context.runQuery)[0]?.whole
    return told ? { spent: told, isTold: true } : null
  }
  // "Rent and bills" is more than the rent.
  if (named) return bills.test(named) ? null : asSpent(readThing(named, turn))
  // "And after food?" behind what was left after the rent takes off both.
  const { query, combined } = turn.last ?? {}
  const isOfIncome = query && isMoneyIn(query) && !query.rows
  const off = (payLess.exec(said) ?? (isOfIncome ? less.exec(said) : null))?.groups?.thing
  if (off) return asSpent(readThing(off, turn))
  const more = (andAfter.exec(said) ?? less.exec(said))?.groups?.thing
  const [pay, before] = combined ?? []
  const spent = more && before && isMoneyIn(pay) ? readThing(more, turn) : null
  return spent && asSpent(worksheetOfAll({ figures: [spent, before], by: 'thing' }))
}

function asSpent(spent: Worksheet | null) {
  return spent && { spent, isTold: false }
}

function isSum({ metric, aggregate, rows, groupBy, compare }: Worksheet): boolean {
  const isSpent = metric === 'spend' || metric === 'outflow'
  return isSpent && aggregate === 'total' && !rows && groupBy !== 'month' && compare === 'none'
}

/** What came in, where the last answer told it or took something off it. */
function payBefore({ last }: Turn): Worksheet | null {
  return [last?.query, last?.combined?.[0]].find((told) => told && isMoneyIn(told)) ?? null
}

function payIn(period: Period, turn: Turn): Worksheet {
  const told = payBefore(turn)
  if (told?.groupBy === 'none' && !asksWhatIsLeftOfPay(turn.said))
    return { ...withoutComparison(told), period }
  if (payLess.test(turn.said) && /\bincome\b/i.test(turn.said))
    return plainTotal('income', { kind: 'all' }, period)
  return worksheetOfKind('salary', {
    ...{ metric: 'credit', scope: { kind: 'all' }, period, groupBy: 'none', compare: 'none' },
    ...{ aggregate: 'total', sort: 'amount', limit: 8 },
  })
}

/** The time that was told, of a single paycheck its month; else the last whole month, since the running one may lack its pay. */
function timeOfPay(turn: Turn): Period {
  const { last, plan, context } = turn
  const told = payBefore(turn) ?? last?.query
  const row = told && toldRow(told, context.runQuery)
  if (row) return { kind: 'month', month: monthOf(row.day) }
  // The day of a raise is no time to live on.
  const isOfDay = told?.period.kind === 'range' && told.period.from === told.period.to
  if (told && !isOfDay && (told.period.kind !== 'all' || isMoneyIn(told))) return told.period
  return { kind: 'month', month: addMonths(plan.screenMonth, -1) }
}
