import type { PlanContext } from '../../payloads/plan-context.ts'
import { accountWord } from './account-kinds.ts'
import { readAccountNamed } from './account-names.ts'
import { asBalanceQuestion } from './balance-questions.ts'
import { findCategory } from './category-names.ts'
import { withCostsForFees } from './fee-names.ts'
import { inPlainWords } from './plain-wordings.ts'
import { readScope } from './scope.ts'

/** Questions about a balance or against the plan in the words that the readers know; every other question as it is. */
export function canonicalQuestion(question: string, context: PlanContext): string {
  const plain = inPlainWords(withBothSides(withCostsForFees(question, context), context))
  return (
    againstPlan(plain, context) ??
    throughAccount(plain, context) ??
    asBalanceQuestion(plain, context) ??
    plain
  )
}

const place = '(?:on|at|for|in|with|from)'
const than = '(?:than|compared (?:to|with)) (?:(?:i|we) (?:did|do|spent|paid) )?'
const higher = '(?:higher|lower|more|less|bigger|smaller|more expensive|dearer|cheaper)'
const otherSides: readonly [said: RegExp, plain: string][] = [
  [
    new RegExp(
      `\\b(${place} (?:(?!\\b(?:than|compared?)\\b)[^?!]){2,60}?) ${than}(?:${place} )?(?=\\S)`,
      'i',
    ),
    '$1 or ',
  ],
  [
    new RegExp(
      `^\\s*(?:is|are|was|were) ((?:(?!\\b${higher}\\b)[^?!]){2,60}?) ${higher} ${than}(?=\\S)`,
      'i',
    ),
    'How much was spent on $1 or ',
  ],
  [
    /\bcompar(?:e|ing) (?!.*\b(?:credit|debit) cards?\b)([^?!]{2,60}?) (?:with|to|against|and) (?=\S)|^\s*how (?:do|does|did) ([^?!]{2,60}?) compare (?:with|to|against) (?=\S)/i,
    'How much was spent on $1$2 or ',
  ],
]

/** "More at Costco than at Trader Joe's" wants both, told one by one. Where the other side is a time, it stays one. */
function withBothSides(question: string, context: PlanContext): string {
  const namesIn = (text: string) => readScope(text.toLowerCase(), context, text).among?.names.length ?? 1
  for (const [said, plain] of otherSides) {
    const both = question.replace(said, plain)
    if (both !== question && namesIn(both) > namesIn(question)) return both
  }
  return question
}

const through =
  /\b(?:(?:went|go|goes|gone|going|came|come|comes|coming) (out) of|(?:came|come|comes|coming) in ?to) (?!(?:(?:my|the|our) )?savings\b)(?:(?:my|the|our) )?/i

/** "What left my account?", but not "leave my card out". */
const leaving = /\b(?:left|leaves?|leaving) (?=(?:my|the|our) )(?!.*\bout\b)/i
/** What went out of all of them is what went out. */
const outOfAll = /\bwent out of (?:all )?(?:of )?(?:my|the|our) (?:accounts?|bank(?: accounts?)?)\b/i

/** "How much went out of checking?" asks what went out on that account. */
function throughAccount(question: string, context: PlanContext): string | null {
  const said = question.replace(leaving, 'went out of ')
  if (outOfAll.test(said)) return said.replace(outOfAll, 'went out')
  const plain = said.replace(through, (_, out) => (out ? 'went out on my ' : 'came in on my '))
  const isAccount = accountWord.test(plain) || readAccountNamed(plain, context) !== null
  return plain !== question && isAccount ? plain : null
}

const besidePlan =
  /^\s*(?:(?:how (?:is|are|was|were|do|does|did)|compare|show)\s+)?(?:(?:my|the|our)\s+)?(?<thing>.+?) (?:compared? )?(?:vs\.?|versus|against|with|to) (?:(?:my|the|our|its|their)\s+)?(?:plan|budget|target)(?<time>(?:\s+(?:in|this|last|for)\b.*)?)[\s?.!]*$/i

/** "How did the grocery budget do last month?" */
const howPlanDid =
  /^\s*how (?:is|are|was|were|do|does|did) (?:(?:my|the|our)\s+)?(?<thing>.+?) (?:plan|budget|target)(?: (?:do|doing|go|going|hold(?:ing)? up|look|looking))?(?<time>(?:\s+(?:in|this|last|for)\b.*)?)[\s?.!]*$/i

/** "Groceries against the budget" asks what is left there. */
function againstPlan(question: string, context: PlanContext): string | null {
  const { thing, time } = (besidePlan.exec(question) ?? howPlanDid.exec(question))?.groups ?? {}
  if (thing === undefined) return null
  const found = findCategory(thing.toLowerCase(), context)
  // "Rent/Mortgage" would be asked for as a mortgage.
  return found && `How much is left in ${thing.slice(found.at, found.end)}${time}?`
}
