/*
 * Draws one list from the status: the notices first, then a row for each linked bank, so a bank in
 * trouble appears both as a notice and as its row. syncHealth sorts the recorded banks into their
 * notices, while unrecorded connections come straight from the status and get a BankEntry of their
 * own. Nothing is fetched here: presses go to the actions passed in, and the only state held is
 * which entry is asking its question.
 */
import { useState } from 'react'
import { fillTemplate, pluralize } from '../texts/templates.ts'
import { uiTexts } from '../texts/ui-language.ts'
import { BankEntry } from './BankEntry.tsx'
import { handFocusOn } from './hand-focus-on.ts'
import { LinkProgress } from './LinkProgress.tsx'
import { formatAgo, repeatedNames, syncHealth } from './sync-status.ts'
import type { BankActions } from './use-bank-actions.ts'
import type { BankStatus } from './use-sync-status.ts'

/** What is wrong with the connections, then the banks themselves, each with what can be done about it. */
export function BankList({ status, actions }: { status: BankStatus; actions: BankActions }) {
  const texts = uiTexts.common.sync
  const { banks, unrecorded } = status
  const health = syncHealth(status)
  const { link, signInId, disconnectId } = actions
  // One id serves the whole list, so at most one id asks at a time: with "a" asked, opening the
  // question on "b" replaces the id, and "a" shows its own content again.
  const [askedId, setAskedId] = useState<string | null>(null)
  const isDisconnecting = disconnectId !== null

  // Shared by both kinds of BankEntry. The isDisconnecting in here is true only for the entry
  // being ended and changes its label; the outer constant of that name disables the buttons of all
  // entries.
  const entry = (id: string, bank: string) => ({
    bank,
    isAsking: id === askedId,
    onAsk: (isAsking: boolean) => setAskedId(isAsking ? id : null),
    isDisconnecting: id === disconnectId,
    onDisconnect: () => actions.disconnect(id),
  })

  return (
    <ul className="bankList">
      {unrecorded.map(({ id, institution }) => {
        // An empty name falls back to the general wording too, which ?? would let through.
        const bank = institution || texts.theBank
        return (
          <BankEntry key={id} {...entry(id, bank)} isWarning disabled={isDisconnecting || link.busy}>
            <p>{fillTemplate(texts.unrecorded, { bank })}</p>
          </BankEntry>
        )
      })}
      {health.needsSignIn.map((bank) => (
        <li key={bank.connection_id} className="notice amber">
          {bank.connection_id === signInId ? (
            <LinkProgress link={link} />
          ) : (
            <>
              <p>{fillTemplate(texts.signInAgain, { bank: bank.institution })}</p>
              <button
                ref={handFocusOn}
                type="button"
                className="button"
                disabled={isDisconnecting || link.busy}
                onClick={() => actions.signIn(bank)}
              >
                {texts.signInAgainAction}
              </button>
            </>
          )}
        </li>
      ))}
      {health.ended.map(({ connection_id, institution: bank }) => (
        <li key={connection_id} className="notice amber">
          <p>{fillTemplate(texts.ended, { bank })}</p>
        </li>
      ))}
      {health.stalled.map(({ connection_id, institution: bank, last_pulled_at }) => (
        <li key={connection_id} className="notice amber">
          <p>
            {last_pulled_at === null
              ? fillTemplate(texts.bankNothingYet, { bank })
              : fillTemplate(texts.bankStalled, { bank, when: formatAgo(last_pulled_at) })}
          </p>
        </li>
      ))}
      {repeatedNames(banks.map(({ institution }) => institution)).map((bank) => (
        <li key={bank} className="notice amber">
          <p>{fillTemplate(texts.connectedTwice, { bank })}</p>
        </li>
      ))}
      {banks.map((bank) => {
        const { connection_id: id, institution, accounts, last_pulled_at } = bank
        // A bank never pulled counts as preparing only while nothing is known to stop it; a
        // stalled or ended one gets the "never" wording that formatAgo returns for null. includes
        // compares by identity, which works because syncHealth filters this same array without
        // copying its banks.
        const isPreparing =
          last_pulled_at === null && !health.stalled.includes(bank) && !health.ended.includes(bank)
        // Unlike the unrecorded entries above, these do not wait for link.busy, so their buttons
        // stay usable while a link runs.
        return (
          <BankEntry key={id} {...entry(id, institution)} disabled={isDisconnecting}>
            <div>
              <b>{institution}</b>
              <small>
                {pluralize(texts.accounts, Object.keys(accounts).length, {
                  when: isPreparing ? texts.preparing : formatAgo(last_pulled_at),
                })}
              </small>
            </div>
          </BankEntry>
        )
      })}
    </ul>
  )
}
