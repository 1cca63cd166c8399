/*
 * Lists up to six merchants with their amounts and their shares of the month's purchases, above a
 * foot that sums up the biggest one and the top three. The shares are taken of the gross
 * purchases, before refunds, so basisText names that sum under the title and explains what came
 * back. Without merchants an empty box replaces both the table and the foot.
 */
import type { CSSProperties } from 'react'
import type { MonthOverview } from '../../../payloads/month-overview.ts'
import { EmptyBox } from '../../controls/EmptyBox.tsx'
import { withCents } from '../../texts/money.ts'
import { fillTemplate, pluralize } from '../../texts/templates.ts'
import { uiTexts } from '../../texts/ui-language.ts'
import { AnalysisCard } from './AnalysisCard.tsx'
import type { TabProps } from './AnalysisScreen.tsx'
import { percentText } from './amount-texts.ts'

/** The merchants that took most of the month, with their share of all purchases. */
export function WhereItWent({ overview, onGo }: TabProps) {
  const texts = uiTexts.analysis
  const { topMerchants, topThree, grossPurchases } = overview.insights
  // Nothing here guards the division, so each use first checks that grossPurchases is above 0;
  // otherwise the page would show NaN or Infinity. As an example, 100 of 400 gives 25.
  const shareOf = (amount: number) => (amount / grossPurchases) * 100
  // The foot counts the groups with spending above 0, not the merchants. It reads topMerchants[0],
  // which is why it also requires a list that is not empty.
  return (
    <AnalysisCard
      title={texts.whereItWentTitle}
      sub={basisText(overview)}
      link={texts.fullBreakdown}
      onLink={() => onGo('transactions')}
    >
      {topMerchants.length === 0 && <EmptyBox>{texts.noMerchants}</EmptyBox>}
      {topMerchants.length > 0 && (
        <table className="table shares">
          <tbody>
            {topMerchants.slice(0, 6).map(({ name, amount, color }) => (
              <tr key={name}>
                <td>
                  <span className="name">
                    <i className="dot" style={{ '--dot': color } as CSSProperties} />
                    <span>{name}</span>
                  </span>
                </td>
                <td className="figure muted">{grossPurchases > 0 && shareText(shareOf(amount))}</td>
                <td className="figure">{withCents(amount)}</td>
              </tr>
            ))}
          </tbody>
        </table>
      )}
      {topMerchants.length > 0 && grossPurchases > 0 && (
        <p className="foot">
          <span>{pluralize(texts.footCounts, overview.groups.filter(({ spent }) => spent > 0).length)}</span>
          <span>
            {fillTemplate(texts.footShares, {
              top1: Math.round(shareOf(topMerchants[0].amount)),
              top3: Math.round(shareOf(topThree)),
            })}
          </span>
        </p>
      )}
    </AnalysisCard>
  )
}

/** What the merchants' shares are of, and how much of that came back. */
function basisText({ insights, refunded, figures }: MonthOverview): string {
  const texts = uiTexts.analysis
  const basis = withCents(insights.grossPurchases)
  // Without refunds the basis alone is enough. Otherwise the text sets three amounts side by side:
  // purchases, refunds and what was spent in the end.
  if (refunded === 0) return fillTemplate(texts.whereItWentSub, { basis })
  const amounts = { basis, refunded: withCents(refunded), spent: withCents(figures.spent) }
  return fillTemplate(texts.whereItWentSubRefunds, amounts)
}

/** A merchant's share of all purchases, given in percent. */
function shareText(share: number): string {
  // The test comes before the rounding, so 0.4 and 0.7 both read as <1% and not as 0% or 1%, while
  // 1.4 becomes 1%.
  return share < 1 ? '<1%' : percentText(Math.round(share))
}
