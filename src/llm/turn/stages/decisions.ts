import { isDeepStrictEqual } from 'node:util'
import { formatAmount } from '../../../budget/money/money-format.ts'
import { isKeyword, isNamedMerchant } from '../../../budget/query/worksheet.ts'
import { normalizeDateWords } from '../../reader/date-words.ts'
import { decidesOnLast, isDecisionQuestion } from '../../reader/decision-questions.ts'
import { readQuestionQuery } from '../../reader/read-question.ts'
import { readScope } from '../../reader/scope.ts'
import { words } from '../../reader/wording.ts'
import { namesTime } from '../../worksheet/named-time.ts'
import { runWorksheet } from '../../worksheet/run-worksheet.ts'
import { matchConcept } from '../../written/notes.ts'
import { factsClaims } from '../answer-claims.ts'
import { noteAnswer, vectorOf } from '../steps/note-answer.ts'
import { whatBearsOnIt } from '../steps/what-bears-on-it.ts'
import type { Stage, Turn } from '../turn.ts'
import type { Answer } from '../turn-records.ts'

/** "Should I sell the car?" where no figure answers it. */
export const decisions: Stage = {
  name: 'decisions',
  when: ({ said }) => isDecisionQuestion(said),
  steps: [whatItCosts, whatBearsOnIt, explained, leaveToPerson],
}

const judgesSpending = words(
  '(spend|spending|pay|paying) (too much|a lot)',
  '(cut|cutting) (back|down)|(spend|buy|eat) less|overspend(ing)?',
)

/** "Am I spending too much at Target?" is for the person to judge, by what it comes to. */
function whatItCosts({ said, question, plan, context }: Turn): Answer | null {
  if (!judgesSpending.test(said) || namesTime(said, plan)) return null
  const { scope, account, among } = readScope(normalizeDateWords(question.toLowerCase()), plan, question)
  if (account || among || !(scope.kind === 'category' || isNamedMerchant(scope)) || isKeyword(scope))
    return null
  const worksheet = readQuestionQuery(`How much do I spend on ${scope.name} a month?`, plan)
  if (!worksheet || !isDeepStrictEqual(worksheet.scope, scope)) return null
  const lead = 'Whether that is too much is yours to judge. This is what it comes to: '
  return { ...runWorksheet(worksheet, context.runQuery), readAs: '', lead }
}

/** "Should I have a credit report?" leaves little to decide. */
async function explained(turn: Turn): Promise<Answer | null> {
  if (decidesOnLast(turn.said)) return null
  const concept = matchConcept(await vectorOf(turn))
  return concept && noteAnswer(turn, 'concept', concept)
}

function leaveToPerson({ context, last }: Turn): Answer {
  const told = last?.query?.period
  // What was told of several months has no month beside it.
  const facts = told && told.kind !== 'month' ? null : context.budgetFactsFor(told?.month)
  // A month that has only begun is no measure.
  const month = facts?.inProgress ? facts.previous : facts
  const scale =
    month && month.spent > 0
      ? ` For scale, ${month.monthLabel} was ${formatAmount(month.spent)} of spending${month.income > 0 ? ` against ${formatAmount(month.income)} coming in` : ''}.`
      : ''
  return {
    path: 'tradeoff',
    text: `Orvel does not make that call. It can show you what the figure is next to: what the same category cost in earlier months, what share of the month it is, and what is planned around it. The judgement stays yours.${scale}`,
    claims: factsClaims(facts),
  }
}
