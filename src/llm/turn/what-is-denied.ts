import { taxonomyParentOf } from '../../budget/names/taxonomy.ts'
import type { PlanContext } from '../../payloads/plan-context.ts'
import { findCategory } from '../reader/category-names.ts'
import { namedMerchants } from '../reader/named-things.ts'
import { exclusionOf, splitLeftOut } from '../worksheet/left-out.ts'
import { timeIn } from '../worksheet/named-time.ts'
import { isTime } from '../worksheet/thing-lists.ts'

/** "Groceries not at Costco" and "all that isn't rent" leave out what they deny, where the ledger knows it. */
export function notToWithout(question: string, plan: PlanContext): string {
  const found = denial.exec(question)
  if (!found) return question
  const [before, after] = [question.slice(0, found.index), question.slice(found.index + found[0].length)]
  const isOfVerb = found.groups?.verb ? !asksWhich.test(before) : deniesVerb.test(before)
  if (isOfVerb) return question
  const plain = `${before} without${after.replace(noMoreThan, '')}`
  const { body, things } = splitLeftOut(plain, plan)
  const isKnown = things.length > 0 && things.every(({ thing }) => exclusionOf(thing, plan))
  if (!isKnown) return question
  return noMoreThan.test(after) || things.every(({ thing }) => isSetRight(thing, before, plan)) ? body : plain
}

const denial =
  /(?<=[\p{L}\p{N}]),?(?: (?:that|which)(?: (?:is|are|was|were) not| (?:is|are|was|were)n['’]?t)| (?<verb>is|are|was|were)(?: not|n['’]?t)| not)(?: (?:bought|paid|spent|made))?(?: (?:on|at|in|from|for|with))?(?= (?!count|includ)\S)/iu

/** "How much was not on groceries" asks for the rest; "groceries are not in the plan" tells something. */
const asksWhich = /\b(?:which|what|how much|how many)\b/i
/** "Did I not pay at Costco?", "why is Costco not in groceries" */
const deniesVerb =
  /^(?:why|is|are|was|were)\b|(?:^|\s)(?:i|we|you|do|does|did|have|has|had|am|is|are|was|were|can|could|will|would|should|to|but|why|or)$/i
/** "Spending in May, not just groceries" is all of it. */
const noMoreThan = /^ (?:just|only)\b/i

/** "April, not May", "groceries, not restaurants": what is denied is no part of what was said. */
function isSetRight(thing: string, before: string, plan: PlanContext): boolean {
  if (isTime(thing, plan)) {
    const { explicit, period } = timeIn(before, plan)
    return explicit && period.kind === 'month'
  }
  const { scope, category = scope?.kind === 'category' ? scope.name : undefined } = exclusionOf(thing, plan)!
  if (category === undefined)
    return scope?.kind === 'merchant' && namedMerchants(before.toLowerCase(), plan).length > 0
  const said = findCategory(before.toLowerCase(), plan)?.category
  return said !== undefined && said !== category && said !== taxonomyParentOf(category)
}
