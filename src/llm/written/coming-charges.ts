/*
 * Tells which repeating charges are still to come, which have come already, and when a named one
 * is next. The dates ahead come from `datesAhead`, and `dueBetween` puts those of all the charges
 * into one order. A charge can therefore stand in a list several times, while `about` holds it
 * once. `due` carries the sum that the text speaks of, for callers that go on reckoning with it.
 * `nextByRhythm` stands apart: it works out a rhythm from plain ledger rows that are not known as
 * a repeating charge.
 */
import { addDays, addMonths, daysBetween, monthOf, sameDayIn } from '../../bridge/days.ts'
import { datesAhead } from '../../budget/figures/cadences.ts'
import type { PricedCharge } from '../../budget/figures/charge-prices.ts'
import { plainDayLabel, shortDayLabel } from '../../budget/money/day-labels.ts'
import { roundMoney } from '../../budget/money/money-format.ts'
import { joinWithAnd } from '../../budget/names/joined-names.ts'
import type { ResultRow } from '../../budget/query/query-records.ts'
import { counted, joinSentences } from '../../budget/query/sentence-words.ts'
import { markdownTable } from '../../budget/query/tables.ts'
import { eachTime, money, nameOf, type ToldCharges } from './charge-words.ts'

/** What is said of charges that are still to come, with what they take. */
export type ToldAhead = ToldCharges & { due: number }

/** What is likely to be charged from one day to another. Without a rhythm in the ledger nothing is. */
export function comingCharges(
  charges: readonly PricedCharge[],
  { from, to, isLater }: { from: string; to: string; isLater: boolean },
): ToldAhead {
  if (charges.length === 0) {
    return {
      text: 'No charge has repeated often enough in your ledger to tell when it comes next.',
      about: [],
      due: 0,
    }
  }
  const due = dueBetween(charges, from, to)
  const until =
    from === to
      ? `on ${plainDayLabel(to)}`
      : isLater
        ? `from ${plainDayLabel(from)} to ${plainDayLabel(to)}`
        : `by ${plainDayLabel(to)}`
  if (due.length === 0) {
    // The search starts on the day after the span, as nothing is due within it. There is a first
    // entry for sure, because an empty list of charges has returned above.
    const [next] = charges
      .map((charge) => ({ charge, date: nextDateOf(charge, addDays(to, 1)) }))
      .sort((one, other) => one.date.localeCompare(other.date))
    return {
      text: `None of the charges that repeat in your ledger is due ${until}. The next one is ${nameOf(next.charge)}, ${amountOf(next.charge)}, around ${plainDayLabel(next.date)}.`,
      about: [next.charge],
      due: 0,
    }
  }
  // A charge of 20 that falls due twice in the span is in `due` two times and adds 40 to the
  // total, but is named once here and in the guess below.
  const about = [...new Set(due.map(({ charge }) => charge))]
  const total = roundMoney(due.reduce((sum, { charge }) => sum + charge.amount, 0))
  const unsure = about.filter(({ provisional }) => provisional)
  const guess =
    unsure.length > 0 &&
    `${joinWithAnd(unsure.map(nameOf))} came only twice so far, so ${unsure.length === 1 ? 'that is' : 'those are'} a guess.`
  if (due.length === 1) {
    const [{ charge, date }] = due
    return {
      text: joinSentences([
        `One repeating charge is due ${until}: ${nameOf(charge)}, ${amountOf(charge)}, around ${plainDayLabel(date)}.`,
        guess,
      ]),
      about,
      due: total,
    }
  }
  // A charge whose amount varies is listed with its last one, which the text above the table then
  // says.
  const rows = due.map(({ charge, date }) => [nameOf(charge), shortDayLabel(date), money(charge.amount)])
  return {
    text: joinSentences([
      `${due.length} repeating charges are due ${until}, ${money(total)} in all.`,
      about.some(({ steps }) => !steps) && 'Where the amount differs each time, it is that of the last one.',
      guess,
    ]),
    tables: markdownTable(['Merchant', 'Around', 'Amount'], rows),
    about,
    due: total,
  }
}

