/*
 * Writes the heading for a month with dots and one line on its plan and its days. A running month
 * shows its day and length, a past one only its label. Without a plan, a link that calls onPlan
 * stands where the amount left or over would be.
 */
import type { MonthFigures } from '../../../payloads/month-figures.ts'
import { uiMonthLabel, uiMonthName } from '../../texts/dates.ts'
import { withCents } from '../../texts/money.ts'
import { fillTemplate, pluralize } from '../../texts/templates.ts'
import { uiTexts } from '../../texts/ui-language.ts'

type Props = { month: string; figures: MonthFigures; onPlan: () => void }

/** The month and the day it has come to, and what is left of its plan and its days. */
export function SpendingDotsHeader({ month, figures, onPlan }: Props) {
  const texts = uiTexts.spending.dots
  const { isRunning, day, length, planned, hasPlan, wholePlan, isOver, gap } = figures
  // Used only while the month runs. Day 28 of 30 leaves 2 to go; day 30 leaves 0, which brings up
  // the last-day text instead.
  const daysLeft = length - day
  // Both sources hold an over and a left text, so isOver can choose between them the same way
  // whichever is taken.
  const planTexts = wholePlan === null ? texts.ofPart : texts
  return (
    <header>
      <h2>
        {isRunning
          ? fillTemplate(texts.head, { month: uiMonthName(month), day, days: length })
          : uiMonthLabel(month)}
      </h2>
      <p>
        {hasPlan ? (
          <b className={isOver ? 'neg' : undefined}>
            {fillTemplate(isOver ? planTexts.over : planTexts.left, {
              amount: withCents(gap),
              planned: withCents(planned),
            })}
          </b>
        ) : (
          <button type="button" className="link" onClick={onPlan}>
            {uiTexts.spending.hero.setUpPlan}
          </button>
        )}
        {isRunning && texts.join + (daysLeft > 0 ? pluralize(texts.toGo, daysLeft) : texts.lastDay)}
      </p>
    </header>
  )
}
