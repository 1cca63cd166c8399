import { nameInAnswer } from '../../budget/names/name-in-answer.ts'
import { categoryKind, taxonomyParentOf } from '../../budget/names/taxonomy.ts'
import { isMoneyIn, isNamedMerchant, type Worksheet } from '../../budget/query/worksheet.ts'
import { changedFields } from '../../budget/query/worksheet-fields.ts'
import type { PlanContext } from '../../payloads/plan-context.ts'
import { unexplainedWords } from '../reader/content-words.ts'
import { normalizeDateWords } from '../reader/date-words.ts'
import { findName, holdsKey, plainKey } from '../reader/name-forms.ts'
import { stripNewMerchantWording } from '../reader/new-merchant-wording.ts'
import { monthRankWords } from '../reader/ranking.ts'
import { metricNameWords } from '../reader/reader-words.ts'
import { blank } from '../reader/text-spans.ts'
import { withoutTimes } from '../reader/time-names.ts'
import { timeNotCovered } from './checked-time.ts'
import { splitLeftOut } from './left-out.ts'
import { splitExclusionClause } from './left-out-clause.ts'
import { type NameInQuestion, namesInQuestion } from './names-in-question.ts'

/** Something that a question says and its worksheet does not do. */
export type ReadingMismatch = { field: 'period' | 'entity' | 'words' | 'exclusion'; said: string }

/** A question beside the worksheets that answered it. */
export type CheckedReading = {
  question: string
  /** The names of the ledger in it, but for those that it leaves out. */
  named: readonly NameInQuestion[]
  /** The question in small letters without its names, and without what it leaves out. */
  plain: string
  worksheet: Worksheet
  /** The worksheet and those told beside it. */
  all: readonly Worksheet[]
  plan: PlanContext
  /** Whether every word counts that is said beside a shop. */
  isStrict: boolean
}

/** What a question says and the worksheets that ran do not do; empty when the reading holds. */
export function checkReading(
  question: string,
  worksheet: Worksheet,
  plan: PlanContext,
  also: readonly Worksheet[] = [],
  { isStrict = false } = {},
): ReadingMismatch[] {
  const all = [worksheet, ...also]
  const body = splitExclusionClause(question).body.toLowerCase()
  const named = namesInQuestion(body, question, plan)
  const plain = all
    .flatMap(worksheetNames)
    .reduce((rest, name) => findName(rest, name).reduce(blank, rest), named.reduce(blank, body))
  const reading = { question, named, plain, worksheet, all, plan, isStrict }
  return checks.flatMap(([field, check]) => {
    const said = check(reading)
    return said === null ? [] : { field, said }
  })
}

/** Every name that a worksheet counts, leaves out or looks for. */
function worksheetNames({ scope, category, account, exclude, share, among }: Worksheet): string[] {
  const parts = [{ scope, category, account }, ...(exclude ?? []), ...(share?.parts ?? [])]
  const names = parts.flatMap(({ scope: thing, category: filedIn, account: on }) => [
    ...(thing && thing.kind !== 'all' ? [thing.name] : []),
    ...(thing?.kind === 'merchant' ? (thing.members ?? []) : []),
    ...[filedIn, on].filter((name) => name !== undefined),
  ])
  return [
    ...names,
    ...(exclude ?? []).map(({ label }) => label),
    ...(among && among.kind !== 'month' ? among.names : []),
  ]
}

/** A name of the ledger that no worksheet is about. */
function nameNotCounted({ named, all, plan }: CheckedReading): string | null {
  const counted = new Set(all.flatMap(worksheetNames).map(plainKey))
  const isCounted = ({ kind, name, keys }: NameInQuestion) =>
    keys.some((key) => counted.has(key)) || countsAnyway[kind](name, { all, plan, counted })
  return named.find((name) => !isCounted(name))?.name ?? null
}

type Counted = Pick<CheckedReading, 'all' | 'plan'> & { counted: ReadonlySet<string> }

