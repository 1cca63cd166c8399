import type { MonthOverview } from '../../../payloads/month-overview.ts'
import { fillTemplate } from '../../texts/templates.ts'
import { uiTexts } from '../../texts/ui-language.ts'
import { roundAmount } from '../spending/month-head.ts'
import { percentText, withCents } from './amount-texts.ts'

/** What the merchants' shares are of, and how much of that came back. */
export function basisText({
  insights,
  summary,
  totals,
}: Pick<MonthOverview, 'insights' | 'summary' | 'totals'>): string {
  const texts = uiTexts.analysis
  const { spent } = summary.totals
  const basis = withCents(insights.grossPurchases)
  const refunded = roundAmount(insights.grossPurchases - spent)
  // Purchases without a category are in no spending either, and nobody gave that money back.
  const cameBack = refunded > 0 && refunded <= roundAmount(totals.refunds - totals.refundCredit)
  if (!cameBack) return fillTemplate(texts.whereItWentSub, { basis })
  const amounts = { basis, refunded: withCents(refunded), spent: withCents(spent) }
  return fillTemplate(texts.whereItWentSubRefunds, amounts)
}

/** A merchant's share of all purchases, given in percent. */
export function shareText(share: number): string {
  return share < 1 ? '<1%' : percentText(Math.round(share))
}
