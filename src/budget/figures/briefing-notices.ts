import { daysBetween, monthOf } from '../../bridge/days.ts'
import type { Language } from '../../state/language.ts'
import { formatAmount } from '../money/money-format.ts'
import { knownMerchantText } from '../names/known-merchants.ts'
import type { MonthBriefing } from './briefing.ts'
import type { GroupMove } from './briefing-months.ts'
import type { BriefingStream } from './briefing-streams.ts'
import { timesAYear } from './cadences.ts'
import { type NoticeTexts, noticeTextsIn } from './notice-texts.ts'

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
type Notice = (briefing: Briefing, today: string, texts: NoticeTexts) => BriefingNotice | null

const mostNotices = 3

/** The most pressing notices of a month. What they ask is English in every language. */
export function briefingNotices(
  briefing: Briefing,
  today: string,
  language: Language = 'en',
): BriefingNotice[] {
  // A month to come holds a few scheduled rows, and nothing can be told by them.
  if (briefing.month > monthOf(today)) return []
  const texts = noticeTextsIn(language)
  const found = new Map<string, BriefingNotice>()
  for (const notice of notices) {
    const made = notice(briefing, today, texts)
    // One card for a merchant or a category: its id ends with it.
    const about = made?.id.replace(/^\w+-/, '')
    if (made && about && !found.has(about)) found.set(about, made)
  }
  return [...found.values()].slice(0, mostNotices)
}

/** So many whole months a ledger must hold before a merchant is new to it, and before rent is known to repeat. */
const monthsToKnowMerchants = 6
const monthsToKnowBills = 3

/** In the first days of a month one trip to the shop makes it look dear. */
const daysToKnowPace = 7

/** The most pressing first. */
const notices: readonly Notice[] = [
  function duplicate({ month, monthLabel, duplicates: [double], typical }, _today, texts) {
    // Two tickets for the tram are no reason to look.
    if (!double || !typical || double.amount < 0.005 * typical.spent) return null
    const { merchant, amount, dates } = double
    const [earlier, later] = dates
    return {
      id: `dup-${merchant}`,
      kind: 'duplicate',
      title: texts.duplicate.title(merchant),
      body: texts.duplicate.body(formatAmount(amount), earlier, later),
      ask: `Find all my ${merchant} transactions${monthOf(dates[0]) === month ? ` in ${monthLabel}` : ''}`,
    }
  },

  function price({ month, streams }, _today, texts) {
    const stream = streams.find((each) => isDearerOrCheaper(each, month))
    if (!stream) return null
    const { merchant, amount, steps, usual, cadence, lastDate } = stream
    const priceBefore = steps ? steps.at(-2)!.price : usual
    const [now, before] = [amount, priceBefore].map(formatAmount)
    const change = !steps ? 'varies' : amount > priceBefore ? 'up' : 'down'
    return {
      id: `price-${merchant}`,
      kind: 'price',
      title: texts.price.title(merchant, change),
      body: steps ? texts.price.moved(before, now, cadence) : texts.price.varies(now, lastDate, before),
      ask: `Show ${merchant} by month`,
    }
  },

  function over({ monthLabel, plan }, _today, texts) {
    const [line, ...others] = plan?.over ?? []
    if (!line) return null
    return {
      id: `over-${line.name}`,
      kind: 'over',
      title: texts.over.title(line.name),
      body: texts.over.body(formatAmount(line.spent), formatAmount(line.planned), others.length),
      ask: `Which categories are over plan in ${monthLabel}?`,
    }
  },

  function pace({ inProgress, monthLabel, day, previous, movers }, _today, texts) {
    if (!inProgress || day < daysToKnowPace || !previous?.isComparable) return null
    const mover = movers.find(({ now, before, most, usual, largest }) => {
      const known = Math.max(before, most, usual ?? 0)
      // One charge alone is no pace, and a card of its own tells it.
      return now - known >= 0.05 * previous.spent && now - largest >= Math.max(1.5 * known, now / 3)
    })
    if (!mover) return null
    const { name, now, before, merchants } = mover
    const [then, merchant] = [formatAmount(before), merchants.at(0)?.merchant]
    return {
      id: `pace-${name}`,
      kind: 'pace',
      title: texts.pace.title(name),
      body: texts.pace.body(formatAmount(now), day, then, previous.month, merchant),
      ask: `What is in ${name} in ${monthLabel}?`,
    }
  },

  function delta({ month, inProgress, monthLabel, day, spent, previous, typical, movers }, _today, texts) {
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
    const mostly = group && behind(group)
    return {
      id: 'delta',
      kind: 'delta',
      title: texts.delta.title(month, change > 0, changeBy(Math.abs(change) / before)),
      body: texts.delta.body(now, then, previous.month, inProgress ? day : null, mostly),
      ask: `Why is ${monthLabel} ${change > 0 ? 'higher' : 'lower'} than ${previousLabel}?`,
    }
  },

  function newMerchant({ month, typical, newMerchants: [first] }, _today, texts) {
    if (!first || !typical || typical.months < monthsToKnowMerchants) return null
    if (first.amount < 0.03 * typical.spent) return null
    const { merchant, amount, count, category } = first
    return {
      id: `new-${merchant}`,
      kind: 'new',
      title: texts.newMerchant.title(merchant),
      body: texts.newMerchant.body(formatAmount(amount), count, month, category, knownMerchantText(merchant)),
      ask: `Find all my ${merchant} transactions`,
    }
  },

  function largest({ monthLabel, largestOnce, typical }, _today, texts) {
    if (!largestOnce || !typical || typical.months < monthsToKnowBills) return null
    const { merchant, amount, date, category } = largestOnce
    if (amount < 0.1 * typical.spent) return null
    return {
      id: `largest-${merchant}`,
      kind: 'largest',
      title: texts.largest.title(merchant),
      body: texts.largest.body(formatAmount(amount), date, category),
      ask: `What were my biggest purchases in ${monthLabel}?`,
    }
  },

  function renewal({ inProgress, upcoming }, today, texts) {
    // What came twice may have been two visits, and what comes each week is no news.
    const [next] = upcoming
      .filter(({ provisional, cadence }) => !provisional && timesAYear(cadence) <= 13)
      .filter(({ nextDate }) => today <= nextDate && daysBetween(today, nextDate) <= 10)
      .sort((one, other) => other.amount - one.amount)
    if (!inProgress || !next) return null
    const { merchant, nextDate, lastDate, amount, cadence, steps } = next
    return {
      id: `due-${merchant}`,
      kind: 'renewal',
      title: texts.renewal.title(merchant, nextDate),
      body: steps
        ? texts.renewal.steady(formatAmount(amount), cadence, lastDate)
        : texts.renewal.varies(formatAmount(amount), lastDate),
      ask: `Show ${merchant} by month`,
    }
  },
]

/** Whether a charge got another price in a month. One that varies is news when it is above all those of a year. */
function isDearerOrCheaper({ steps, isPeak, lastDate }: BriefingStream, month: string): boolean {
  const since = steps ? steps.length > 1 && steps.at(-1)!.since : isPeak && lastDate
  return since !== false && monthOf(since) === month
}

/** What made a group change: in one for all that is not filed, the largest merchant says more than its name. */
function behind({ name, merchants: [first] }: GroupMove): string {
  return first && ['Other', 'Uncategorised'].includes(name) ? first.merchant : name
}

/** In percent, or in times as much where a percentage would be hard to read. */
function changeBy(share: number): { times: number } | { percent: number } {
  return share >= 2 ? { times: Math.round((share + 1) * 10) / 10 } : { percent: Math.round(share * 100) }
}
