/*
 * Shows a month's income, expenses and net as a list of amounts. The totals arrive ready in the
 * overview and are just formatted here, with no sums of its own. Refund credits and the hint on
 * expenses appear for amounts above zero, and a button can hand a question about the month to the
 * chat.
 */
import type { MonthOverview } from '../../../payloads/month-overview.ts'
import { englishMonthLabel, uiMonthLabel } from '../../texts/dates.ts'
import { withCents } from '../../texts/money.ts'
import { fillTemplate } from '../../texts/templates.ts'
import { uiTexts } from '../../texts/ui-language.ts'
import { Explained } from './Explained.tsx'

type Props = {
  overview: MonthOverview
  /** Without it there is no chat to ask. */
  onAsk?: (question: string) => void
}

/** The month's money in and out, and what is left between them. */
export function CashBox({ overview: { month, totals, figures }, onAsk }: Props) {
  const texts = uiTexts.spending.cash
  // `net` is marked as positive above zero alone, so a month that comes out at exactly 0 looks
  // like one below it. `beyondSpending` is not a line of its own: it fills the hint beside the
  // expenses.
  const { net, beyondSpending } = totals
  return (
    <section className="card filled cash">
      <header className="sectionHead">
        <h2>{texts.title}</h2>
      </header>
      <dl>
        <dt>{texts.in}</dt>
        <dd className="figure">{withCents(totals.income)}</dd>
        {totals.refundCredit > 0 && (
          <>
            <dt className="name">
              {texts.refundCredits}
              <Explained text={texts.refundHint} />
            </dt>
            <dd className="figure">{withCents(totals.refundCredit)}</dd>
          </>
        )}
        <dt className="name">
          {texts.out}
          {beyondSpending > 0 && (
            <Explained text={fillTemplate(texts.outHint, { amount: withCents(beyondSpending) })} />
          )}
        </dt>
        <dd className="figure">{withCents(totals.expenses)}</dd>
        <dt className="net">{texts.net}</dt>
        <dd className={net > 0 ? 'figure net pos' : 'figure net'}>{withCents(net)}</dd>
      </dl>
      <p className="aside">
        {texts.internalExcluded}
        <br />
        {uiMonthLabel(month)}
      </p>
      {onAsk && (
        <button type="button" className="link" onClick={() => onAsk(questionAbout(month, figures.hasPlan))}>
          {texts.ask}
        </button>
      )}
    </section>
  )
}

/** In English whatever the window's language, as the chat is asked. */
function questionAbout(month: string, hasPlan: boolean): string {
  // The box itself labels the month in the window's language, so the two labels must not be
  // swapped.
  const label = englishMonthLabel(month)
  // Without a plan there is nothing to be over, so the question turns to the largest spending.
  return hasPlan ? `Am I over my plan in ${label}?` : `What did I spend the most on in ${label}?`
}
