import { addDays } from '../../../bridge/days.ts'
import { ledgerRows } from '../../../budget/figures/ledger-rows.ts'
import { periodRange } from '../../../budget/query/periods.ts'
import {
  endOfList,
  hasGroups,
  isExtreme,
  isKeyword,
  isPlan,
  type Period,
  plainTotal,
  type Worksheet,
} from '../../../budget/query/worksheet.ts'
import { changedFields } from '../../../budget/query/worksheet-fields.ts'
import type { PlanContext } from '../../../payloads/plan-context.ts'
import { accountsThatAre } from '../../reader/account-kinds.ts'
import { pointerAlone } from '../../reader/pointing-words.ts'
import { averagesMonths, readAskedCount } from '../../reader/ranking.ts'
import { monthlyWordsPattern } from '../../reader/reader-words.ts'
import { words } from '../../reader/wording.ts'
import { listedMonths } from '../../reader/worksheet-times.ts'
import { isOneOfGroups } from '../../worksheet/apply-scope.ts'
import { applyExclusions, splitLeftOut } from '../../worksheet/left-out.ts'
import { timeIn } from '../../worksheet/named-time.ts'
import { ever } from '../../worksheet/times-after.ts'
import { inItsWay } from '../../worksheet/with-thing.ts'
import { inAccounts, isEarlier, measuresMeant, newest, ofOneVisit, purchases } from './measures-meant.ts'
import { aboutWords, withoutPlace } from './plain-words.ts'
import { type Thing, thingCalled, thingsNamed } from './things-meant.ts'
import type { Meant } from './what-is-meant.ts'

/** What was read otherwise than the reader model has it. */
type Part = 'measure' | 'thing' | 'time' | 'shape'

/**
 * The worksheets that a message may mean: first with all as it was read, then with a part of it read otherwise. What was
 * told last lends the parts that the message does not name.
 */
