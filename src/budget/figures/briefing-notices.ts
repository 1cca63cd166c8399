import { daysBetween, monthOf } from '../../bridge/days.ts'
import { shortDayLabel } from '../money/day-labels.ts'
import { formatAmount } from '../money/money-format.ts'
import { knownMerchantText } from '../names/known-merchants.ts'
import { nameInAnswer } from '../names/name-in-answer.ts'
import type { MonthBriefing } from './briefing.ts'
import type { GroupMove } from './briefing-months.ts'
import { mostListPrices } from './briefing-streams.ts'
import { cadences } from './cadences.ts'

/** Something in a month that is worth a look, with a question about it. */
export type BriefingNotice = {
  id: string
  kind: 'duplicate' | 'price' | 'over' | 'pace' | 'delta' | 'new' | 'largest' | 'renewal'
  title: string
  /** One sentence with the figures. */
  body: string
  /** What the chat is asked at a click. */
  ask: string
}

type Briefing = Omit<MonthBriefing, 'notices'>
type Notice = (briefing: Briefing, today: string) => BriefingNotice | null

const mostNotices = 3

/** The most pressing notices of a month. */
export function briefingNotices(briefing: Briefing, today: string): BriefingNotice[] {
  // A month to come holds a few scheduled rows, and nothing can be told by them.
  if (briefing.month > monthOf(today)) return []
  const found = new Map<string, BriefingNotice>()
  for (const notice of notices) {
    const made = notice(briefing, today)
    // One card for a merchant or a category: its id ends with it.
    const about = made?.id.replace(/^\w+-/, '')
    if (made && about && !found.has(about)) found.set(about, made)
  }
  return [...found.values()].slice(0, mostNotices)
}

const oftenDue = ['weekly', 'biweekly', 'semimonthly']

/** So many whole months a ledger must hold before a merchant is new to it, and before rent is known to repeat. */
const monthsToKnowMerchants = 6
const monthsToKnowBills = 3

/** In the first days of a month one trip to the shop makes it look dear. */
const daysToKnowPace = 7

