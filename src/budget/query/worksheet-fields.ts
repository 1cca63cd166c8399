import type { Worksheet } from './worksheet.ts'

type Field = keyof Worksheet

/** What each field decides: the figure, which rows count for it, or how it is shown. */
export const worksheetFieldRoles = {
  metric: 'calculation',
  scope: 'constraint',
  period: 'constraint',
  groupBy: 'calculation',
  minAmount: 'constraint',
  maxAmount: 'constraint',
  minInclusive: 'constraint',
  maxInclusive: 'constraint',
  compare: 'calculation',
  compareWith: 'calculation',
  compareMonths: 'calculation',
  sort: 'presentation',
  sortAsc: 'presentation',
  among: 'constraint',
  aggregate: 'calculation',
  rank: 'calculation',
  account: 'constraint',
  exclude: 'constraint',
  asCount: 'calculation',
  share: 'calculation',
  rows: 'constraint',
  category: 'constraint',
  reading: 'presentation',
  limit: 'presentation',
  accountKind: 'constraint',
  ranked: 'calculation',
  pick: 'calculation',
  onlyOver: 'constraint',
  withoutBills: 'constraint',
  yearly: 'calculation',
  latest: 'calculation',
  asRate: 'calculation',
  framing: 'presentation',
  newMerchants: 'constraint',
} as const satisfies Record<Field, 'calculation' | 'constraint' | 'presentation'>

/** Every field, in the order in which changes are told. */
const worksheetFields = Object.keys(worksheetFieldRoles) as readonly Field[]

/** The fields in which two worksheets differ. A missing one equals one that holds nothing. */
export function changedFields(one: Worksheet, other: Worksheet): Field[] {
  const written = (value: unknown) => JSON.stringify(value ?? null)
  return worksheetFields.filter((field) => written(one[field]) !== written(other[field]))
}
