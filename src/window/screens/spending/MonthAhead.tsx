/*
 * Shows what is already spent in a coming month, how that stands against the plan, and a bar of
 * both. With a plan come the planned amount and the gap; without one, a link to set it up takes
 * their place. The figures are computed elsewhere and merely worded here.
 */
import type { ReactNode } from 'react'
import type { MonthFigures } from '../../../payloads/month-figures.ts'
import { SpendingBar } from '../../charts/SpendingBar.tsx'
import { layoutSpendingBar } from '../../charts/spending-bar.ts'
import { LeadFigure } from '../../controls/LeadFigure.tsx'
import { withCents } from '../../texts/money.ts'
import { fillTemplate, pluralize } from '../../texts/templates.ts'
import { uiTexts } from '../../texts/ui-language.ts'

/**
 * `carried` changes the wording of the planned amount when above zero and is not added to it here.
 * With `daysLeft` at 0 the entry for the days is left out.
 */
type Props = { figures: MonthFigures; carried: number; daysLeft: number; onPlan: () => void }

/** The figures of a month to come, which has no days to show yet. */
export function MonthAhead({ figures, carried, daysLeft, onPlan }: Props) {
  const texts = uiTexts.spending.hero
  // `gap` is printed as it comes; `isOver` picks the words and the colour that tell which side of
  // the plan it is on.
  const { spent, planned, hasPlan, wholePlan, isOver, gap } = figures
  return (
    <>
      <p className="spent">
        <LeadFigure amount={spent} /> {texts.spent}
      </p>
      <ul>
        {hasPlan ? (
          <>
            <Stat figure={withCents(planned)}>
              {carried > 0
                ? fillTemplate(texts.plannedWithCarry, { amount: withCents(carried) })
                : texts.planned}
            </Stat>
            <Stat figure={withCents(gap)} className={isOver ? 'neg' : undefined}>
              {isOver ? texts.overBudget : texts.left}
            </Stat>
          </>
        ) : (
          <li>
            <button type="button" className="link" onClick={onPlan}>
              {texts.setUpPlan}
            </button>
          </li>
        )}
        {daysLeft > 0 && <Stat figure={daysLeft}>{pluralize(texts.daysRemaining, daysLeft)}</Stat>}
      </ul>
      <SpendingBar
        model={layoutSpendingBar(spent, planned, wholePlan !== null)}
        spent={spent}
        planned={planned}
      />
    </>
  )
}

/**
 * `children` is a single string, so a caller must choose or fill its text in one expression.
 */
function Stat(props: { figure: ReactNode; className?: string; children: string }) {
  return (
    <li className={props.className}>
      <b>{props.figure}</b> {props.children}
    </li>
  )
}
