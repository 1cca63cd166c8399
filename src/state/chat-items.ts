/** One entry of the chat as it is shown. */
export type ChatItem =
  | { type: 'user'; message: string }
  | {
      type: 'model'
      message: AnswerPart[]
      /** Missing while the answer is being written, and on one that failed. */
      stats?: AnswerStats
    }

/** Text of the answer, or a stretch that the model marks apart from it, such as a thought; open without `endTime`. */
export type AnswerPart =
  | { type: 'text'; text: string }
  | { type: 'segment'; segmentType: string; text: string; startTime?: string; endTime?: string }

/** What an answer took. */
export type AnswerStats = {
  /** Until the first token; 0 when there was none. */
  ttftMs: number
  tokens: number
  decodeTps: number
  totalMs: number
  /** Which way the question took; missing where a model alone answered. */
  path?: string
  followUps?: string[]
  /** What a figure counted. */
  worksheet?: WorksheetSummary
  toolCalls: { name: string; args: unknown }[]
}

/** What was counted, in a row of short labels, and what can be changed about it. */
export type WorksheetSummary = {
  chips: { key: string; label: string }[]
  controls: { key: string; options: WorksheetOption[] }[]
}

/** `ask` goes out as the next question, `edit` says what it changes. */
export type WorksheetOption = { label: string; ask: string; edit: { op: string } }
