import type { CurrencyCard as Card } from '../../../import/currency-card.ts'
import { fillTemplate, pluralize } from '../../texts/templates.ts'
import { uiTexts } from '../../texts/ui-language.ts'
import { CurrencyFlag, CurrencyLine } from './CurrencyLine.tsx'
import { type CurrencyAnswer, currencyDisplayName } from './import-currency.ts'

type Props<Kind extends Card = Card> = {
  card: Kind
  answer: CurrencyAnswer | null
  busy: boolean
  onAnswer(answer: CurrencyAnswer): void
  /** Takes the answer back. */
  onReopen(): void
  /** What an account of the file will be called. */
  nameOf(account: string): string
}

/** Asks what the currency of a file means for the accounts it lands in, and shows what was answered. */
export function CurrencyCard(props: Props) {
  const { card } = props
  if (card.kind === 'none') return null
  if (card.kind === 'remembered') return <RememberedLine card={card} />
  if (card.kind === 'split') return <SplitCard {...props} card={card} />
  return props.answer === null ? <Question {...props} card={card} /> : <Answer {...props} card={card} />
}

type AskedCard = Extract<Card, { kind: 'ledger' | 'account' }>

function Question({ card, busy, onAnswer }: Props<AskedCard>) {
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
      <h4 className="withFlag">
        <CurrencyFlag currency={file} />
        {lead} {second}
      </h4>
      <p className="muted">{fillTemplate(isLedger ? texts.ledgerHelp : texts.accountHelp, { code: file })}</p>
      <div className="links">
        {choices.map(([answer, text, code]) => (
          <button
            key={answer}
            type="button"
            className={`button ${answer === 'file' ? 'primary' : ''}`}
            disabled={busy}
            onClick={() => onAnswer(answer)}
          >
            {fillTemplate(text, { code })}
          </button>
        ))}
      </div>
    </section>
  )
}

function Answer({ card, answer, busy, onReopen }: Props<AskedCard>) {
  const texts = uiTexts.imports.currencyCard
  const code = answer === 'file' ? card.file : card.home
  const isSwitched = card.kind === 'ledger' && answer === 'file'
  return (
    <CurrencyLine
      currency={code}
      action={{ label: isSwitched ? texts.undo : texts.change, busy, onAct: onReopen }}
    >
      {isSwitched
        ? fillTemplate(texts.switched, { code })
        : pluralize(texts.willBe, card.accounts.length, { code })}
    </CurrencyLine>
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
          {fillTemplate(texts.differs, { file, account: accounts.join(', '), code })}
        </p>
      )}
    </>
  )
}

function SplitCard({
  card,
  answer,
  busy,
  onAnswer,
  onReopen,
  nameOf,
}: Props<Extract<Card, { kind: 'split' }>>) {
  const texts = uiTexts.imports.currencyCard
  const { split } = card
  if (answer !== null) {
    const list = split.map(({ account }) => nameOf(account)).join(', ')
    return (
      <CurrencyLine action={{ label: texts.change, busy, onAct: onReopen }}>
        {fillTemplate(texts.splitDone, { list })}
      </CurrencyLine>
    )
  }
  const items = split.map(({ account, rows }) =>
    pluralize(texts.splitItem, rows, { account: nameOf(account) }),
  )
  const lead = fillTemplate(texts.splitLead, { n: split.length, list: items.join(', ') })
  return (
    <section className="card currencyCard" aria-label={lead}>
      <h4>{fillTemplate(texts.splitHead, { n: split.length })}</h4>
      <ul>
        {split.map(({ account, currency, rows }) => (
          <li key={account} className="withFlag">
            <CurrencyFlag currency={currency} />
            {nameOf(account)}
            <span className="muted">{pluralize(texts.splitRows, rows)}</span>
          </li>
        ))}
      </ul>
      <p className="muted">{texts.splitHelp}</p>
      <button type="button" className="button primary" disabled={busy} onClick={() => onAnswer('file')}>
        {texts.splitConfirm}
      </button>
    </section>
  )
}
