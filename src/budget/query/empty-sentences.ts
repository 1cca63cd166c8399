/*
 * Tells a result that found no activity. The reasons are tried in order until one gives a
 * sentence, and the figure of the other side, the note and the coverage follow it. Two of the
 * reasons run a changed worksheet through the ledger again, to learn whether interest came in
 * instead, or whether an exclusion took away the whole figure. The wording for missing balances is
 * exported as well, so that it reads the same elsewhere.
 */
import { accountsOfKind } from '../ledger/accounts.ts'
import { formatAmount, isSameAmount } from '../money/money-format.ts'
import { nameInAnswer } from '../names/name-in-answer.ts'
import { formatWorksheetMoney } from './claims.ts'
import { constraintPhrase, exclusionLabel } from './constraint-words.ts'
import { sumOfListing } from './listings.ts'
import type { QueryResult } from './query-records.ts'
import { metricNouns, type ResultWords } from './result-words.ts'
import { runLedgerQuery } from './run.ts'
import { capitalizeFirst, counted, countText, joinSentences } from './sentence-words.ts'
import {
  type AskedAccountKind,
  countsRows,
  isKeyword,
  isMoneyIn,
  isNamedMerchant,
  isPlan,
  isTimeless,
  type Worksheet,
  withAllRows,
} from './worksheet.ts'

/** A result without any activity: what was looked for, and what the ledger knows of why there is none. */
export function tellNothing(result: QueryResult, words: ResultWords): string | null {
  if (!result.empty) return null
  const { query, against, note, coverage } = result
  const isCounted = countsRows(query)
  const other =
    against && (isCounted ? `had ${countText(against.total)}` : `was ${formatAmount(against.total)}`)
  // Coverage is added for counts alone, and only where the note does not contain it already, so it
  // is not told twice.
  return joinSentences([
    emptySentence(result, words),
    against && `${capitalizeFirst(against.label)} ${other}.`,
    note,
    isCounted && coverage && !note?.includes(coverage) && coverage,
  ])
}

/** The sentence for a result with no activity: that of the first reason that applies. */
function emptySentence(result: QueryResult, words: ResultWords): string {
  for (const reason of reasons) {
    const text = reason(result, words)
    if (text !== null) return text
  }
  // Reached by a metric that has no verb in movements and is not credit, debit or any, when there
  // is no subject, tail or bounds to name.
  return `Nothing recorded ${words.when}.`
}

/**
 * The order matters. A merchant whose rows all run the other way, or one that was itself left out,
 * has to be caught before noneAtMerchant, which would say that it has no transactions. noneAtAll
 * stands last because it does not look at the subject.
 */
const reasons: ((result: QueryResult, words: ResultWords) => string | null)[] = [
  noneOfThatDirection,
  noTargets,
  noneAmongNames,
  noneOfKind,
  leftOutOfItself,
  noneAtMerchant,
  nothingRepeats,
  noBalance,
  noneInScope,
  noneAtAll,
]

/** The merchant has rows, all of them the other way round. */
function noneOfThatDirection({ query, scopeRows = 0 }: QueryResult, words: ResultWords): string | null {
  const { scope, metric } = query
  // A missing scopeRows counts as 0, which leaves the result to the later reasons.
  if (!isNamedMerchant(scope) || (metric !== 'income' && metric !== 'outflow') || scopeRows === 0) return null
  const isIncome = metric === 'income'
  // The verb is part of the phrase so that it agrees with the number: "its one transaction there
  // is money in", "its 3 transactions there are money in".
  const rows = scopeRows === 1 ? 'one transaction there is' : `${scopeRows} transactions there are`
  return (
    `Nothing ${isIncome ? 'came in from' : 'went out to'} ${words.subject}${placeOf(words)}: ` +
    `its ${rows} ${isIncome ? 'money out or refunds' : 'money in'}.`
  )
}

