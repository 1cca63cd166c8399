import { plainDayLabel } from '../../../budget/money/day-labels.ts'
import { formatAmount, roundMoney } from '../../../budget/money/money-format.ts'
import { nameInAnswer } from '../../../budget/names/name-in-answer.ts'
import { formatReceiptMoney, moneyClaim } from '../../../budget/query/claims.ts'
import type { ComingPay } from '../../../budget/query/money-ahead.ts'
import { periodRange } from '../../../budget/query/periods.ts'
import {
  isMoneyIn,
  type MerchantScope,
  plainTotal,
  type Worksheet,
  withoutComparison,
} from '../../../budget/query/worksheet.ts'
import { whole, words } from '../../reader/wording.ts'
import { isPartOfPay } from '../../worksheet/asked-kinds.ts'
import { timeIn } from '../../worksheet/named-time.ts'
import { runWorksheet } from '../../worksheet/run-worksheet.ts'
import { resolveThing } from '../../worksheet/things.ts'
import { percentMoved } from '../../written/charge-words.ts'
import type { Reply, Turn } from '../turn.ts'
import type { Answer } from '../turn-records.ts'
import { writtenAnswer } from './facts-answer.ts'
import { readThing, usualPeriod } from './thing-sums.ts'

const pay = '(pay|salary|salaries|wages?|paychecks?|paycheques?)'
const payday = `(${pay} day|${pay}|payday|money comes in)`
const next = `(next|my|the) (next)? ${payday}`

const whenPaid = words(
  `when(.?s)? (is|will|does|do)? (i|we)? (get)? (${next}|payday|${pay} day)`,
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
  'since (?<then>then)',
)

/**
 * "What did I spend since payday?" names the day of the last pay, and "how much of it is gone already?" behind the newest
 * paycheck is what was spent since it came.
 */
export function spentSincePay({ said, last, history, plan, anew, context }: Turn): Promise<Reply> | null {
  const query = last?.query
  // "Did my pay come this month? What have I spent since then?"
  const isOfPay =
    isPartOfPay(query?.rows) && query?.period.kind === 'month' && query.period.month === plan.screenMonth
  const since = sincePaid.exec(said)
  const paid = since && (isOfPay || !since.groups?.then) ? context.comingPay() : []
  const date = paid
    .map(({ lastDate }) => lastDate)
    .sort()
    .at(-1)
  if (date) return anew(said.replace(sincePaid, `since ${plainDayLabel(date)}`), history)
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
  const date = looksToPayday(turn) ? turn.context.comingPay()[0]?.date : undefined
  return date ? turn.said.replace(untilPaid, dayBefore).replace(thenWord, dayBefore) : turn.said

  function dayBefore() {
    return `before ${plainDayLabel(date!)}`
  }
}

/** "When do I get paid?" and "when does the next Kindergeld come?" */
export function nextSalary(turn: Turn): Answer | null {
  const { question, context } = turn
  const isOfPay = whenPaid.test(question)
  const payer = isOfPay ? null : payerAsked(turn, whenFromPayer)
  const [found] = isOfPay || payer ? context.comingPay(payer?.members?.[0]) : []
  if (!found) return null
  const { date, lastDate, lastAmount } = found
  const answer = writtenAnswer(() => {
    const last = `${formatReceiptMoney(lastAmount, 'income')} came in from ${nameInAnswer(found.payer)} on ${plainDayLabel(lastDate)}`
    return `${nextMoney(found)} is likely around ${plainDayLabel(date)}: the last ${last}.`
  })
  return { ...answer, state: newestFrom(payer, turn) }
}

/** How a sentence about what comes in next begins. */
export function nextMoney({ isSalary, payer }: ComingPay): string {
  return isSalary ? 'Your next salary' : `The next money from ${nameInAnswer(payer)}`
}

/** What follows is about the newest one: "what did I get last time?" */
function newestFrom(payer: MerchantScope | null, { context }: Turn): Answer['state'] {
  const newest = payer ? { ...plainTotal('income', payer, { kind: 'all' }), ...newestRow } : newestPay
  return runWorksheet(newest, context.runQuery).state
}

const whenFromPayer = whole(
  '(and|so)? when (is|are|will|do|does|comes?|can) (i|we)? (get|receive|expect)? (the|my|our)? (next)? (?<name>\\S.*?) (next|again|soon|paid|be paid|come|coming|come in|arrive|due|be here)*[?.!]*',
)

/** Who is named where a question says so, if what they pay can be told apart. */
function payerAsked({ question, plan }: Turn, asked: RegExp): MerchantScope | null {
  const name = asked.exec(question)?.groups?.name
  const scope = name && resolveThing(name, plan)?.constraints.scope
  return scope && scope.kind === 'merchant' && scope.members?.length === 1 ? scope : null
}

const newestRow = { groupBy: 'transaction', sort: 'date', pick: { start: 0, count: 1 } } as const

