import { categoryKind, isTaxonomyParent, taxonomyParentOf } from '../../budget/names/taxonomy.ts'
import type { PlanContext } from '../../payloads/plan-context.ts'
import { accountWord } from './account-kinds.ts'
import { readAccountNamed } from './account-names.ts'
import { findCategory } from './category-names.ts'
import { readMetric } from './metric.ts'
import { readScope } from './scope.ts'
import { words } from './wording.ts'

const things = '(?:(?:my|our|the)\\s+)?(?<things>[^?!.]+?)'
const atEnd = '(?=\\s+(?:in|during|for|this|last|since)\\b|[\\s?!.,]*$)'
const countedIn = new RegExp(
  `(?:,?\\s+(?<!\\b(?:not|without|don.?t)\\s+)(?:including|incl\\.?|counting)\\s+${things}|,\\s*${things}\\s+included)${atEnd}`,
  'i',
)

/**
 * "How much did I spend including rent?" asks for all that was spent. The question stays as it is where the figure would
 * not hold what is named: a loan payment is no spending.
 */
export function withoutCountedIn(question: string, context: PlanContext): string {
  const { things } = countedIn.exec(question)?.groups ?? {}
  const rest = question.replace(countedIn, '')
  const names = things?.split(/\s*,\s*(?:and\s+)?|\s+(?:and|or)\s+/)
  return names?.every((name) => isPartOf(rest, name, context)) ? rest : question
}

function isPartOf(question: string, name: string, context: PlanContext): boolean {
  const text = question.toLowerCase()
  if (netWorth.test(text)) return accountWord.test(name) || isAccount(name, context)
  if (owed.test(text)) return isAccount(name, context, ['credit', 'loan'])
  const category = findCategory(`on ${name.toLowerCase()}`, context)?.category
  if (category === undefined || readMetric(text) !== 'spend') return false
  const parentName = taxonomyParentOf(category)
  const isBuiltIn = parentName !== category || isTaxonomyParent(category)
  if (!isBuiltIn || categoryKind({ name: category, parentName }) !== 'spending') return false
  const { scope, account, among } = readScope(text, context)
  if (account !== undefined || among !== undefined) return false
  return scope.kind === 'all' || (scope.kind === 'category' && scope.name === parentName)
}

const netWorth = words('net worth')
const owed = words(
  '(my|our|total) (total)? debts?|how much (debt )?do (i|we) (owe|have)(?! (on|in|for|to)\\b)',
)

function isAccount(name: string, context: PlanContext, kinds?: readonly string[]): boolean {
  const account = readAccountNamed(`my ${name} balance`, context)
  return account !== null && (kinds?.includes(context.accountKinds[account] ?? '') ?? true)
}
