/*
 * Sums up what the ledger holds of one merchant, as a short text together with the figures that
 * back it. The rows are looked up once, and the kinds, categories, months, sentences, query and
 * receipt are all derived from that one list, so they can't disagree about which rows are meant.
 * Without rows there is no summary, and the steps after the lookup rely on having at least one.
 * The order of the rows matters too: the first gives the shown name and, with the last, the span
 * of days.
 */
import { monthOf } from '../../bridge/days.ts'
import { type Rows, rowsBetween } from '../figures/ledger-rows.ts'
import { plainDayLabel } from '../money/day-labels.ts'
import { formatAmount, isSameAmount } from '../money/money-format.ts'
import { joinWithAnd } from '../names/joined-names.ts'
import { knownMerchantText } from '../names/known-merchants.ts'
import { nameInAnswer } from '../names/name-in-answer.ts'
import { collectClaims, formatReceiptMoney, moneyClaim } from './claims.ts'
import { listedRow } from './listings.ts'
import { periodRange } from './periods.ts'
import type { ClaimMetric, QueryEntities, Receipt } from './query-records.ts'
import { scopeFilter } from './row-choice.ts'
import {
  kindMetric,
  kindWords,
  movesOnce,
  type RowKind,
  rowKind,
  rowKindsSentence,
  sizeOfRows,
} from './row-kinds.ts'
import { counted } from './sentence-words.ts'
import type { MerchantScope, Worksheet } from './worksheet.ts'

type MerchantSummary = {
  text: string
  entities: QueryEntities
  /** Asks for what the summary tells. */
  query: Worksheet
  receipt: Receipt
  /** The categories in which its rows lie. */
  categories: string[]
}

/**
 * What a merchant is and what the ledger holds of it, or null when there are no rows. `members` are the names in the
 * ledger that stand behind `name`.
 */
export function merchantSummary(name: string, members: readonly string[] = []): MerchantSummary | null {
  const found = findRows(name, members)
  if (!found) return null
  const { scope, rows } = found
  // Without members the ledger's own spelling replaces what was asked for, so the text, the
  // entities and the known description go by the same name.
  const shownName = members.length > 0 ? name : rows[0].display
  const kinds = distinct(rows.map(rowKind))
  const categories = distinct(rows.flatMap(({ category }) => category?.name ?? []))
  const months = distinct(rows.map(({ date }) => monthOf(date)))
  const entities = { merchants: [shownName], categories, months }

  const about = knownMerchantText(shownName) ?? (members[0] ? knownMerchantText(members[0]) : null)
  const { value: text, claims } = collectClaims(() => tellMerchant(shownName, about, rows, kinds, categories))
  // Mixed kinds ask for spending: a merchant with income and charges gets 'spend', and 'income'
  // needs every row to be of that kind.
  const query: Worksheet = {
    ...{ metric: kinds.length === 1 && kinds[0] === 'income' ? 'income' : 'spend', scope },
    ...{
      period: { kind: 'all' },
      groupBy: 'none',
      compare: 'none',
      aggregate: 'total',
      sort: 'amount',
      limit: 8,
    },
  }
  const total = sizeOfRows(rows)
  // The labels point into the receipt's `rows` by position, so both lists must be made from `rows`
  // in the same order: the third row is claimed as "rows[2].amount".
  const figures: [number, ClaimMetric, string][] = [
    [total, metricOf(kinds), 'total'],
    ...rows.map((row, at): (typeof figures)[number] => {
      return [Math.abs(row.amount), kindMetric[rowKind(row)], `rows[${at}].amount`]
    }),
  ]
  const receipt: Receipt = {
    ...{ query, total, periodLabel: periodRange(query.period).label, empty: false, entities },
    rows: rows.map((row) => listedRow(row, Math.abs(row.amount))),
    claims: [
      ...figures.map(([value, metric, label]) => moneyClaim(value, metric, { source: 'receipt', label })),
      ...claims,
    ],
  }
  return { text, entities, query, receipt, categories }
}

