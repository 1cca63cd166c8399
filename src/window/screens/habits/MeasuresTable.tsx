/*
 * Shows the measures of the score as rows that unfold, at most one at a time, into their
 * calculation. MeasuresTable holds both pieces of state, which row is open and whether the full
 * list is shown; Measure only draws what it is told and reports clicks. The runway is handed down
 * through each row because the calculation of one measure, the buffer, spells out its formula with
 * the runway's amounts.
 */
import { ChevronDown, ChevronRight, ChevronUp, Info } from 'lucide-react'
import { useState } from 'react'
import type { Runway } from '../../../budget/figures/runway.ts'
import type { PillarKey, ScorePillar } from '../../../budget/figures/score-pillars.ts'
import { formatMoney } from '../../texts/money.ts'
import { fillTemplate } from '../../texts/templates.ts'
import { uiTexts } from '../../texts/ui-language.ts'
import { Facts } from './Facts.tsx'
import { MeasureMeter } from './HabitDots.tsx'
import { measureTone } from './tones.ts'

type Props = { pillars: readonly ScorePillar[]; runway: Runway }

/**
 * With five measures, three rows and the button for the rest appear; with exactly three, there is
 * no button.
 */
const shownAtFirst = 3

/** The measures behind the score. One at a time shows how it is worked out. */
export function MeasuresTable({ pillars, runway }: Props) {
  const texts = uiTexts.habits.measures
  // Holding a single key is what limits the table to one open row: opening another replaces it.
  // The key outlives folding the list, so a row hidden by "show fewer" is open again when the list
  // unfolds.
  const [openKey, setOpenKey] = useState<PillarKey | null>(null)
  const [showAll, setShowAll] = useState(false)
  const MoreIcon = showAll ? ChevronUp : ChevronDown
  return (
    <section>
      <header className="sectionHead">
        <h2>{texts.title}</h2>
        <p>{texts.subtitle}</p>
      </header>
      <table className="table">
        <thead>
          <tr>
            <th>{texts.colMeasure}</th>
            <th>{texts.colObserved}</th>
            <th>{texts.colScore}</th>
            <th />
          </tr>
        </thead>
        <tbody>
          {(showAll ? pillars : pillars.slice(0, shownAtFirst)).map((pillar) => {
            // Clicking the open row sets the key to null and closes it; clicking another row moves
            // the key there.
            const isOpen = pillar.key === openKey
            return (
              <Measure
                key={pillar.key}
                pillar={pillar}
                runway={runway}
                isOpen={isOpen}
                onToggle={() => setOpenKey(isOpen ? null : pillar.key)}
              />
            )
          })}
          {pillars.length > shownAtFirst && (
            <tr className="opens">
              <td colSpan={3}>
                <button type="button" className="link" onClick={() => setShowAll(!showAll)}>
                  {showAll ? texts.showFewer : texts.viewAll}
                </button>
              </td>
              <td>
                <MoreIcon className="icon" />
              </td>
            </tr>
          )}
        </tbody>
      </table>
      <small className="remark">
        <Info className="icon" />
        {texts.note}
      </small>
    </section>
  )
}

type MeasureProps = { pillar: ScorePillar; runway: Runway; isOpen: boolean; onToggle(): void }

function Measure({ pillar, runway, isOpen, onToggle }: MeasureProps) {
  const texts = uiTexts.habits.measures
  // A null score means not measured and differs from 0. Both leave the meter unlit, but 0 is
  // printed as a figure while null gets the words for it and a remark under the headline. A score
  // of 65 lights six and a half of the ten dots.
  const { label, headline, score } = pillar
  const Chevron = isOpen ? ChevronUp : ChevronRight
  // The calculation is a second table row beside the first, hence the fragment; its cell spans all
  // four columns.
  return (
    <>
      <tr className="opens">
        <td>
          <button type="button" aria-expanded={isOpen} onClick={onToggle}>
            {label}
          </button>
        </td>
        <td>
          {headline}
          {score === null && <small>{texts.excluded}</small>}
        </td>
        <td>
          <span className="name">
            <MeasureMeter score={score} tone={measureTone(score)} />
            {score ?? <span className="muted">{texts.notMeasured}</span>}
          </span>
        </td>
        <td>
          <Chevron className="icon" />
        </td>
      </tr>
      {isOpen && (
        <tr className="calculation">
          <td colSpan={4}>
            <Calculation pillar={pillar} runway={runway} />
          </td>
        </tr>
      )}
    </>
  )
}

/**
 * The formula appears only for the buffer and only when the runway is available, since the amounts
 * it needs are read from it. The weight is stored as a fraction and shown in whole percent, 0.25
 * as 25%, after the measure's own stats. Facts uses the names as React keys, so the labels of the
 * stats must differ from each other and from that of the weight.
 */
function Calculation({ pillar, runway }: { pillar: ScorePillar; runway: Runway }) {
  const texts = uiTexts.habits
  return (
    <div>
      <small>{texts.measures.calculation}</small>
      {pillar.key === 'buffer' && runway.available && (
        <p>
          <b>
            {fillTemplate(texts.runway.formula, {
              liquid: formatMoney(runway.liquid),
              outflow: formatMoney(runway.avgOutflow),
              months: runway.runwayMonths,
            })}
          </b>
        </p>
      )}
      <p>{pillar.detail}</p>
      <Facts
        facts={[
          ...pillar.stats.map(({ label, value }): [string, string] => [label, value]),
          [texts.measures.weight, `${Math.round(pillar.weight * 100)}%`],
        ]}
      />
      <small>{pillar.analog}</small>
      <p>{pillar.improve}</p>
    </div>
  )
}
