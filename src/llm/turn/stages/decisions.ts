import { collectClaims } from '../../../budget/query/claims.ts'
import { isDecisionQuestion } from '../../reader/decision-questions.ts'
import { words } from '../../reader/wording.ts'
import { monthForScale } from '../../written/explainers.ts'
import { decisionFigures } from '../steps/decision-figures.ts'
import { whatBearsOnIt } from '../steps/what-bears-on-it.ts'
import type { Stage, Turn } from '../turn.ts'
import type { Answer } from '../turn-records.ts'

/** "Should I sell the car?" where no figure answers it. */
export const decisions: Stage = {
  name: 'decisions',
  when: ({ said }) => isDecisionQuestion(said),
  steps: [ownFigures, whatBearsOnIt, leaveToPerson],
}

/** "Should I pay off the card from my savings?" is told what is owed and what is there, before what else bears on it. */
async function ownFigures(turn: Turn): Promise<Answer | null> {
  const figures = await decisionFigures(turn)
  if (!figures) return null
  const bearing = asksAmount.test(turn.said) ? null : await whatBearsOnIt(turn)
  return bearing
    ? { ...figures, text: `${figures.text} ${bearing.text}` }
    : {
        ...figures,
        text: `Orvel does not make that call. This is what your ledger has on it: ${figures.text}`,
      }
}

const asksAmount = words('how much')

function leaveToPerson({ context, last }: Turn): Answer {
  const told = last?.query?.period
  // What was told of several months has no month beside it.
  const facts = told && told.kind !== 'month' ? null : context.budgetFactsFor(told?.month)
  const { value: scale, claims } = collectClaims(() => monthForScale(facts))
  return {
    path: 'tradeoff',
    text: `Orvel does not make that call. It can show you what the figure is next to: what the same category cost in earlier months, what share of the month it is, and what is planned around it. The judgement stays yours.${scale}`,
    claims,
  }
}
