import { type Goal, goalCategories, listGoals } from '../budget/figures/goals.ts'
import { computeRunway, type Runway } from '../budget/figures/runway.ts'
import { cashFlowScore, type ScoreCard, scoredFrom } from '../budget/figures/score.ts'
import { type AccountRecord, accountsWithoutBalance, listAccounts } from '../budget/ledger/accounts.ts'
import { todayIso } from '../budget/money/today.ts'
import { kindOfAccountName } from '../budget/names/account-kind-words.ts'
import { type LeftOutEntry, leftOutCurrenciesEntry } from './fragments.ts'

/** What the Habits screen shows. */
type HabitsReport = {
  score: ScoreCard
  runway: Runway
  /** Every account, by kind and name. One that no balance was entered for has the kind that its name tells. */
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
    accounts: listAccounts().map((account) => ({ ...account, kind: kindToOffer(account) })),
    missingBalances: accountsWithoutBalance(),
    goals: listGoals(),
    goalCategories,
    ...leftOutCurrenciesEntry(scoredFrom(today), today),
  }
}

function kindToOffer({ name, kind, has_balance }: AccountRecord): string {
  return kind === 'unknown' && has_balance === 0 ? (kindOfAccountName(name) ?? kind) : kind
}
