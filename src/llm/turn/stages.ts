import { merchants, unknownMerchants } from './stages/about-merchant.ts'
import { briefing } from './stages/about-month.ts'
import { classified } from './stages/as-json.ts'
import { balanceFollowUps } from './stages/balance-follow-ups.ts'
import { calculator } from './stages/calculator.ts'
import { charges, statementLines } from './stages/charges.ts'
import { countingRules } from './stages/counting-rules.ts'
import { decisions } from './stages/decisions.ts'
import { facts } from './stages/facts.ts'
import { followUps } from './stages/follow-ups.ts'
import { kindsOfRows, shortKindsOfRows } from './stages/kinds-of-rows.ts'
import { lastTwoAnswers } from './stages/last-two-answers.ts'
import { ledgerQuestion } from './stages/ledger-question.ts'
import { model } from './stages/model.ts'
import { notes, unknownTerms } from './stages/money-as-such.ts'
import { namedBalances } from './stages/named-balances.ts'
import { otherSubjects, smallTalk } from './stages/not-about-money.ts'
import { nothingRead } from './stages/nothing-read.ts'
import { nothingToChange } from './stages/nothing-to-change.ts'
import { outOfReach } from './stages/out-of-reach.ts'
import { habits } from './stages/own-habits.ts'
import { replies } from './stages/replies.ts'
import { shares } from './stages/shares.ts'
import { terms } from './stages/terms.ts'
import { twoQuestions } from './stages/two-questions.ts'
import { moneyAhead } from './stages/until-payday.ts'
import { appHelp, noHelp } from './stages/where-and-how.ts'
import { explainers, writtenAnswers } from './stages/written-answers.ts'
import type { Stage } from './turn.ts'

/** Asked in this order; the first that answers ends the turn. */
export const stages: readonly Stage[] = [
  // The parts of a transaction that the question tells: all others would look for it in the ledger.
  classified,
  // Takes only what has all its figures in the question, and no question to the ledger has.
  calculator,
  // Each reader below would answer one of them.
  twoQuestions,
  // "What is my habit score?" wants the score first; what the score is, the next one explains.
  habits,
  // "Why is money out higher than spending?" asks for no figure, yet most readers below would tell one.
  explainers,
  // "What is this: INTEREST CHARGED?" is about that line, and not about interest.
  statementLines,
  // Nor does "what is net worth?", and "my cost basis" is one that no export holds.
  terms,
  // What is asked of a month as a whole, and of what repeats: each reader below would take it for a sum.
  briefing,
  // What is in the accounts against what is still to come: the readers below know what is over alone.
  moneyAhead,
  // To the readers below "how do I hide a transaction?" asks for transactions.
  appHelp,
  writtenAnswers,
  // No ledger holds these, yet a reader would make a figure of "credit score".
  outOfReach,
  // What only has a meaning behind our own question: "May."
  replies,
  // What goes on from several answers: an edit sees only the last.
  lastTwoAnswers,
  // No look-up.
  smallTalk,
  // "Are fees spending?" names a kind of row, and asks for no sum of it.
  countingRules,
  // Rows that no category tells: a reader of categories would find none, or others.
  kindsOfRows,
  // Balances of no account, and what follows no other figure.
  namedBalances,
  balanceFollowUps,
  // To the readers below "what is Kettle & Bean?" asks what was spent there.
  merchants,
  // What is worked out from a figure: to the readers below a "share of income" is income.
  shares,
  // What changes the last answer, and says too little to be a question of its own.
  followUps,
  shortKindsOfRows,
  // What the ledger's reader would tell as a list, or as the sum behind it.
  facts,
  // The ledger; last its widest reader, which takes nearly anything for spending.
  ledgerQuestion,
  // What that left.
  decisions,
  charges,
  notes,
  otherSubjects,
  unknownMerchants,
  unknownTerms,
  nothingToChange,
  noHelp,
  model,
  nothingRead,
]
