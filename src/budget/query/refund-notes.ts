import { roundMoney } from '../money/money-format.ts'
import { formatWorksheetMoney } from './claims.ts'
import type { Sides } from './measures.ts'
import { groupNouns } from './sentence-words.ts'
import type { Worksheet } from './worksheet.ts'

// Refunds count against the purchases of their category and month. Each note here tells where a reader who adds up the
// rows would come to another figure.

/** What came back of the purchases behind a figure of spending or of money out, which is `whole`. */
export function refundsNote(
  worksheet: Worksheet,
  { purchases, refunds, signed }: Sides,
  whole: number,
): string {
  const money = (amount: number, metric: 'purchases' | 'refunds') =>
    formatWorksheetMoney(amount, worksheet, metric, metric)
  if (purchases === 0) return `Nothing was bought, and ${money(refunds, 'refunds')} came back as refunds.`
  const what = worksheet.metric === 'spend' ? 'Purchases' : 'Charges'
  const text = `${what} came to ${money(purchases, 'purchases')}; ${money(refunds, 'refunds')} came back as refunds.`
  return whole - signed < 0.005 ? text : `${text} A refund lowers only its own category in its own month.`
}

/** Why merchants or accounts add up to more than the figure of them all. */
export function sharedRefundsNote(worksheet: Worksheet, beyond: number): string {
  const [, groups] = groupNouns[worksheet.groupBy]
  const more = formatWorksheetMoney(roundMoney(beyond), worksheet, 'beyond whole', 'rows')
  const why =
    worksheet.metric === 'income'
      ? 'what was taken back counts against all that came in'
      : 'a refund counts against everything bought in its category'
  return `The ${groups} add up to ${more} more, because ${why}.`
}
