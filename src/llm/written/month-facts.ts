/*
 * Turns figures that are already worked out into sentences for an answer: how long cash lasts, how
 * much of the card limits is used, which month had the best or worst savings rate, and what moved
 * between two months. The functions stand apart from one another and share only the formatting
 * helpers. Amounts go through formatReceiptMoney, while the percentages worked out here are handed
 * to recordClaim beside the text that shows them. Tables come back apart from the sentence, so a
 * caller can place them itself.
 */
import { holdingOf } from '../../bridge/all-account-kinds.ts'
import type { MonthMoves } from '../../budget/figures/month-moves.ts'
import { sum } from '../../budget/figures/spending.ts'
import { formatMonthLabel, plainDayLabel } from '../../budget/money/day-labels.ts'
import { formatPercent, roundPercent } from '../../budget/money/money-format.ts'
import { nameInAnswer } from '../../budget/names/name-in-answer.ts'
import { formatReceiptMoney, percentClaim, recordClaim } from '../../budget/query/claims.ts'
import { counted } from '../../budget/query/sentence-words.ts'
import { markdownTable } from '../../budget/query/tables.ts'
import type { ChatFacts } from '../../payloads/chat-facts.ts'
import type { MovedThing } from '../reader/change-questions.ts'
import type { Way } from '../reader/month-questions.ts'

export const noCashBalance =
  'That takes the balance of a checking or savings account, which Orvel does not take from bank files. Enter it on the Habits screen, under "Accounts and balances".'

/** How long the cash would last at the usual outflow, or at `monthly`. */
export function cashRunway(facts: ChatFacts, monthly: number | null): string {
  const { runwayMonths, liquidCash, accounts } = facts
  // Either figure may be null, and the reply tells the two causes apart: a cash account without
  // any outflow yet, or no cash account at all.
  if (runwayMonths === null || liquidCash === null) {
    const hasCash = accounts.some(({ kind }) => holdingOf(kind) === 'cash')
    return hasCash
      ? 'How long your cash lasts depends on what goes out in a usual month, and no money has gone out yet.'
      : noCashBalance
  }
  const cash = formatReceiptMoney(liquidCash, 'balance')
  // Has to come before the divisions below, which would otherwise tell of zero or negative months.
  if (liquidCash <= 0) {
    return `No time at all: the balances of your checking and savings accounts come to ${cash}.`
  }
  // The person's own figure replaces the usual outflow, and the usual runway follows for
  // comparison. Cash of 9,000 at 2,000 a month gives 4.5 months.
  if (monthly !== null) {
    const months = monthsText(liquidCash / monthly)
    return `${months} at ${formatReceiptMoney(monthly, 'outflow')} a month: that is the ${cash} in your checking and savings accounts, divided by it. At what usually goes out it would be ${monthsText(runwayMonths)}.`
  }
  return `${monthsText(runwayMonths)}. That is the ${cash} in your checking and savings accounts, divided by what goes out in an average month. Three months is the usual floor, and six reads as comfortable.`
}

function monthsText(count: number): string {
  // Rounds to one decimal before the word is chosen, so number and noun are judged on the same
  // value: 4.26 becomes 4.3.
  return counted(Math.round(count * 10) / 10, 'month')
}

/** How much of their limits the cards have used; null where no limit is known. */
export function cardUse({ accounts }: ChatFacts): string | null {
  const cards = accounts.filter(({ kind }) => kind === 'credit')
  // A missing limit counts as 0 and drops out with the zeros, which keeps the divisor below above
  // zero and makes the later non-null assertion hold.
  const limited = cards.filter(({ creditLimit }) => (creditLimit ?? 0) > 0)
  if (limited.length === 0) return null
  const owed = sum(limited.map(({ balance }) => Math.abs(balance)))
  const limits = sum(limited.map(({ creditLimit }) => creditLimit!))
  // One percentage over the summed limits, not a mean of the cards: 500 of 1,000 and 100 of 4,000
  // make 600 of 5,000, so 12%.
  const percent = Math.round((owed / limits) * 100)
  const names = limited.map(({ name }) => nameInAnswer(name)).join(' and ')
  const limit = formatReceiptMoney(limits, 'balance')
  recordClaim(percentClaim(percent, { label: 'utilisation' }))
  // When some cards have no known limit, the covered ones are named. Otherwise the sentence opens
  // with "That is" and leans on one before it about what is owed.
  return limited.length < cards.length
    ? `${percent}% of the ${limit} limit of ${names} is used.`
    : `That is ${percent}% of ${cards.length === 1 ? `its limit of ${limit}` : `their limits, ${limit} together`}.`
}