function noTargets({ query, periodLabel }: QueryResult): string | null {
  if (!isPlan(query)) return null
  return (
    `No targets are set for ${periodLabel}, so there is nothing to be over or under. ` +
    `Spending that month is on the Spending screen, or ask "spending in ${periodLabel}".`
  )
}

function noneAmongNames({ query }: QueryResult, words: ResultWords): string | null {
  // Where there is a scope as well, its own sentence tells more than the list of names.
  if (!query.among || query.among.kind === 'month' || query.scope.kind !== 'all') return null
  return `No ${words.nouns[1]}${placeOf(words)}.`
}

function noneOfKind({ query }: QueryResult, words: ResultWords): string | null {
  const { kind, nouns, at } = words
  if (!kind && !isKeyword(query.scope)) return null
  // "None" would say that nothing was put aside.
  if (query.rows === 'savings' && accountsOfKind('savings').size === 0)
    return `None of your accounts is known as a savings account, so ${nouns[1]} cannot be told from the rest. The Habits screen says what kind each account is.`
  const place = `${at}${placeOf(words)}`
  // Asked about interest to pay, the ledger may hold interest received instead, and a bare "No"
  // would hide it. With exclusions this second look is skipped.
  if (kind === 'interest' && !isMoneyIn(query) && !query.exclude?.length) {
    const received = interestReceived(query)
    if (received) return `No ${nouns[1]}${place}; ${received} came in as interest there.`
  }
  if (query.rows !== 'bonus') return `No ${nouns[1]}${place}.`
  // A bonus that the statement does not call so is among the rest.
  return isKeyword(query.scope)
    ? `No pay${placeOf(words)} is called ${nameInAnswer(query.scope.name)}.`
    : `No pay${place} is called a bonus.`
}

/** Interest that came in where interest to pay was looked for. */
function interestReceived(query: Worksheet): string | null {
  // The overrides come last, so they win over what the question asked: income, ungrouped and
  // without a comparison.
  const { total, rows } = runLedgerQuery({
    ...withAllRows(query),
    ...{ metric: 'income', groupBy: 'none', compare: 'none' },
  })
  if (rows.length === 0 || isSameAmount(total, 0)) return null
  return formatWorksheetMoney(total, query, 'interest received', 'interestIncome')
}

/** Someone asked for a merchant without that merchant. */
function leftOutOfItself({ query }: QueryResult, words: ResultWords): string | null {
  const { scope, exclude = [], groupBy } = query
  if (scope.kind !== 'merchant' || isTimeless(query)) return null
  const name = scope.name.toLowerCase()
  // An exclusion with a period of its own takes away only that time, so it does not count as
  // leaving out the merchant itself. Names match whatever their case.
  const itself = exclude.find(
    (exclusion) =>
      !exclusion.period &&
      exclusion.scope?.kind === 'merchant' &&
      exclusion.scope.name.toLowerCase() === name,
  )
  if (!itself) return null
  const others = exclude.filter((exclusion) => exclusion !== itself)
  // The same question with that one exclusion lifted gives what the merchant comes to; the other
  // exclusions still hold.
  const run = runLedgerQuery({ ...query, exclude: others })
  // The total of a listing can cover the shown rows alone, so the figure of the whole listing is
  // taken there.
  const figure = groupBy === 'transaction' ? sumOfListing(run) : Math.abs(run.total)
  // If nothing turns up even with the exclusion lifted, it was not the reason, and noneAtMerchant
  // gets its turn.
  if (isSameAmount(figure, 0)) return null
  const whole = countsRows(query)
    ? counted(figure, ...words.nouns)
    : formatWorksheetMoney(figure, query, 'whole of itself')
  // The phrase is built from the other exclusions: with its own among them, the merchant would be
  // called left out of a figure that includes it.
  return (
    `${capitalizeFirst(exclusionLabel(itself, query))} is the whole of that figure, so leaving it out leaves nothing: ` +
    `${whole}${constraintPhrase({ ...query, exclude: others })} ` +
    `${words.when} was all of it.`
  )
}

