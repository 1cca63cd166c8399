/*
 * Tells how the prices of repeating charges have moved, either for charges that a question names
 * or for all that moved within a span of days. Both ways rest on `lastMove`, which compares the
 * last two entries of `steps`; a charge without `steps` has no steady price and is told apart from
 * the others. Amounts are written with `money`, which also claims them, so it is called just for
 * amounts that the answer shows. The charges that were spoken of go back in `about`.
 */
import type { PricedCharge } from '../../budget/figures/charge-prices.ts'
import { plainDayLabel } from '../../budget/money/day-labels.ts'
import { roundMoney } from '../../budget/money/money-format.ts'
import { joinWithAnd } from '../../budget/names/joined-names.ts'
import { counted } from '../../budget/query/sentence-words.ts'
import { markdownTable } from '../../budget/query/tables.ts'
import type { Way } from '../reader/month-questions.ts'
import { eachTime, money, nameOf, percentMoved, type ToldCharges } from './charge-words.ts'

/** How a price moved, the newest move of a charge. */
type Move = { charge: PricedCharge; before: number; now: number; since: string }

/** What the charges that a question names have cost, over all time. */
export function pricesOf(charges: readonly PricedCharge[], asked: Way, isWhy: boolean): ToldCharges {
  // Said once for all the charges together, and left out if none of them moved, as there is no
  // change to explain then.
  const why = isWhy && charges.some(hasMoved) ? ' Your ledger shows the change, not the reason.' : ''
  return { text: charges.map((charge) => priceOf(charge, asked)).join(' ') + why, about: charges }
}

function priceOf(charge: PricedCharge, asked: Way): string {
  const { steps, amount, usual, firstDate, lastDate, count } = charge
  const name = nameOf(charge)
  if (!steps) {
    // Rounded before it is compared, so that a leftover fraction of a cent is not told as a
    // difference. With a last amount of 52.30 and a usual one of 48, the sentence says 4.30 more.
    const gap = roundMoney(amount - usual)
    const beside = gap === 0 ? 'as much as' : `${money(Math.abs(gap))} ${gap > 0 ? 'more' : 'less'} than`
    return `${name} is another amount each time. The last was ${money(amount)} on ${plainDayLabel(lastDate)}, ${beside} the ${money(usual)} that is usual in a year.`
  }
  const move = lastMove(charge)
  if (!move) {
    // What joining cost came before.
    const isFirst = steps[0].since === firstDate
    const way = asked === 'any' ? 'changed' : `gone ${asked}`
    return `${name} has not ${way}: it has been ${money(amount)} ${eachTime(charge)} since ${plainDayLabel(steps[0].since)}${isFirst ? ', its first charge in your ledger' : ''}${count > 2 ? '' : `, and came ${counted(count, 'time')}`}.`
  }
  // With the prices 10, 12 and 15, the move that is told is 12 to 15. The third from the end is
  // then the 10, and it held until the day on which the 12 began. With two prices there is no such
  // entry, and the sentence is left out.
  const earlier = steps.at(-3)
  const before = earlier
    ? ` Before that it had been ${money(earlier.price)}, until ${plainDayLabel(steps.at(-2)!.since)}.`
    : ''
  return `${name} went ${wayOf(move)} by ${money(sizeOf(move))} on ${plainDayLabel(move.since)}, from ${money(move.before)} to ${money(move.now)} ${eachTime(charge)}. That is ${percentMoved(move.before, move.now)} ${move.now > move.before ? 'more' : 'less'}.${before}`
}

/** Whether a charge has had another price. */
export function hasMoved(charge: PricedCharge): boolean {
  return lastMove(charge) !== null
}

function lastMove(charge: PricedCharge): Move | null {
  // A charge with a single price fills `before` and leaves `now` undefined, and one without
  // `steps` leaves both so. Either way there is no move.
  const [before, now] = charge.steps?.slice(-2) ?? []
  return now ? { charge, before: before.price, now: now.price, since: now.since } : null
}

/** The last move of each charge that has one, where it went the way that is asked for. */
function lastMoves(charges: readonly PricedCharge[], asked: Way = 'any'): Move[] {
  const moves = charges.flatMap((charge) => lastMove(charge) ?? [])
  return asked === 'any' ? moves : moves.filter((move) => wayOf(move) === asked)
}

const wayOf = ({ before, now }: Move) => (now > before ? 'up' : 'down')
const sizeOf = ({ before, now }: Move) => roundMoney(Math.abs(now - before))

/** Which of the charges have another price since a day; `when` is how that time is told. */
export function priceChanges(
  charges: readonly PricedCharge[],
  asked: Way,
  { from, to, when }: { from: string; to: string; when: string },
): ToldCharges {
  const priced = charges.filter(({ steps }) => steps)
  const varying = charges.filter(({ steps }) => !steps)
  // Days are compared as text, and both ends of the span count. Just the newest move of a charge
  // is held against it, since `lastMoves` gives one for each charge.
  const moves = lastMoves(priced, asked)
    .filter(({ since }) => from <= since && since <= to)
    .sort((one, other) => other.since.localeCompare(one.since))
  const way = asked === 'any' ? 'changed its price' : `went ${asked}`
  const rest =
    varying.length > 0
      ? ` ${joinWithAnd(varying.map(nameOf))} ${varying.length === 1 ? 'is' : 'are'} another amount each time, and not among them.`
      : ''
  // `rest` still names the charges that vary, so the answer does not sound as if nothing repeated
  // at all.
  if (priced.length === 0)
    return { text: `No charge repeats at a steady price in your ledger.${rest}`, about: [] }
  const all = `your ${counted(priced.length, 'repeating charge')} with a steady price`
  if (moves.length === 0) return { text: `None of ${all} ${way} ${when}.${rest}`, about: [] }
  const about = moves.map(({ charge }) => charge)
  // One or two moves are told in sentences; from three on they go into a table.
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
  return {
    text: `${moves.length} of ${all} ${way.replace('its price', 'their price')} ${when}, the newest first.${rest}`,
    tables: markdownTable(['Merchant', 'Before', 'Now', 'Since'], rows),
    about,
  }
}
