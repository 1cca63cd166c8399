/*
 * Lists the projected bills to come; if there are none, the charges that may turn into bills; and
 * if those are lacking too, an empty box. The second list comes from billCandidates, which leaves
 * out known merchants and charges seen more than three times.
 */
import type { MonthAnalysis } from '../../../payloads/month-analysis.ts'
import { EmptyBox } from '../../controls/EmptyBox.tsx'
import { dayLabel } from '../../texts/dates.ts'
import { withCents } from '../../texts/money.ts'
import { ownText } from '../../texts/own-text.ts'
import { fillTemplate } from '../../texts/templates.ts'
import { uiTexts } from '../../texts/ui-language.ts'
import { AnalysisCard } from './AnalysisCard.tsx'
import { billCandidates } from './bill-candidates.ts'

/** The bills to come, or what may become one. */
export function UpcomingBills(analysis: MonthAnalysis) {
  const texts = uiTexts.analysis
  const { upcoming } = analysis.projection
  const candidates = billCandidates(analysis)
  // The first candidate stands for the whole list: its presence decides whether the list is drawn,
  // and its count words the foot, with a text of its own for exactly two.
  const [first] = candidates
  // Bills are keyed by date, merchant and amount together, as one merchant may appear on several
  // dates. Candidates are keyed by merchant alone, so each may occur only once among the six at
  // most that are drawn.
  return (
    <AnalysisCard title={texts.upcomingTitle} sub={texts.upcomingSub}>
      {upcoming.length > 0 ? (
        <table className="table shares">
          <tbody>
            {upcoming.map(({ date, merchant, cadence, amount }) => (
              <tr key={`${date} ${merchant} ${amount}`}>
                <td className="muted">{dayLabel(date)}</td>
                <td>{merchant}</td>
                <td className="muted">{cadenceWord(cadence)}</td>
                <td className="figure">{withCents(amount)}</td>
              </tr>
            ))}
          </tbody>
        </table>
      ) : first ? (
        <>
          <table className="table shares">
            <tbody>
              {candidates.slice(0, 6).map(({ merchant, count, amount }) => (
                <tr key={merchant}>
                  <td>{merchant}</td>
                  <td className="muted">{fillTemplate(texts.countOfThree, { n: count })}</td>
                  <td className="figure">{withCents(amount)}</td>
                </tr>
              ))}
            </tbody>
          </table>
          <p className="foot">
            {first.count === 2
              ? texts.candidatesTwice
              : fillTemplate(texts.candidatesTimes, { n: first.count })}
          </p>
        </>
      ) : (
        <EmptyBox>{texts.noRecurring}</EmptyBox>
      )}
    </AnalysisCard>
  )
}

/**
 * A cadence without a text of its own is shown in lower case as it came, so the cell is not left
 * blank.
 */
function cadenceWord(cadence: string): string {
  return ownText(uiTexts.analysis.cadences, cadence) ?? cadence.toLowerCase()
}
