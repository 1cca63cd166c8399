/*
 * Shows a bar with a row of words under it, and chooses the words by the room there is. The
 * measured width leads to a place for the plan's label, and the lack of one leads to a merged
 * text. Until a width above zero is known, only the track is drawn.
 */
import './spending-dots.css'
import { type CSSProperties, useRef } from 'react'
import { withCents } from '../texts/money.ts'
import { fillTemplate } from '../texts/templates.ts'
import { uiTexts } from '../texts/ui-language.ts'
import { placeBarLabels, type SpendingBarModel } from './spending-bar.ts'
import { measureTextWidth, pageFont } from './text-width.ts'
import { useWidth } from './use-width.ts'

type Props = { model: SpendingBarModel; spent: number; planned: number }

/** A month's spending along its plan, red beyond it. The figures stand beside it in words, so it is not read out. */
export function SpendingBar({ model, spent, planned }: Props) {
  const bar = useRef<HTMLDivElement>(null)
  const width = useWidth(bar)
  const texts = uiTexts.spending.bar
  const planText = fillTemplate(texts.plan, { amount: withCents(planned) })
  const endText = model.end === 'plan' ? planText : model.end === 'spent' ? withCents(spent) : ''
  const mergedText = fillTemplate(texts.mergedOver, { spent: withCents(spent), planned: withCents(planned) })

  const [tick] = model.ticks
  // Three outcomes matter below: undefined when there is no tick, null when the label found no
  // place, and a number for its left edge in pixels. Only null leads to the merged text.
  const planX = tick && planLabelX(width, endText, planText, tick.at)
  // The plan's words found no place of their own.
  const isMerged = model.end === 'spent' && planX === null
  return (
    <div ref={bar} className="spendingBar" aria-hidden="true">
      <div
        className="track"
        style={{ '--within': `${model.blueW}%`, '--all': `${model.blueW + model.redW}%` } as CSSProperties}
      >
        {tick && <b style={{ left: `${tick.at}%` }} />}
      </div>
      {width > 0 && (tick || model.end) && (
        <p>
          {typeof planX === 'number' && <span style={{ left: planX }}>{planText}</span>}
          <span>{isMerged ? mergedText : endText}</span>
        </p>
      )}
    </div>
  )
}

/**
 * The tick is a percentage: at 80 in a row 500 wide, the label is anchored at 400. The result is
 * looked up by the label's id, so the two must stay the same word.
 */
function planLabelX(rowWidth: number, endText: string, planText: string, at: number): number | null {
  const width = (text: string) => measureTextWidth(text, 12, 450, pageFont())
  const label = { id: 'plan', anchor: (at / 100) * rowWidth, width: width(planText), priority: 2 }
  return placeBarLabels(rowWidth, width(endText), [label]).plan
}
