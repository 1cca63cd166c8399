import { addMonths, monthOf, monthStart } from '../../bridge/days.ts'
import { activeBalanceAccounts } from '../ledger/accounts.ts'
import { todayIso } from '../money/today.ts'
import { mean } from './averages.ts'
import { flowRows, type LedgerRow, type Rows } from './ledger-rows.ts'
import { regularIncome } from './monthly-income.ts'
import { averageOutflow, recentRows } from './runway.ts'
import { billRecord } from './score-bills.ts'
import { type ScoreFacts, type ScorePillar, scorePillars } from './score-pillars.ts'
import { type ScoreBand, scoreBand } from './score-scale.ts'
import { type ScoreTexts, scoreTexts } from './score-texts.ts'
import { spendByGroup, sum } from './spending.ts'

/** A score of money habits, from 0 to 100, with all that explains it in the interface language. */
export type ScoreCard = {
  available: boolean
  /** Why there is no score; null when there is one. */
  reason: string | null
  score: number | null
  band: ScoreBand | null
  asOf: string
  monthsOfData: number
  /** Bills, debt, buffer, discipline and history, in this order; none when there is too little history. */
  pillars: ScorePillar[]
  methodology: { note: string }
}

const scoredMonths = 12
const fewestRows = 10

/** The score as of a day, from its twelve months. */
export function cashFlowScore(asOf: string = todayIso(), texts: ScoreTexts = scoreTexts()): ScoreCard {
  const rows = flowRows(scoredFrom(asOf), asOf)
  const accounts = activeBalanceAccounts()
  const monthsOfData = new Set(rows.map(({ date }) => monthOf(date))).size
  const enough = rows.length >= fewestRows
  const pillars = enough ? scorePillars(scoreFacts(asOf, rows, accounts, monthsOfData), texts) : []
  const score = blendedScore(pillars)
  return {
    available: score !== null,
    reason: score !== null ? null : enough ? texts.noSignalYet : texts.notEnoughHistory,
    score,
    band: score === null ? null : scoreBand(score),
    asOf,
    monthsOfData,
    pillars,
    methodology: { note: texts.methodologyNote },
  }
}

/** The first day of the twelve months that the score looks at. */
export function scoredFrom(asOf: string): string {
  return monthStart(addMonths(monthOf(asOf), 1 - scoredMonths))
}

/** The mean of the pillars by weight. Those without a score leave their weight to the others. */
export function blendedScore(pillars: readonly Pick<ScorePillar, 'score' | 'weight'>[]): number | null {
  const scored = pillars.flatMap(({ score, weight }) =>
    score === null ? [] : { points: score * weight, weight },
  )
  const weights = sum(scored.map(({ weight }) => weight))
  return weights === 0 ? null : Math.round(sum(scored.map(({ points }) => points)) / weights)
}

function scoreFacts(
  asOf: string,
  rows: Rows,
  accounts: ScoreFacts['accounts'],
  monthsOfData: number,
): ScoreFacts {
  const recent = recentRows(asOf)
  const incomes = regularIncome(recent.rows, recent.months)
  const debtPayments = monthlyDebtPayments(recent.rows)
  const { avgOutflow, byMonth: outflows } = averageOutflow(asOf)
  const months = recent.months.map((month, at) => {
    return { income: Math.max(0, incomes[at]), outflow: outflows.get(month) ?? 0 }
  })
  return {
    bills: billRecord(asOf),
    accounts,
    months,
    avgIncome: mean(months.map(({ income }) => income).filter((income) => income > 0)),
    avgOutflow,
    // Unlike the others over every month: a loan that ended weighs less.
    avgDebtPayments: mean(recent.months.map((month) => debtPayments.get(month) ?? 0)),
    monthsOfData,
    transactions: rows.length,
    accountsOfRows: new Set(rows.map(({ account }) => account)).size,
  }
}

/** What went to loans in each month. A card payment is none: what the card bought counts already. */
function monthlyDebtPayments(rows: Rows): Map<string, number> {
  const isDebt = ({ type, category }: LedgerRow) => type === 'expense' && category?.kind === 'debt'
  return spendByGroup(rows, ({ date }) => monthOf(date), isDebt)
}
