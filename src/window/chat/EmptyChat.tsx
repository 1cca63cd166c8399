/*
 * Fills the chat before the first question with a lede, the month's notices and some starter
 * questions. With rows in the ledger, the briefing is queried first and drawing waits for it
 * briefly; without rows, the offers are drawn at once and no query is made. Pressing a notice or a
 * starter hands its `ask` text to `onAsk`.
 */
import { useEffect, useState } from 'react'
import type { MonthBriefing } from '../../budget/figures/briefing.ts'
import { useLedgerQuery } from '../ledger-query.ts'
import { uiMonthLabel } from '../texts/dates.ts'
import { fillTemplate } from '../texts/templates.ts'
import { uiTexts } from '../texts/ui-language.ts'
import type { ScreenContext } from './screen-context.ts'
import { startersForContext } from './starters.ts'

type Props = { context: ScreenContext; onAsk(text: string): void }

/** A conversation that has not begun: what is worth a look in the month, and questions that suit the screen. */
export function EmptyChat(props: Props) {
  return props.context.hasRows ? <BriefedChat {...props} /> : <Offers {...props} briefing={null} />
}

/** How long the questions wait for the briefing, in milliseconds: what comes later moves them under the pointer. */
const patience = 300

function BriefedChat({ context, onAsk }: Props) {
  const { month } = context
  const { data, error, loading } = useLedgerQuery('briefing', [month])
  // Data, an error or the end of loading each settle it, so a failed briefing still lets the
  // questions appear at once.
  const isSettled = data !== null || error !== null || !loading
  /** The month before stays until the next one is known. */
  const [shown, setShown] = useState<{ month: string; briefing: MonthBriefing | null } | null>(null)
  // A briefing that comes after 120 ms is shown at once, and the cleanup cancels the timer. If it
  // takes 500 ms, the questions appear alone at 300 and the notices join them at 500.
  useEffect(() => {
    const show = () => setShown({ month, briefing: data })
    if (isSettled) return show()
    const timer = setTimeout(show, patience)
    return () => clearTimeout(timer)
  }, [month, data, isSettled])

  return (
    shown && <Offers context={{ ...context, month: shown.month }} briefing={shown.briefing} onAsk={onAsk} />
  )
}

function Offers({ context, briefing, onAsk }: Props & { briefing: MonthBriefing | null }) {
  const notices = briefing?.notices ?? []
  const starters = startersForContext({ ...context, hasPlan: Boolean(briefing?.plan) })
  return (
    <>
      <p className="lede">
        {notices.length > 0 ? noticesLede(notices.length, context.month) : uiTexts.chat.opener}
      </p>
      {notices.map(({ id, title, body, ask }) => (
        <button key={id} type="button" className="worthALook" onClick={() => onAsk(ask)}>
          <b>{title}</b>
          <span>{body}</span>
        </button>
      ))}
      {starters.slice(0, notices.length > 0 ? 2 : 4).map(({ ask, label }) => (
        <button key={ask} type="button" className="suggestion" onClick={() => onAsk(ask)}>
          {label}
        </button>
      ))}
    </>
  )
}

function noticesLede(count: number, month: string): string {
  const { noticesOne, noticesTwo, noticesMany } = uiTexts.chat
  // A count of 1 reads index 0 and 2 reads index 1; from 3 on the index is past the end and
  // `noticesMany` is used. Zero is kept out by the caller.
  const text = [noticesOne, noticesTwo][count - 1] ?? noticesMany
  return fillTemplate(text, { month: uiMonthLabel(month) })
}
