/*
 * Lays out one month's spending from a single overview payload. Whether pace.dots is there decides
 * both the heading and the body: with dots, SpendingDotsHeader and SpendingDotsBody stand around
 * the notes; without them, a plain month heading and MonthAhead take their places. Both places
 * test the same value, so they have to change together.
 */
import type { MonthOverview } from '../../../payloads/month-overview.ts'
import { LeftOutLine } from '../../controls/LeftOutLine.tsx'
import { uiMonthLabel } from '../../texts/dates.ts'
import { withCents } from '../../texts/money.ts'
import { fillTemplate } from '../../texts/templates.ts'
import { uiTexts } from '../../texts/ui-language.ts'
import { MonthAhead } from './MonthAhead.tsx'
import { monthNotes } from './month-texts.ts'
import { SpendingDotsBody } from './SpendingDotsBody.tsx'
import { SpendingDotsHeader } from './SpendingDotsHeader.tsx'

type Props = { overview: MonthOverview; onPlan: () => void }

/** The month itself: what was spent, what has to be known about it, and how it grew. */
export function MonthSection({ overview, onPlan }: Props) {
  const { month, figures, summary, pace, leftOut } = overview
  // Without autoRollover the notice about last month's amounts is left out. Of totals only the
  // rollover is used, and only for MonthAhead, since SpendingDotsBody takes it from the overview
  // itself.
  const { autoRollover, totals } = summary
  return (
    <section className="spending">
      {autoRollover && (
        <p className="notice">
          {fillTemplate(uiTexts.spending.carried, {
            month: uiMonthLabel(autoRollover.fromMonth),
            spent: withCents(autoRollover.prevSpent),
            planned: withCents(autoRollover.prevPlanned),
          })}
        </p>
      )}
      {pace.dots ? (
        <SpendingDotsHeader month={month} figures={figures} onPlan={onPlan} />
      ) : (
        <header>
          <h2>{uiMonthLabel(month)}</h2>
        </header>
      )}
      <div className="aside">
        {monthNotes(overview).map((note) => (
          <p key={note}>{note}</p>
        ))}
        <LeftOutLine leftOut={leftOut} />
      </div>
      {pace.dots ? (
        <SpendingDotsBody overview={overview} dots={pace.dots} />
      ) : (
        <MonthAhead
          figures={figures}
          carried={totals.rollover}
          daysLeft={pace.daysRemaining}
          onPlan={onPlan}
        />
      )}
    </section>
  )
}
