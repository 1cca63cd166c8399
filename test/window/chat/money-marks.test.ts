/*
 * Checks which figures in a chat text are marked as money or percentages, by rendering a line and
 * turning the marks back into brackets.
 */
import { equal } from 'node:assert/strict'
import { afterEach, test } from 'node:test'
import MarkdownIt from 'markdown-it'
import { moneyStyle } from '../../../src/budget/money/money-style.ts'
import { markMoneyFigures } from '../../../src/window/chat/money-marks.ts'
import { setLedgerStyle } from '../../../src/window/texts/money.ts'

/**
 * The rule is added last, so it sees the text after Markdown has been parsed.
 */
const renderer = new MarkdownIt('zero')
renderer.core.ruler.push('marks', markMoneyFigures)
// The ledger's style is shared by the whole module, so a test must not leave its country behind.
afterEach(() => setLedgerStyle(moneyStyle('US')))

/** The text with its marks written [so], and [-so] where they are red. */
const marked = (text: string) =>
  renderer
    .renderInline(text)
    .replace(/<span class="mdNum( neg)?">(.*?)<\/span>/g, (_, neg, figure) => `[${neg ? '-' : ''}${figure}]`)

test('amounts and percentages are marked, whole and nothing else', () => {
  for (const text of [
    'You spent [$1,234.56] on groceries',
    '[--$40.00] refund',
    '−[$40.00]',
    '[120 CHF], [CHF 120], [R$ 1.234,56], [1\u00a0234,56 zł], [kr. 99], [1’234.50 CHF]',
    '5 EURO, 5 eur, 2026, 3 items, FARM 12, kr',
    '[4.1%] and [12 %] and [12,5 %]',
    // A range holds no amount below zero.
    '[$10]-[$20], [10 €]-[20 €], [--$5]',
  ]) {
    // Each text is its own expectation: without brackets it is the input, and in [--$40.00] the
    // second minus stays as part of the amount.
    equal(marked(text.replace(/\[-?|\]/g, '')), text)
  }
})

test('an amount is marked as the ledger’s country writes it', () => {
  for (const [region, text] of [
    ['ZA', '[R\u00a01\u00a0234,50] at PIER 5'],
    ['UA', '[1\u00a0234,50\u00a0₴]'],
    ['IL', '[1,234.50\u00a0\u200f₪]'],
    ['JP', '[¥1,235]'],
  ]) {
    setLedgerStyle(moneyStyle(region))
    equal(marked(text.replace(/[[\]]/g, '')), text)
  }
})