function noneAtMerchant({ query }: QueryResult, words: ResultWords): string | null {
  if (query.scope.kind !== 'merchant' || isTimeless(query)) return null
  return `No transactions from ${words.subject}${placeOf(words)}.`
}

function nothingRepeats({ query, note }: QueryResult, { subject }: ResultWords): string | null {
  if (query.metric !== 'recurring') return null
  const rule =
    'Orvel calls a charge recurring once it has seen the same merchant three times about a month apart'
  // The sentence can stay this short because tellNothing puts the note behind it.
  if (query.withoutBills && note) return 'No subscriptions are detected in your ledger.'
  if (!subject) {
    return `No repeating charges are detected in your ledger. ${rule}, so a short history can show none.`
  }
  const yearly =
    ' Without a steady charge a yearly figure would be a guess, so none is shown. ' +
    `Ask for ${subject} so far this year, or ${subject} by month.`
  return `No repeating charges from ${subject} are detected. ${rule}.${query.yearly ? yearly : ''}`
}

function noBalance({ query }: QueryResult, { subject }: ResultWords): string | null {
  if (query.metric !== 'balance') return null
  // Comes before the account kind, since balances may well be entered and only the exclusions
  // removed them.
  if (query.exclude?.length) return 'Leaving that out leaves no account, so there is no balance to tell.'
  return query.accountKind
    ? noBalanceOfKind(query.accountKind)
    : `No balance is entered for ${subject || 'any account'}. ${whereBalancesComeFrom('it')}`
}

const accountKindWords: Partial<Record<AskedAccountKind, string>> = {
  credit: 'credit card',
  cash: 'checking or savings',
  debt: 'card or loan',
}

/** That no account of a kind has a balance. */
export function noBalanceOfKind(kind: AskedAccountKind): string {
  // A kind without an entry in accountKindWords is told by its own name.
  return `No ${accountKindWords[kind] ?? kind} account has a balance entered. ${whereBalancesComeFrom('one')}`
}

/** How a missing balance gets into the ledger. */
export function whereBalancesComeFrom(what: string): string {
  // The caller passes the pronoun that fits its sentence: 'it' after a named account, 'one' after
  // a kind.
  return `You can add ${what} on the Habits screen; Orvel takes transactions from bank files, not balances.`
}

function noneInScope({ query }: QueryResult, words: ResultWords): string | null {
  const { subject } = words
  if (!subject) return null
  const { metric, scope } = query
  const place = placeOf(words)
  const moved = movements[metric]
  // A verb needs the subject with its preposition, which words.on supplies; the nouns below take
  // the bare subject.
  if (moved) return `Nothing ${moved}${words.on}${place}.`
  const noun = metricNouns[metric]
  return scope.kind === 'account' ? `No ${noun} on ${subject}${place}.` : `No ${subject} ${noun}${place}.`
}

function noneAtAll({ query }: QueryResult, words: ResultWords): string | null {
  const place = placeOf(words)
  const moved = movements[query.metric]
  if (moved) return `Nothing ${moved}${place}.`
  const isListed = ['credit', 'debit', 'any'].includes(query.metric)
  // Null for the rest lets emptySentence close with its general sentence.
  if (isListed || words.tail || words.bounds) return `No ${metricNouns[query.metric]}${place}.`
  return null
}

/**
 * Metrics told by a verb, "Nothing came in"; those not listed here are told by their noun from
 * metricNouns.
 */
const movements: Partial<Record<Worksheet['metric'], string>> = {
  income: 'came in',
  outflow: 'went out',
  net: 'came in or went out',
}

/**
 * Only the time gets a blank here, so tail and bounds have to bring their own in front.
 */
function placeOf({ tail, bounds, when }: ResultWords): string {
  return `${tail}${bounds} ${when}`
}
