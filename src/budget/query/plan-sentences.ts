/*
 * Turns finished query results about balances, recurring charges and passed plan targets into
 * sentences. Each exported teller first checks the metric and returns null when the result is not
 * its own, so null means "not mine" and not "nothing found". The tellers then branch on how many
 * rows came back, since one row is told by name and several are told as a count with a total.
 * Nothing here changes a result; figures are only formatted, negated or scaled to a year.
 */
import { monthOf } from '../../bridge/days.ts'
import { cadences } from '../figures/cadences.ts'
import { accountsWithoutBalance } from '../ledger/accounts.ts'
import { formatMonthLabel, plainDayLabel } from '../money/day-labels.ts'
import { formatAmount, isSameAmount, roundMoney } from '../money/money-format.ts'
import { joinWithAnd } from '../names/joined-names.ts'
import { nameInAnswer } from '../names/name-in-answer.ts'
import { formatReceiptMoney, formatWorksheetMoney } from './claims.ts'
import { exclusionLabel } from './constraint-words.ts'
import { noBalanceOfKind } from './empty-sentences.ts'
import type { QueryResult, ResultRow } from './query-records.ts'
import type { ResultWords } from './result-words.ts'
import { amountBoundPhrase, counted, joinSentences } from './sentence-words.ts'
import { balanceText } from './tables.ts'
import type { Worksheet } from './worksheet.ts'

/** What the accounts hold and owe. */
export function tellBalances(
  { query, rows, total, note }: QueryResult,
  { tail }: ResultWords,
): string | null {
  if (query.metric !== 'balance') return null
  // Taking the first two rows is enough to tell none, one and several apart: `another` is
  // undefined unless there are at least two.
  const [only, another] = rows
  if (!only && query.accountKind) return noBalanceOfKind(query.accountKind)
  // True when nothing narrows the accounts. Exclusions are not part of this test, so the net worth
  // sentence below has to check them for itself, while the hint about missing balances is still
  // given beside an exclusion.
  const isAll =
    query.scope.kind !== 'account' && !query.pick && !query.ranked && !query.accountKind && !query.among
  const more = joinSentences([isAll && missingBalances(), note])
  // One row is told as that account's balance and returns before the net worth sentence, even when
  // the query asked for all accounts.
  if (only && !another) return joinSentences([`${nameInAnswer(only.label)}: ${balanceText(only)}.`, more])
  const accounts = counted(rows.length, 'account')
  // Without one of the accounts it is no net worth.
  if (isAll && !query.exclude?.length)
    return joinSentences([`Net worth ${formatAmount(total)} across ${accounts}${tail}.`, more])
  // `every` is true for an empty list, so `only` must be checked too, or no rows at all would be
  // told as a debt. The sign is dropped because the word "owed" already carries it.
  if (only && rows.every(({ owed }) => owed)) {
    const owed = formatReceiptMoney(Math.abs(total), 'balance', { label: 'owed in all' })
    return joinSentences([`${owed} owed on ${accounts}.`, more])
  }
  const names = (query.exclude ?? []).map((each) => exclusionLabel(each, query))
  // Reached when the rows are not all debts, so a single owed row means the total mixes both
  // kinds.
  const sides = rows.some(({ owed }) => owed) ? ', what is owed counted against the rest' : ''
  return joinSentences([
    `${formatAmount(total)} in ${accounts} together${sides}.`,
    names.length > 0 && `That leaves out ${joinWithAnd(names)}.`,
    more,
  ])
}

/**
 * Names at most three accounts and counts the rest: five of them read "5 accounts (A, B, C and 2
 * more)". Without such accounts it gives an empty string.
 */
function missingBalances(): string {
  const names = accountsWithoutBalance().map(nameInAnswer)
  if (names.length === 0) return ''
  if (names.length === 1) return `${names[0]} has no balance entered, so it is not in that figure.`
  const more = names.length > 3 ? ` and ${names.length - 3} more` : ''
  return `${names.length} accounts (${names.slice(0, 3).join(', ')}${more}) have no balance entered, so they are not in that figure.`
}