/** The savings rate of each month in which money came in, and where it was highest or lowest. */
export function monthlyRates(
  months: readonly { label: string; income: number; kept: number }[],
  end: 'max' | 'min',
): { text: string; tables: string } {
  // Months without income are left out because the rate divides by it. A month that kept less than
  // nothing stays in, with a negative rate.
  const rates = months
    .filter(({ income }) => income > 0)
    .map(({ label, income, kept }) => ({ label, rate: roundPercent((kept / income) * 100) }))
  if (rates.length === 0)
    return { text: 'No money came in during a whole month, so there is no savings rate to tell.', tables: '' }
  // Stays in step with `rates`, place by place, since the lookup below finds a place in one and
  // reads the other.
  const told = rates.map(({ label, rate }) => {
    recordClaim(percentClaim(rate, { label: 'savingsRate' }))
    return [label, formatPercent(rate)]
  })
  const sizes = rates.map(({ rate }) => rate)
  // Of equal rates the earliest in the list wins: with 12, 20 and 20, "max" names the second
  // month. An empty list has to be gone by here, as there would be no place to find.
  const [month, rate] = told[sizes.indexOf(Math[end](...sizes))]
  return {
    text: `Your savings rate was ${end === 'max' ? 'highest' : 'lowest'} in ${month}, at ${rate}.`,
    tables: told.length > 1 ? markdownTable(['Month', 'Savings rate'], told) : '',
  }
}

const movesTold = 6

/**
 * Leads from the singular, which is also used in the reply, to the list of that kind in the moves.
 */
const movesOf = { category: 'categories', merchant: 'merchants', account: 'accounts' } as const

/** How a month's spending changed against another's, and in which categories, at which merchants or on which accounts. */
export function monthChange(moves: MonthMoves, asked: Way, thing: MovedThing = 'category'): string {
  const { month, other, now, before, delta, upTo, beginsOn, endsOn } = moves
  const months = [month, other]
  const [label, otherLabel] = months.map((each) => formatMonthLabel(each))
  const money = (value: number) => formatReceiptMoney(value, 'spend', { months, label: 'moves' })
  const size = money(Math.abs(delta))
  const sides = `${money(now)} against ${money(before)}`
  const than = delta > 0 ? `${size} more than` : `${size} less than`
  // With `upTo` set, both months are told up to a day. Without it they are told whole.
  const overall = upTo
    ? delta === 0
      ? `By ${plainDayLabel(upTo.day)} you had spent as much as by ${plainDayLabel(upTo.otherDay)}, ${money(now)}.`
      : `By ${plainDayLabel(upTo.day)} you had spent ${than} by ${plainDayLabel(upTo.otherDay)}: ${sides}.`
    : delta === 0
      ? `${label} and ${otherLabel} came to the same, ${money(now)}.`
      : `${label} was ${than} ${otherLabel}: ${sides}.`
  // Who asks why a month was dear, and it was not, is told what made it cheap.
  const way = asked === 'any' ? null : asked
  // Filters by direction first, so the cap of six is not spent on moves the other way. The slice
  // keeps the order of the incoming list, which therefore decides what counts as biggest.
  const told = moves[movesOf[thing]]
    .filter(({ delta }) => way === null || (way === 'up' ? delta > 0 : delta < 0))
    .slice(0, movesTold)
  const list = told.map(({ name, now, before, delta }) => {
    // Zero on either side is put in words: 0 to 40 reads as up 40 "from nothing", and 80 to 0 as
    // down 80 "to nothing".
    const to = before === 0 ? 'from nothing' : `to ${now === 0 ? 'nothing' : money(now)}`
    return `${nameInAnswer(name)} ${delta > 0 ? 'up' : 'down'} ${money(Math.abs(delta))} ${to}`
  })
  const movesText =
    list.length > 0
      ? `${way === null ? 'The biggest changes' : way === 'up' ? 'What went up' : 'What went down'}: ${list.join('; ')}.`
      : `No ${thing} went ${way ?? 'up or down'}.`
  const begins = beginsOn ? ` Your ledger begins on ${plainDayLabel(beginsOn)}.` : ''
  // Before the figures: without it, silence reads as thrift.
  const ends = endsOn ? `Not all after ${plainDayLabel(endsOn)} is imported yet. ` : ''
  return `${ends}${overall} ${movesText}${begins}`
}
