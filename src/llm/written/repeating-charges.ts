/*
 * Writes the answers about charges that repeat: how their prices moved, what is still to come and
 * what has been paid. A charge with steps has a steady price whose history they hold, oldest
 * first; one without steps differs each time and is told by its last amount. The price answers
 * rest on lastMove, which compares the two newest steps, and the answers about coming days rest on
 * the dates from chargeDates. Days are compared as strings, so they must be written in a form that
 * sorts by time. The answers return the charges they are about beside the text, and those about
 * coming days also the sum due.
 */
import { addDays } from '../../bridge/days.ts'
import { cadences } from '../../budget/figures/cadences.ts'
import { chargeDates, nextAmount, type PricedCharge } from '../../budget/figures/charge-prices.ts'
import { plainDayLabel, shortDayLabel } from '../../budget/money/day-labels.ts'
import { roundMoney } from '../../budget/money/money-format.ts'
import { joinWithAnd } from '../../budget/names/joined-names.ts'
import { nameInAnswer } from '../../budget/names/name-in-answer.ts'
import { formatReceiptMoney } from '../../budget/query/claims.ts'
import { counted, joinSentences } from '../../budget/query/sentence-words.ts'
import { markdownTable } from '../../budget/query/tables.ts'
import type { Way } from '../reader/month-questions.ts'

// Each amount is claimed as it is written, so whoever calls these collects the claims.

export type Told = { text: string; tables?: string; about: readonly PricedCharge[] }

/** The same of charges that are still to come, with what they take. */
export type ToldAhead = Told & { due: number }

/** How a price moved, the newest move of a charge. */
type Move = { charge: PricedCharge; before: number; now: number; since: string }

const money = (value: number) => formatReceiptMoney(value, 'recurring')
const nameOf = ({ merchant }: PricedCharge) => nameInAnswer(merchant)
/**
 * A cadence that is missing from the table would throw here, so a new one has to be added there
 * first.
 */
const eachTime = ({ cadence }: PricedCharge) => cadences.get(cadence)!.words

/**
 * Steps of 9.99, 11.99 and 12.99 give a move from 11.99 to 12.99. With a single step the second
 * place stays empty, and without steps both do, so the result is null.
 */
function lastMove(charge: PricedCharge): Move | null {
  const [before, now] = charge.steps?.slice(-2) ?? []
  return now ? { charge, before: before.price, now: now.price, since: now.since } : null
}

/** What the charges that a question names have cost, over all time. */
export function pricesOf(charges: readonly PricedCharge[], asked: Way, isWhy: boolean): Told {
  // The sentence about the reason is added once for all the charges, and only if at least one
  // price moved; otherwise there is no change to explain.
  const moved = charges.some((charge) => lastMove(charge))
  const why = isWhy && moved ? ' Your ledger shows the change, not the reason.' : ''
  return { text: charges.map((charge) => priceOf(charge, asked)).join(' ') + why, about: charges }
}

/**
 * Tells one of three things: an amount that varies, a price that never moved, or the newest move.
 * The direction asked for only words the second; a price that fell is told as fallen even if the
 * question was whether it went up.
 */
