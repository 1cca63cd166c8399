import { pluralize } from '../texts/templates.ts'
import { uiTexts } from '../texts/ui-language.ts'

/** How long ago something was, in whole minutes, hours or days. */
export function timeAgo(time: number, now = Date.now()): string {
  const { justNow, minutes, hours, days } = uiTexts.settings.ago
  const m = Math.round((now - time) / 60_000)
  if (m < 1) return justNow
  if (m < 60) return pluralize(minutes, m)
  const h = Math.round(m / 60)
  return h < 24 ? pluralize(hours, h) : pluralize(days, Math.round(h / 24))
}
