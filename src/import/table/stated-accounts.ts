import { isDateLike } from './cell-dates.ts'
import { ibansIn } from './currency-in-text.ts'
import { scoreHeader } from './header-scores.ts'
import { summaryLineKind } from './summary-lines.ts'

/** "Account statement 20260701" and "Kontoauszug 2026007" number the statement, and the next one has another. */
const toStatement =
  /^.*(?:statement|activity|transactions|auszug|ums[äa]tze|relev[ée]|extrait|extracto|extrato|estratto|afschrift|wyci[ąa]g|v[ýy]pis|kontoutdrag|kontoudtog|kontoutskrift)\p{L}*/iu

/** The account numbers that stand above a table: valid IBANs, and what follows a word for "account". Without blanks. */
export function statedAccounts(heading: string): string[] {
  return heading.split('\n').flatMap((line) => {
    const text = line.slice(0, longestLine)
    const ibans = ibansIn(text)
    if (ibans.length > 0) return ibans
    const number = accountShaped.exec(text)
    if (number === null || isDateLike(number[0])) return []
    const label = text.slice(0, number.index).replace(toStatement, '')
    const isAccount = scoreHeader(label, 'account') > 0 && summaryLineKind(label) === null
    return isAccount ? [number[0].replace(/\D+/g, '')] : []
  })
}

// No bank writes a longer line about an account.
const longestLine = 200
// No day, and no amount. Czech and Slovak numbers end with "/" and the bank. Of a card, often only the first and last digits
// are shown.
const accountShaped =
  /(?<![\d.,/-])(?:\d(?:[ -]?\d){5,}(?:\/\d{4})?(?![ -]?[x*•·]{2})|(?:\d(?:[ -]?\d)*[ -]?)?[x*•·]{2}[x*•· -]*\d{3,})(?![\d.,/]|-\d)/i
