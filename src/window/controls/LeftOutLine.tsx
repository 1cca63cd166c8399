import type { CurrencyStyle } from '../../budget/money/money-style.ts'
import { formatMoney, learnCurrencyStyles } from '../texts/money.ts'
import { fillTemplate, joinSentences, pluralize } from '../texts/templates.ts'
import { uiTexts } from '../texts/ui-language.ts'

/** The rows of one other currency that a figure does not count. */
type LeftOutEntry = { currency: string; rows: number; out: number; in: number; style: CurrencyStyle }

/** Says which rows a figure leaves out because they are in another currency. */
export function LeftOutLine({ leftOut }: { leftOut?: readonly LeftOutEntry[] | null }) {
  if (!leftOut?.length) return null
  // Before the amounts are written, so that each is written in its own currency's way.
  learnCurrencyStyles(Object.fromEntries(leftOut.map(({ currency, style }) => [currency, style])))
  return <p className="muted">{joinSentences(...leftOut.map(sentenceOf), uiTexts.common.leftOut.why)}</p>
}

function sentenceOf({ currency, rows, out, in: into }: LeftOutEntry): string {
  const texts = uiTexts.common.leftOut
  const money = [
    ...(out > 0 ? [fillTemplate(texts.out, { money: formatMoney(out, { currency, cents: true }) })] : []),
    ...(into > 0 ? [fillTemplate(texts.in, { money: formatMoney(into, { currency, cents: true }) })] : []),
  ]
  const sentence = pluralize(texts.line, rows, { currency, money: money.join(uiTexts.common.comma) })
  // Rows of amount 0 leave nothing to tell between the brackets.
  return money.length > 0 ? sentence : sentence.replace(/ ?(\(\)|（）)/, '')
}
