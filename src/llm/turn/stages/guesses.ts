import type { Worksheet } from '../../../budget/query/worksheet.ts'
import { intentDescriptions, intentWorksheetHints, matchIntent } from '../../reader/banks.ts'
import { type ReadingHint, readQuestionQuery } from '../../reader/read-question.ts'
import { worksheetHasFigures } from '../../worksheet/near-worksheets.ts'
import { offerChoice } from '../asking-back.ts'
import { opening } from '../steps/whole-question.ts'
import type { Stage, Turn } from '../turn.ts'
import type { Answer, Option } from '../turn-records.ts'

/** What no rule could read, but sounds like questions that are known. It is asked back: a guess is no answer. */
export const guesses: Stage = {
  name: 'guesses',
  // Behind other answers it would most likely go on from them.
  when: ({ said, last }) => !last && opening.test(said),
  steps: [didYouWant],
}

async function didYouWant(turn: Turn): Promise<Answer | null> {
  const { question, plan, context } = turn
  const match = await matchIntent(turn.typed, plan)
  if (!match || match.confidence === 'unsure') return null
  const options = [match.intent, match.runnerUp].flatMap((intent): Option[] => {
    const hint = intent === null ? undefined : intentWorksheetHints[intent]
    const query = hint && readQuestionQuery(question, plan, hint)
    const isAnswer = query && isAsLabelled(query, hint) && worksheetHasFigures(query, context.runQuery)
    return isAnswer ? [{ label: intentDescriptions[intent!], query }] : []
  })
  if (options.length === 0) return null
  const labels = options.map(({ label }) => label).join(', or ')
  return {
    path: 'clarify',
    text: `I am not certain what you are asking. Did you want ${labels}?`,
    state: offerChoice(turn, options),
  }
}

/** The question's own words can make another thing of it: "usually" an average, "how many times" a number of rows. */
function isAsLabelled(query: Worksheet, hint: ReadingHint): boolean {
  const { metric, groupBy = query.groupBy, aggregate = 'total', compare = query.compare } = hint
  return (
    query.metric === metric &&
    query.groupBy === groupBy &&
    query.aggregate === aggregate &&
    query.compare === compare
  )
}
