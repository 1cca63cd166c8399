/*
 * Decides whether a bare number in a message is a year, and returns its span or null. The text on
 * both sides is tested for signs of money first, then for time words, and last the number is held
 * against the known months. Money patterns are built once per region code and kept for later
 * calls.
 */
import { currencySymbolPattern, currencyWordsPattern } from '../../budget/money/money-text.ts'
import { currentRegion } from '../../budget/money/regions.ts'
import { type Groups, type Moment, yearSoFar } from './near-times.ts'
import { type Span, wholeYear } from './spans.ts'

/** A number is a year when nothing around it says that it is an amount or belongs to a name. */
export function yearByNumber({ bare }: Groups, moment: Moment, match: RegExpExecArray): Span | null {
  const before = match.input.slice(0, match.index)
  const after = match.input.slice(match.index + bare.length)
  if (amountBefore().test(before) || amountAfter().test(after)) return null
  const number = Number(bare)
  // A time word settles it: "in 1999" is a year however far it lies from the known months.
  if (!timeWordBefore.test(before)) {
    if (/\bat\s$/.test(before) || !freeBehindYear.test(after)) return null
    // Somebody who types "2000 at the cinema" means money.
    const known = moment.months.map((month) => Number(month.slice(0, 4)))
    // With months from 2023 on and 2026 as the current year, 2022 to 2027 pass and 2000 does not.
    // Without months there is no range to hold it to.
    if (known.length > 0 && (number < Math.min(...known) - 1 || number > moment.year + 1)) return null
  }
  return number === moment.year ? yearSoFar(moment) : wholeYear(number)
}

const timeWordBefore =
  /\b(?:in|during|since|before|after|until|till|from|to|than|vs\.?|versus|all of|of|and)\s+$/
const freeBehindYear =
  /^(?!\s+(?!(?:in|on|at|for|to|and|or|so|was|were|is|are|vs|versus|compared|than|by|per|with|from|across|over|during|until|through|please|spending|spend|spent|income|expenses?|budget|savings|net|cash|money|total|totals|purchases|transactions|how|what|did|i|we|only|too)\b)\p{L})/u

// The marks and words of money depend on the country.
const amountPatterns = new Map<string, { before: RegExp; after: RegExp }>()

/**
 * The region is read on each call, so a change of region selects other patterns.
 */
function amountPattern(): { before: RegExp; after: RegExp } {
  const { code } = currentRegion()
  const known = amountPatterns.get(code)
  if (known) return known
  const patterns = {
    before: new RegExp(`(?:${currencySymbolPattern()}|[\\d.,])\\s?$`, 'u'),
    after: new RegExp(
      `^\\s*(?:${currencySymbolPattern()}|${currencyWordsPattern()}\\b|%|usd\\b|eur\\b|jpy\\b)`,
      'u',
    ),
  }
  amountPatterns.set(code, patterns)
  return patterns
}

function amountBefore(): RegExp {
  return amountPattern().before
}

function amountAfter(): RegExp {
  return amountPattern().after
}
