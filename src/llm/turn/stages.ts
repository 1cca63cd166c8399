import { decisions } from './stages/decisions.ts'
import { facts } from './stages/facts.ts'
import { ledgerQuestion } from './stages/ledger-question.ts'
import { nothingRead } from './stages/nothing-read.ts'
import { outOfReach } from './stages/out-of-reach.ts'
import { replies } from './stages/replies.ts'
import { otherSubjects, smallTalk } from './stages/small-talk.ts'
import type { Stage } from './turn.ts'

/** Asked in this order; the first that answers ends the turn. */
export const stages: readonly Stage[] = [
  // No ledger holds these, yet a reader would make a figure of "credit score".
  outOfReach,
  // An answer to our own question: "May." says nothing by itself.
  replies,
  // No look-up.
  smallTalk,
  // What the ledger's reader would tell as a list, or as the sum behind it.
  facts,
  // The ledger; last its widest reader, which takes nearly anything for spending.
  ledgerQuestion,
  // What that left.
  decisions,
  otherSubjects,
  nothingRead,
]
