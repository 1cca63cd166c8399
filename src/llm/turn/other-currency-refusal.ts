import type { OtherCurrencyEntry } from '../../budget/ledger/other-currency-rows.ts'
import { nameInAnswer } from '../../budget/names/name-in-answer.ts'
import { whyNoFigures } from '../../budget/query/other-currency.ts'
import type { PlanContext } from '../../payloads/plan-context.ts'
import { isReaderWord } from '../reader/reader-words.ts'

/** Why a question has no figure that names an account or a merchant whose money is not the ledger's; null for others. */
export function otherCurrencyRefusal(
  question: string,
  currencies: readonly OtherCurrencyEntry[],
  { accounts, merchants, categories }: Pick<PlanContext, 'accounts' | 'merchants' | 'categories'>,
): string | null {
  // "My Joint Savings" is that account, though another one is called "Savings".
  const text = withoutNames(folded(question), [...accounts, ...merchants, ...categories])
  for (const { currency, name: currencyName, ...entry } of currencies) {
    const name = [...entry.accounts, ...entry.merchants]
      .sort((one, other) => other.length - one.length)
      .find((each) => isNamed(each, text, question))
    if (name === undefined) continue
    return `${nameInAnswer(name)} is kept in ${currencyName} (${currency}). ${whyNoFigures(currency)}`
  }
  return null
}

/** A shop called "Next" is meant only behind "at", or with its capital inside the question. */
function isNamed(name: string, text: string, question: string): boolean {
  const key = folded(name)
  if (key.trim().length < 3 || !text.includes(key)) return false
  if (!isReaderWord(key.trim())) return true
  return text.includes(` at${key}`) || question.indexOf(name) > 0
}

function withoutNames(text: string, names: readonly string[]): string {
  const found = names.map(folded).filter((name) => name.trim() !== '' && text.includes(name))
  return found
    .sort((one, other) => other.length - one.length)
    .reduce((rest, name) => rest.replaceAll(name, ' · '), text)
}

/** The words of a text in small letters, with one blank before, between and after them. */
function folded(text: string): string {
  return ` ${text
    .toLowerCase()
    .replace(/[^\p{L}\p{N}]+/gu, ' ')
    .trim()} `
}
