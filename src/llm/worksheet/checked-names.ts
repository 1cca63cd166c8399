import { categoryKind, taxonomyParentOf } from '../../budget/names/taxonomy.ts'
import { isMoneyIn, isNamedMerchant, type Worksheet } from '../../budget/query/worksheet.ts'
import { changedFields } from '../../budget/query/worksheet-fields.ts'
import { unexplainedWords } from '../reader/content-words.ts'
import { normalizeDateWords } from '../reader/date-words.ts'
import { holdsKey, plainKey } from '../reader/name-forms.ts'
import { stripNewMerchantWording } from '../reader/new-merchants.ts'
import { monthRankWords } from '../reader/ranking.ts'
import { metricNameWords } from '../reader/reader-words.ts'
import { withoutTimes } from '../reader/time-names.ts'
import { words } from '../reader/wording.ts'
import { type CheckedReading, ranFor, worksheetNames } from './checked-reading.ts'
import type { NameInQuestion } from './names-in-question.ts'
import type { ReadingMismatch } from './reading-check.ts'

/** Merchants, accounts and categories of the ledger that the question names and no worksheet is about. */
export function namesNotCounted(reading: CheckedReading): ReadingMismatch[] {
  const { named, all, plan, plain, isMostly } = reading
  if (isMostly) return []
  const counted = new Set(all.flatMap(worksheetNames).map(plainKey))
  const isCounted = ({ kind, name, keys }: NameInQuestion) =>
    keys.some((key) => counted.has(key)) || countsAnyway[kind](name, { all, plan, counted })
  const missing = named.filter((name) => !isCounted(name)).map(({ name }) => name)
  if (cards.test(plain) && countsEveryAccount(all)) missing.push('a card')
  return missing.map((said) => ({ field: 'entity', said, ran: ranFor(reading) }))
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

const cards = words(
  '(on|with|by|from) (a|any|my|our|the|both) (two|three)? (credit|debit)? cards?',
  '(my|our|both) (two|three|both)? (credit|debit)? cards',
  'on credit',
)

function countsEveryAccount(all: readonly Worksheet[]): boolean {
  return all.every(
    ({ metric, scope, account, accountKind, among }) =>
      metric !== 'balance' &&
      scope.kind !== 'account' &&
      !account &&
      !accountKind &&
      among?.kind !== 'account',
  )
}

/** Where else money lies: "in the bank with Chase" is no balance of all accounts. */
const bankOfMoney = /(?<=(?<!\p{L})(?:with|at) )\p{L}{3,}/gu
const wordOfTime = /(?<=(?<!\p{L})(?:in|during|since|until) )\p{L}+/gu

/** Words that neither the worksheets nor the wording of questions explain. */
export function wordsNotUsed(reading: CheckedReading): ReadingMismatch[] {
  const { plain, worksheet, all, plan, followUp, isMostly } = reading
  const { scope, metric, share, groupBy } = worksheet
  // A thing without rows this month is told with its whole history, and is still one.
  const isOneThing = all.every((each) => changedFields(each, worksheet).every((field) => field === 'period'))
  if (followUp || isMostly || share || !isOneThing) return []
  const stripped = normalizeDateWords(stripNewMerchantWording(plain))
  // A shop is asked about in many words, "dinner at Osteria Lina", but "in März" is a time that was not read.
  const place = metric === 'balance' ? bankOfMoney : isNamedMerchant(scope) ? wordOfTime : null
  const text = place ? [...withoutTimes(stripped, plan).matchAll(place)].join(' ') : stripped
  const ranked = groupBy === 'month' ? monthRankWords(text) : new Set<string>()
  const isOfAccount = (word: string) => plan.accounts.some((name) => holdsKey(plainKey(name), plainKey(word)))
  const left = unexplainedWords(text, worksheet, plan).filter(
    (word) => !ranked.has(word.toLowerCase()) && !(metric === 'balance' && isOfAccount(word)),
  )
  return left.length === 0 ? [] : [{ field: 'words', said: left.join(' '), ran: ranFor(reading) }]
}
