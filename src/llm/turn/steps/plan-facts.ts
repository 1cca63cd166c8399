import { monthOf } from '../../../bridge/days.ts'
import { formatAmount } from '../../../budget/money/money-format.ts'
import { collectClaims } from '../../../budget/query/claims.ts'
import { monthsOfPeriod } from '../../../budget/query/periods.ts'
import { joinSentences } from '../../../budget/query/sentence-words.ts'
import { isPlan, type Worksheet } from '../../../budget/query/worksheet.ts'
import type { ChatFacts } from '../../../payloads/chat-facts.ts'
import { namesLedgerThing } from '../../reader/named-things.ts'
import {
  asksForLinesPast,
  asksForPercent,
  asksHowFarOver,
  asksHowPlanStands,
  asksPlannedIncome,
  asksWhatIsOver,
  asksWhereMonthEnds,
  asksWhetherOver,
  namesPlan,
  plannedSpend,
  withoutUntil,
  withoutWhichMonths,
} from '../../reader/plan-patterns.ts'
import { hasExclusion } from '../../worksheet/left-out.ts'
import { namesTime, timeIn } from '../../worksheet/named-time.ts'
import { runWorksheet } from '../../worksheet/run-worksheet.ts'
import {
  dayAllowance,
  dueOfPlan,
  incomeOfPlan,
  monthsOverPlan,
  planStanding,
  shareOfDays,
  sumDue,
  tellDue,
} from '../../written/plan-told.ts'
import type { Turn } from '../turn.ts'
import type { Answer } from '../turn-records.ts'
import { writtenAnswer } from './facts-answer.ts'
import { moneyLeft } from './money-left.ts'
import { aboutAll, readAll } from './month-question.ts'
import { isNarrow } from './whole-question.ts'

/** Whether an amount is still within the plan. */
export function fitsPlan(turn: Turn): Answer | null {
  const planned = plannedSpend(turn.question)
  if (!planned) return null
  const worksheet = readAll(turn, planned.rest)
  if (worksheet?.metric !== 'remaining' || !isSumOfPlan(worksheet)) return null
  const { context } = turn
  const answer = runWorksheet(worksheet, context.runQuery)
  const [result] = answer.results ?? []
  const { period } = worksheet
  const monthFacts =
    period.kind === 'month' && isWholePlan(worksheet) ? context.budgetFactsFor(period.month) : null
  const ofMoney = monthFacts && withoutPlan(turn, monthFacts, { bought: planned.amount, isEnough: true })
  if (ofMoney) return { ...ofMoney, readAs: planned.rest }
  if (!result || result.empty || result.rows.length === 0) {
    // Without a target of its own it comes out of the whole plan, where that is for everything.
    const question = `Can I spend ${formatAmount(planned.amount)}?`
    const { period } = worksheet
    const isPartial = period.kind === 'month' && context.budgetFactsFor(period.month)?.isPartial
    const ofAll =
      isPartial || isWholePlan(worksheet) ? null : fitsPlan({ ...turn, question, typed: question })
    return ofAll
      ? {
          ...ofAll,
          text: joinSentences([answer.text, ofAll.text]),
          readAs: planned.rest,
        }
      : { ...answer, readAs: planned.rest }
  }
  const due = monthFacts ? sumDue(dueOfPlan(monthFacts, context.pricedCharges(), context.todayIso)) : 0
  const verdict =
    planned.amount > result.total
      ? 'No, that is more than the plan has left.'
      : planned.amount > result.total - due
        ? 'Not beside what is still due.'
        : 'Yes, the plan has room for that.'
  if (!monthFacts) return { ...answer, text: `${verdict} ${answer.text}`, readAs: planned.rest }
  return tellFacts(turn, monthFacts, (due) => `${verdict} ${planStanding(monthFacts, due)}`, worksheet)
}

/** "What income did I plan for June?" */
export function plannedIncome(turn: Turn): Answer | null {
  const { question, context, plan } = turn
  // "What did I pay at Target?" asks for no target.
  if (!asksPlannedIncome(question) || namesLedgerThing(question, plan)) return null
  const { explicit, period } = timeIn(question, plan)
  const month = !explicit ? plan.screenMonth : period.kind === 'month' ? period.month : null
  const facts = month === null ? null : context.budgetFactsFor(month)
  if (!facts) return null
  // "And last month?" goes on from no worksheet: those hold what came in, and not what was planned.
  return writtenAnswer(() => incomeOfPlan(facts))
}

export const howMuchIsLeft = 'How much is left in my budget?'

export function isSumOfPlan(worksheet: Worksheet): boolean {
  const { compare, aggregate, onlyOver } = worksheet
  return isPlan(worksheet) && !onlyOver && compare !== 'previous' && aggregate === 'total'
}

