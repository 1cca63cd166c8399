/*
 * Takes "including rent" out of a question that without it asks for all spending, so that rent
 * does not narrow the answer. `withoutCountedIn` does so only if `isSpentOn` accepts each listed
 * name; otherwise the question comes back unchanged.
 */
import { categoryKind, isTaxonomyParent, taxonomyParentOf } from '../../budget/names/taxonomy.ts'
import type { PlanContext } from '../../payloads/plan-context.ts'
import { findCategory } from './category-names.ts'
import { readMetric } from './metric.ts'
import { isAboutEverything, readScope } from './scope.ts'

const things = '(?:(?:my|our|the)\\s+)?(?<things>[^?!.]+?)'
const atEnd = '(?=\\s+(?:in|during|for|this|last|since)\\b|[\\s?!.,]*$)'
/**
 * The lookbehind keeps "not including rent" from matching, which asks for the opposite.
 */
const countedIn = new RegExp(
  `(?:,?\\s+(?<!\\b(?:not|without|don.?t)\\s+)(?:including|incl\\.?|counting)\\s+${things}|,\\s*${things}\\s+included)${atEnd}`,
  'i',
)

/** "How much did I spend including rent?" asks for all that was spent, which holds it anyway. */
export function withoutCountedIn(question: string, context: PlanContext): string {
  const { things } = countedIn.exec(question)?.groups ?? {}
  if (!things) return question
  const rest = question.replace(countedIn, '')
  const text = rest.toLowerCase()
  const isAllSpent = readMetric(text) === 'spend' && isAboutEverything(readScope(text, context))
  const names = things.split(/\s*,\s*(?:and\s+)?|\s+(?:and|or)\s+/)
  return isAllSpent && names.every((name) => isSpentOn(name, context)) ? rest : question
}

/** A loan payment is no spending. */
function isSpentOn(thing: string, context: PlanContext): boolean {
  const name = findCategory(`on ${thing.toLowerCase()}`, context)?.category
  if (name === undefined) return false
  const parentName = taxonomyParentOf(name)
  // A category that is its own parent without being a taxonomy parent does not count as built in,
  // and one such name in the list leaves the question as it was.
  const isBuiltIn = parentName !== name || isTaxonomyParent(name)
  return isBuiltIn && categoryKind({ name, parentName }) === 'spending'
}
