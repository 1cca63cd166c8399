/*
 * Shows the score as a figure and a hundred dots, coloured by its band, with a few facts below.
 * Without a score or a band, only the heading and the reason remain. The button swaps the sentence
 * under the dots for the note on the method and back; nothing else changes.
 */
import { useState } from 'react'
import type { ScoreCard } from '../../../budget/figures/score.ts'
import { fillTemplate, pluralize } from '../../texts/templates.ts'
import { uiTexts } from '../../texts/ui-language.ts'
import { Facts } from './Facts.tsx'
import { ScoreDots } from './HabitDots.tsx'
import { bandTones } from './tones.ts'

/** The score out of a hundred, and on request how it comes about. */
export function ScoreSection({ score: card }: { score: ScoreCard }) {
  const texts = uiTexts.habits.score
  const [showMethod, setShowMethod] = useState(false)
  const { score, band, pillars } = card
  // Both are tested because the band picks the tone and the label further down, and neither can be
  // looked up with null.
  if (score === null || band === null) {
    return (
      <section>
        <header className="sectionHead">
          <h2>{texts.title}</h2>
          <p>{card.reason}</p>
        </header>
      </section>
    )
  }

  const tone = bandTones[band]
  // Counts measures with a score, and 0 is one: scores of 80, 0 and null give 2 of 3.
  const measured = pillars.filter((pillar) => pillar.score !== null).length
  return (
    <section className="answer">
      <header className="sectionHead">
        <h2>{texts.title}</h2>
        <button type="button" className="link" onClick={() => setShowMethod(!showMethod)}>
          {showMethod ? texts.hideMethod : texts.howScored}
        </button>
      </header>
      <p className="big">
        <strong>{score}</strong> {texts.outOf}
      </p>
      <ScoreDots score={score} tone={tone} />
      <p className="lede">{showMethod ? card.methodology.note : texts.lede}</p>
      <Facts
        facts={[
          [
            texts.band,
            <span key="band" className={tone}>
              {uiTexts.habits.bands[band]}
            </span>,
          ],
          [texts.measured, fillTemplate(texts.measuredValue, { n: measured, total: pillars.length })],
          [texts.history, pluralize(uiTexts.habits.monthsCount, card.monthsOfData)],
        ]}
      />
    </section>
  )
}