function priceOf(charge: PricedCharge, asked: Way): string {
  const { steps, amount, usual, lastAmount, lastDate, count } = charge
  const name = nameOf(charge)
  if (!steps) {
    // Rounded before it is compared with zero, so that a remainder of binary fractions does not
    // read as a difference. A last amount of 42 beside a usual 40 becomes "2 more than".
    const gap = roundMoney(lastAmount - usual)
    const beside = gap === 0 ? 'as much as' : `${money(Math.abs(gap))} ${gap > 0 ? 'more' : 'less'} than`
    return `${name} is another amount each time. The last was ${money(lastAmount)} on ${plainDayLabel(lastDate)}, ${beside} the ${money(usual)} that is usual in a year.`
  }
  const move = lastMove(charge)
  // A list of steps must hold at least one entry. An empty one would get here as well, and reading
  // its first day would throw.
  if (!move) {
    const way = asked === 'any' ? 'changed' : `gone ${asked}`
    return `${name} has not ${way}: it has been ${money(amount)} ${eachTime(charge)} since ${plainDayLabel(steps[0].since)}, its first charge in your ledger${count > 2 ? '' : `, and came ${counted(count, 'time')}`}.`
  }
  // The third step from the end is there only if the price moved at least twice. Its price held
  // until the day the second from the end began; older steps are not told.
  const earlier = steps.at(-3)
  const before = earlier
    ? ` Before that it had been ${money(earlier.price)}, until ${plainDayLabel(steps.at(-2)!.since)}.`
    : ''
  return `${name} went ${wayOf(move)} by ${money(sizeOf(move))} on ${plainDayLabel(move.since)}, from ${money(move.before)} to ${money(move.now)} ${eachTime(charge)}.${before}`
}

/**
 * Equal prices would count as "down", so neighbouring steps have to differ.
 */
const wayOf = ({ before, now }: Move) => (now > before ? 'up' : 'down')
const sizeOf = ({ before, now }: Move) => roundMoney(Math.abs(now - before))

/** Which of the charges have another price since a day; `when` is how that time is told. */
export function priceChanges(
  charges: readonly PricedCharge[],
  asked: Way,
  { from, to, when }: { from: string; to: string; when: string },
): Told {
  // Only charges with a steady price can be said to have moved, and the counts in the text are of
  // these. The others are named in a closing sentence, so that nobody takes them for unchanged.
  const priced = charges.filter(({ steps }) => steps)
  const varying = charges.filter(({ steps }) => !steps)
  // Both ends of the time belong to it. A charge is judged by its newest move alone: if that lies
  // outside, an earlier move inside does not bring it in.
  const moves = priced
    .flatMap((charge) => lastMove(charge) ?? [])
    .filter((move) => from <= move.since && move.since <= to && (asked === 'any' || wayOf(move) === asked))
    .sort((one, other) => other.since.localeCompare(one.since))
  const way = asked === 'any' ? 'changed its price' : `went ${asked}`
  const rest =
    varying.length > 0
      ? ` ${joinWithAnd(varying.map(nameOf))} ${varying.length === 1 ? 'is' : 'are'} another amount each time, and not among them.`
      : ''
  if (priced.length === 0)
    return { text: `No charge repeats at a steady price in your ledger.${rest}`, about: [] }
  const all = `your ${counted(priced.length, 'repeating charge')} with a steady price`
  if (moves.length === 0) return { text: `None of ${all} ${way} ${when}.${rest}`, about: [] }
  const about = moves.map(({ charge }) => charge)
  // One or two moves are told in sentences, three or more in a table.
  if (moves.length < 3) {
    const told = moves.map(
      (move) =>
        `${nameOf(move.charge)} went ${wayOf(move)} on ${plainDayLabel(move.since)}, from ${money(move.before)} to ${money(move.now)} ${eachTime(move.charge)}.`,
    )
    return {
      text: `${moves.length === 1 ? 'One' : moves.length} of ${all} ${way} ${when}. ${told.join(' ')}${rest}`,
      about,
    }
  }
  const rows = moves.map(({ charge, before, now, since }) => {
    return [nameOf(charge), money(before), `${money(now)} ${eachTime(charge)}`, plainDayLabel(since)]
  })
  // The replacement touches only the wording for any direction, "changed its price"; "went up" and
  // "went down" fit several charges as they are.
  return {
    text: `${moves.length} of ${all} ${way.replace('its price', 'their price')} ${when}, the newest first.${rest}`,
    tables: markdownTable(['Merchant', 'Before', 'Now', 'Since'], rows),
    about,
  }
}

/** What is asked again about prices that were told: the day, what it was before, by how much. */
export type PriceDetail = 'since' | 'before' | 'size'