/** The rows under exactly this name; only without any, those whose merchant has it in its name. */
function findRows(name: string, members: readonly string[]): { scope: MerchantScope; rows: Rows } | null {
  // Given members settle the matter: when they have no rows the answer is null, and no search by
  // name follows. Otherwise the exact name goes first, and its scope takes over the spelling of
  // the first row found. A blank name is kept from the looser search.
  const { from, to } = periodRange({ kind: 'all' })
  const all = rowsBetween(from, to)
  const rowsOf = (scope: MerchantScope) => movesOnce(all.filter(scopeFilter(scope)))
  if (members.length > 0) {
    const scope: MerchantScope = { kind: 'merchant', name, members: [...members] }
    const rows = rowsOf(scope)
    return rows.length > 0 ? { scope, rows } : null
  }
  const exact = rowsOf({ kind: 'merchant', name, exact: true })
  if (exact.length > 0)
    return { scope: { kind: 'merchant', name: exact[0].display, exact: true }, rows: exact }
  const scope: MerchantScope = { kind: 'merchant', name }
  const rows = name.trim() === '' ? [] : rowsOf(scope)
  return rows.length > 0 ? { scope, rows } : null
}

/**
 * Keeps the order of first appearance. Values are compared as a Set does, so objects with equal
 * content would stay apart.
 */
function distinct<Value>(values: readonly Value[]): Value[] {
  return [...new Set(values)]
}

function metricOf(kinds: readonly RowKind[]): ClaimMetric {
  return kinds.length === 1 ? kindMetric[kinds[0]] : 'rows'
}

function tellMerchant(
  shownName: string,
  about: string | null,
  rows: Rows,
  kinds: readonly RowKind[],
  categories: readonly string[],
): string {
  const name = nameInAnswer(shownName)
  // Starts with its own blank and is empty without categories, so it can be appended as it is and
  // also decides whether "it sits" is said.
  const where = categories.length > 0 ? ` in ${joinWithAnd(categories.map(nameInAnswer))}` : ''
  const accounts = distinct(rows.map(({ account }) => account))
  const onAccount = accounts.length === 1 ? ` on ${nameInAnswer(accounts[0])}` : ''
  const what = kinds.length === 1 ? tellKind(rows, kinds[0]) : rowKindsSentence(rows)
  const isIncome = kinds.length === 1 && kinds[0] === 'income'
  const lead = about
    ? `${about} In your ledger${where && ` it sits${where}`}`
    : `${name} ${isIncome ? 'pays into' : 'is a merchant in'} your ledger${where}`
  const sentences = [`${lead}: ${what}, ${tellDays(rows)}${onAccount}.`]

  // One shop can have many lines, each a little different.
  const names = distinct(rows.map(({ display }) => display))
  if (names.length > 1) {
    sentences.push(`That counts ${names.length} bank names: ${joinWithAnd(names.map(nameInAnswer))}.`)
  }
  if (rows.every(({ type }) => type === 'transfer')) {
    sentences.push('They are filed as transfers, so no spending or cash-flow total counts them.')
  }
  return sentences.join(' ')
}

/** "3 charges, $9.99 each time, $29.97 in total". */
function tellKind(rows: Rows, kind: RowKind): string {
  const { one, several } = kindWords[kind]
  const price = Math.abs(rows[0].amount)
  // A single row has no "each time", and differing prices leave it out: $9.99 and $10.99 give just
  // the count and "$20.98 in total".
  const isSamePrice = rows.length > 1 && rows.every(({ amount }) => isSameAmount(Math.abs(amount), price))
  const each =
    isSamePrice && `${formatReceiptMoney(price, kindMetric[kind], { label: 'merchant.each' })} each time`
  const all = `${formatAmount(sizeOfRows(rows))} in total`
  return [counted(rows.length, one, several), each, all].filter(Boolean).join(', ')
}

function tellDays(rows: Rows): string {
  // Takes the ends of the list as the earliest and latest day, which holds only while the rows
  // come oldest first.
  const [first, last] = [rows[0].date, rows.at(-1)!.date]
  if (rows.length === 1) return `on ${plainDayLabel(first)}`
  // Counts months that have a row, not the length of the span: rows in January and April make "2
  // months".
  const months = distinct(rows.map(({ date }) => monthOf(date))).length
  return `between ${plainDayLabel(first)} and ${plainDayLabel(last)}, in ${counted(months, 'month')}`
}
