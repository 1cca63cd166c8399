/*
 * Writes the prose about one month from its briefing: how it goes, what stands out, what was
 * charged twice, where it will end and where one could save. The answers are built from small
 * helpers that return a sentence, a clause or false, and joinSentences receives the list.
 * monthSummary extends monthGoing with the largest one-time charge and a table of groups, and
 * standingOut reuses its comparison with the usual. Months still running are worded differently
 * from finished ones throughout, and the plan is told only where chat facts are given.
 */
import type { MonthBriefing } from '../../budget/figures/briefing.ts'
import type { DoubledCharge } from '../../budget/figures/briefing-charges.ts'
import { plainDayLabel } from '../../budget/money/day-labels.ts'
import { roundMoney } from '../../budget/money/money-format.ts'
import { joinFirst, joinWithAnd } from '../../budget/names/joined-names.ts'
import { nameInAnswer } from '../../budget/names/name-in-answer.ts'
import { formatReceiptMoney } from '../../budget/query/claims.ts'
import type { ClaimMetric } from '../../budget/query/query-records.ts'
import { joinSentences } from '../../budget/query/sentence-words.ts'
import { markdownTable } from '../../budget/query/tables.ts'
import type { ChatFacts } from '../../payloads/chat-facts.ts'
import { besideTotal } from './plan-told.ts'
import type { ToldAnswer } from './written-answer.ts'

// Each amount is claimed as it is written, so whoever calls these collects the claims.

const money = (value: number, metric: ClaimMetric = 'spend') => formatReceiptMoney(value, metric)
/**
 * For estimates such as projections and totals of repeating charges, which should not look exact
 * to the cent.
 */
const about = (value: number, metric: ClaimMetric = 'spend') =>
  formatReceiptMoney(value, metric, { rounded: true })

/** How a month goes, or went: beside what is usual, what moved, how the plan stands. */
export function monthGoing(briefing: MonthBriefing, facts: ChatFacts | null): string {
  const { inProgress, day, month, monthLabel, spent } = briefing
  // Pads the day to two digits to make a full date from the month, so day 7 ends in "-07".
  const today = plainDayLabel(`${month}-${String(day).padStart(2, '0')}`)
  const start = inProgress
    ? `By ${today} you had spent ${money(spent)}`
    : `You spent ${money(spent)} in ${monthLabel}`
  // The clause from besideUsual brings its own comma or semicolon, so the full stop is added here.
  // Conditions that fail leave false in the list in place of a sentence.
  return joinSentences([
    `${start}${besideUsual(briefing)}.`,
    !inProgress && keptSentence(briefing),
    movesSentence(briefing),
    ...(facts ? planSentences(briefing, facts) : []),
    inProgress &&
      facts !== null &&
      facts.projectedSpend > spent &&
      `The month is likely to end around ${about(facts.projectedSpend, 'projected')}.`,
    lookSentence(briefing),
  ])
}

/** Within so much of the usual a month is usual. */
const nearUsual = 0.05

function besideUsual({ typical, spent, inProgress, previous, endsOn }: MonthBriefing): string {
  // Goes first, because a comparison made while days are still to be imported would make the month
  // look cheaper than it was.
  if (endsOn !== null) return `; not all after ${plainDayLabel(endsOn)} is imported yet`
  const usual = typical?.spentSameDay ?? 0
  const by = inProgress ? ' by that day' : ' in a month'
  // The usual takes precedence over the previous month, which serves only where no usual above
  // zero is known.
  if (typical && usual > 0) {
    const gap = roundMoney(spent - usual)
    // With a usual of 2,000 the band is 100 either way: 2,080 is "about as much", and 2,150 is
    // told as 150 more.
    if (Math.abs(gap) <= nearUsual * usual) return `, about as much as the ${money(usual)} that is usual${by}`
    return `, ${money(Math.abs(gap))} ${gap > 0 ? 'more' : 'less'} than the ${money(usual)} that is usual${by}`
  }
  // Without a comparable month either, the clause is empty and the sentence ends after the amount
  // spent.
  if (!previous?.isComparable) return ''
  const gap = roundMoney(spent - previous.spentSameDay)
  const then = inProgress ? `by the same day of ${previous.monthLabel}` : `in ${previous.monthLabel}`
  if (gap === 0) return `, as much as ${then}`
  return `, ${money(Math.abs(gap))} ${gap > 0 ? 'more' : 'less'} than ${then}`
}

