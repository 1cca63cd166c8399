import { isSameAmount } from '../../budget/money/money-format.ts'
import type { Receipt, RunQuery } from '../../budget/query/query-records.ts'
import { isNamedMerchant, type Worksheet } from '../../budget/query/worksheet.ts'
import { plainKey } from '../reader/name-forms.ts'

/** Whether a worksheet comes to anything: nobody is offered an empty answer. */
export function worksheetHasFigures(worksheet: Worksheet, runQuery: RunQuery): boolean {
  if (process.env.ORVEL_NEAR_EMPTY_OFFERED === '1') return true
  const answer = runQuery(worksheet)
  if (answer.error !== undefined) return false
  const { empty, otherKind, against } = answer.result
  return !(empty || otherKind) || !isSameAmount(against?.total ?? 0, 0)
}

/**
 * Whether the worksheet of a near name still answers all else that the question named. What it has lost is put back: when
 * that changes its figures, the near name answers another question.
 */
export function nearKeepsNamed(
  answered: Worksheet,
  near: Worksheet,
  nearName: string,
  runQuery: RunQuery,
): boolean {
  if (process.env.ORVEL_NEAR_DROPS_NAMED === '1' || namesOf(answered).length === 0) return true
  if (!namesOf(near).some((name) => plainKey(name) === plainKey(nearName))) return false
  const merged = withNamesOf(near, answered)
  if (merged === near) return true
  const nearResult = resultOf(near, runQuery)
  if (!nearResult) return true
  const mergedResult = merged && resultOf(merged, runQuery)
  if (!mergedResult || mergedResult.empty || mergedResult.otherKind) return false
  if (isSameResult(mergedResult, nearResult)) return true
  const answeredResult = resultOf(answered, runQuery)
  return answeredResult !== null && isSameResult(mergedResult, answeredResult)
}

function namesOf({ scope, category, account, among }: Worksheet): string[] {
  return [
    ...(scope.kind === 'all' || (scope.kind === 'merchant' && scope.keyword)
      ? []
      : [scope.name, ...(scope.kind === 'merchant' ? (scope.members ?? []) : [])]),
    ...(category ? [category] : []),
    ...(account ? [account] : []),
    ...(among && among.kind !== 'month' ? among.names : []),
  ]
}

/** `near` with the names of `answered` that it lacks; itself when it has them all, null when both cannot stand together. */
function withNamesOf(near: Worksheet, answered: Worksheet): Worksheet | null {
  const { scope, category, account, among } = answered
  let merged: Worksheet | null = near
  if (scope.kind === 'category') merged = withConstraint(merged, 'category', scope.name)
  merged = merged && withConstraint(merged, 'category', category)
  if (scope.kind === 'account') merged = merged && withConstraint(merged, 'account', scope.name)
  merged = merged && withConstraint(merged, 'account', account)
  if (isNamedMerchant(scope)) merged = merged && withMerchant(merged, scope)
  if (!merged || !among || among.kind === 'month' || among.names.length === 0) return merged
  if (!merged.among) return { ...merged, among }
  const key = ({ kind, names }: NonNullable<Worksheet['among']>) => JSON.stringify([kind, names.toSorted()])
  return key(merged.among) === key(among) ? merged : null
}

function withConstraint(
  worksheet: Worksheet,
  field: 'category' | 'account',
  name?: string,
): Worksheet | null {
  const { scope } = worksheet
  const has = (other?: string) =>
    name === undefined || (other !== undefined && plainKey(other) === plainKey(name))
  if (has(worksheet[field]) || (scope.kind === field && has(scope.name))) return worksheet
  return worksheet[field] ? null : { ...worksheet, [field]: name }
}

function withMerchant(
  worksheet: Worksheet,
  merchant: Worksheet['scope'] & { kind: 'merchant' },
): Worksheet | null {
  const { scope } = worksheet
  if (scope.kind === 'all') return { ...worksheet, scope: merchant }
  if (scope.kind === 'merchant') return plainKey(scope.name) === plainKey(merchant.name) ? worksheet : null
  return worksheet[scope.kind] ? null : { ...worksheet, scope: merchant, [scope.kind]: scope.name }
}

function resultOf(worksheet: Worksheet, runQuery: RunQuery): Receipt | null {
  const answer = runQuery(worksheet)
  return answer.error === undefined ? answer.result : null
}

function isSameResult(one: Receipt, other: Receipt): boolean {
  return (
    one.empty === other.empty &&
    isSameAmount(one.total, other.total) &&
    one.rows.length === other.rows.length &&
    one.rows.every(
      ({ amount, count }, at) =>
        isSameAmount(amount, other.rows[at].amount) && count === other.rows[at].count,
    )
  )
}
