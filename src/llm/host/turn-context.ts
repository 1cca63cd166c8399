import { pricedCharges } from '../../budget/figures/charge-prices.ts'
import { listGoals } from '../../budget/figures/goals.ts'
import { ledgerSummary } from '../../budget/figures/ledger-summary.ts'
import { monthMoves } from '../../budget/figures/month-moves.ts'
import { carryPlans } from '../../budget/figures/plan-carry.ts'
import { cashFlowScore } from '../../budget/figures/score.ts'
import { englishScoreTexts } from '../../budget/figures/score-texts.ts'
import { atOneMoment, keptForLedger } from '../../budget/ledger/kept-answers.ts'
import { otherCurrencySummary } from '../../budget/ledger/other-currency-rows.ts'
import { rowCounts } from '../../budget/ledger/row-operations.ts'
import { todayIso } from '../../budget/money/today.ts'
import { answerQueryWithClaims } from '../../budget/query/answer.ts'
import { merchantSummary } from '../../budget/query/merchant-summary.ts'
import { comingPay, everydaySpending } from '../../budget/query/money-ahead.ts'
import { searchLedgerRows } from '../../budget/query/search-rows.ts'
import { isPlan, type Worksheet } from '../../budget/query/worksheet.ts'
import { chatFacts } from '../../payloads/chat-facts.ts'
import { canBeOpened } from '../../payloads/fragments.ts'
import { planContext } from '../../payloads/plan-context.ts'
import { briefing } from '../../payloads/shown-briefing.ts'
import { isConnectedMode } from '../../state/mode-file.ts'
import type { ChatTurnContext } from '../turn/turn-records.ts'
import type { ReadAnswers } from './answer-reader.ts'
import { loadedModels } from './loaded-models.ts'
import type { ReadMessage } from './message-reader.ts'

/**
 * What a question may look at, from the ledger that is open. Making it reads nothing. `carry` readies a month's plan where
 * this thread does not write.
 */
export function turnContext(carry: (month: string) => unknown = carryPlans): ChatTurnContext {
  const { readMessage = readMessageHere, readAnswers = readAnswersHere, ...models } = loadedModels
  const readied = new Set<string>()
  /** As when its screen is opened: the first look at a month takes over the last plan. */
  function readyPlan(month: string) {
    if (!readied.has(month) && canBeOpened(month)) carry(month)
    readied.add(month)
  }
  return {
    planContext,
    runQuery(worksheet) {
      if (asksPlan(worksheet) && worksheet.period.kind === 'month') readyPlan(worksheet.period.month)
      return atOneMoment(() => answerQueryWithClaims(worksheet))
    },
    budgetFactsFor(month = planContext().screenMonth) {
      readyPlan(month)
      return keptFacts(month)
    },
    monthMoves,
    briefing(month) {
      readyPlan(month)
      return briefing(month)
    },
    merchantSummary,
    searchLedger: searchLedgerRows,
    pricedCharges: () => pricedCharges(todayIso()),
    everydaySpending: (until) => everydaySpending(todayIso(), until),
    comingPay: (from) => comingPay(todayIso(), from),
    habitScore: () => cashFlowScore(todayIso(), englishScoreTexts),
    goals: () => listGoals(),
    waitingRows: () => rowCounts().needsReview,
    ledgerFacts: keptSummary,
    otherCurrencies: keptCurrencies,
    todayIso: todayIso(),
    ...models,
    ...(readMessage && { readMessage }),
    readAnswers,
    mode: isConnectedMode() ? 'connected' : 'local',
  }
}

// For whatever asks without the application around it: no other thread reads messages then.
const readMessageHere: ReadMessage = onceLoaded(async () => {
  return (await import('./message-reader.ts')).loadMessageReader()
})
const readAnswersHere: ReadAnswers = onceLoaded(async () => {
  return (await import('./answer-reader.ts')).loadAnswerReader()
})

/** Loads what reads when it is first asked. */
function onceLoaded<Texts extends unknown[], Read>(load: () => Promise<(...texts: Texts) => Promise<Read>>) {
  let loaded: ReturnType<typeof load> | undefined
  return async (...texts: Texts) => {
    loaded ??= load()
    return (await loaded)(...texts)
  }
}

function asksPlan(worksheet: Worksheet): boolean {
  return isPlan(worksheet) || worksheet.compare === 'plan'
}

// One message may be put to the rules in half a dozen ways.
const keptFacts = keptForLedger(chatFacts)
// Both go through all rows.
const keptSummary = keptForLedger(ledgerSummary)
const keptCurrencies = keptForLedger(otherCurrencySummary)