export function worksheetsMeant(
  meant: Meant,
  last: Worksheet | undefined,
  plan: PlanContext,
): { worksheet: Worksheet; otherwise?: Part }[] {
  const all = measuresMeant(meant, last, plan)
  if (all.length === 0) return []
  // "How many charges over $50, and what did they come to?" is told by a list of them.
  const { bounds } = meant
  const ofRows = bounds ? [purchases, ...all.filter(({ rows }) => rows).slice(0, 1)] : []
  const measures: typeof all = [...ofRows.map((measure) => ({ ...measure, ...bounds })), ...all]
  const inPassing = meant.inPassing.flatMap((name) => thingCalled(name, plan) ?? [])
  // What is owed on a card may be asked behind what its fees were.
  const ofLast = (last?.account && thingCalled(last.account, plan)) || []
  // "Late" is no name, and still told which fees.
  const isOfWord = last !== undefined && isKeyword(last.scope) && meant.things.includes(aboutWords(last))
  const ofWord = isOfWord ? { scope: last.scope, ...(last.account && { account: last.account }) } : []
  const things: Thing[] = [ofWord, ...thingsNamed(meant, plan), {}, ...inPassing, ofLast].flat()
  const named = [...meant.things, ...meant.near]
  const times = timesMeant(meant, plan)
  const whole = times.find(({ kind }) => kind === 'all')
  const asked = shapeMeant(meant, last, plan)
  const { groupBy } = asked
  const worksheet = ({ measure = measures[0], thing = things[0], time = times[0], shape = asked }) => {
    // "Our savings rate" is that of all money, and of no savings account.
    const about = 'asRate' in measure ? {} : thing
    const measured: Worksheet = { ...plainTotal('spend', { kind: 'all' }, time), ...measure, ...about }
    // What is on an account is told whether it is owed or not.
    if (about.scope?.kind === 'account') measured.accountKind = about.accountKind
    // "If I put 300 there every month" has no balance by month, and the rate of several months is one.
    const isOne = measured.metric === 'balance' || (measured.asRate && shape.aggregate === 'average')
    const made = isOne ? measured : { ...measured, ...shape }
    if (meant.isTimed && !made.among && time.kind !== 'month')
      listedMonths(made, { time: timeIn(meant.said, plan) })
    // "Costco or Target, which is more?"
    if (made.among && meant.reading.against.is === 'thing' && made.aggregate !== 'average')
      made.groupBy = made.among.kind
    // "Our average over the last six months" is one of months, and "the average order" is not.
    const isOfTime = time.kind === 'months' && averagesMonths(meant.said.toLowerCase())
    if (made.aggregate === 'average' && made.groupBy === 'transaction' && isOfTime) made.groupBy = 'month'
    // What repeats has no smallest charge, and what was paid for it has.
    if (made.metric === 'recurring' && made.aggregate !== 'total') made.metric = 'spend'
    // What is planned per month is no average of months.
    if (isPlan(made) && made.groupBy === 'month')
      Object.assign(made, { groupBy: 'category', aggregate: 'total' })
    // No shop is the biggest in itself: either all are ranked, or none.
    if (isOneOfGroups(made, made.groupBy))
      Object.assign(made, groupBy ? { scope: { kind: 'all' } } : { groupBy: 'none', aggregate: 'total' })
    // "What is usually left at the end of the month?" means no single one, and none is the dearest by itself.
    const isOfMonths = made.groupBy === 'month' && made.aggregate !== 'total' && time.kind === 'month'
    // A plan is set per month: "until the end of June" is that of June.
    const ends = time.kind === 'months' ? time.to : time.kind === 'all' && plan.screenMonth
    const month = isPlan(made) && ends
    const period: Period = month ? { kind: 'month', month } : isOfMonths ? { kind: 'all' } : time
    return inItsWay(withAccounts({ ...made, period }, plan))
  }
  const isOfGroups = asked.aggregate !== 'average' && groupBy !== 'transaction'
  const { among, scope } = things[0]
  // "Trains and buses, how much was each?" may be told by the shops of one category.
  const isEach = scope?.kind === 'category' && /\beach\b/i.test(meant.said)
  const each = (among || isEach) && { groupBy: among?.kind ?? ('merchant' as const) }
  // What one visit there costs is no matter of the weekend that was told.
  const time = asked.aggregate === 'average' && !meant.isTimed ? ({ kind: 'all' } as const) : times[0]
  const lastTwo = (thing: Thing) => {
    const { metric = 'spend', rows }: Partial<Worksheet> = measures[0]
    const measure = { metric, ...(rows && { rows }), ...newest, latest: undefined }
    const shape = { limit: 2, pick: { start: 0, count: 2 } }
    return {
      worksheet: worksheet({ measure, thing, time: { kind: 'all' }, shape }),
      otherwise: 'time' as const,
    }
  }
  const found: ReturnType<typeof worksheetsMeant> = [
    { worksheet: worksheet({}) },
    ...measures
      .slice(1)
      .map((measure) => ({ worksheet: worksheet({ measure }), otherwise: 'measure' as const })),
    // "I go there every day, how much was it?" asks for one figure, and "rank my restaurants" for all of them.
    ...(asked.aggregate
      ? [{ worksheet: worksheet({ shape: isOfGroups ? { groupBy } : {} }), otherwise: 'shape' as const }]
      : []),
    // "What was the biggest item there?" behind a category is no category.
    ...(last && asked.aggregate && isOfGroups
      ? [
          {
            worksheet: worksheet({ shape: { ...asked, groupBy: 'transaction' } }),
            otherwise: 'shape' as const,
          },
        ]
      : []),
    // "Now the same for what came in" behind a list by month
    ...(last && hasGroups(last) && !groupBy
      ? [
          {
            worksheet: worksheet({
              shape: { groupBy: last.groupBy, aggregate: last.aggregate, sort: last.sort },
            }),
            otherwise: 'shape' as const,
          },
        ]
      : []),
    ...times.slice(1).map((time) => ({ worksheet: worksheet({ time }), otherwise: 'time' as const })),
    // "Did they send my refund?" means the newest, whatever time was told before, and Christmas money comes in November.
    ...measures
      .filter(({ metric, latest, rows }) => metric && latest && (!meant.isTimed || rows === 'bonus'))
      .map((measure) => ({
        worksheet: worksheet({ measure, time: { kind: 'all' } }),
        otherwise: 'time' as const,
      })),
    // No category has money in it: "3,000 for a car, is that in the bank?"
    ...(measures.includes(inAccounts)
      ? [{ worksheet: worksheet({ measure: inAccounts, thing: {} }), otherwise: 'thing' as const }]
      : []),
    // What is asked of another thing may be asked of another time too.
    ...things
      .slice(1)
      .flatMap((thing) => [
        { thing, time },
        { thing, time, measure: purchases },
        { thing, time: whole },
        // "If the new rent is 98,000, how much more is it?" is reckoned from the last one.
        { thing, time: { kind: 'all' as const }, measure: newest },
      ])
      .map((parts) => ({ worksheet: worksheet(parts), otherwise: 'thing' as const })),
    ...[
      ...journeysWith([...named, last && meant.unknown.length === 0 ? aboutWords(last) : ''], times),
      // "That Hakone weekend" tells its time by where it was.
      ...(meant.other || !meant.time ? journeysWith(named, [{ kind: 'all' }]) : []),
    ].map((journey) => ({ worksheet: journey, otherwise: 'thing' as const })),
    // What comes twice a year is told by a whole one: "what does the insurance come to a month?"
    ...(asked.aggregate === 'average' && groupBy === 'month' && !meant.isTimed && scope
      ? [
          {
            worksheet: worksheet({
              measure: { metric: 'spend' },
              time: timeIn('last 12 whole months', plan).period,
            }),
            otherwise: 'time' as const,
          },
        ]
      : []),
    // "How many times did we go to each?"
    ...(each ? [{ worksheet: worksheet({ shape: each }), otherwise: 'shape' as const }] : []),
    ...leftOut(worksheet({ thing: {} }), meant, plan),
    // "How does that compare to my usual trip there?" may mean what one comes to.
    ...(meant.reading.against.is === 'usual'
      ? [{ worksheet: worksheet(ofOneVisit), otherwise: 'shape' as const }]
      : []),
    // "Was the one before higher?" is told by the last two.
    ...(meant.reading.against.is === 'time' || isEarlier.test(meant.said)
      ? [things[0], ...inPassing.slice(0, 1)].map(lastTwo)
      : []),
  ]
  const isOfOther = meant.unknown.length > 0 || things.some(({ scope }) => scope !== undefined)
  return found.filter(({ worksheet }, place) => {
    const before = found.slice(0, place)
    const isNew = before.every((other) => changedFields(worksheet, other.worksheet).length > 0)
    const { metric, scope, among, accountKind = 'debt' } = worksheet
    // Only accounts have a balance, and none of them has that of all.
    const isOfAll =
      scope.kind === 'all' && (!isOfOther || accountKind !== 'debt' || among?.kind === 'account')
    return isNew && (metric !== 'balance' || scope.kind === 'account' || isOfAll)
  })
}

