/*
 * Draws a card for each category that categoriesUnderPressure picks, which is three at most with
 * the most pressed first, and nothing at all when it picks none. The month's total spending goes
 * along to the cards, because a category without a plan is measured by it. Whether there is a
 * plan, and whether anything of it is left, decides a card's colour, texts and bar.
 */
import type { CSSProperties } from 'react'
import { Pill } from '../../controls/Pill.tsx'
import { Progress } from '../../controls/Progress.tsx'
import { categoryLabel } from '../../texts/category-label.ts'
import { withCents } from '../../texts/money.ts'
import { fillTemplate } from '../../texts/templates.ts'
import { uiTexts } from '../../texts/ui-language.ts'
import type { TabProps } from './AnalysisScreen.tsx'
import { categoriesUnderPressure, type PressedCategory } from './pressure.ts'

/** The categories that are close to their plan, beyond it, or without one. */
export function PressureCards({ overview, onGo }: TabProps) {
  const pressed = categoriesUnderPressure(overview.groups)
  if (pressed.length === 0) return null
  return (
    <div className="pressure">
      {pressed.map((category) => (
        <PressureCard
          key={category.id}
          category={category}
          monthSpent={overview.figures.spent}
          onTarget={() => onGo('spending')}
        />
      ))}
    </div>
  )
}

type Props = { category: PressedCategory; monthSpent: number; onTarget: () => void }

function PressureCard({ category, monthSpent, onTarget }: Props) {
  const texts = uiTexts.analysis
  const { name, color, planned, spent, remaining: left } = category
  const hasPlan = planned > 0
  // This tone counts only with a plan; without one the card keeps the category's own colour.
  const tone = left < 0 ? 'var(--over-fill)' : 'var(--warning-fill)'
  const fill = hasPlan ? tone : color
  // With a plan, 90 spent of 100 gives 0.9. Without one, 50 in a month of 400 gives 0.125, drawn
  // as 13 percent. The floor of 1 keeps the divisor positive when the month's total is 0 or less,
  // and the bar below stops at 100 percent.
  const share = spent / (hasPlan ? planned : Math.max(1, monthSpent))
  // The sign is dropped because the chosen text tells the direction: -20 reads as over by 20.
  const amounts = { amount: withCents(Math.abs(left)), spent: withCents(spent), planned: withCents(planned) }
  return (
    <section className="card" style={{ '--dot': fill, '--tone-fill': fill } as CSSProperties}>
      <header>
        <span className="name">
          <i className="dot" />
          <b>{categoryLabel(name)}</b>
        </span>
        {hasPlan ? (
          <Pill tone={left < 0 ? 'neg' : 'muted'}>
            {fillTemplate(left < 0 ? texts.overBy : texts.leftBy, amounts)}
          </Pill>
        ) : (
          <Pill tone="muted">{texts.noTarget}</Pill>
        )}
      </header>
      <Progress percent={Math.round(Math.min(1, share) * 100)} label={categoryLabel(name)} />
      <p>
        <span>
          {hasPlan
            ? fillTemplate(texts.spentOfPlanned, amounts)
            : fillTemplate(texts.unplanned, { amount: withCents(spent) })}
        </span>
        <button type="button" className="link" onClick={onTarget}>
          {hasPlan ? texts.reviewTarget : texts.setTarget}
        </button>
      </p>
    </section>
  )
}
