import { uiMonthName } from '../../texts/dates.ts'
import { formatNumber } from '../../texts/money.ts'
import { fillTemplate } from '../../texts/templates.ts'
import { uiTexts } from '../../texts/ui-language.ts'

/** A part of something, given in percent. */
export function percentText(percent: number): string {
  return `${percent < 0 ? '\u2212' : ''}${formatNumber(Math.abs(percent))}%`
}

/** "May to Oct"; one month alone by its name. */
export function monthSpan(months: readonly string[]): string {
  const [from, to] = [months.at(0), months.at(-1)]
  if (!from || !to) return ''
  if (from === to) return uiMonthName(from, true)
  return fillTemplate(uiTexts.analysis.spanTo, { from: uiMonthName(from, true), to: uiMonthName(to, true) })
}