/** Whether a charge has had another price. */
export function hasMoved(charge: PricedCharge): boolean {
  return lastMove(charge) !== null
}

/** The charge whose price moved most by the month. */
export function mostMoved(charges: readonly PricedCharge[], asked: Way): PricedCharge | null {
  const moves = charges
    .flatMap((charge) => lastMove(charge) ?? [])
    .filter((move) => asked === 'any' || wayOf(move) === asked)
  // Scales the move by the charge's own ratio of month to amount, so that different rhythms
  // compare. A yearly 120 with a monthly 10 that moved by 24 counts as 24 * 10 / 120 = 2, less
  // than a monthly charge that moved by 3. The amount must not be zero.
  const aMonth = (move: Move) => (sizeOf(move) * move.charge.monthly) / move.charge.amount
  return moves.sort((one, other) => aMonth(other) - aMonth(one))[0]?.charge ?? null
}

/** What a new price comes to in a year, below zero where it fell. */
function aYear({ charge, before, now }: Move): number {
  // The sign is kept so that rises and falls can be added up. From 10 to 12 at 12 times a year is
  // 24, and from 10 to 9.50 is -6.
  return roundMoney((now - before) * cadences.get(charge.cadence)!.aYear)
}

function moreOrLess(amount: number): string {
  return `${money(Math.abs(amount))} ${amount < 0 ? 'less' : 'more'}`
}

/**
 * Charges whose price never moved add no sentence but stay in the list returned, so the text is
 * empty if none has moved; hasMoved tells that beforehand. For the size, a yearly charge gets no
 * sum by the year, which would repeat the move itself.
 */
export function priceDetail(charges: readonly PricedCharge[], detail: PriceDetail): Told {
  const told = charges.flatMap((charge) => {
    const move = lastMove(charge)
    if (!move) return []
    const name = nameOf(charge)
    const price = `${money(move.now)} ${eachTime(charge)}`
    const since = plainDayLabel(move.since)
    if (detail === 'since') return `${name} has been ${price} since ${since}.`
    if (detail === 'before') return `${name} was ${money(move.before)} before ${since}, and is ${price} now.`
    const more = aYear(move)
    const yearly = charge.cadence === 'yearly' ? '' : `, which is ${moreOrLess(more)} a year`
    return `${name} went ${wayOf(move)} by ${money(sizeOf(move))}, to ${price}${yearly}.`
  })
  // Takes the same moves as the sentences above and lets falls offset rises: 24 more and 6 less
  // come to "18 more a year". For one charge it would only say the same again.
  if (detail === 'size' && told.length > 1) {
    const all = roundMoney(
      charges.flatMap((charge) => lastMove(charge) ?? []).reduce((sum, move) => sum + aYear(move), 0),
    )
    told.push(`Together that is ${moreOrLess(all)} a year.`)
  }
  return { text: told.join(' '), about: charges }
}

