import type { WorksheetOption } from '../../state/chat-items.ts'
import { singleFlight } from '../single-flight.ts'

/** What a question changes about the answer before it. */
export type QuestionEdit = WorksheetOption['edit']

type Options = {
  call(text: string, edit?: QuestionEdit): Promise<unknown>
  /** Whether an answer is being worked out now, to a question from before the page was loaded too. */
  isAnswering(): boolean
  onFailure(text: string, error: unknown): void
}

/** Sends one question at a time. */
export function createQuestionSender({ call, isAnswering, onFailure }: Options) {
  let question = ''
  const flight = singleFlight({ onError: (error) => onFailure(question, error) })
  return {
    /** Gives at once whether the question goes out. */
    send(text: string, edit?: QuestionEdit): boolean {
      if (flight.busy() || isAnswering()) return false
      question = text
      flight.run(() => (edit ? call(text, edit) : call(text)))
      return true
    },
  }
}
