import * as counting from './help/counting-help.ts'
import * as figures from './help/figures-help.ts'
import * as filing from './help/filing-help.ts'
import * as plan from './help/plan-help.ts'
import * as rows from './help/rows-help.ts'
import * as window from './help/window-help.ts'
import type { Mode } from './written-answer.ts'

/** One answer about the application itself. */
export type HelpEntry = {
  /** How someone asks who does not know the labels: found by meaning. */
  examples?: readonly string[]
  /** Found by wording; stands before the examples. */
  test: RegExp
  /** Says that another entry, or none, is meant after all. */
  except?: RegExp
  /** Tells where a figure stands, so it is no answer for who asks for the figure: "Can you tell me my net worth?" */
  isFigure?: true
  answer: string | Record<Mode, string>
}

/** Asked in this order; the first whose test matches answers, so that a narrow one stands before a broad one. */
export const helpEntries: readonly HelpEntry[] = [
  window.startFresh,
  window.language,
  window.shortcuts,
  window.hideSidebar,
  window.hideChat,
  window.offline,
  window.saving,
  window.settings,
  counting.refunds,
  figures.overPlan,
  plan.planTools,
  counting.internalMoves,
  counting.moneyOut,
  counting.splitCounted,
  counting.income,
  counting.feesAndInterest,
  counting.averages,
  counting.scheduledRows,
  counting.biggestCharge,
  counting.rounding,
  counting.pendingRows,
  figures.balances,
  figures.runway,
  counting.chargedTwice,
  counting.rowMarks,
  figures.topOfSpending,
  plan.limit,
  plan.savingUp,
  filing.mergeCategories,
  filing.renameCategory,
  filing.removeCategory,
  filing.needsReview,
  figures.charts,
  window.printing,
  filing.renameMerchant,
  filing.whichRule,
  filing.rulesInOrder,
  filing.categoryOfCharge,
  rows.connectBank,
  rows.bringBack,
  rows.deleteRows,
  rows.hideRows,
  rows.splitCharge,
  rows.addRow,
  filing.rules,
  window.currency,
  figures.netWorth,
  window.appearance,
  window.otherMachines,
  window.updates,
  window.feedback,
  plan.rollover,
  figures.otherMonth,
  rows.exportData,
  rows.importFile,
  window.usingChat,
  figures.subscriptions,
  figures.keepingTrack,
  figures.byCategory,
  figures.byAccount,
  rows.rowNotes,
  figures.changeAccounts,
  window.helpPages,
  window.ownPassword,
  window.undoing,
]
