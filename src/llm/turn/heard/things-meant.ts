import type { Worksheet } from '../../../budget/query/worksheet.ts'
import type { PlanContext } from '../../../payloads/plan-context.ts'
import { splitThings } from '../../worksheet/thing-lists.ts'
import { resolveThing } from '../../worksheet/things.ts'
import { withoutPlace } from './plain-words.ts'
import type { Meant } from './what-is-meant.ts'

export type Thing = Pick<Worksheet, 'account' | 'accountKind' | 'among' | 'category'> &
  Partial<Pick<Worksheet, 'scope'>>

/** What the names of the message stand for, and what they may. */
export function thingsNamed({ things, near }: Meant, plan: PlanContext): Thing[] {
  // What was told may be several: "at Costco and Target".
  const names = things.map(withoutPlace).flatMap((name) => {
    return resolveThing(name, plan) ? [name] : splitThings(name, plan)
  })
  const [named, meant] = [names, near].map((each) => each.flatMap((name) => thingCalled(name, plan) ?? []))
  return [...together(named), ...inside(named), ...named, ...together(meant), ...meant]
}

export function thingCalled(name: string, plan: PlanContext): Thing | null {
  const found = resolveThing(name, plan)
  const several = found ? [] : splitThings(name, plan)
  // "The convenience store" is any of their chains.
  if (several.length > 1) return together(several.flatMap((each) => thingCalled(each, plan) ?? []))[0] ?? null
  if (!found) return null
  const { scope, category, account, accountKind } = found.constraints
  if (scope) return { scope, ...(category && { category }), ...(account && { account }) }
  if (category) return { scope: { kind: 'category', name: category }, ...(account && { account }) }
  return account ? { scope: { kind: 'account', name: account } } : { accountKind }
}

/** "Insurance is Geico" names a shop and what is bought there, and "Starbucks on my Visa" what it is paid with. */
function inside(things: readonly Thing[]): Thing[] {
  const [[shop, ...others], [category]] = (['merchant', 'category'] as const).map((kind) =>
    things.flatMap(({ scope }) => (scope?.kind === kind ? [scope] : [])),
  )
  const [paidWith, ...accounts] = things.flatMap(({ scope, accountKind }): Thing[] => {
    return scope?.kind === 'account' ? [{ account: scope.name }] : accountKind ? [{ accountKind }] : []
  })
  const scope = shop ?? category
  if (!scope || others.length + accounts.length > 0) return []
  const bought = { scope, ...(shop && category && { category: category.name }) }
  if (paidWith) return [{ ...bought, ...paidWith }]
  return bought.category ? [bought, { scope }] : []
}

/** Several of a kind are counted together: shops, though a category was named beside them. */
function together(things: readonly Thing[]): Thing[] {
  return (['merchant', 'category', 'account'] as const).flatMap((kind) => {
    const scopes = things.flatMap(({ scope }) => (scope?.kind === kind ? [scope] : []))
    // Comcast may stand as Xfinity in the ledger.
    const names = [...new Set(scopes.flatMap((each) => ('members' in each && each.members) || each.name))]
    return names.length > 1 ? [{ among: { kind, names } }] : []
  })
}
