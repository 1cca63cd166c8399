import type { CSSProperties } from 'react'
import { EmptyBox } from '../../controls/EmptyBox.tsx'
import { fillTemplate } from '../../texts/templates.ts'
import { uiTexts } from '../../texts/ui-language.ts'
import { AnalysisCard } from './AnalysisCard.tsx'
import type { TabProps } from './AnalysisScreen.tsx'
import { withCents } from './amount-texts.ts'
import { basisText, shareText } from './where-it-went.ts'

/** The merchants that took most of the month, with their share of all purchases. */
export function WhereItWent({ overview, onGo }: TabProps) {
  const texts = uiTexts.analysis
  const { topMerchants, grossPurchases } = overview.insights
  const shareOf = (amount: number) => (amount / grossPurchases) * 100
  const topShare = (count: number) =>
    Math.round(shareOf(topMerchants.slice(0, count).reduce((sum, { amount }) => sum + amount, 0)))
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
          <span>
            {fillTemplate(texts.footCounts, {
              categories: overview.groups.filter(({ spent }) => spent > 0).length,
              merchants: topMerchants.length,
            })}
          </span>
          <span>{fillTemplate(texts.footShares, { top1: topShare(1), top3: topShare(3) })}</span>
        </p>
      )}
    </AnalysisCard>
  )
}
