import { nameInAnswer } from '../../../budget/names/name-in-answer.ts'
import { categoryKind, taxonomyParentOf } from '../../../budget/names/taxonomy.ts'
import { lastText } from '../../host/continuing.ts'
import { findCategory } from '../../reader/category-names.ts'
import { whole } from '../../reader/wording.ts'
import { askedKindIn } from '../../worksheet/asked-kinds.ts'
import { ruleOfUnlisted, rulesAsked } from '../../worksheet/counting-question.ts'
import type { CountingRule } from '../../worksheet/how-rows-count.ts'
import { noFigure } from '../../worksheet/run-worksheet.ts'
import { whetherBiggest } from '../steps/biggest-question.ts'
import { figureInTime, isKindByName } from '../steps/kind-figures.ts'
import { answerKindQuestion } from '../steps/kind-question.ts'
import type { Stage, Turn } from '../turn.ts'
import type { Answer } from '../turn-records.ts'

/** How the ledger counts a kind of row, and yes or no to what is asked about one. */
export const countingRules: Stage = {
  name: 'countingRules',
  steps: [countingRule, categoryCounted, unlistedRows, answerKindQuestion, whetherBiggest],
}

/** "Are transfers spending?" With a time, as in "was interest spending in May?", the figure stands behind it. */
function countingRule(turn: Turn): Answer | null {
  const { question, plan, history, last } = turn
  // "Are those spending?" behind the fees, or "were there any fees in May, and are they spending?"
  const [, there, rest = question] = alsoAsked.exec(question) ?? []
  const kind = there === undefined ? null : askedKindIn(there, plan)
  const rows = kind ? there.slice(kind.at, kind.end) : last?.query?.rows
  const asked = rows ? rest.replace(pointing, rows) : question
  const before = lastText(history, 'assistant')
  const rules = rulesAsked(asked, plan, before)
  if (rules.length === 0) return null
  const text = rules.map((rule) => textOf(rule, turn)).join(' ')
  const figure = rules.every(({ isManner }) => isManner) ? null : figureInTime(turn)
  return figure ? { ...figure, text: `${text} ${figure.text}` } : { path: 'explainer', text }
}

const asksIfSpending = whole(
  '(and|so)? (is|are|do|does) (my|our|the)? (?<name>\\S.*?) (count|counts|counted|treated|considered)? (as|towards?|in|part of)? (an?|my|the)? (spending|expenses?) ((in)? here)? [?.!]*',
)

/** "Does rent count as spending?" Kinds of rows have rules of their own. */
function categoryCounted({ question, plan }: Turn): Answer | null {
  const name = asksIfSpending.exec(question)?.groups?.name.toLowerCase()
  const found = name === undefined ? null : findCategory(name, plan)
  if (!found || found.at > 0 || found.end < name!.length) return null
  const { category } = found
  if (categoryKind({ name: category, parentName: taxonomyParentOf(category) }) !== 'spending') return null
  return {
    path: 'explainer',
    text: `Yes. ${nameInAnswer(category)} is a category of spending, so what is filed there counts in every total of what you spent.`,
  }
}

const alsoAsked = /^(.*?),? (?:and|but) ((?:is|are|do|does|did) (?:those|these|they|that|it)\b.*)$/i
const pointing = /(?<=^\s*(?:is|are|do|does|did|was|were) )(?:those|these|they|that|it)\b/i

function textOf({ rule, byName }: CountingRule, turn: Turn): string {
  return byName?.kinds.every((kind) => isKindByName(kind, byName.word, turn)) ? byName.rule : rule
}

/** "Show my hidden transactions" would come to all the others. */
function unlistedRows({ question, plan }: Turn): Answer | null {
  const found = ruleOfUnlisted(question, plan)
  if (!found) return null
  return { path: 'decline', text: `I cannot list or add up these rows here. ${found.rule}`, state: noFigure }
}
