import { displayMerchant } from '../../../budget/names/display-name.ts'
import { knownMerchantText } from '../../../budget/names/known-merchants.ts'
import { nameInAnswer } from '../../../budget/names/name-in-answer.ts'
import type { PlanContext } from '../../../payloads/plan-context.ts'
import { findCategory } from '../../reader/category-names.ts'
import { merchantNames } from '../../reader/ledger-names.ts'
import { isPlainWord, nameLetters, plainKey } from '../../reader/name-forms.ts'
import { noFigure } from '../../worksheet/run-worksheet.ts'
import type { Stage, Turn } from '../turn.ts'
import type { Answer } from '../turn-records.ts'

/** "What is Kettle & Bean?", or the name alone: what the shop is, and all that the ledger holds of it. */
export const merchants: Stage = { name: 'merchants', steps: [aboutMerchant] }

/** "What is Zorblax?", where nothing in the ledger has that name. */
export const unknownMerchants: Stage = { name: 'unknownMerchants', steps: [notInLedger] }

const thisCharge =
  '(?:(?:this|that|the) )?(?:(?:charge|payment|transaction|line|entry)(?: (?:from|by|at|of))? (?=\\S))?'

const asksWhatItIs = new RegExp(
  `^\\s*(?:(?:and|so|ok|okay)[\\s,]+)*(?:who|what)(?: exactly)? is ${thisCharge}(?<name>\\S.*?)(?: (?:charge|payment|transaction|line|entry|thing|stuff))?(?: for)?[\\s?.!]*$`,
  'i',
)

/** Behind a figure these ask for the same of that shop. */
const asksAboutIt = new RegExp(
  `^\\s*(?:(?:who|what)['’]?s|what was|(?:tell me|what do you know) about|explain|describe) ${thisCharge}(?<name>\\S.*?)(?: thing| for)?[\\s?.!]*$`,
  'i',
)

function aboutMerchant({ question, last, plan, context }: Turn): Answer | null {
  const asked = asksWhatItIs.exec(question) ?? (last?.query ? null : asksAboutIt.exec(question))
  const name = asked?.groups?.name
  // Behind a figure "Costco" and "what's Costco?" ask for the same of that shop.
  if (name === undefined && last?.query) return null
  const { byLetters, byWord, all } = merchantNames(plan)
  const found =
    [name ?? question, displayMerchant(name ?? '')]
      .map((each) => byLetters.get(nameLetters(plainKey(each).split(' '))))
      .find((merchants) => merchants !== undefined) ??
    (name && byWord.get(onlyWord(name, plan)))
  if (!found || found.some(({ display }) => display !== found[0].display)) return null
  const [{ display }] = found
  // "Check 1045" is one of many that are all told as Check.
  if (all.some((merchant) => merchant.display === display && !found.includes(merchant))) return null
  const summary = context.merchantSummary(
    display,
    found.map((merchant) => merchant.name),
  )
  if (!summary) return null
  const { text, entities, query, receipt } = summary
  return { path: 'query', text, state: { query, entities }, results: [receipt], readAs: '' }
}

/** "DMV" is the one Oregon DMV of the ledger; the number behind a name is that of a single row. */
function onlyWord(name: string, plan: PlanContext): string {
  const word = plainKey(name).replace(/ \d+$/, '')
  return word.length < 3 || isPlainWord(word) || findCategory(word, plan) ? '' : word
}

const signOfName = /[\p{Lu}\d@&+*_|#]|[^\p{ASCII}]/u

function notInLedger({ typed }: Turn): Answer | null {
  const name = asksWhatItIs.exec(typed)?.groups?.name
  if (name === undefined || name.split(/\s+/).length > 4) return null
  const about = knownMerchantText(name, { whole: true })
  if (!about && !signOfName.test(name)) return null
  const text = about
    ? `${about} It has no rows in your ledger.`
    : `I do not know what ${nameInAnswer(name)} is. It is not a merchant or a category in your ledger, and Orvel only describes merchants it has rows for or that are on its short built-in list. Nothing is looked up online.`
  return { path: about ? 'concept' : 'capability', text, state: noFigure }
}
