import type { RuleMatchRow } from './rule-conditions.ts'

const patternCacheLimit = 2000
const maxPatternChars = 512
// An old pattern may take very long on a long text, and none needs more than this of it.
const maxTextChars = 512

const processorPrefix = /^(?:TST|SQ|PY|PP|IC|DD|CKE|SP|APL|AMZN|PAYPAL|GOOGLE|STRIPE|TOAST)\s?\*\s*/i

const compiledPatterns = new Map<string, RegExp | null>()

/** Whether a rule of an older version, which holds regular expressions, matches the row. */
export function legacyPatternMatches(
  rule: { merchant_pattern?: string | null; description_pattern?: string | null },
  row: Pick<RuleMatchRow, 'name' | 'merchant' | 'merchant_raw'>,
): boolean {
  const merchantPattern = compilePattern(rule.merchant_pattern)
  if (merchantPattern && legacyTexts(row).some((text) => merchantPattern.test(text))) return true
  return compilePattern(rule.description_pattern)?.test(row.name.slice(0, maxTextChars)) ?? false
}

function legacyTexts({
  merchant,
  merchant_raw,
  name,
}: Pick<RuleMatchRow, 'name' | 'merchant' | 'merchant_raw'>): string[] {
  const texts = [merchant, merchant_raw, name]
    .filter((text) => !!text)
    .map((text) => text!.slice(0, maxTextChars))
  return texts.flatMap((text) => [text, text.replace(processorPrefix, '').trim()])
}

/** Null for a pattern that cannot be used: too long, or no regular expression. */
function compilePattern(pattern: string | null | undefined): RegExp | null {
  if (!pattern || pattern.length > maxPatternChars) return null
  const known = compiledPatterns.get(pattern)
  if (known !== undefined) return known
  if (compiledPatterns.size > patternCacheLimit) compiledPatterns.clear()
  let compiled: RegExp | null = null
  try {
    // Without the flag "u", which refuses escapes that old patterns may hold.
    compiled = new RegExp(pattern, 'i')
  } catch {}
  compiledPatterns.set(pattern, compiled)
  return compiled
}

/** The plain text of a legacy pattern, to be shown: without its anchor, its word end and its escapes. */
export function legacyPatternText(pattern: string | null | undefined): string {
  return (pattern ?? '')
    .replace(/^\^/, '')
    .replace(/\(\\s\|\$\|#\|-\)$/, '')
    .replace(/\\(.)/g, '$1')
}
