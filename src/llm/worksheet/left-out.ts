import { isDeepStrictEqual } from 'node:util'
import { formatMonthLabel, plainDayLabel } from '../../budget/money/day-labels.ts'
import { namesBonus } from '../../budget/names/bonus-words.ts'
import { categoryKind } from '../../budget/names/taxonomy.ts'
import { monthsOfPeriod } from '../../budget/query/periods.ts'
import type { RunQuery } from '../../budget/query/query-records.ts'
import { type Exclusion, isState, type Period, type Worksheet } from '../../budget/query/worksheet.ts'
import type { PlanContext } from '../../payloads/plan-context.ts'
import { accountsThatAre } from '../reader/account-kinds.ts'
import { withoutAmountBounds } from '../reader/amount-bounds.ts'
import { normalizeDateWords } from '../reader/date-words.ts'
import { salaryNouns } from '../reader/reader-words.ts'
import { userCapitalisation } from '../reader/spellings.ts'
import { timeNames } from '../reader/time-names.ts'
import { whole, words } from '../reader/wording.ts'
import { sideIncome } from './asked-kinds.ts'
import { splitExclusionClause } from './left-out-clause.ts'
import { timeIn } from './named-time.ts'
import { isTime, type ThingWithPeriod, thingsWithPeriods, timeAtEnd } from './thing-lists.ts'
import { resolveThing } from './things.ts'
import { asOneFigure } from './whole-list.ts'

/** Whether a text leaves something out. */
export function hasExclusion(text: string): boolean {
  return splitExclusionClause(text).clause !== null
}

/**
 * A question without its left-out clause, and the things in that. A time behind them belongs to the whole question when
 * it names no other: "spending without rent in May". `typed` is the question as it was spelled by the person.
 */
export function splitLeftOut(
  question: string,
  plan: PlanContext,
  typed = question,
): { body: string; things: ThingWithPeriod[] } {
  const { body, clause, at } = splitExclusionClause(question)
  if (clause === null) return { body, things: [] }
  const spelled = userCapitalisation(clause, typed)
  const { thing, time } = timeAtEnd(spelled, plan)
  const things = thingsWithPeriods(thing, plan)
  // "So far" and "in total" go with any time.
  const timeText = withoutAmountBounds(normalizeDateWords(body.toLowerCase()), plan)
  // "More without rent in May than in April" is about May.
  const isDated = timeNames(timeText, plan).some(
    ({ start }) => !comparedBefore.test(timeText.slice(0, start)),
  )
  const isOfQuestion = time !== null && !isDated && things.every(({ period }) => !period)
  if (!isOfQuestion) return { body, things: thingsWithPeriods(spelled, plan) }
  const behind = body.slice(at)
  const glue = /^\p{L}/u.test(behind) ? ' ' : ''
  return { body: `${body.slice(0, at)} ${time}${glue}${behind}`.trim(), things }
}

const comparedBefore = /\b(?:than|vs\.?|versus|against|with|compared to)\s+(?:(?:in|on|during|for)\s+)?$/

/** What a worksheet still leaves out once some of it no longer holds. */
export function stillLeftOut(
  { exclude }: Pick<Worksheet, 'exclude'>,
  holds: (exclusion: Exclusion) => boolean,
): Exclusion[] | undefined {
  const left = exclude?.filter(holds)
  return left?.length ? left : undefined
}

/** Without what was left out of another thing and is no part of this one: eating out has no Costco in it. */
export function withoutIdleExclusions(worksheet: Worksheet, runQuery: RunQuery): Worksheet {
  const { exclude = [], ...all } = worksheet
  if (exclude.length === 0 || isState(worksheet)) return worksheet
  const totalOf = (each: Worksheet) => {
    const answer = runQuery(asOneFigure(each))
    return answer.error === undefined ? answer.result.total : null
  }
  const whole = totalOf(all)
  const left = stillLeftOut(worksheet, (each) => totalOf({ ...all, exclude: [each] }) !== whole)
  return { ...all, ...(left && { exclude: left }) }
}

/** No rent is "the most expensive thing I bought", though "my biggest purchase" may be any charge, and no fee the smallest one. */
export function onlyBought(
  worksheet: Worksheet,
  question: string,
  plan: PlanContext,
  runQuery: RunQuery,
): Worksheet {
  const { metric, scope, groupBy, aggregate } = worksheet
  // A list has the others beside it.
  const isOfAll = metric === 'spend' && scope.kind === 'all' && groupBy === 'transaction'
  const isBiggest = aggregate === 'max' && buying.test(question)
  const isSmallest = aggregate === 'min' && purchase.test(question)
  if (!isOfAll || !(isBiggest || isSmallest)) return worksheet
  const found = applyExclusions(worksheet, [{ thing: isBiggest ? 'rent' : 'bank fees' }], plan)
  return 'worksheet' in found ? withoutIdleExclusions(found.worksheet, runQuery) : worksheet
}

const buying = words('buy|bought')
const purchase = words('buy|bought|purchase|thing')

/** The worksheet with more left out, or a question back about names that the ledger lacks. */
export function applyExclusions(
  worksheet: Worksheet,
  things: readonly ThingWithPeriod[],
  plan: PlanContext,
): { worksheet: Worksheet } | { clarify: string } {
  if (things.length === 0) return { worksheet }
  let exclude = [...(worksheet.exclude ?? [])]
  const missing = new Set<string>()
  const months = monthsOfPeriod(worksheet.period).toReversed()
  const time = months.length > 0 ? { screenMonth: months[0], months } : plan
  for (const { thing, period } of things) {
    const exclusion = ofLoans(exclusionOf(thing, plan, time), worksheet, plan)
    if (!exclusion) {
      missing.add(thing.replace(article, ''))
      continue
    }
    const dated = period
      ? { ...exclusion, period, label: datedLabel(exclusion.label, period, worksheet) }
      : exclusion
    // Without any rent, that of March is left out as well.
    if (!period) exclude = exclude.filter(({ label }) => !label.startsWith(`${dated.label} (`))
    if (exclude.every(({ label }) => label !== dated.label)) exclude.push(dated)
  }
  return missing.size > 0
    ? { clarify: unknownExclusionText([...missing]) }
    : { worksheet: { ...worksheet, exclude } }
}