function keptSentence({ income, refundCredit, outflow }: MonthBriefing): string | false {
  // Refunds count as money that came in: 4,000 income and 100 refunded against 3,500 out leaves
  // 600 more in. A month without income gets no such sentence, even if refunds arrived.
  const net = roundMoney(income + refundCredit - outflow)
  if (income <= 0 || net === 0) return false
  return `${money(Math.abs(net), 'net')} more ${net > 0 ? 'came in than went out' : 'went out than came in'}.`
}

const movesTold = 3

function movesSentence({ previous, movers, spent, inProgress, endsOn }: MonthBriefing): string | false {
  if (!previous?.isComparable || endsOn !== null) return false
  // A move must reach 2% of the larger month to be told: with 3,000 now and 2,500 before, that is
  // 60. Taking the larger one keeps the bar from sinking to almost nothing in the first days of a
  // month. The first three that pass are told, in the order of `movers`.
  const told = movers
    .filter(({ delta }) => Math.abs(delta) >= 0.02 * Math.max(spent, previous.spent))
    .slice(0, movesTold)
  if (told.length === 0) return false
  const moves = told.map(
    ({ name, delta }) => `${nameInAnswer(name)} ${delta > 0 ? 'up' : 'down'} ${money(Math.abs(delta))}`,
  )
  return `Beside ${inProgress ? 'the same days of ' : ''}${previous.monthLabel}: ${joinWithAnd(moves)}.`
}

function planSentences({ inProgress }: MonthBriefing, facts: ChatFacts): (string | false)[] {
  const { planned, remaining: left } = facts
  // A plan of zero counts as no plan, so neither what is left nor the sentences of besideTotal are
  // told.
  if (planned <= 0) return []
  const ofPlan = `the ${money(planned, 'remaining')} planned`
  const [are, is] = inProgress ? ['are', 'is'] : ['were', 'was']
  return [
    left < 0
      ? `You ${are} ${money(-left, 'remaining')} over ${ofPlan}.`
      : `${money(left, 'remaining')} of ${ofPlan} ${is} left.`,
    ...besideTotal(facts),
  ]
}

function lookSentence({ notices }: MonthBriefing): string | false {
  // Narrower than standingOut: other kinds of notice are not mentioned here, and only titles are
  // given, without their bodies.
  const titles = notices
    .filter(({ kind }) => kind === 'duplicate' || kind === 'price')
    .map(({ title }) => title)
  return titles.length > 0 && `Worth a look: ${joinWithAnd(titles)}.`
}

/** The same, with where the money went. */
export function monthSummary(
  briefing: MonthBriefing,
  facts: ChatFacts | null,
): { text: string; tables: string } {
  // The table is kept out of the text, and is empty when the month has no groups.
  const { groups, largestOnce } = briefing
  const largest =
    largestOnce !== null &&
    `The largest charge that does not repeat was ${nameInAnswer(largestOnce.merchant)}, ${money(largestOnce.amount)} on ${plainDayLabel(largestOnce.date)}.`
  const rows = groups.map(({ name, amount }) => [nameInAnswer(name), money(amount)])
  const tables = rows.length > 0 ? markdownTable(['Category', 'Amount'], rows) : ''
  return { text: joinSentences([monthGoing(briefing, facts), largest]), tables }
}

/** What is out of the ordinary in a month. That a bill is due soon is not. */
export function standingOut(briefing: MonthBriefing): ToldAnswer {
  const { monthLabel, notices, duplicates, spent } = briefing
  // `written` holds the notices' own wording and is returned beside the full text, which contains
  // it as well.
  const odd = notices.filter(({ kind }) => kind !== 'renewal')
  const written = odd.map(({ title, body }) => `${title}: ${body}`).join(' ')
  // A doubled charge may already have a notice, tied to it by an id of "dup-" and the merchant.
  // Leaving those out keeps it from being told and counted twice: one such notice and two doubled
  // merchants make two things, not three.
  const doubles = duplicates.filter(({ merchant }) => !odd.some(({ id }) => id === `dup-${merchant}`))
  const count = doubles.length + odd.length
  if (count === 0) {
    const text = `Nothing stands out in ${monthLabel}: nothing was charged twice, and no repeating charge changed its price. You spent ${money(spent)}${besideUsual(briefing)}.`
    return { text, written }
  }
  const lead = `${count === 1 ? 'One thing stands' : `${count} things stand`} out in ${monthLabel}.`
  const text = joinSentences([lead, ...doubles.map((each) => `${doubledText(each)}.`), written])
  return { text, written }
}