/** Only a month that the question names is another than the one on screen: nothing is left to spend in an older one. */
export function allowance(turn: Turn, planned: Worksheet, unit: 'day' | 'week' = 'day'): Answer | null {
  const { context, plan, question } = turn
  const { period } = planned
  const month = period.kind === 'month' && namesTime(question, plan) ? period.month : plan.screenMonth
  const worksheet: Worksheet = { ...planned, metric: 'remaining', period: { kind: 'month', month } }
  const monthFacts = context.budgetFactsFor(month)
  if (!monthFacts) return null
  if (isWholePlan(worksheet))
    return tellFacts(turn, monthFacts, (due) => dayAllowance(monthFacts, due, unit), worksheet, unit)
  const answer = runWorksheet(worksheet, context.runQuery)
  const [result] = answer.results ?? []
  const { daysRemaining, monthLabel } = monthFacts
  if (!result || result.empty || result.rows.length === 0 || result.total <= 0 || daysRemaining === 0)
    return answer
  const { value: each, claims } = collectClaims(() => shareOfDays(result.total, daysRemaining, unit))
  return { ...answer, text: `${each} in ${monthLabel}. ${answer.text}`, claims }
}

function isWholePlan(worksheet: Worksheet): boolean {
  const { among, exclude, rank, pick, ranked } = worksheet
  const isPart = isNarrow(worksheet) || among || exclude?.length || rank || pick || ranked
  return isSumOfPlan(worksheet) && !isPart
}

/** An answer from the facts of a month. What it goes by is the worksheet that says the same. */
function tellFacts(
  turn: Turn,
  monthFacts: ChatFacts,
  write: (due: number) => string,
  worksheet: Worksheet,
  unit?: 'day' | 'week',
): Answer {
  const { context } = turn
  const ofMoney = withoutPlan(turn, monthFacts, { unit })
  if (ofMoney) return ofMoney
  const { state, results } = runWorksheet(worksheet, context.runQuery)
  const due = dueOfPlan(monthFacts, context.pricedCharges(), context.todayIso)
  // "¥111,102 is left" is no money to spend where the rent still comes.
  const told = writtenAnswer(() =>
    joinSentences([write(sumDue(due)), due.length > 0 && tellDue(monthFacts, due)]),
  )
  return { ...told, state, results }
}

/** Who has no plan for the month that runs, and names none, asks for the money itself. */
function withoutPlan(
  turn: Turn,
  { planned, inProgress }: ChatFacts,
  asked: Parameters<typeof moneyLeft>[1],
): Answer | null {
  return planned > 0 || !inProgress || namesPlan.test(turn.question) ? null : moneyLeft(turn, asked)
}

/** "How many months was I over budget?" */
export function monthsOver(turn: Turn): Answer | null {
  const { question, context, plan } = turn
  const rest = withoutWhichMonths(question)
  if (rest === null) return null
  const worksheet = readAll(turn, rest) ?? aboutAll(turn, howMuchIsLeft)
  if (worksheet?.metric !== 'remaining' || worksheet.account || worksheet.exclude?.length) return null
  const { scope } = worksheet
  if (scope.kind !== 'all' && scope.kind !== 'category') return null
  const asked = namesTime(rest, plan) ? monthsOfPeriod(worksheet.period) : []
  const months = (asked.length > 0 ? asked : plan.months).toSorted().flatMap((month) => {
    const monthFacts = context.budgetFactsFor(month)
    const line =
      scope.kind === 'all' ? monthFacts : monthFacts?.categories.find(({ name }) => name === scope.name)
    return monthFacts && line && line.planned > 0
      ? [{ month, remaining: line.remaining, inProgress: monthFacts.inProgress }]
      : []
  })
  return writtenAnswer(() => monthsOverPlan(months, scope.kind === 'all' ? null : scope.name))
}

export function linesOver(turn: Turn): Answer | null {
  if (!asksWhatIsOver(turn.question)) return null
  const isOfPlan = asksHowPlanStands(turn.question) || asksForLinesPast(turn.question)
  const read = readAll(turn)
  // "Targets I went over" does not say that what was spent is set against them.
  const worksheet = read && isPlan(read) ? read : isOfPlan ? aboutAll(turn, howMuchIsLeft) : null
  if (!worksheet || !isWholePlan(worksheet) || worksheet.period.kind !== 'month') return null
  return runWorksheet({ ...worksheet, metric: 'remaining', onlyOver: true }, turn.context.runQuery)
}

export function wholePlan(turn: Turn): Answer | null {
  const { question, context } = turn
  // "Spent minus Target" leaves out a shop.
  if (hasExclusion(question)) return null
  const read =
    (turn.strict()?.metric === 'remaining' ? readAll(turn, withoutUntil(question)) : null) ??
    (asksHowPlanStands(question) ? aboutAll(turn, howMuchIsLeft) : null)
  // "How much did I go over?" wants one sum, and no list of what is over.
  const worksheet = read && asksHowFarOver(question) ? { ...read, onlyOver: undefined } : read
  if (worksheet?.metric !== 'remaining' || !isWholePlan(worksheet)) return null
  const { period } = worksheet
  // "What can I spend today?" and "this weekend?"
  if (period.kind === 'range' && context.todayIso <= period.to) {
    const months = [period.from, period.to].map(monthOf)
    return months.every((month) => month === monthOf(context.todayIso)) ? allowance(turn, worksheet) : null
  }
  const monthFacts = period.kind === 'month' ? context.budgetFactsFor(period.month) : null
  return (
    monthFacts &&
    tellFacts(
      turn,
      monthFacts,
      (due) =>
        planStanding(monthFacts, due, {
          isOver: asksWhetherOver(question),
          ahead: asksWhereMonthEnds(question),
          percent: asksForPercent(question),
        }),
      worksheet,
    )
  )
}