/** A loan is paid from another account, so that only its category tells what went to it. */
function ofLoans(exclusion: Exclusion | null, { metric }: Worksheet, plan: PlanContext): Exclusion | null {
  const [loan, ...others] = accountsThatAre('loan', plan)
  const isOnlyLoan = loan !== undefined && others.length === 0 && exclusion?.account === loan
  if ((exclusion?.accountKind !== 'loan' && !isOnlyLoan) || metric === 'balance') return exclusion
  const category = plan.categories.find((name) => categoryKind({ name, parentName: null }) === 'debt')
  return category === undefined ? exclusion : { category, label: category }
}

const article = /^(?:(?:all|any|the|my|our)\s+)+(?=\S)/i

/** What a thing leaves out; null when the ledger has none of it. A month without a year is one of `time`. */
export function exclusionOf(
  thing: string,
  plan: PlanContext,
  time: Pick<PlanContext, 'screenMonth' | 'months'> = plan,
): Exclusion | null {
  if (isTime(thing, plan)) {
    const { period } = timeIn(thing, time)
    return { period, label: periodPhrase(period) }
  }
  const name = thing.trim().replace(article, '')
  const wages = plan.categories.includes('Wages') && wageWords.test(name)
  if (wages) return { category: 'Wages', label: 'Wages' }
  return kindOfRows(name) ?? resolved(thing, plan) ?? kindThere(name, plan) ?? bonusNamed(name)
}

const wages = `${salaryNouns}|pay`
const wageWords = whole(wages, '(day|main|regular|normal)? job|work')

const kindsOfRows: readonly [wording: RegExp, exclusion: Exclusion][] = [
  [whole('refunds?'), { refunds: true, label: 'refunds' }],
  [whole('hidden (ones|rows|charges|transactions)?'), { kind: 'hidden', label: 'the hidden rows' }],
  [whole('deposits?'), { kind: 'income', label: 'the deposits' }],
  [whole(`income|${wages}`), { kind: 'income', label: 'income' }],
  [whole(sideIncome), { kind: 'side income', label: 'the side income' }],
  [whole('internal moves?'), { category: 'Transfers', label: 'transfers' }],
  [whole('pending (ones|rows|charges|transactions)?'), { kind: 'pending', label: 'the pending rows' }],
  [whole('fees?'), { scope: { kind: 'merchant', name: 'fee', keyword: true }, label: 'fees' }],
  [
    whole('((credit)? card)? interest (charges?)?'),
    { scope: { kind: 'merchant', name: 'interest', keyword: true }, label: 'interest' },
  ],
]

function kindOfRows(name: string): Exclusion | undefined {
  return kindsOfRows.find(([wording]) => wording.test(name))?.[1]
}

const placed =
  /^(?:(?<kind>\S+) (?:in|at|on|from) (?<place>.+)|(?<place>.+?)(?:['’]s)? (?<kind>fees?|interest))$/i

/** "Refunds from Amazon", "the Visa's fees". */
function kindThere(name: string, plan: PlanContext): Exclusion | null {
  const { kind = '', place = '' } = placed.exec(name)?.groups ?? {}
  const rows = kindOfRows(kind)
  const there = rows && resolveThing(place, plan)
  if (!there) return null
  const { constraints, label } = there
  // Fees are looked for by their word, beside which there is room for an account. Gym fees are what the gym costs.
  if (rows.scope && !constraints.account) return { ...constraints, label }
  return { ...rows, ...constraints, label: `${rows.label} ${constraints.scope ? 'at' : 'on'} ${label}` }
}

/** "The Christmas bonus". */
function bonusNamed(name: string): Exclusion | null {
  return /^\S+(?: \S+)?$/.test(name) && namesBonus(name) ? { kind: 'bonus', label: 'the bonus' } : null
}

function resolved(thing: string, plan: PlanContext): Exclusion | null {
  // One "Late Fee" is a name in the ledger, and several are not.
  const found = resolveThing(thing, plan) ?? resolveThing(thing.replace(/(?<=\S )fees$/i, 'fee'), plan)
  return found && { ...found.constraints, label: found.label }
}

function datedLabel(label: string, period: Period, worksheet: Worksheet): string {
  const isOwnTime = isDeepStrictEqual(period, worksheet.period)
  return isOwnTime ? label : `${label} (${periodPhrase(period)})`
}

function periodPhrase(period: Period): string {
  switch (period.kind) {
    case 'month':
      return formatMonthLabel(period.month)
    case 'months':
      return `${formatMonthLabel(period.from)} to ${formatMonthLabel(period.to)}`
    case 'range':
      return period.from === period.to
        ? plainDayLabel(period.from)
        : `${plainDayLabel(period.from)} to ${plainDayLabel(period.to)}`
    case 'all':
      return 'that period'
  }
}

function unknownExclusionText(names: readonly string[]): string {
  const quoted = names.map((name) => `"${name}"`).join(' or ')
  return `I could not tell what to leave out: Orvel has no category, merchant or account called ${quoted}. Name one, for example "excluding Groceries".`
}