const kindOfAccount = /^(?:savings|checking|cash|credit|card|loan)$/i

/** Whether rows under a name are in the figure although no worksheet holds it. */
const countsAnyway: Readonly<Record<NameInQuestion['kind'], (name: string, counted: Counted) => boolean>> = {
  /** "Travel Visa Payment" is the payment of the account that its name holds. */
  merchant: (name, { plan, counted }) =>
    plan.accounts.map(plainKey).some((account) => counted.has(account) && holdsKey(plainKey(name), account)),
  account: (name, { all }) =>
    kindOfAccount.test(name) || all.some(({ metric, accountKind }) => metric === 'balance' || accountKind),
  category: (name, { all, counted }) => {
    const parent = taxonomyParentOf(name)
    const isOfIncome = all.every(isMoneyIn)
    return (
      counted.has(plainKey(parent)) ||
      metricNameWords.has(plainKey(name)) ||
      (isOfIncome && categoryKind({ name, parentName: parent }) === 'income')
    )
  },
}

/** Where else money lies: "in the bank with Chase" is no balance of all accounts. */
const bankOfMoney = /(?<=(?<!\p{L})(?:with|at) )\p{L}{3,}/gu
const wordOfTime = /(?<=(?<!\p{L})(?:in|during|since|until) )\p{L}+/gu

/** Words that neither the worksheets nor the wording of questions explain. */
function wordsNotUsed({ plain, worksheet, all, plan, isStrict }: CheckedReading): string | null {
  const { scope, metric, share, groupBy } = worksheet
  // A thing without rows this month is told with its whole history, and is still one.
  const isOneThing = all.every((each) => changedFields(each, worksheet).every((field) => field === 'period'))
  if (share || !isOneThing) return null
  const dated = normalizeDateWords(stripNewMerchantWording(plain))
  // A shop is asked about in many words, "dinner at Osteria Lina", but "in März" is a time that was not read.
  const place = metric === 'balance' ? bankOfMoney : isNamedMerchant(scope) && !isStrict ? wordOfTime : null
  const text = place ? [...withoutTimes(dated, plan).matchAll(place)].join(' ') : dated
  const ranked = groupBy === 'month' ? monthRankWords(text) : new Set<string>()
  const left = unexplainedWords(text, worksheet, plan).filter((word) => !ranked.has(word.toLowerCase()))
  return left.join(' ') || null
}

/** Something that the question leaves out and the worksheet counts. */
function countedAnyway({ question, worksheet, plan }: CheckedReading): string | null {
  const { things } = splitLeftOut(question, plan)
  const isKept = (worksheet.exclude ?? []).length >= things.length
  return isKept ? null : things.map(({ thing }) => thing).join(' and ')
}

/** The first mismatch is the one that is told. */
const checks: readonly [ReadingMismatch['field'], (reading: CheckedReading) => string | null][] = [
  ['period', timeNotCovered],
  ['entity', nameNotCounted],
  ['words', wordsNotUsed],
  ['exclusion', countedAnyway],
]

/** Why no figure is shown. */
export function refuseMismatch({ field, said }: ReadingMismatch): string {
  return refusals[field](nameInAnswer(said))
}

const notKept = (what: string) =>
  `I could not keep ${what} in the answer I built, so I will not show a figure that answers a different question. Ask again naming it on its own, for example with the month and the name.`

const refusals: Readonly<Record<ReadingMismatch['field'], (said: string) => string>> = {
  period: () => notKept('the period you named'),
  entity: (said) => notKept(`"${said}"`),
  exclusion: (said) =>
    `I could not leave out "${said}" in the answer I built, so I will not show a figure that still counts it. Ask again with the thing to leave out named on its own, for example "spending in September excluding groceries".`,
  words: (said) =>
    `I could not use "${said}" in the answer, so I will not show a figure that leaves it out. Ask about a category, a merchant or an account by name, for example "groceries last month".`,
}
