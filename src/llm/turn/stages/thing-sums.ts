import { addMonths, monthOf } from '../../../bridge/days.ts'
import { joinWithAnd } from '../../../budget/names/joined-names.ts'
import { nameInAnswer } from '../../../budget/names/name-in-answer.ts'
import { isNamedMerchant, isTimeless, type Period, type Worksheet } from '../../../budget/query/worksheet.ts'
import { readQuestionQuery } from '../../reader/read-question.ts'
import { exclusionOf } from '../../worksheet/left-out.ts'
import { checkReading } from '../../worksheet/reading-check.ts'
import type { Turn } from '../turn.ts'

/** One sum of the ledger. */
export function sumOf(metric: 'spend' | 'income' | 'outflow', period: Period): Worksheet {
  return {
    ...{ metric, scope: { kind: 'all' }, period, groupBy: 'none', compare: 'none' },
    ...{ aggregate: 'total', sort: 'amount', limit: 50 },
  }
}

/** What was spent on a thing, in no time of its own; null when the ledger lacks it, or the words say more than a thing. */
export function readThing(phrase: string, turn: Turn): Worksheet | null {
  const plainPhrase = phrase.replace(/\s+(?:spending|expenses|costs?|bills?|purchases|prices?)$/i, '')
  return readNamed(phrase, turn) ?? (plainPhrase === phrase ? null : readNamed(plainPhrase, turn))
}

function readNamed(phrase: string, { plan }: Turn): Worksheet | null {
  for (const preposition of ['on', 'at']) {
    const question = `How much did I spend ${preposition} ${phrase}?`
    const worksheet = readQuestionQuery(question, plan, null, { allowDefault: false })
    if (worksheet && isSumOfThing(worksheet) && checkReading(question, worksheet, plan).length === 0)
      return worksheet
  }
  const thing = exclusionOf(phrase, plan)
  if (!thing || thing.kind || thing.refunds || thing.accountKind || thing.period) return null
  const { scope, category, account } = thing
  const main = scope ?? (category ? { kind: 'category' as const, name: category } : null)
  if (!main) return null
  const sum = { ...sumOf('spend', { kind: 'all' }), scope: main, ...(account && { account }) }
  return scope && category ? { ...sum, category } : sum
}

/** Whether it is one sum of what was spent or went out. */
export function isPlainSum(worksheet: Worksheet): boolean {
  const { metric, groupBy, compare, aggregate, share, pick, latest, asCount } = worksheet
  const isSum = groupBy === 'none' && compare === 'none' && aggregate === 'total' && !asCount
  return isSum && !share && !pick && !latest && (metric === 'spend' || metric === 'outflow')
}

function isSumOfThing(worksheet: Worksheet): boolean {
  const { scope, among, account, category } = worksheet
  const isKnown = !isNamedMerchant(scope) || Boolean(scope.members?.length)
  const isNarrow = scope.kind !== 'all' || Boolean(among || account || category)
  return isKnown && isNarrow && isPlainSum({ ...worksheet, groupBy: among ? 'none' : worksheet.groupBy })
}

/** What answers call the things of such a sum. */
export function nameOf({ metric, scope, among, category, account }: Worksheet): string {
  const names = scope.kind !== 'all' ? [scope.name] : among ? among.names : category ? [category] : []
  const on = account && names.length > 0 ? ` on ${nameInAnswer(account)}` : ''
  if (names.length > 0) return joinWithAnd(names.map(nameInAnswer)) + on
  return account ? nameInAnswer(account) : metric === 'income' ? 'Your income' : 'Your spending'
}

/** The time of the last answer; without one, what is usual shows in a month that is over. */
export function usualPeriod(turn: Turn): Period {
  const before = turn.last?.query
  return before && !isTimeless(before) && before.period.kind !== 'all' ? before.period : lastWholeMonth(turn)
}

/** The last month that is over, for a month that still runs. */
export function lastWholeMonth({ plan, context }: Turn): Period {
  const { screenMonth, months } = plan
  const before = addMonths(screenMonth, -1)
  const isRunning = screenMonth === monthOf(context.todayIso)
  return { kind: 'month', month: isRunning && months.includes(before) ? before : screenMonth }
}

/** The twelve months up to a month, as far as the ledger reaches back. */
export function yearBefore(period: Period, { plan }: Turn): Period {
  if (period.kind !== 'month') return period
  const from = [addMonths(period.month, -11), [...plan.months].sort()[0] ?? period.month].sort()[1]
  return from < period.month ? { kind: 'months', from, to: period.month } : period
}
