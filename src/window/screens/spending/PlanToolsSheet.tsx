/*
 * Offers three ways to plan a month: saving its income, taking targets from earlier months, and
 * applying a template. Each is an async function that writes to the ledger and resolves to the
 * text of its report. They all go through act, which turns the report or the error into the one
 * note at the foot of the sheet, and they share one busy flag that disables the buttons meanwhile.
 * The sheet stays open after each of them.
 */
import { useState } from 'react'
import { bringIntoView } from '../../controls/bring-into-view.ts'
import { LabelledField } from '../../controls/LabelledField.tsx'
import { MoneyInput } from '../../controls/MoneyInput.tsx'
import { Sheet } from '../../controls/Sheet.tsx'
import { writeLedger } from '../../ledger-query.ts'
import { countText } from '../../texts/count-text.ts'
import { uiMonthLabel } from '../../texts/dates.ts'
import { errorText } from '../../texts/error-text.ts'
import { fillTemplate } from '../../texts/templates.ts'
import { uiTexts } from '../../texts/ui-language.ts'
import { useSingleFlight } from '../../use-single-flight.ts'

/**
 * Each key is used three times: it is sent to the ledger, it looks up the name and body in the
 * texts, and it forms the element id that ties a button to its heading. A new key therefore needs
 * its texts and a ledger that knows it.
 */
const templateKeys = ['50_30_20', 'pay_yourself_first', 'envelope', 'zero_based'] as const
/**
 * How many months planFromHistory asks the ledger to look back on.
 */
const historyMonths = 3

type Props = { month: string; plannedIncome: number; onClose: () => void }

/** Plans a month as a whole: its income, targets from what was spent before, or from a rule of thumb. */
export function PlanToolsSheet({ month, plannedIncome, onClose }: Props) {
  const texts = uiTexts.spending.plan
  // The prop only gives the starting value; a later change of it does not overwrite what was
  // typed. Applying a template reads this state as well, not only the income form.
  const [income, setIncome] = useState(plannedIncome)
  // Null until the first action has ended. One note serves all actions, so a new report replaces
  // the last one. Its text is also its key: another text makes a new element, for which the
  // bringIntoView ref is called again, while the same text twice keeps the element that is there.
  const [note, setNote] = useState<{ text: string; isError: boolean } | null>(null)
  const { busy, run } = useSingleFlight()

  /** Runs an action that gives its report. The note before it stays until then, so that the sheet keeps its size. */
  const act = (action: () => Promise<string>) =>
    run(() =>
      action().then(
        (text) => setNote({ text, isError: false }),
        (error) => setNote({ text: errorText(error), isError: true }),
      ),
    )

  async function saveIncome() {
    // Throwing in an async function rejects its promise, so act shows this text as an error and
    // nothing is written. NaN, infinite and negative values are refused. Zero passes and can be
    // saved, though at zero the template buttons are disabled.
    if (!Number.isFinite(income) || income < 0) throw new Error(texts.incomeInvalid)
    await writeLedger('setIncome', month, income)
    return fillTemplate(texts.incomeSaved, { month: uiMonthLabel(month) })
  }

  async function planFromHistory() {
    // The ledger answers with a count, from which countText makes the report.
    const count = await writeLedger('seedFromHistory', month, historyMonths)
    return countText(texts.historyDone, count)
  }

  async function applyTemplate(key: (typeof templateKeys)[number]) {
    // Sends the income as it stands in the field, saved or not: with 2500 saved and 3000 typed,
    // the template gets 3000. The report is worded by the number written and also names how many
    // were skipped.
    const { written, skipped } = await writeLedger('applyTemplate', month, key, income)
    return countText(texts.applied, written, { name: texts.templates[key].name, skipped })
  }

  return (
    <Sheet
      title={fillTemplate(texts.title, { month: uiMonthLabel(month) })}
      onClose={onClose}
      wide
      savesInPlace
    >
      <div className="planTools">
        <p>{texts.lede}</p>
        <form
          className="plannedIncome"
          onSubmit={(event) => {
            // Without this the browser would submit the form itself and load the page anew, losing
            // the state of the sheet.
            event.preventDefault()
            act(saveIncome)
          }}
        >
          <LabelledField label={texts.incomeLabel} hint={texts.incomeHint}>
            <MoneyInput value={income} onChange={setIncome} />
          </LabelledField>
          <button type="submit" className="button" disabled={busy}>
            {texts.saveIncome}
          </button>
        </form>
        <section>
          <h3>{texts.historyHead}</h3>
          <p>{texts.historyLede}</p>
          <button type="button" className="button" disabled={busy} onClick={() => act(planFromHistory)}>
            {texts.historyButton}
          </button>
        </section>
        <section>
          <h3>{texts.templatesHead}</h3>
          <p>{texts.templatesLede}</p>
          <ul>
            {templateKeys.map((key) => (
              <li key={key}>
                <b id={`template-${key}`}>{texts.templates[key].name}</b>
                <span>{texts.templates[key].body}</span>
                <button
                  type="button"
                  className="button"
                  aria-describedby={`template-${key}`}
                  disabled={busy || income <= 0}
                  onClick={() => act(() => applyTemplate(key))}
                >
                  {texts.apply}
                </button>
              </li>
            ))}
          </ul>
        </section>
        {income <= 0 && <p className="notice amber">{texts.needIncome}</p>}
        {note && (
          <p
            key={note.text}
            ref={bringIntoView}
            role={note.isError ? 'alert' : 'status'}
            className={note.isError ? 'notice neg' : 'notice'}
          >
            {note.text}
          </p>
        )}
      </div>
    </Sheet>
  )
}
