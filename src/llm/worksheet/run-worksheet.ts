/*
 * Checks a worksheet against a list of combinations that have no answer, and runs the query only
 * when none applies. The outcome is either a decline with its reason or the query's text, tables
 * and result. Each outcome also carries the state that the next turn goes on from, and that state
 * differs between a refusal, a failed query and an answer.
 */
import type { RunQuery } from '../../budget/query/query-records.ts'
import type { Worksheet } from '../../budget/query/worksheet.ts'
import type { Answer, TurnState } from '../turn/turn-records.ts'

/** Answers a worksheet in words, or says why there is no figure. */
export function runWorksheet(worksheet: Worksheet, runQuery: RunQuery): Answer {
  const refusal = checkWorksheet(worksheet)
  // Refused before the query runs, so no worksheet is left for a follow-up to change.
  if (refusal !== null) return { path: 'decline', kind: 'refused', text: refusal, state: noFigure }
  const answer = runQuery(worksheet)
  // Unlike a refusal, a failed query keeps its worksheet in the state, marked as declined.
  if (answer.error !== undefined) {
    return { path: 'decline', text: answer.error, state: { query: worksheet, declined: true } }
  }
  const { text, tables, query, result } = answer
  return {
    path: 'query',
    text,
    tables,
    state: {
      // Who never charged may have paid: a follow-up goes on from what was answered.
      query: query.metric === worksheet.metric ? worksheet : query,
      ...(result.entities && { entities: result.entities }),
    },
    results: [result],
  }
}

/** What an answer without a figure leaves behind: nothing that a follow-up could work on. */
export const noFigure: TurnState = { noReferent: true, declined: true }

/** Why no ledger can answer a worksheet, or null. */
export function checkWorksheet(worksheet: Worksheet): string | null {
  // Order matters where two rules apply: an average of refunds held against the plan, with "net"
  // as its metric, is told about refunds only.
  const refusal = refusals.find(({ when }) => when(worksheet))
  if (!refusal) return null
  return typeof refusal.text === 'string' ? refusal.text : refusal.text(worksheet)
}

type Refusal = { when: (worksheet: Worksheet) => boolean; text: string | ((worksheet: Worksheet) => string) }

/** The first that applies is told. */
const refusals: readonly Refusal[] = [
  {
    when: ({ rows, metric }) => rows === 'refunds' && !isOneOf(metric, 'spend', 'count'),
    text: "Refunds are read as spending's rows: their count, their total, their average, the biggest or a list. Ask for one of those.",
  },
  {
    when: ({ compare, metric }) => compare === 'plan' && !isOneOf(metric, 'spend', 'planned', 'remaining'),
    text: 'A plan target is set per category for spending only, so there is no plan to hold money in, money out or a count against. Ask about spending against the plan instead.',
  },
  {
    // A share with an empty list of parts passes, as if there were none.
    when: ({ share, metric }) =>
      Boolean(share?.parts.length) && isOneOf(metric, 'balance', 'recurring', 'planned', 'remaining', 'net'),
    text: 'A share works for spending, money in, money out, fees, interest, deposits and refunds. Ask which part of one of those sits somewhere.',
  },
  {
    // Without `among` the kind falls back to "month", which this rule lets through, so a plan over
    // several months or categories is not refused here.
    when: ({ metric, scope, account, among }) =>
      isOneOf(metric, 'planned', 'remaining') &&
      (isOneOf(scope.kind, 'account', 'merchant') ||
        account !== undefined ||
        isOneOf(among?.kind ?? 'month', 'merchant', 'account')),
    text: 'A plan target is set per category, so there is no plan per account or per merchant. Ask for the plan by category, or for spending on that account.',
  },
  {
    // Letter case is ignored, so the same account given both as scope and as account passes; only
    // two different names are refused.
    when: ({ scope, account }) =>
      scope.kind === 'account' && account !== undefined && scope.name.toLowerCase() !== account.toLowerCase(),
    // `when` has already made sure of the account scope; the check is repeated because the type
    // does not carry that over, and the empty text is not reached.
    text: ({ scope, account }) =>
      `Orvel reads one account at a time: ${scope.kind === 'account' ? scope.name : ''} and ${account} together name two. Ask about each on its own, or compare one of them across months.`,
  },
  {
    // Grouping by account is let through because it still gives today's figures, one for each
    // account.
    when: ({ metric, compare, groupBy }) =>
      metric === 'balance' && (compare !== 'none' || !isOneOf(groupBy, 'none', 'account')),
    text: "A balance is today's figure per account; Orvel keeps no balance history, so it cannot be compared across months or broken down. Ask for a balance by account, or for spending over a period.",
  },
  {
    when: ({ metric, compare, aggregate }) =>
      metric === 'recurring' && (compare !== 'none' || aggregate !== 'total'),
    text: 'Repeating charges are listed as detected; they have no month-to-month comparison or average here. Ask for the list, or for spending at one of them.',
  },
  {
    when: (worksheet) => worksheet.newMerchants === true && asksMoreThanNames(worksheet),
    text: 'New merchants are listed one by one, with what was spent at each, for a month or a span of months, and one merchant\'s first charge can be looked up. Ask "Any new merchants in October?" or "When did I first pay Uber?".',
  },
  {
    // An average of spending beside an earlier period passes. The same average against the plan
    // does not, nor does an average of "planned" or "remaining" with any comparison.
    when: ({ aggregate, compare, metric }) =>
      aggregate !== 'total' &&
      (compare === 'plan' || (compare !== 'none' && isOneOf(metric, 'planned', 'remaining'))),
    text: 'An average or a ranking of a plan is one figure and a comparison is another; Orvel answers one at a time. Ask for the average or the biggest on its own, or for the comparison of the totals.',
  },
]

/**
 * Grouping by merchant is missing from the list on purpose of the rule: new merchants are told one
 * by one, so it asks for nothing more. A count or a spending total passes as well.
 */
function asksMoreThanNames(worksheet: Worksheet): boolean {
  const { compare, aggregate, metric, groupBy, share, rows, pick, latest, yearly } = worksheet
  return (
    compare !== 'none' ||
    aggregate !== 'total' ||
    !isOneOf(metric, 'spend', 'count') ||
    isOneOf(groupBy, 'month', 'category', 'account') ||
    Boolean(share || rows || pick || latest || yearly)
  )
}

function isOneOf(value: string, ...values: readonly string[]): boolean {
  // Values are compared as plain strings, so the compiler does not catch a misspelt metric or
  // grouping in the rules above; such a rule would just not match.
  return values.includes(value)
}