function doubledText({ merchant, amount, dates: [earlier, later] }: DoubledCharge): string {
  // Expects the dates in order, earlier first. Equal dates become "twice on" that day. No full
  // stop is added, since one caller ends the sentence and the other joins several with semicolons.
  const days =
    earlier === later
      ? `twice on ${plainDayLabel(later)}`
      : `on ${plainDayLabel(earlier)} and again on ${plainDayLabel(later)}`
  return `${nameInAnswer(merchant)} took ${money(amount, 'rows')} ${days}`
}

/** What was probably charged twice; `when` is how the time is told that was looked at. */
export function doubledCharges(
  doubles: readonly DoubledCharge[],
  when: string,
  names: readonly string[],
): string {
  // The names matter only when nothing was found: the reply then says that these merchants did not
  // charge twice, rather than that none did.
  const by =
    names.length > 0 ? `${joinWithAnd(names.map(nameInAnswer))} did not charge` : 'No merchant charged'
  if (doubles.length === 0) return `${by} the same amount twice within three days ${when}.`
  const looks = doubles.length === 1 ? 'One charge looks' : `${doubles.length} charges look`
  return `${looks} doubled ${when}: ${doubles.map(doubledText).join('; ')}. It may have been meant, so look at both before you ask for money back.`
}

/** Where a month is likely to end, or did. */
export function monthHeaded(facts: ChatFacts, briefing: MonthBriefing): string {
  const { monthLabel, projectedSpend, planned } = facts
  const { spent, typical, day, days } = briefing
  // A finished month has an actual total, so the projection is left out altogether.
  if (!briefing.inProgress) {
    return `${monthLabel} is over: it finished at ${money(spent)}, so there is nothing left to project.`
  }
  // With 3,000 projected and 1,800 spent, 1,200 is still to come. Where nothing is left to add,
  // the sentence gives the end alone, without the two parts.
  const rest = roundMoney(projectedSpend - spent)
  const end = `${monthLabel} is likely to end around ${about(projectedSpend, 'projected')}`
  const parts = `you have spent ${money(spent)} in ${day} of ${days} days, and the bills and the everyday spending still to come add about ${about(rest, 'projected')}`
  const gap = roundMoney(projectedSpend - planned)
  return joinSentences([
    rest > 0 ? `${end}: ${parts}.` : `${end}.`,
    !facts.isPartial &&
      planned > 0 &&
      Math.abs(gap) >= 1 &&
      `That is about ${about(Math.abs(gap), 'remaining')} ${gap > 0 ? 'over' : 'under'} the plan of ${money(planned, 'planned')}.`,
    typical !== null && `A usual month is ${money(typical.spent)}.`,
  ])
}

/** What one could look at to spend less. Which of it is the person's to decide. */
export function whereToSave(
  { monthLabel, movers, typical }: MonthBriefing,
  charges: readonly { merchant: string; monthly: number }[],
): string {
  // Both tests must pass, so neither small swings in big categories nor big swings in tiny ones
  // are told. With a usual month of 4,000 the least gap is 80: 400 against a usual 300 is told,
  // 100 against a usual 50 is not. Without a typical month only the 10% test has weight.
  const above = movers
    .filter(
      ({ now, usual }) => usual !== null && now > 1.1 * usual && now - usual >= 0.02 * (typical?.spent ?? 0),
    )
    .map(({ name, now, usual, merchants: [first] }) => {
      const mostly = first ? `, mostly ${nameInAnswer(first.merchant)}` : ''
      return `${nameInAnswer(name)}, ${money(now)} against a usual ${money(usual!)}${mostly}`
    })
  // toSorted makes a new array, so the caller's list keeps its order.
  const largest = charges.toSorted((one, other) => other.monthly - one.monthly).slice(0, chargesTold)
  const named = largest.map(
    ({ merchant, monthly }) => `${nameInAnswer(merchant)} ${money(monthly, 'recurring')}`,
  )
  // Sums the whole list of charges, not just the largest ones named after it, so the names can
  // come to less than the total.
  const total = roundMoney(charges.reduce((sum, { monthly }) => sum + monthly, 0))
  return joinSentences([
    charges.length > 0 &&
      `What repeats comes to about ${about(total, 'recurring')} a month: ${joinFirst(named, charges)}.`,
    above.length > 0 && `Above the usual in ${monthLabel}: ${above.join('; ')}.`,
    charges.length + above.length === 0 &&
      `Nothing repeats in your ledger, and nothing was above the usual in ${monthLabel}.`,
    'Which of it you can change is yours to judge.',
  ])
}

const chargesTold = 6