/** Which of the charges have come since a day of the month that runs. */
export function chargesPaid(charges: readonly PricedCharge[], since: string): ToldCharges {
  // Days are compared as text, and a charge that came on the very day of `since` counts. The
  // filter makes a new array, so the sort leaves the caller's order alone.
  const about = charges
    .filter(({ lastDate }) => lastDate >= since)
    .sort((one, other) => one.lastDate.localeCompare(other.lastDate))
  const when = `since ${plainDayLabel(since)}`
  if (about.length === 0) return { text: `None of the charges that repeat has come ${when}.`, about }
  const total = roundMoney(about.reduce((sum, { amount }) => sum + amount, 0))
  const rows = about.map((charge) => [nameOf(charge), shortDayLabel(charge.lastDate), money(charge.amount)])
  return {
    text: `${about.length} of ${counted(charges.length, 'repeating charge')} came ${when}, ${money(total)} in all.`,
    tables: markdownTable(['Merchant', 'Paid', 'Amount'], rows),
    about,
  }
}

/** Each time that one of the charges is likely to come, in order. */
export function dueBetween(
  charges: readonly PricedCharge[],
  from: string,
  to: string,
): { charge: PricedCharge; date: string }[] {
  return charges
    .flatMap((charge) => datesAhead(charge, from, to).map((date) => ({ charge, date })))
    .sort((one, other) => one.date.localeCompare(other.date))
}

function amountOf(charge: PricedCharge): string {
  // A steady price is told with its rhythm, a varying one as what it was the last time, since it
  // may well differ the next.
  return `${money(charge.amount)} ${charge.steps ? eachTime(charge) : 'the last time'}`
}

function nextDateOf(charge: PricedCharge, from: string): string {
  // 400 days are more than a year, so a charge that comes once a year still falls within them. If
  // no date does, the one stored with the charge is told.
  return datesAhead(charge, from, addDays(from, 400))[0] ?? charge.nextDate
}

/** The charge that comes soonest from a day on. */
export function soonest(charges: readonly PricedCharge[], from: string): PricedCharge | null {
  // Sorts a copy, since the charges are the caller's. An empty list gives null.
  const next = charges.toSorted((one, other) => nextDateOf(one, from).localeCompare(nextDateOf(other, from)))
  return next[0] ?? null
}

/** When charges that a question names come next, from a day on. */
export function nextDates(charges: readonly PricedCharge[], from: string): ToldAhead {
  const told = charges.map((charge) => {
    const last = `${charge.steps ? 'last charged ' : ''}on ${plainDayLabel(charge.lastDate)}`
    return `${nameOf(charge)} is due around ${plainDayLabel(nextDateOf(charge, from))}: ${amountOf(charge)}, ${last}.`
  })
  // Counts each charge once, for its next date, unlike `comingCharges`, which adds up every date
  // in its span.
  const due = roundMoney(charges.reduce((sum, charge) => sum + charge.amount, 0))
  return { text: told.join(' '), about: charges, due }
}

/** When the next charge is likely, going by the months between those that there were; null where they are not alike. */
export function nextByRhythm(
  start: string,
  rows: readonly Pick<ResultRow, 'date' | 'amount'>[],
  today: string,
  fewestMonths = 2,
): (() => ToldAhead) | null {
  const days = rows.flatMap(({ date }) => date ?? []).sort()
  // `days` is cut by one at the front, so `at` points to the day before `day`. From 5 January to 4
  // February are 30 days, 0.99 of a month, which rounds to 1: a few days early or late do not
  // break the rhythm.
  const gaps = days.slice(1).map((day, at) => Math.round(daysBetween(days[at], day) / daysInMonth))
  const [months] = gaps
  // Two gaps need three dated rows; fewer prove no rhythm. Gaps of 3, 3 and 3 months pass, and 3,
  // 3 and 4 do not. A monthly rhythm passes only if the caller lowers `fewestMonths` to 1.
  if (gaps.length < 2 || months < fewestMonths || gaps.some((gap) => gap !== months)) return null
  const last = rows.find(({ date }) => date === days.at(-1))!
  const next = sameDayIn(addMonths(monthOf(last.date!), months), last.date!)
  // The next date has gone by without a charge, so the rhythm no longer holds. A date of today
  // still counts.
  if (next < today) return null
  // Handed back as a function because `money` claims the amount as it writes it: nothing is
  // claimed unless the caller tells this answer.
  return () => ({
    text: `${start} around ${plainDayLabel(next)}: it has come every ${months === 1 ? 'month' : `${months} months`}, and was ${money(last.amount)} the last time, on ${plainDayLabel(last.date!)}.`,
    about: [],
    due: last.amount,
  })
}

/**
 * The mean length of a month, about 30.44 days. Three months of 89 to 92 days all round to 3 with
 * it.
 */
const daysInMonth = 365.25 / 12
