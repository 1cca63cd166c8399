import type { DateRange } from '../../../import/import-records.ts'
import { dateSpanLabel, dayLabel } from '../../texts/dates.ts'
import { fillTemplate } from '../../texts/templates.ts'
import { uiTexts } from '../../texts/ui-language.ts'

/** The days from the first to the last. The years matter only where there are two. */
export function daySpan({ first, last }: DateRange): string {
  if (first === last) return dayLabel(first)
  if (first.slice(0, 4) !== last.slice(0, 4)) return dateSpanLabel(first, last)
  return fillTemplate(uiTexts.imports.range, { first: dayLabel(first), last: dayLabel(last) })
}
