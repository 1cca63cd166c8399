import { currencySymbolPattern, currencyWordsPattern } from '../../../budget/money/money-text.ts'
import { readAmountBounds, withoutAmountBounds } from '../../reader/amount-bounds.ts'
import { byRegion, words } from '../../reader/wording.ts'
import type { WorksheetEdit } from '../edits.ts'
import type { FollowUp, PartReading } from '../follow-up.ts'

/** "Over $20", "only those under $50". */
export function boundsAsked({ text, plan }: FollowUp): PartReading {
  const found = readAmountBounds(text, plan)
  if (!found) return null
  const { minAmount, minInclusive = false, maxAmount, maxInclusive = false } = found
  const replace = onlyBound.test(text) && { replace: true as const }
  const edits: WorksheetEdit[] = []
  if (minAmount !== undefined) {
    edits.push({ op: 'threshold', bound: 'min', amount: minAmount, inclusive: minInclusive, ...replace })
  }
  if (maxAmount !== undefined) {
    const isSecond = edits.length > 0
    edits.push({
      op: 'threshold',
      bound: 'max',
      amount: maxAmount,
      inclusive: maxInclusive,
      ...(!isSecond && replace),
    })
  }
  return { edits, rest: withoutAmountBounds(text, plan).replace(currencyMark(), ' ') }
}

const currencyMark = byRegion(
  () => new RegExp(`(?<!\\p{L})(?:${currencySymbolPattern()}|${currencyWordsPattern()}|円)(?!\\p{L})`, 'giu'),
)
const onlyBound = words('only|just')
