/*
 * Turns the first mismatch of a reading into the one text that is shown in place of a figure.
 * Words that nothing used are first looked for in the question as part of a payee's name; where
 * the ledger knows nothing by that name, the answer says so. Otherwise the text kept for exactly
 * that `said` is taken, and failing that the text of its field.
 */
import { nameInAnswer } from '../../budget/names/name-in-answer.ts'
import type { PlanContext } from '../../payloads/plan-context.ts'
import { namesLedgerThing } from '../reader/named-things.ts'
import type { ReadingMismatch } from './reading-check.ts'

/** Why no figure is shown, told for the first of the mismatches. */
export function refuseMismatch(
  [first]: readonly ReadingMismatch[],
  question: string,
  plan: PlanContext,
): string {
  // The list must hold at least one mismatch, as `first` is read without a check.
  const payee = first.field === 'words' ? payeeAround(first.said, question) : null
  // Of a shop that is known and a word that is not, the word is what could not be used.
  if (payee && !namesLedgerThing(payee, plan)) {
    const example = exampleMerchant(plan)
    const way = example ? `, for example "${nameInAnswer(example)}"` : ''
    return `Orvel has no transactions from ${nameInAnswer(payee)}. Name a merchant as it appears in your transactions${way}.`
  }
  // The raw `said` is the key here, and only what is shown goes through nameInAnswer. A text found
  // by `said` wins over that of the field, whatever the field is.
  return (textsBySaid.get(first.said) ?? textsByField[first.field])(nameInAnswer(first.said))
}

/**
 * Takes the first name that begins with a capital and a small letter and is no longer than 24:
 * "Blue Harbor" fits, "BLUE HARBOR" does not. Where none fits, the refusal goes without an
 * example.
 */
function exampleMerchant({ merchants }: PlanContext): string | undefined {
  return merchants.find((name) => /^\p{Lu}\p{Ll}/u.test(name) && name.length <= 24)
}

const word = "[\\p{L}\\p{N}&'’.-]+"
/**
 * Lazy, as is the one below: a name takes in as few neighbours of the unread words as the rest of
 * the shape allows.
 */
const few = (count: number) => `(?:${word}\\s+){0,${count}}?`
const fewBehind = (count: number) => `(?:\\s+${word}){0,${count}}?`

/** Who the question says was paid, where the words that nothing used belong to them. */
function payeeAround(said: string, question: string): string | null {
  // Escaped, so that a dot in a name stands for itself. The words must stand side by side in the
  // question, or no shape matches.
  const unread = said.split(' ').map(RegExp.escape).join('\\s+')
  const shapes = [
    `\\b(?:pay|paid|pays|at|from|to)\\s+(?:the\\s+)?(${few(2)}${unread}${fewBehind(2)})(?=\\s+(?:in|on|for|by|this|last|since|so far|altogether)\\b|[\\s?.!]*$)`,
    `\\b(?:does|do|did|has|have)\\s+(?:the\\s+)?(${few(2)}${unread}${fewBehind(2)})\\s+(?:charged?|billed?|take|taken|debit(?:ed)?)\\b`,
    `^(?:show|list)\\s+(?:me\\s+)?(?:my\\s+)?(${few(2)}${unread}${fewBehind(3)})\\s+(?:by|per|each)\\b`,
  ]
  // The order of the shapes decides, not which match stands earlier in the question.
  const found = shapes.map((shape) => new RegExp(shape, 'iu').exec(question)).find((match) => match !== null)
  return found?.[1].trim() || null
}

type RefusalText = (said: string) => string

/**
 * These texts take no notice of the `said` they are given, since each key already fixes what was
 * said. A key must match it letter for letter.
 */
const textsBySaid: ReadonlyMap<string, RefusalText> = new Map([
  [
    'new merchants',
    () =>
      'I could not keep "new" in the answer I built, so I will not show figures for everything instead. Orvel can name the merchants first seen in a month: ask "Any new merchants in October?", or ask when you first paid one merchant.',
  ],
  [
    'a percentage',
    () =>
      'I could not work out that percentage, so I will not show a money total in its place. Ask for the two totals one at a time, for example "spending last month" and then "groceries last month".',
  ],
  [
    'a yearly rate',
    () =>
      'A yearly figure here would be an estimate from part of a year, and nothing in your ledger fixes the cadence, so I will not show one as if it were measured. Ask for the total so far this year, or the average month, for example "my average month on groceries".',
  ],
])

const notKept = (what: string) =>
  `I could not keep ${what} in the answer I built, so I will not show a figure that answers a different question. Ask again naming it on its own, for example with the month and the name.`

const textsByField: Readonly<Record<ReadingMismatch['field'], RefusalText>> = {
  period: () => notKept('the period you named'),
  entity: (said) => notKept(`"${said}"`),
  operation: notKept,
  exclusion: (said) =>
    `I could not leave out "${said}" in the answer I built, so I will not show a figure that still counts it. Ask again with the thing to leave out named on its own, for example "spending in September excluding groceries".`,
  words: (said) =>
    `I could not use "${said}" in the answer, so I will not show a figure that leaves it out. Ask about a category, a merchant or an account by name, for example "groceries last month".`,
}
