/*
 * Turns a finished query into the names that later talk can refer back to. Row labels go into one
 * of several lists according to how the worksheet groups, names from the scope and period join
 * them, and empty lists are dropped. `rowEntities` then adds the leading row and the whole set of
 * rows, which only some kinds of result have.
 */
import type { EntityKind, QueryEntities, QueryResult, ResultRow } from './query-records.ts'
import { isNamedMerchant, isPlan, type Worksheet } from './worksheet.ts'

/** The names that a result is about, as the ledger has them. */
export function queryEntities(worksheet: Worksheet, result: QueryResult): QueryEntities {
  const { metric, groupBy, scope, period } = worksheet
  const { rows, empty } = result
  const labels = rows.map(({ label }) => label)
  // A merchant named in the scope counts only when the result holds something; a category in the
  // scope is listed either way.
  const isMerchant = isNamedMerchant(scope) && !empty
  const lists = {
    merchants: [
      ...(groupBy === 'merchant' || metric === 'recurring' ? labels : []),
      ...(groupBy === 'transaction' ? labels.filter(hasDay).map((label) => label.slice(11)) : []),
      ...(isMerchant ? [scope.name] : []),
    ],
    categories: [
      ...(groupBy === 'category' ? labels : []),
      ...(scope.kind === 'category' ? [scope.name] : []),
    ],
    accounts: groupBy === 'account' ? labels : [],
    months: [
      ...(groupBy === 'month' ? rows.map((row) => row.key ?? row.label) : []),
      ...(period.kind === 'month' ? [period.month] : []),
    ],
  }
  const named = Object.fromEntries(Object.entries(lists).filter(([, names]) => names.length > 0))
  // A day is given only when a listing has exactly one row, since several rows could lie on
  // different days.
  const day = groupBy === 'transaction' && rows.length === 1 ? rows[0].date : undefined
  return { ...named, ...(day && { day }), ...rowEntities(worksheet, rows) }
}

function hasDay(label: string): boolean {
  // The date and its space are eleven characters, which is what `slice(11)` cuts: "2026-04-03
  // Costco" becomes "Costco".
  return /^\d{4}-\d\d-\d\d /.test(label)
}

/** What "the first one" and "those" point at. */
function rowEntities(worksheet: Worksheet, rows: readonly ResultRow[]): QueryEntities {
  if (rows.length === 0) return {}
  const { metric, groupBy, ranked } = worksheet
  const setOf = (kind: EntityKind) => ({ kind, names: rows.map((row) => nameOf(kind, row)) })
  // Months count as groups only when ranked.
  const isOfGroups =
    groupBy !== 'none' && groupBy !== 'transaction' && (groupBy !== 'month' || ranked === true)
  // The first row is taken as the top one, so this relies on the order the rows come in.
  const top = isOfGroups && { top: { kind: groupBy, name: nameOf(groupBy, rows[0]) } }
  if (isOfGroups && ranked && rows.length > 1) return { ...top, set: setOf(groupBy) }
  if (isPlan(worksheet)) return { ...top, set: setOf('category') }
  return { ...top, ...(metric === 'recurring' && { set: setOf('merchant') }) }
}

/** The key of a category is its id, which nobody says. */
function nameOf(kind: EntityKind, { key, label }: ResultRow): string {
  return kind === 'category' ? label : (key ?? label)
}
