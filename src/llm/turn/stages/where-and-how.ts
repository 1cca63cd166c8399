import { isDecisionQuestion } from '../../reader/decision-questions.ts'
import { namesLedgerThing } from '../../reader/named-things.ts'
import { readSupposedChange } from '../../reader/supposed-changes.ts'
import { words } from '../../reader/wording.ts'
import { namesTime } from '../../worksheet/named-time.ts'
import {
  appHelpAnswer,
  appHelpThreshold,
  helpInAnyForm,
  matchAppHelp,
  noHelpNoteText,
} from '../../written/app-help.ts'
import { capabilityLimits } from '../../written/capabilities.ts'
import { howToPattern, isHowTo, mentionsMoney } from '../../written/help-questions.ts'
import type { Stage, Turn } from '../turn.ts'
import type { Answer } from '../turn-records.ts'

/** Where something is in the window, and how something is done there. */
export const appHelp: Stage = {
  name: 'appHelp',
  when: (turn) => !isDecisionQuestion(turn.said) && !asksOfRows(turn),
  steps: [byWording, byMeaning],
}

// "What happens to leftover money next month?" names a time, and asks for no figure.
const ofEachMonth = words(
  'hide|hid|hidden|hiding|carr(y|ies|ied)|rolls?|rolled|unspent|leftover|left over|scheduled|dated',
)

const toldRow = words('the (one|time) before|the (last|previous|other) one')

/** "Is my spending on takeout getting worse?" is told by its months. */
function isTimed({ said, question, plan }: Turn): boolean {
  return [said, question].some((text) => namesTime(text, plan)) && !ofEachMonth.test(said)
}

/** "Is the refund bigger than last year?", and "bring back Green Basket" behind a figure. */
function asksOfRows(turn: Turn): boolean {
  const { said, last, plan } = turn
  if (isTimed(turn)) return true
  if (!last?.query) return false
  return toldRow.test(said) || namesLedgerThing(said, plan) || readSupposedChange(said)?.pointsBack === true
}

/** What is said to the application in no form of a question, or has no written answer. */
export const noHelp: Stage = { name: 'noHelp', steps: [inAnyForm, nearlySo, nothingWritten] }

function byWording({ typed, said, context }: Turn): Answer | null {
  // Mending slips can make another word of one that an entry is found by.
  return help(appHelpAnswer(typed, context.mode) ?? appHelpAnswer(said, context.mode))
}

/** A question that may be about money must be nearer. */
const certain = 0.8

async function byMeaning({ typed, said, plan, context }: Turn): Promise<Answer | null> {
  // "Can Orvel move money to savings?" is near to how such moves are counted.
  if (capabilityLimits.some(({ re }) => re.test(typed))) return null
  const asksHow = isHowTo(said, plan)
  if (!asksHow && (!howToPattern.test(said) || mentionsMoney(said))) return null
  return help(await matchAppHelp(typed, context.mode, asksHow ? appHelpThreshold : certain))
}

const pointing = words('that|those')

/** "Hide the sidebar", "the app crashed" */
function inAnyForm(turn: Turn): Answer | null {
  const { typed, last, context } = turn
  // "The power bill came, what was it last month?" asks for no arrows.
  if (isTimed(turn)) return null
  // Behind a figure "without subscriptions" goes on from it, and so does "how does that compare to what I earn?"
  return last?.query && (mentionsMoney(typed) || pointing.test(typed))
    ? null
    : help(helpInAnyForm(typed, context.mode))
}

const nearlySame = 0.88

/** "Make the side part smaller" */
async function nearlySo({ typed, context }: Turn): Promise<Answer | null> {
  return help(await matchAppHelp(typed, context.mode, nearlySame))
}

function nothingWritten({ said, plan }: Turn): Answer | null {
  return isHowTo(said, plan) ? help(noHelpNoteText) : null
}

function help(text: string | null): Answer | null {
  return text === null ? null : { path: 'explainer', text, written: text, state: { noReferent: true } }
}
