import { moneyStyle } from '../../budget/money/money-style.ts'
import { currentRegion, englishCurrencyName, regionTable } from '../../budget/money/regions.ts'
import { whole, words } from './wording.ts'

/**
 * Whether a figure is wanted in another currency than it is in: "in euros?", "convert that to Canadian dollars", and in a
 * ledger in euros also "$20 in euros".
 */
export function asksOtherCurrency(question: string): boolean {
  if (anyOther.test(question)) return true
  const wanted = inCurrency.exec(question) ?? equivalent.exec(question) ?? alone.exec(question)
  if (!wanted) return false
  const [sign] = signOfAmount.exec(question) ?? []
  const amount = amountInWords.exec(question)
  return (
    !isOfLedger(wanted) ||
    (sign !== undefined && !moneyStyle().symbol.includes(sign)) ||
    (amount !== null && !isOfLedger(amount))
  )
}

function isOfLedger({ groups }: RegExpExecArray): boolean {
  const { adjective, noun } = groups!
  // "Dollars" are those of the ledger where it has any, and "Canadian dollars" are Canada's.
  const names = [`${adjective} ${noun}`, noun].map((name) => name.toLowerCase())
  const codes = names.map((name) => currenciesByName.get(name)).find((found) => found !== undefined)
  return codes?.includes(currentRegion().currency) === true
}

const signOfAmount = /[$€£¥](?=\s?\d)|(?<=\d\s?)[$€£¥]/

const currenciesByName = new Map<string, string[]>([
  ['american dollar', ['USD']],
  ['sterling', ['GBP']],
  ['bitcoin', []],
])
for (const code of new Set(regionTable.map(({ currency }) => currency))) {
  const name = englishCurrencyName(code).toLowerCase()
  for (const each of new Set([name, name.slice(name.lastIndexOf(' ') + 1), code.toLowerCase()])) {
    currenciesByName.set(each, [...(currenciesByName.get(each) ?? []), code])
  }
}

/** "In real" and "in all" say something else. */
const plainWords = new Set(['real', 'won', 'sol', 'all', 'top', 'try', 'pen', 'mad'])
const nouns = [...currenciesByName.keys()].filter((name) => !name.includes(' ') && !plainWords.has(name))

/** A currency as it is said, as a part of a larger wording: "us dollars", "yen". */
export const currencyWording: string = `(?:(?<adjective>\\p{L}+(?: \\p{L}+)?) )?(?<noun>${nouns.join('|')})s?`

const inCurrency = words(
  `(in|into|as|(convert|converted|change|changed|exchange|exchanged)\\b[^?.!]* to) ${currencyWording}(?! (account|card|shop|store|market))`,
)
/** "To gbp", "and euros?", "how many pesos is that?" */
const alone = whole(
  `(and|what about|how about|make (it|that))? (how (many|much))? (to)? ${currencyWording} (is|are|would)? (it|that|this|those)? (be)? [?.!]*`,
)
const equivalent = words(`${currencyWording} equivalents?`)
const anyOther = words(
  '(in|into|to) (another|a different|some other) currency',
  '(convert|exchange) (it|that|this|them|those|these)(?=( please| for me)?\\W*$)',
)
const amountInWords = words(`(?<=\\d )${currencyWording} (in|into|to)`)
