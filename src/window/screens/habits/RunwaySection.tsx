/*
 * Answers how long the cash would last, as a figure, as dots and as a sentence, with the amounts
 * behind it. Without a runway it gives the reason and a button that leads to a balance worth
 * entering. Either way the button only hands an entry to onEdit; the parent opens the sheet.
 */
import type { Runway } from '../../../budget/figures/runway.ts'
import type { AccountRecord } from '../../../budget/ledger/accounts.ts'
import { formatMoney } from '../../texts/money.ts'
import { fillTemplate, joinSentences, pluralize } from '../../texts/templates.ts'
import { uiTexts } from '../../texts/ui-language.ts'
import { type AccountEntry, firstCashEntry, newAccount, storedEntry } from './account-entry.ts'
import { Facts } from './Facts.tsx'
import { RunwayDots } from './HabitDots.tsx'

type Props = {
  runway: Runway
  accounts: readonly AccountRecord[]
  missingBalances: readonly string[]
  onEdit(account: AccountEntry): void
}

/** How many months the cash would last, or what is missing to tell. */
export function RunwaySection({ runway, accounts, missingBalances, onEdit }: Props) {
  const texts = uiTexts.habits.runway
  // The months, target and amounts are read only past this return, the reason only inside it.
  if (!runway.available) {
    return (
      <section>
        <header className="sectionHead">
          <h2>{texts.title}</h2>
          <p>{runway.reason}</p>
        </header>
        <button
          type="button"
          className="link"
          onClick={() => onEdit(firstCashEntry(missingBalances, accounts))}
        >
          {texts.enterBalance}
        </button>
      </section>
    )
  }

  // The months can be null even when the runway is available; they then count as 0, which lights
  // no dot and picks the short sentence.
  const months = runway.runwayMonths ?? 0
  // The button opens the first account in the list, or a blank one when there is none.
  const first = accounts.length > 0 ? storedEntry(accounts[0]) : newAccount
  // The sentence rounds the months while the big figure keeps them as they are: 2.6 reads as 3.
  // The limit of 0.5 fits the rounding, so the plural text never gets a 0.
  return (
    <section className="answer">
      <header className="sectionHead">
        <h2>{texts.title}</h2>
        <button type="button" className="link" onClick={() => onEdit(first)}>
          {texts.editBalances}
        </button>
      </header>
      <p className="big">
        <strong>{months}</strong> {texts.monthsUnit}
      </p>
      <RunwayDots months={months} target={runway.targetMonths} />
      <p className="lede">
        {joinSentences(
          months < 0.5 ? texts.ledeShort : pluralize(texts.lede, Math.round(months)),
          texts.dotNote,
          fillTemplate(texts.ringNote, { target: runway.targetMonths }),
        )}
      </p>
      <Facts
        facts={[
          [texts.liquid, formatMoney(runway.liquid)],
          [texts.outflow, formatMoney(runway.avgOutflow)],
          [texts.averagedOver, pluralize(uiTexts.habits.monthsCount, runway.basis.outflowMonths)],
        ]}
      />
    </section>
  )
}
