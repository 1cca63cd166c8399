/*
 * Turns a value and its base into a coloured pill: muted without a percentage or without a change,
 * `neg` for a rise, `pos` for a fall.
 */
import { Pill } from '../../controls/Pill.tsx'
import { fillTemplate } from '../../texts/templates.ts'
import { uiTexts } from '../../texts/ui-language.ts'
import { changePercent, type MonthFacts } from './tab-facts.ts'

type Props = { value: number; base: number | null | undefined; facts: MonthFacts }

/** How spending has changed against the month before. More of it reads as bad. */
export function ChangeChip({ value, base, facts }: Props) {
  const texts = uiTexts.analysis
  const percent = changePercent(value, base)
  // Must come before the comparisons: null is not above 0, so it would pass for a fall.
  if (percent === null) {
    return <Pill tone="muted">{fillTemplate(texts.noPrev, { month: facts.previousName })}</Pill>
  }
  if (percent === 0) return <Pill tone="muted">{texts.changeNone}</Pill>
  const text = percent > 0 ? texts.changeUp : texts.changeDown
  return <Pill tone={percent > 0 ? 'neg' : 'pos'}>{fillTemplate(text, { n: Math.abs(percent) })}</Pill>
}