/** All that was paid on a journey, known by the newest of what is named: a hotel and the train to it stand few days apart. */
function journeysWith(names: string[], [period, ...others]: Period[]): Worksheet[] {
  const { from, to } = periodRange(period)
  const paid = ledgerRows().findLast(({ date, display, category }) => {
    const isNamed = [display, category?.name].some((name) => name && names.map(withoutPlace).includes(name))
    return isNamed && category?.parentName === 'Travel' && from <= date && date <= to
  })
  if (!paid) return others.length > 0 ? journeysWith(names, others) : []
  const days: Period = { kind: 'range', from: addDays(paid.date, -10), to: addDays(paid.date, 10) }
  return [{ ...plainTotal('spend', { kind: 'category', name: 'Travel' }, days), groupBy: 'merchant' }]
}

/** "The same comparison without rent": what is named is what does not count. */
function leftOut(all: Worksheet, meant: Meant, plan: PlanContext) {
  const { reading, said, things, unknown, near } = meant
  // "Without it" leaves out what was told.
  const inClause = splitLeftOut(said, plan).things.filter(({ thing }) => !pointerAlone.test(thing))
  // No category is ranked among the parts of one: "which comes first after the rent?"
  const isBeside =
    isExtreme(all) && things.some((name) => thingCalled(name, plan)?.scope?.kind === all.groupBy)
  const isOpen = inClause.length === 0 && (reading.change.is === 'out' || isBeside)
  // "Restaurants without the deliveries" leaves out the shops that these may be.
  const isNear = inClause.length > 0 && unknown.length > 0
  const open = isNear ? near.filter((name) => !things.includes(name)) : things
  const names = isOpen || isNear ? open.map((thing) => ({ thing: withoutPlace(thing) })) : inClause
  const found = applyExclusions(isNear ? { ...all, ...thingsNamed(meant, plan)[0] } : all, names, plan)
  return names.length === 0 || 'clarify' in found ? [] : [{ ...found, otherwise: 'thing' as const }]
}

