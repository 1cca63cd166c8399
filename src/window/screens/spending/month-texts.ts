import type { MonthFigures } from '../../../payloads/month-figures.ts'
import type { MonthOverview } from '../../../payloads/month-overview.ts'
import { categoryLabel } from '../../texts/category-label.ts'
import { uiMonthName } from '../../texts/dates.ts'
import { withCents } from '../../texts/money.ts'
import { fillTemplate, joinSentences, pluralize } from '../../texts/templates.ts'
import { uiTexts } from '../../texts/ui-language.ts'

/** What has to be known about the month's figure: rows that are not counted yet, that may still go, that are missing. */
export function monthNotes({ scheduled, pending, pendingStale, unpairedCards }: MonthOverview): string[] {
  const texts = uiTexts.spending
  const note = (forms: typeof texts.pending, { count, amount }: typeof pending) =>
    count > 0 ? pluralize(forms, count, { amount: withCents(amount) }) : ''
  const isOnlyOne = pending.count === 1 && pendingStale?.count === 1
  const stale =
    pendingStale &&
    (isOnlyOne
      ? fillTemplate(texts.pendingStale.only, { days: pendingStale.days })
      : pluralize(texts.pendingStale, pendingStale.count, { days: pendingStale.days }))
  return [
    note(texts.scheduled, scheduled),
    joinSentences(note(texts.pending, pending), pending.count > 0 && stale),
    note(texts.unpairedCards, unpairedCards),
  ].filter(Boolean)
}

/** How the running month stands against the one before; null where that is not known. */
export function comparedText({ pace, figures }: MonthOverview): string | null {
  const last = pace.lastMonthByNow
  if (!pace.running || !last || !pace.dots?.lastMonth) return null
  const { difference } = last
  const change = difference === 0 ? 'same' : difference > 0 ? 'more' : 'less'
  // That month was shorter, and all of it is compared.
  const isWhole = figures.day > last.day
  return fillTemplate(uiTexts.spending.dots[isWhole ? (`${change}Whole` as const) : change], {
    amount: withCents(Math.abs(difference)),
    month: uiMonthName(last.month),
  })
}

/** What the total of a plan hides: a target that was passed, and spending that has none. */
export function planNotes({ passed, besidePlan }: MonthFigures): string[] {
  const texts = uiTexts.spending.dots
  return [
    passed &&
      fillTemplate(passed.count > 1 ? texts.passedMost : texts.passed, {
        n: passed.count,
        name: categoryLabel(passed.name),
        amount: withCents(passed.by),
      }),
    besidePlan > 0 && fillTemplate(texts.besidePlan, { amount: withCents(besidePlan) }),
  ].filter((note) => typeof note === 'string')
}

/** What the daily dots show, for someone who does not see them. */
export function dotsDescription({ month, pace, figures }: MonthOverview, unit: string): string {
  const { spent, day, wholePlan, isRunning } = figures
  const texts = uiTexts.spending.dots
  const last = pace.dots?.lastMonth ? pace.lastMonthByNow : null
  const compared = last && day > last.day ? texts.ariaLastWhole : texts.aria
  const description = fillTemplate(isRunning ? (last ? compared : texts.ariaAlone) : texts.ariaPast, {
    month: uiMonthName(month),
    day,
    amount: withCents(spent),
    last: last && uiMonthName(last.month),
    lastAmount: last && withCents(last.amount),
    unit,
  })
  return joinSentences(
    description,
    wholePlan !== null && fillTemplate(texts.ariaPlan, { amount: withCents(wholePlan) }),
  )
}