/** What repeats: one merchant's charge, or all of them. */
export function tellRecurring(result: QueryResult): string | null {
  const { query, rows, total, provisional, note } = result
  if (query.metric !== 'recurring') return null
  const [only, another] = rows
  // Needs exactly one row as well as a merchant scope. Both are constants, so testing this flag
  // also tells the type checker that `only` is defined in the branches below.
  const isOfMerchant = query.scope.kind === 'merchant' && only && !another
  // Guessed charges are told first and always return, so the sentences further down speak only of
  // charges that are not provisional.
  if (provisional) {
    if (isOfMerchant) {
      const { label, count, amount } = only
      return `${nameInAnswer(label)} has charged ${count} times, about once a month, ${formatAmount(amount)} the last time.`
    }
    const who =
      only && !another ? `${nameInAnswer(only.label)} has` : `${counted(rows.length, 'merchant')} have`
    return (
      'Nothing has repeated three times yet, which is the bar for calling a charge recurring. ' +
      `${who} appeared more than once about a month apart, which is how a subscription starts. ` +
      `${another ? 'Together they' : 'That'} would be about ${formatAmount(total)} a month.`
    )
  }
  // Compared with undefined and not by truthiness, so that a charge of 0 would still be told as a
  // charge.
  if (isOfMerchant && only.charge !== undefined) return tellCharge(only, only.charge, query)

  const rounded = (amount: number, label: string) =>
    formatReceiptMoney(amount, 'recurring', { label, rounded: true })
  // A single row outside a merchant scope keeps the general sentence and only has its name added
  // to it.
  const one = only && !another ? `, ${nameInAnswer(only.label)}` : ''
  return joinSentences([
    `${counted(rows.length, query.withoutBills ? 'subscription' : 'recurring charge')}${amountBoundPhrase(query)}${one}, about ${rounded(total, 'recurring.total')} a month.`,
    query.yearly && `That is about ${rounded(total * 12, 'yearly')} a year at that rate.`,
    note,
  ])
}

/** One merchant's charge: its price, how often it comes, and what became of the price. */
function tellCharge(row: ResultRow, charge: number, query: Worksheet): string {
  const { count, date = '', since, usual, from, fromCount = 0, variable, ended } = row
  const day = plainDayLabel(date)
  const money = (amount: number, label: string) =>
    formatReceiptMoney(amount, 'recurring', { label: `recurring.${label}` })
  // Also a type guard: where it holds, `from` is known to be a number and can be formatted and
  // compared. A missing amount never differs.
  const differs = (amount: number | undefined): amount is number =>
    amount !== undefined && !isSameAmount(amount, charge)
  const name = nameInAnswer(row.label)
  const charges = ended ? 'charged' : 'charges'
  const price = money(charge, 'charge')
  const seen = `seen ${counted(count, 'time')}${since ? ` since ${formatMonthLabel(monthOf(since))}` : ''}`
  // A step needs charges on both sides of it. With a count of 5 and a `fromCount` of 3 the text
  // says 3 charges at the old price, then 2 at the present one; with 0 or 5 there is no split to
  // tell.
  const hasStep = differs(from) && 0 < fromCount && fromCount < count
  const when = query.latest
    ? `, most recently on ${day}`
    : hasStep
      ? `, last on ${day}: ${counted(fromCount, 'charge')} at ${money(from, 'from')}, then ${count - fromCount} at ${price}`
      : `, ${seen}, last on ${day}`

  const cadence = cadences.get((row.cadence ?? '').toLowerCase())
  // Without a known cadence there is no factor for a year, so this returns before any rate is
  // worked out.
  if (!cadence)
    return `${name} ${charges} ${price}${when}, but its cadence is not regular enough to put a rate on it.`

  // A varying charge is told by its usual amount, and its yearly figure rests on that too: usually
  // 80 with 95 the last time, 12 times a year, comes to 960 and not 1140.
  const varies = variable === true && usual !== undefined
  const yearly = roundMoney((varies ? usual : charge) * cadence.aYear)
  return joinSentences([
    varies
      ? `${name} ${ended ? 'varied' : 'varies'}: usually ${money(usual, 'usual')} ${cadence.words}, ` +
        `the latest ${price} on ${day}, ${seen}.`
      : `${name} ${charges} ${price} ${cadence.words}${when}.`,
    !varies &&
      !hasStep &&
      differs(from) &&
      `It went ${charge > from ? 'up' : 'down'} from ${money(from, 'from')}.`,
    ended && 'It has charged nothing since.',
    query.yearly &&
      !ended &&
      `At that amount and cadence that is about ${money(yearly, 'yearly')} a year. ` +
        'That is an estimate: it assumes the charge and its cadence stay the same.',
  ])
}

/** The lines of a plan that are past their target. */
export function tellPassedTargets({ query, rows, note }: QueryResult, { when }: ResultWords): string | null {
  // Of a category all lines are told, whether they are past their target or not.
  if (query.metric !== 'remaining' || !query.onlyOver || query.scope.kind === 'category') return null
  // Trusts the rows to be past their target already; it counts them and does not test them again.
  const [line, another] = rows
  if (!line) return joinSentences([`Nothing is over its target ${when}.`, note])
  if (another) return joinSentences([`${rows.length} categories are over their target ${when}.`, note])
  const { label, planned = 0, delta = 0 } = line
  const plan = formatWorksheetMoney(planned, query, 'over.planned', 'planned')
  // `delta` is what remains of the plan, which is below zero here. A plan of 200 with a delta of
  // -35 is told as 35 over.
  const over = formatWorksheetMoney(-delta, query, 'over.by', 'remaining')
  return joinSentences([
    `${nameInAnswer(label)} is over its target ${when}: ${plan} planned, ${over} over.`,
    note,
  ])
}
