import { turnContext } from '../../src/llm/host/turn-context.ts'
import type { ChatTurnContext } from '../../src/llm/turn/turn-records.ts'

/** What a turn may look at, without the model that reads what no rule can. */
export function rulesContext(): ChatTurnContext {
  return { ...turnContext(), readMessage: undefined }
}
