import { type Goal, goalCategories, listGoals } from '../budget/figures/goals.ts'
import { computeRunway, type Runway } from '../budget/figures/runway.ts'
import { cashFlowScore, type ScoreCard, scoredFrom } from '../budget/figures/score.ts'
import { type AccountRecord, accountsWithoutBalance, listAccounts } from '../budget/ledger/accounts.ts'
import { todayIso } from '../budget/money/today.ts'
import { type LeftOutEntry, leftOutCurrenciesEntry } from './fragments.ts'

/** What the Habits screen shows. */
export type HabitsReport = {
  score: ScoreCard
  runway: Runway
  /** Every account, by kind and name. */
  accounts: AccountRecord[]
  /** The names of accounts that have rows but no balance. */
  missingBalances: string[]
  /** Only the active ones. */
  goals: Goal[]
  goalCategories: string[]
  /** What the figures leave out because it is in another currency. Missing when there is nothing. */
  leftOut?: LeftOutEntry[]
}

/** The habits as of today, from the last twelve months. */
export function habits(): HabitsReport {
  const today = todayIso()
  return {
    score: cashFlowScore(today),
    runway: computeRunway(today),
    accounts: listAccounts(),
    missingBalances: accountsWithoutBalance(),
    goals: listGoals(),
    goalCategories,
    ...leftOutCurrenciesEntry(scoredFrom(today), today),
  }
}
