import { formatNumber } from './money.ts'
import { type PluralForms, pluralize, type TemplateValues } from './templates.ts'

/** The form for this count, which is written as the ledger's country writes its numbers. */
export function countText(forms: PluralForms, count: number, values: TemplateValues = {}): string {
  return pluralize(forms, count, { n: formatNumber(count), ...values })
}
