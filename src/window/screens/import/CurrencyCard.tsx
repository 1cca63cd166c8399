import type { CurrencyCard as Card } from '../../../import/currency-card.ts'
import { takeFocus } from '../../controls/take-focus.ts'
import { countText } from '../../texts/count-text.ts'
import { fillTemplate, joinSentences, pluralize } from '../../texts/templates.ts'
import { uiTexts } from '../../texts/ui-language.ts'
import { accountList } from './account-list.ts'
import { ChosenCurrencyLine, CurrencyFlag, CurrencyLine } from './CurrencyLine.tsx'
import { type CurrencyAnswer, currencyDisplayName } from './import-currency.ts'

type Props<Kind extends Card | null = Card | null> = {
  card: Kind
  answer: CurrencyAnswer | null
  busy: boolean
  give(answer: CurrencyAnswer): void
  /** Takes the answer back. */
  reopen(): void
  /** What an account of the file will be called. */
  nameOf(account: string): string
}

/** Asks what the currency of a file means for the accounts it lands in, and shows what was answered. */
export function CurrencyCard(props: Props) {
  const { card, answer } = props
  if (card === null || card.kind === 'none') return null
  return (
    // Drawn anew with each answer, so that it can take the focus of the button that has gone with the last.
    <div key={answer} ref={takeLostFocus} tabIndex={-1} className="currencyPlace">
      {card.kind === 'remembered' ? (
        <RememberedLine card={card} />
      ) : card.kind === 'split' ? (
        <SplitCard {...props} card={card} />
      ) : answer === null ? (
        <Question {...props} card={card} />
      ) : (
        <Answer {...props} card={card} />
      )}
    </div>
  )
}

function takeLostFocus(element: HTMLElement | null) {
  if (document.activeElement === document.body) takeFocus(element)
}

type AskedCard = Extract<Card, { kind: 'ledger' | 'account' }>

function Question({ card, busy, give }: Props<AskedCard>) {
  const texts = uiTexts.imports.currencyCard
  const { kind, file, home, by } = card
  const isLedger = kind === 'ledger'
  const lead = fillTemplate(by === 'likely' ? texts.fileLooks : texts.fileIs, {
    name: currencyDisplayName(file),
    code: file,
  })
  const second = fillTemplate(isLedger ? texts.ledgerIs : texts.othersAre, {
    name: currencyDisplayName(home),
  })
  const choices = [
    ['file', isLedger ? texts.switchTo : texts.keepAccount, file],
    ['home', isLedger ? texts.keep : texts.importAs, home],
  ] as const
  return (
    <section className="card currencyCard" aria-label={lead}>
      <h4>
        <CurrencyFlag currency={file} /> {joinSentences(lead, second)}
      </h4>
      <p className="muted">{fillTemplate(isLedger ? texts.ledgerHelp : texts.accountHelp, { code: file })}</p>
      <div className="answers">
        {choices.map(([answer, text, code]) => (
          <button
            key={answer}
            type="button"
            className={`button ${answer === 'file' ? 'primary' : ''}`}
            disabled={busy}
            onClick={() => give(answer)}
          >
            {fillTemplate(text, { code })}
          </button>
        ))}
      </div>
    </section>
  )
}

function Answer({ card, answer, busy, reopen }: Props<AskedCard>) {
  return (
    <ChosenCurrencyLine
      code={answer === 'file' ? card.file : card.home}
      accounts={card.accounts}
      isSwitched={card.kind === 'ledger' && answer === 'file'}
      forms={uiTexts.imports.currencyCard.willBe}
      busy={busy}
      onAct={reopen}
    />
  )
}

function RememberedLine({ card }: { card: Extract<Card, { kind: 'remembered' }> }) {
  const texts = uiTexts.imports.currencyCard
  const { file, home, accounts, differs } = card
  const code = card.currency ?? home
  if (code === home && (file === null || file === home)) return null
  return (
    <>
      <CurrencyLine currency={code}>{pluralize(texts.accountIs, accounts.length, { code })}.</CurrencyLine>
      {differs && file && (
        <p className="notice amber">
          {fillTemplate(texts.differs, { file, account: accountList(accounts), code })}
        </p>
      )}
    </>
  )
}

function SplitCard({ card, answer, busy, give, reopen, nameOf }: Props<Extract<Card, { kind: 'split' }>>) {
  const texts = uiTexts.imports.currencyCard
  const { split } = card
  const n = new Set(split.map(({ currency }) => currency)).size
  if (answer !== null) {
    const list = split.map(({ account }) => nameOf(account)).join(uiTexts.common.comma)
    return (
      <CurrencyLine action={{ label: texts.change, busy, onAct: reopen }}>
        {fillTemplate(texts.splitDone, { list })}
      </CurrencyLine>
    )
  }
  const items = split.map(({ account, rows }) =>
    countText(texts.splitItem, rows, { account: nameOf(account) }),
  )
  const lead = fillTemplate(texts.splitLead, { n, list: items.join(uiTexts.common.comma) })
  return (
    <section className="card currencyCard" aria-label={lead}>
      <h4>{fillTemplate(texts.splitHead, { n })}</h4>
      <ul>
        {split.map(({ account, currency, rows }) => (
          <li key={account}>
            <CurrencyFlag currency={currency} /> {nameOf(account)}{' '}
            <span className="muted">{countText(texts.splitRows, rows)}</span>
          </li>
        ))}
      </ul>
      <p className="muted">{texts.splitHelp}</p>
      <button type="button" className="button primary" disabled={busy} onClick={() => give('file')}>
        {texts.splitConfirm}
      </button>
    </section>
  )
}