/** The most pressing first. */
const notices: readonly Notice[] = [
  function duplicate({ month, monthLabel, duplicates: [double], typical }) {
    // Two tickets for the tram are no reason to look.
    if (!double || !typical || double.amount < 0.005 * typical.spent) return null
    const { merchant, amount, dates } = double
    const [earlier, later] = dates.map(shortDayLabel)
    return {
      id: `dup-${merchant}`,
      kind: 'duplicate',
      title: `${nameInAnswer(merchant)} charged twice`,
      body: `${formatAmount(amount)} ${earlier === later ? `twice on ${later}` : `on ${earlier} and again on ${later}`}.`,
      ask: `Find all my ${merchant} transactions${monthOf(dates[0]) === month ? ` in ${monthLabel}` : ''}`,
    }
  },

  function price({ month, streams }) {
    const stream = streams.find(({ priceSince }) => priceSince !== null && monthOf(priceSince) === month)
    if (!stream || stream.priceFrom === null) return null
    const { merchant, amount, priceFrom, prices, cadence, lastDate } = stream
    const [now, before] = [amount, priceFrom].map(formatAmount)
    const varies = prices > mostListPrices
    const change = varies ? 'is above its usual' : amount > priceFrom ? 'went up' : 'went down'
    return {
      id: `price-${merchant}`,
      kind: 'price',
      title: `${nameInAnswer(merchant)} ${change}`,
      body: varies
        ? `${now} on ${shortDayLabel(lastDate)}, against a usual ${before}.`
        : `${before} to ${now} ${cadences.get(cadence)!.words}.`,
      ask: `Show ${merchant} by month`,
    }
  },

  function over({ monthLabel, plan }) {
    const [line, ...others] = plan?.over ?? []
    if (!line) return null
    const more = others.length > 0 ? `, and ${others.length} more` : ''
    return {
      id: `over-${line.name}`,
      kind: 'over',
      title: `${nameInAnswer(line.name)} is past its target`,
      body: `${formatAmount(line.spent)} against ${formatAmount(line.planned)} planned${more}.`,
      ask: `Which categories are over plan in ${monthLabel}?`,
    }
  },

  function pace({ inProgress, monthLabel, day, previous, movers }) {
    if (!inProgress || day < daysToKnowPace || !previous?.isComparable) return null
    const mover = movers.find(({ now, before, most, usual, largest }) => {
      const known = Math.max(before, most, usual ?? 0)
      // One charge alone is no pace, and a card of its own tells it.
      return now - known >= 0.05 * previous.spent && now - largest >= Math.max(1.5 * known, now / 3)
    })
    if (!mover) return null
    const { name, now, before, merchants } = mover
    const mostly = merchants.length > 0 ? `, mostly ${nameInAnswer(merchants[0].merchant)}` : ''
    return {
      id: `pace-${name}`,
      kind: 'pace',
      title: `${nameInAnswer(name)} is running ahead`,
      body: `${formatAmount(now)} by day ${day} against ${formatAmount(before)} at the same point in ${previous.monthLabel}${mostly}.`,
      ask: `What is in ${name} in ${monthLabel}?`,
    }
  },

  function delta({ inProgress, monthLabel, day, spent, previous, typical, movers }) {
    if (!previous?.isComparable || day < daysToKnowPace) return null
    const { spentSameDay: before, least, most, monthLabel: previousLabel } = previous
    const change = spent - before
    // Beside a month that was out of the ordinary itself, a usual one is no news.
    const usual = typical?.spentSameDay ?? before
    const beyond = change > 0 ? spent - Math.max(most, usual) : Math.min(least, usual) - spent
    if (before <= 0 || beyond < 0.15 * previous.spent) return null
    const [now, then] = [spent, before].map(formatAmount)
    const [group] = movers
      .filter((mover) => mover.change !== 0 && mover.change > 0 === change > 0)
      .sort((one, other) => Math.abs(other.change) - Math.abs(one.change))
    const figures = inProgress
      ? `${now} by day ${day} against ${then} at the same point in ${previousLabel}`
      : `${now} against ${then} in ${previousLabel}`
    return {
      id: 'delta',
      kind: 'delta',
      title: `${monthLabel} is ${change > 0 ? 'up' : 'down'} ${changeText(Math.abs(change) / before)}`,
      body: `${figures}${group ? `, mostly ${nameInAnswer(behind(group))}` : ''}.`,
      ask: `Why is ${monthLabel} ${change > 0 ? 'higher' : 'lower'} than ${previousLabel}?`,
    }
  },

  function newMerchant({ monthLabel, typical, newMerchants: [first] }) {
    if (!first || !typical || typical.months < monthsToKnowMerchants) return null
    if (first.amount < 0.03 * typical.spent) return null
    const { merchant, amount, count, category } = first
    const charges = count > 1 ? ` over ${count} charges` : ''
    const known = knownMerchantText(merchant)
    return {
      id: `new-${merchant}`,
      kind: 'new',
      title: `First charge from ${nameInAnswer(merchant)}`,
      body: `${formatAmount(amount)}${charges} in ${monthLabel}, filed under ${nameInAnswer(category)}.${known ? ` ${known}` : ''}`,
      ask: `Find all my ${merchant} transactions`,
    }
  },

  function largest({ monthLabel, largestOnce, typical }) {
    if (!largestOnce || !typical || typical.months < monthsToKnowBills) return null
    const { merchant, amount, date, category } = largestOnce
    if (amount < 0.1 * typical.spent) return null
    return {
      id: `largest-${merchant}`,
      kind: 'largest',
      title: `Biggest one-off charge: ${nameInAnswer(merchant)}`,
      body: `${formatAmount(amount)} on ${shortDayLabel(date)}, ${nameInAnswer(category)}.`,
      ask: `What were my biggest purchases in ${monthLabel}?`,
    }
  },

  function renewal({ inProgress, upcoming }, today) {
    // What came twice may have been two visits, and what comes each week is no news.
    const [next] = upcoming
      .filter(({ provisional, cadence }) => !provisional && !oftenDue.includes(cadence))
      .filter(({ nextDate }) => today <= nextDate && daysBetween(today, nextDate) <= 10)
      .sort((one, other) => other.amount - one.amount)
    if (!inProgress || !next) return null
    const { merchant, nextDate, lastDate, lastAmount, amount, cadence, variable, prices } = next
    const varies = variable || prices > mostListPrices
    const lastDay = shortDayLabel(lastDate)
    return {
      id: `due-${merchant}`,
      kind: 'renewal',
      title: `${nameInAnswer(merchant)} due around ${shortDayLabel(nextDate)}`,
      body: varies
        ? `Last time it was ${formatAmount(lastAmount)}, on ${lastDay}.`
        : `${formatAmount(amount)} ${cadences.get(cadence)!.words}, last charged on ${lastDay}.`,
      ask: `Show ${merchant} by month`,
    }
  },
]

/** What made a group change: in one for all that is not filed, the largest merchant says more than its name. */
function behind({ name, merchants: [first] }: GroupMove): string {
  return first && ['Other', 'Uncategorised'].includes(name) ? first.merchant : name
}

/** "30%", or "3.5 times" where a percentage would be hard to read. */
function changeText(share: number): string {
  return share >= 2 ? `${Math.round((share + 1) * 10) / 10} times` : `${Math.round(share * 100)}%`
}