/** Only balances are asked for by the kind of an account, all else by the accounts themselves. */
function withAccounts(worksheet: Worksheet, plan: PlanContext): Worksheet {
  const { accountKind, ...rest } = worksheet
  // They lie on the account that they are paid from.
  if (rest.rows === 'loan payments') return { ...rest, scope: { kind: 'all' }, among: undefined }
  if (!accountKind || rest.metric === 'balance') return worksheet
  return { ...rest, among: { kind: 'account', names: accountsThatAre(accountKind, plan) } }
}

function timesMeant(
  { time, times, other, timeBefore, monthTold, isTimed, said, reading }: Meant,
  plan: PlanContext,
): Period[] {
  // It lies before the month that was told, or may; and what a visit usually comes to is known by all of them.
  const isUsual = reading.against.is === 'usual' && reading.pick.is === 'average'
  // "The visit before that" is marked as a time, and names none.
  const isOpen = !isTimed || (times.length === 0 && !other)
  if (isOpen && (isUsual || [sinceWhen, isEarlier, /\bever\b/i].some((asks) => asks.test(said))))
    return [{ kind: 'all' }]
  const [named, ...before] = [time, timeBefore, monthTold].map((each) =>
    each ? [timeIn(each, plan).period] : [],
  )
  // "More than last year so far?" behind the newest of all is asked of this year.
  const isOfYear = time === '' && other !== '' && timeIn(other, plan).period.kind !== 'month'
  if (isOfYear) return [timeIn('this year', plan).period]
  // "Until now" may be all of it, or this month.
  if (isTimed && named.length > 0) return untilNow.test(said) ? [...named, { kind: 'all' }] : named
  // "The biggest they ever paid" is marked as no time.
  if (ever.test(said)) named.unshift({ kind: 'all' })
  return [...named, ...before.flat(), { kind: 'all' }, { kind: 'month', month: plan.screenMonth }]
}

const untilNow = /\b(?:(?:until|till?|up to|to) (?:now|today|date)|so far|up to here)\b/i

/** How it is broken down, which of several is meant, and what it is set against. */
function shapeMeant(meant: Meant, last: Worksheet | undefined, plan: PlanContext): Partial<Worksheet> {
  const { reading, said, pointedTo, other, isTimed } = meant
  const by = reading.by.is === '-' || reading.by.is === 'day' ? null : reading.by.is
  const pick = reading.pick.is
  const isRanked = pick === 'biggest' || pick === 'smallest'
  // "The three biggest", "top five"
  const count = (isRanked && readAskedCount(said.toLowerCase())) || 1
  // "I need my monthly take-home pay. What would that be?"
  const isAMonth = !isRanked && monthlyWordsPattern.test(`${said} ${pointedTo}`)
  // "The same comparison for groceries"
  const isComparedAgain = last && last.compare !== 'none' && reading.against.is !== '-' && !isTimed
  return {
    ...(by && { groupBy: by }),
    ...(isRanked && { aggregate: pick === 'biggest' ? 'max' : 'min', groupBy: by ?? 'transaction' }),
    ...(count > 1 && {
      aggregate: 'total',
      ...endOfList(pick === 'biggest' ? 'largest' : 'smallest', 1, count),
    }),
    ...(pick === 'average' && { aggregate: 'average', groupBy: by === 'month' ? by : 'transaction' }),
    ...(isAMonth && { aggregate: 'average', groupBy: 'month' }),
    ...(sinceWhen.test(said) && oldest),
    ...(isComparedAgain && { compare: last.compare, compareWith: last.compareWith }),
    ...(other && { compare: 'previous', compareWith: timeIn(other, plan).period }),
    ...(reading.against.is === 'usual' && pick !== 'average' && { compare: 'average' }),
  }
}

/** What asks when something began. */
export const sinceWhen = words(
  'since when|how long|originally|(in|at) the (beginning|start)',
  'when .* (start|started|begin|began|begun|joined|signed up)',
  '(the|my|our) (very )?first (one|time|bill|order|payment|charge|visit)',
)
const oldest: Partial<Worksheet> = {
  ...{ groupBy: 'transaction', sort: 'date', sortAsc: true, latest: undefined },
  pick: { start: 0, count: 1 },
}
