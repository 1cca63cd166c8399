/*
 * Checks that the amount left of a plan, as told in words, agrees with the facts of the month when
 * some spending has no plan.
 */
import { equal, match, notEqual } from 'node:assert/strict'
import { test } from 'node:test'
import { monthBriefing } from '../../../src/budget/figures/briefing.ts'
import { budgetMonth } from '../../../src/budget/figures/month-plan.ts'
import { setPlanned } from '../../../src/budget/figures/plan-lines.ts'
import { flatCategories } from '../../../src/budget/ledger/category-list.ts'
import { formatAmount } from '../../../src/budget/money/money-format.ts'
import { monthGoing } from '../../../src/llm/written/month-told.ts'
import { chatFacts } from '../../../src/payloads/chat-facts.ts'
import { openHousehold } from '../../budget/query/household.ts'

test('what is left of a plan is the same figure as on screen, where a little is spent beside it', () => {
  openHousehold()
  const month = '2026-04'
  for (const { name, isGroup, spent } of chatFacts(month)!.categories) {
    const { id } = flatCategories().find((category) => category.name === name)!
    // Larger groups get a plan 10 above their spending; the rest stay unplanned.
    if (isGroup && spent > 60) setPlanned(month, id, { plannedAmount: spent + 10 })
  }
  const facts = chatFacts(month)!
  const briefing = monthBriefing(month, null)!
  // Proves that the two totals differ, since otherwise the checks below could not tell which one
  // was used.
  notEqual(budgetMonth(month).totals.plannedSpent, facts.spent)
  equal(facts.remaining, Math.round((facts.planned - facts.spent) * 100) / 100)
  // The amount is escaped because characters such as the dollar sign and the point have a meaning
  // in a pattern.
  match(
    monthGoing(briefing, facts),
    new RegExp(`${RegExp.escape(formatAmount(Math.abs(facts.remaining)))} (of|over) the `),
  )
})
