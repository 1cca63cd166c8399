import type { StateCore } from 'markdown-it'
import type { CurrencyStyle } from '../../budget/money/money-style.ts'
import { ledgerStyle } from '../texts/money.ts'

/**
 * A rule of the Markdown renderer: puts a mark around every amount of money and every percentage, so that figures stand
 * out of the sentence. Code is left as it is.
 */
export function markMoneyFigures(state: StateCore): void {
  const pattern = moneyPattern(ledgerStyle())
  const piece = (type: string, content: string) => Object.assign(new state.Token(type, '', 0), { content })

  for (const line of state.tokens) {
    line.children =
      line.children?.flatMap((child) => {
        if (child.type !== 'text') return child
        const pieces = []
        let end = 0
        for (const { 0: figure, index } of child.content.matchAll(pattern)) {
          if (index > end) pieces.push(piece('text', child.content.slice(end, index)))
          // A figure holds nothing that HTML could take for its own.
          const tone = figure.startsWith('-') ? 'mdNum neg' : 'mdNum'
          pieces.push(piece('html_inline', `<span class="${tone}">${figure}</span>`))
          end = index + figure.length
        }
        if (end === 0) return child
        if (end < child.content.length) pieces.push(piece('text', child.content.slice(end)))
        return pieces
      }) ?? null
  }
}

/** What marks a number as money, beside the sign of the ledger's own currency. */
const signs = ['$', '€', '£', '¥', '₹', '₩', '₽', '₺', '₪', '₫', '฿', '₦', '₱']
const words = ['R$', 'E£', 'zł', 'kr.', 'kr', 'Kč', 'Ft', 'lei', 'DT', 'Rs', 'Rp', 'RM', 'S/']
const codes = ['CHF', 'AED', 'SAR', 'QAR', 'KWD', 'JOD', 'USD', 'EUR', 'GBP', 'JPY', 'CAD', 'AUD']

let last: { style: CurrencyStyle; pattern: RegExp } | null = null

function moneyPattern(style: CurrencyStyle): RegExp {
  if (last?.style !== style) last = { style, pattern: buildPattern(style) }
  return last.pattern
}

function buildPattern({ symbol, gap }: CurrencyStyle): RegExp {
  const markers = [...signs, ...words, ...codes, symbol].map((marker) => {
    // A shop's name can end in the letters of a currency: "PIER 5" is no five rand.
    const start = /^\p{L}/u.test(marker) ? String.raw`(?<![\p{L}\p{N}])` : ''
    return start + RegExp.escape(marker)
  })
  const marker = `(?:${markers.join('|')})`
  const space = `(?:${RegExp.escape(gap)}|\\s)?`
  // In "$10-$20" the line between the two is no minus.
  const minus = String.raw`(?:(?<![\p{L}\p{N}\p{Sc}%])-)?`
  // The longest amount is far shorter. Without a bound, a pasted column of digits would be read over and over.
  const number = String.raw`\p{Nd}(?:[\p{Nd},.'’\u00a0\u202f]{0,22}\p{Nd})?`
  return new RegExp(
    [
      minus + marker + space + number,
      String.raw`${minus}${number}${space}${marker}(?![\p{L}\p{N}])`,
      String.raw`\p{Nd}{1,12}(?:[.,]\p{Nd}{1,12})?\s?%`,
    ].join('|'),
    'gu',
  )
}
