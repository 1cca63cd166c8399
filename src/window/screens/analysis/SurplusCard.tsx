/*
 * Sets a typical income against the forecast spending and the loan payments, followed by the
 * difference and the share that is kept. The figures arrive finished in the forecast; what is
 * decided here is whether the outcome means enough to be shown. If it does not, its two rows give
 * way to a note below the table.
 */
import type { Forecast } from '../../../budget/figures/forecast.ts'
import { formatMoney } from '../../texts/money.ts'
import { uiTexts } from '../../texts/ui-language.ts'
import { AnalysisCard } from './AnalysisCard.tsx'
import { percentText } from './amount-texts.ts'

/** What is left of a typical income after the months to come. */
export function SurplusCard({ avgIncome, surplus }: Forecast) {
  const texts = uiTexts.analysis
  // savingsRate is a fraction, so 0.18 is multiplied by 100 and shown as 18 percent.
  const { forecastAvgSpend, loans, monthlySurplus, savingsRate } = surplus
  // After months without an import the forecast is nothing, and the whole income would seem to be left.
  const meaningful = surplus.meaningful && forecastAvgSpend > 0
  // An income that is not above 0 appears as a dash, and loans of 0 get no row. A difference of
  // exactly 0 still counts as positive.
  return (
    <AnalysisCard title={texts.surplusTitle} sub={texts.surplusSub}>
      <table className="table shares">
        <tbody>
          <tr>
            <td>{texts.typicalIncome}</td>
            <td className="figure">{avgIncome > 0 ? formatMoney(avgIncome) : '—'}</td>
          </tr>
          <tr>
            <td>{texts.forecastSpending}</td>
            <td className="figure">{formatMoney(forecastAvgSpend)}</td>
          </tr>
          {loans > 0 && (
            <tr>
              <td>{texts.loanPayments}</td>
              <td className="figure">{formatMoney(loans)}</td>
            </tr>
          )}
          {meaningful && (
            <>
              <tr>
                <td>
                  <b>{texts.difference}</b>
                </td>
                <td className={`figure ${monthlySurplus >= 0 ? 'pos' : 'neg'}`}>
                  <b>{formatMoney(monthlySurplus, { sign: true })}</b>
                </td>
              </tr>
              <tr>
                <td>{texts.shareKept}</td>
                <td className="figure">{percentText(Math.round(savingsRate * 100))}</td>
              </tr>
            </>
          )}
        </tbody>
      </table>
      {!meaningful && <p className="muted">{texts.surplusNotEnough}</p>}
    </AnalysisCard>
  )
}