/** Of nobody by name: "how much do I spend a month?" is about no payer. */
const salary: Worksheet = { ...plainTotal('credit', { kind: 'all' }, { kind: 'all' }), rows: 'salary' }
const newestPay: Worksheet = { ...salary, ...newestRow }

const moved = '(go|gone|went|been)? (up|down|raised|increased?|risen|rise|changed?)'
const raise = words('(an?|any|my|our|last|latest) (pay)? (raises?|rise)', `(my|our) ${pay} ${moved}`)
const payerRaise = whole(
  `((and|so),? )?(did|has|was) ((the|my|our) )?((price|amount) of |money from )?(?<name>\\S.*?) ${moved}[?.!]*`,
)
const otherRaise = words('price|prices|rent|bills?|if|would|should|ask|asking|from|than')
/** "Did I get a raise this year?" is told by the paychecks: the month that runs may have none yet. So is a benefit. */
export function payRaise(turn: Turn): Answer | null {
  const { question, plan, context } = turn
  const isOfPay = raise.test(question) && !otherRaise.test(question)
  const source = isOfPay ? null : payerAsked(turn, payerRaise)
  const paid = isOfPay || source ? context.comingPay(source?.members?.[0]) : []
  const [found] = paid.toSorted((one, other) => other.lastAmount * other.aYear - one.lastAmount * one.aYear)
  if (!found) return null
  const { payer, steps, lastDate, lastAmount } = found
  const { explicit, period } = timeIn(question, plan)
  const { from, to } = periodRange(period)
  const answer = writtenAnswer(() => {
    const money = (value: number) => formatReceiptMoney(value, 'income')
    const name = source
      ? `The money from ${nameInAnswer(source.name)}`
      : `Your salary from ${nameInAnswer(payer)}`
    // Paid by the hour, none of the changes is a raise.
    if (!steps)
      return `${name} is another amount each time. The last was ${money(lastAmount)} on ${plainDayLabel(lastDate)}.`
    if (steps.length === 1)
      return `${name} has not changed: it has been ${money(lastAmount)} since ${plainDayLabel(steps[0].since)}, the first in your ledger.`
    const inTime = steps.findLastIndex(
      ({ since }, at) => at > 0 && (!explicit || (from <= since && since <= to)),
    )
    const [before, now] = steps.slice((inTime > 0 ? inTime : steps.length - 1) - 1)
    const [way, more] = now.price > before.price ? ['up', 'more'] : ['down', 'less']
    const size = roundMoney(Math.abs(now.price - before.price))
    const inYear = money(roundMoney(size * found.aYear))
    return `${inTime > 0 ? '' : 'Not in that time. '}${name} went ${way} on ${plainDayLabel(now.since)}, from ${money(before.price)} to ${money(now.price)}: ${money(size)} ${more} each time (${percentMoved(before.price, now.price)}), ${inYear} a year.`
  })
  return { ...answer, state: newestFrom(source, turn) }
}

const leftAfter = new RegExp(
  `^(?!.*\\b(?:budget|plan|target)).*\\bleft(?: over)?(?: (?:of|from) (?:(?:my|our|the) (?:income|${pay})|(?<from>\\S.*?)))? after (?:paying )?(?:(?:my|the|our) )?(?<thing>\\S.*?)[\\s?.!]*$`,
  'i',
)

const less = /^\W*(?:(?:and|so) )?(?:minus|less) (?:(?:my|the|our) )?(?<thing>\S.*?)[\s?.!]*$/i

/** "How much of my salary is left after rent?", and "less rent" behind what came in, are that less the rent. */
export function leftOfPay(turn: Turn): Answer | null {
  const { said, plan, context, last } = turn
  const told = last?.query && isMoneyIn(last.query) && last.query.groupBy === 'none' ? last.query : null
  const { thing, from } = (leftAfter.exec(said) ?? (told && less.exec(said)))?.groups ?? {}
  const spent = thing === undefined ? null : readThing(thing, turn)
  // "What is left of Kindergeld after childcare?"
  const payer = from === undefined ? null : readThing(from, turn)
  if (!spent || (from !== undefined && !payer)) return null
  const named = timeIn(said, plan)
  const period = named.explicit ? named.period : usualPeriod(turn)
  const [pay, paid] = [
    payer ? { ...payer, metric: 'income' as const } : withoutComparison(told ?? salary),
    spent,
  ].map((each) => runWorksheet({ ...each, period }, context.runQuery))
  const results = [pay, paid].flatMap((answer) => answer.results ?? [])
  const [came, went] = results
  if (!went || came.empty || came.otherKind) return null
  const left = roundMoney(came.total - went.total)
  return {
    ...paid,
    text: `${formatAmount(Math.abs(left))} ${left < 0 ? 'is missing' : 'is left'}. ${pay.text} ${paid.text}`,
    results,
    claims: [moneyClaim(left, 'remaining', { label: 'left' })],
    readAs: '',
  }
}
