import { flatCategories, isSameName } from '../../budget/ledger/category-list.ts'
import type { CategoryKind } from '../../budget/names/taxonomy.ts'
import {
  isKeyword,
  isMoneyIn,
  isState,
  type RowsOfKind,
  type Scope,
  type Worksheet,
} from '../../budget/query/worksheet.ts'
import { categoryOf } from '../reader/scope.ts'

/** The account that is counted, whether it stands alone or beside a shop or a category. */
export function accountOf({ scope, account }: { scope?: Scope; account?: string }): string | undefined {
  return account ?? (scope?.kind === 'account' ? scope.name : undefined)
}

/** A shop or a category within what was counted. */
export function withThing(last: Worksheet, thing: Scope): Worksheet {
  const { scope, among } = last
  const worksheet = { ...last, among: among?.kind === thing.kind ? undefined : among }
  if (thing.kind === 'all') return { ...worksheet, scope: thing, category: undefined, account: undefined }
  const isShop = scope.kind === 'merchant' && !isKeyword(scope)
  if (thing.kind === 'category' && isShop) return { ...worksheet, category: thing.name }
  return {
    ...worksheet,
    scope: thing,
    category: thing.kind === 'category' ? undefined : categoryOf(last),
    ...(scope.kind === 'account' && { account: scope.name }),
  }
}

/** An account stands beside a shop or a category, and in the place of another account. */
export function onAccount(worksheet: Worksheet, name: string): Worksheet {
  const { scope, among } = worksheet
  const rest = { ...worksheet, among: among?.kind === 'account' ? undefined : among }
  const isAlone = scope.kind === 'all' || scope.kind === 'account'
  return isAlone
    ? { ...rest, scope: { kind: 'account', name }, account: undefined }
    : { ...rest, account: name }
}

/** Whether a category is spending, debt or income. */
export function kindOfCategory(name: string): CategoryKind | undefined {
  return flatCategories().find((category) => isSameName(category.name, name))?.kind
}

/** What only moves is no part of what is spent under a category. */
const movesMoney: ReadonlySet<RowsOfKind> = new Set(['card payments', 'loan payments', 'savings', 'cash'])

/** Money is earned, spent or paid off under a category, whichever way the last answer looked. */
export function inItsWay(worksheet: Worksheet): Worksheet {
  const { metric, rows } = worksheet
  const name = categoryOf(worksheet)
  if (name === undefined || isState(worksheet) || (rows && !isMoneyIn(worksheet) && !movesMoney.has(rows)))
    return worksheet
  const isCounted = metric === 'count' || worksheet.asCount === true
  const kind = kindOfCategory(name)
  if (kind === 'income' && !isMoneyIn(worksheet)) {
    return { ...worksheet, metric: 'income', ...(isCounted && { asCount: true }) }
  }
  if (kind === 'spending' && (isMoneyIn(worksheet) || metric === 'net' || rows)) {
    return { ...worksheet, metric: isCounted ? 'count' : 'spend', asCount: undefined, rows: undefined }
  }
  return worksheet
}