/** What is likely to be charged from one day to another. Without a rhythm in the ledger nothing is. */
export function comingCharges(
  charges: readonly PricedCharge[],
  { from, to, isLater }: { from: string; to: string; isLater: boolean },
): ToldAhead {
  // Has to come first: the search for the next charge below takes the first of the list and would
  // throw on an empty one.
  if (charges.length === 0) {
    return {
      text: 'No charge has repeated often enough in your ledger to tell when it comes next.',
      about: [],
      due: 0,
    }
  }
  // Holds an entry for each date, not for each charge, so a weekly charge can be in it several
  // times.
  const due = dueBetween(charges, from, to)
  const until =
    from === to
      ? `on ${plainDayLabel(to)}`
      : isLater
        ? `from ${plainDayLabel(from)} to ${plainDayLabel(to)}`
        : `by ${plainDayLabel(to)}`
  if (due.length === 0) {
    // Nothing falls within the time, so the search goes on from the day after it. The charge found
    // is named, but the sum due stays 0 because it comes later.
    const [next] = charges
      .map((charge) => ({ charge, date: nextDateOf(charge, addDays(to, 1)) }))
      .sort((one, other) => one.date.localeCompare(other.date))
    return {
      text: `None of the charges that repeat in your ledger is due ${until}. The next one is ${nameOf(next.charge)}, ${amountOf(next.charge)}, around ${plainDayLabel(next.date)}.`,
      about: [next.charge],
      due: 0,
    }
  }
  // The set leaves a charge that comes several times in the list once, at the place of its first
  // date. The total below still counts every date: three dates at 5 make 15.
  const about = [...new Set(due.map(({ charge }) => charge))]
  const total = roundMoney(due.reduce((sum, { charge }) => sum + nextAmount(charge), 0))
  const unsure = about.filter(({ provisional }) => provisional)
  // False where no charge is provisional, so there is no sentence to join.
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
  // Uses the same nextAmount as the total, so the rows add up to the sum in the text.
  const rows = due.map(({ charge, date }) => [nameOf(charge), shortDayLabel(date), money(nextAmount(charge))])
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
export function chargesPaid(charges: readonly PricedCharge[], since: string): Told {
  // Only the last charge is looked at, and one on the day itself counts. A charge is therefore
  // listed once, with its last amount, however often it came. The filter makes a new list, so
  // sorting leaves the caller's order alone.
  const about = charges
    .filter(({ lastDate }) => lastDate >= since)
    .sort((one, other) => one.lastDate.localeCompare(other.lastDate))
  const when = `since ${plainDayLabel(since)}`
  if (about.length === 0) return { text: `None of the charges that repeat has come ${when}.`, about }
  const total = roundMoney(about.reduce((sum, { lastAmount }) => sum + lastAmount, 0))
  const rows = about.map((charge) => [
    nameOf(charge),
    shortDayLabel(charge.lastDate),
    money(charge.lastAmount),
  ])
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
  // Charges due on the same day keep the order in which they were given, since the sort is stable.
  return charges
    .flatMap((charge) => chargeDates(charge, from, to).map((date) => ({ charge, date })))
    .sort((one, other) => one.date.localeCompare(other.date))
}

function amountOf(charge: PricedCharge): string {
  return charge.steps
    ? `${money(charge.amount)} ${eachTime(charge)}`
    : `${money(charge.lastAmount)} the last time`
}

/**
 * The window of 400 days is longer than a year, so that the next date of a yearly charge fits in.
 * The first date is taken, which needs chargeDates to give the earliest first. If there is none,
 * the charge's own nextDate is used without comparing it with the day asked about.
 */
function nextDateOf(charge: PricedCharge, from: string): string {
  return chargeDates(charge, from, addDays(from, 400))[0] ?? charge.nextDate
}

/** The charge that comes soonest from a day on. */
export function soonest(charges: readonly PricedCharge[], from: string): PricedCharge | null {
  // Sorts a copy, as the list belongs to the caller. Of two charges on the same day the earlier in
  // the list wins, and an empty list gives null.
  const next = charges.toSorted((one, other) => nextDateOf(one, from).localeCompare(nextDateOf(other, from)))
  return next[0] ?? null
}

/** When charges that a question names come next, from a day on. */
export function nextDates(charges: readonly PricedCharge[], from: string): ToldAhead {
  const told = charges.map((charge) => {
    const { steps, amount, lastAmount, lastDate } = charge
    const last = plainDayLabel(lastDate)
    const price = steps
      ? `${money(amount)} ${eachTime(charge)}, last charged on ${last}`
      : `${money(lastAmount)} the last time, on ${last}`
    return `${nameOf(charge)} is due around ${plainDayLabel(nextDateOf(charge, from))}: ${price}.`
  })
  // Counts one coming charge for each name, unlike comingCharges, which counts every date in its
  // time.
  const due = roundMoney(charges.reduce((sum, charge) => sum + nextAmount(charge), 0))
  return { text: told.join(' '), about: charges, due }
}
