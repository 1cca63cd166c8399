import { askForReading, optionOf } from '../agreement.ts'
import { secondLookUp } from '../second-look-up.ts'
import type { Stage, Turn } from '../turn.ts'
import type { Answer } from '../turn-records.ts'

/**
 * What no rule could read may be a look-up to the checking model. That ends in a figure of the ledger, and a chat model's
 * words do not; but one reading is no agreement, so the person is asked first.
 */
export const secondReading: Stage = {
  name: 'secondReading',
  when: ({ context }) => context.checker !== undefined,
  steps: [lookUpOfModel],
}

async function lookUpOfModel(turn: Turn): Promise<Answer | null> {
  const second = await secondLookUp(turn)
  const answer = second?.answer
  if (!answer || answer.results?.[0]?.empty) return null
  const options = optionOf(answer)
  if (options.length === 0) return null
  const asked = askForReading(turn, options, answer)
  return { ...asked, state: { ...asked.state, read: second.read } }
}
