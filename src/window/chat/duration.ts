/*
 * Turns a count of milliseconds into words in the window's language, with formatters kept in a map
 * for reuse.
 */
import { currentUiLanguage } from '../texts/ui-language.ts'

/** "0.85 seconds", "12 seconds", "1.5 minutes" in the window's language; nothing for what is no span of time. */
export function formatDuration(ms: number): string {
  if (!Number.isFinite(ms) || ms < 0) return ''
  if (ms >= 60_000) return durationFormat('minute', 1).format(ms / 60_000)
  // 850 ms gives two decimals, 12,000 ms none; 59,999 ms still comes here and rounds to 60
  // seconds.
  return durationFormat('second', ms < 10_000 ? 2 : 0).format(ms / 1000)
}

const formats = new Map<string, Intl.NumberFormat>()

function durationFormat(unit: string, decimals: number): Intl.NumberFormat {
  const language = currentUiLanguage()
  // With the language in the key, a switch gets new formatters.
  const key = `${language} ${unit} ${decimals}`
  const format =
    formats.get(key) ??
    new Intl.NumberFormat(language, {
      style: 'unit',
      unit,
      unitDisplay: 'long',
      minimumFractionDigits: decimals,
      maximumFractionDigits: decimals,
    })
  formats.set(key, format)
  return format
}
