import type { MonthBriefing } from '../../budget/figures/briefing.ts'
import type { PricedCharge } from '../../budget/figures/charge-prices.ts'
import type { Goal } from '../../budget/figures/goals.ts'
import type { LedgerSummary } from '../../budget/figures/ledger-summary.ts'
import type { MonthMoves } from '../../budget/figures/month-moves.ts'
import type { ScoreCard } from '../../budget/figures/score.ts'
import type { OtherCurrencyEntry } from '../../budget/ledger/other-currency-rows.ts'
import type { merchantSummary } from '../../budget/query/merchant-summary.ts'
import type { ComingPay } from '../../budget/query/money-ahead.ts'
import type { Claim, QueryEntities, Receipt, RunQuery } from '../../budget/query/query-records.ts'
import type { searchLedgerRows } from '../../budget/query/search-rows.ts'
import type { Worksheet } from '../../budget/query/worksheet.ts'
import type { ChatFacts } from '../../payloads/chat-facts.ts'
import type { PlanContext } from '../../payloads/plan-context.ts'
import type { WritingModel } from '../../platform/model-runtime.ts'
import type { AnswerStats, WorksheetSummary } from '../../state/chat-items.ts'
import type { ReadAnswers } from '../host/answer-reader.ts'
import type { ReadMessage } from '../host/message-reader.ts'

/** What a turn may look at. Making one reads nothing; each of its functions answers from what the ledger has kept. */
export type ChatTurnContext = {
  planContext(): PlanContext
  runQuery: RunQuery
  /** The facts of a month, by default the one on screen; null for a month that the ledger does not hold. */
  budgetFactsFor(month?: string): ChatFacts | null
  /** A month's spending beside another's; null when either holds none. */
  monthMoves(month: string, other: string): MonthMoves | null
  /** What happened in a month; null for one that the ledger does not hold. */
  briefing(month: string): MonthBriefing | null
  /** What a merchant is and all that the ledger holds of it; null without rows. */
  merchantSummary: typeof merchantSummary
  /** The newest rows whose name or text on the statement holds a text. */
  searchLedger: typeof searchLedgerRows
  /** What repeats as of today, the largest charge first. */
  pricedCharges(): readonly PricedCharge[]
  /** What is likely to go beside the bills through a day of this month or the next. */
  everydaySpending(until: string): number
  /** The next salaries, or what comes next from a payer, soonest first; none without a schedule. */
  comingPay(from?: string): readonly ComingPay[]
  /** The score of the Habits screen, its texts in English. */
  habitScore(): ScoreCard
  /** What the person saves for; only the active ones. */
  goals(): Goal[]
  /** How many rows wait for the person. */
  waitingRows(): number
  ledgerFacts(): LedgerSummary
  otherCurrencies(): OtherCurrencyEntry[]
  todayIso: string
  /** Answers what no rule could; missing while none is up. */
  model?: WritingModel
  /**
   * Reads what no rule could; missing until it is loaded, and while the person has it switched off. Null where there is one,
   * but the rules are asked in words of its own.
   */
  readMessage?: ReadMessage | null
  /** Tells beside a message that was read which answers fit it. */
  readAnswers: ReadAnswers
  /** Fires when the person stops the answer. */
  signal?: AbortSignal
  /** Whether banks are linked. */
  mode: 'local' | 'connected'
}

/** One turn of the conversation as the next one hears it. */
export type ChatTurn = {
  role: 'user' | 'assistant' | 'tool'
  text: string
  state?: TurnState
  /** The questions that stood below an answer, to be pressed. */
  offers?: string[]
}

/** What an answer leaves behind for the next question. Saved with the chat, so its names are a stored form. */
export type TurnState = {
  /** What was answered: a follow-up changes it. */
  query?: Worksheet
  entities?: QueryEntities
  /** What was added up or set side by side, where no worksheet holds all of it. */
  combined?: Worksheet[]
  pending?: PendingChoice
  /** There is nothing that a follow-up could work on. */
  noReferent?: boolean
  /** No figure was given. */
  declined?: boolean
  /** The figures came from the month's facts, which no worksheet can open. */
  facts?: boolean
  /** All that is imported was counted. */
  imported?: boolean
  /** A share or a supposed change was worked out: the question without its time, and the thing that a follow-up replaces. */
  reckoned?: { question: string; thing: string }
  /** The figure was told by the day or the week. */
  each?: 'day' | 'week'
  /** What was told of a month or of repeating charges, and whose charges these were: "since when?" asks about them. */
  told?: { about: string; names: string[] }
  /** How a figure was worked out that no worksheet holds; with the question, where all its figures stood there. */
  working?: string
  workedFrom?: string
}

/** What is picked by its label: a worksheet, or the question that the label itself is. */
export type Option = { label: string; query?: Worksheet }

/** A question of ours that waits for its reply. */
export type PendingChoice = {
  /** What is answered once the person has replied. */
  question: string
  /** The word of `question` that the reply takes the place of; empty for a choice. */
  token: string
  kind?: 'month' | 'account' | 'choice'
  options?: Option[]
  /** What had been asked and answered before, for the completed question to go on from. */
  context?: { asked: string; answer: string; state: TurnState } | null
  /** A newer figure has been given since. */
  stale?: boolean
}

/** Which kind of answer it is; the page words it. */
export type AnswerPath =
  | 'query'
  | 'budget'
  | 'briefing'
  | 'merchant'
  | 'explainer'
  | 'clarify'
  | 'decline'
  | 'live-data'
  | 'classify'
  | 'model'
  | 'arithmetic'
  | 'capability'
  | 'concept'
  | 'tradeoff'
  | 'smalltalk'
  | 'ledger-meta'

/** The tools that a model called for an answer, and how fast it wrote. */
export type ModelWork = Pick<AnswerStats, 'ttftMs' | 'tokens' | 'decodeTps' | 'toolCalls'>

/** What a stage gives. */
export type Answer = {
  path: AnswerPath
  text: string
  /** The part of the text that was written in advance: only the rest states figures of the ledger. */
  written?: string
  kind?: string
  /** Empty, or Markdown after two line breaks. */
  tables?: string
  state?: TurnState
  /** The results behind its figures, the first of them the answer's own. */
  results?: Receipt[]
  /** Further figures that it may state. */
  claims?: Claim[]
  /** What a model took for it. */
  took?: ModelWork
  /** What stands before a figure, in place of how slips were read. */
  lead?: string
  /** The question in the plainer words that were read, for the check whether this answers it; empty where all of it was. */
  readAs?: string
  /** What can be asked instead of a question that could not be read. */
  offers?: string[]
}

/** The answer as the chat takes it. */
export type ChatAnswer = Answer & {
  tables: string
  /** What to ask next, to be pressed below the answer. */
  followUps: string[]
  /** What was counted, for the controls below the answer. */
  worksheet?: WorksheetSummary
  /** What the history gains behind the question. */
  newTurns: ChatTurn[]
  /** The currencies that its figures leave out. */
  leftOut: string[]
  /** What changed the question, then who answered it: for whoever works on the chat, neither saved nor shown. */
  trail: string[]
}
