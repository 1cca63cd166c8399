import { nameInAnswer } from '../../budget/names/name-in-answer.ts'
import type { Worksheet } from '../../budget/query/worksheet.ts'
import type { PlanContext } from '../../payloads/plan-context.ts'
import { readAmountBounds } from '../reader/amount-bounds.ts'
import { amountsInDigits } from '../reader/amount-words.ts'
import { findCategory } from '../reader/category-names.ts'
import { contentWords } from '../reader/content-words.ts'
import { readDimensionWord } from '../reader/grouping.ts'
import { wholeNames } from '../reader/ledger-names.ts'
import { readQuestionQuery } from '../reader/read-question.ts'
import { readUnknownAccount } from '../reader/unknown-accounts.ts'
import { readUnknownMonthWord, readUnknownYear } from '../reader/unknown-months.ts'
import { words } from '../reader/wording.ts'
import type { PendingChoice } from '../turn/turn-records.ts'
import { applyExclusions, exclusionOf, splitLeftOut } from './left-out.ts'
import { namesTime } from './named-time.ts'
import { isTime, type ThingWithPeriod } from './thing-lists.ts'

/** Asks the person; `pending` says which word of the question the reply takes the place of. */
export type QuestionBack = { clarify: string; pending?: Pick<PendingChoice, 'token' | 'kind'> }

export type WorksheetReading = { worksheet: Worksheet } | QuestionBack

type WorksheetReaderOptions = {
  /** The question as the person spelled it. */
  typed?: string
  allowDefault?: boolean
}

/** Reads a whole question with what it leaves out, or asks back what it leaves open. Null when it is no look-up. */
export function readWorksheetOrAsk(
  question: string,
  plan: PlanContext,
  { typed = question, allowDefault }: WorksheetReaderOptions = {},
): WorksheetReading | null {
  const unclear = askForUnread(question, plan)
  if (unclear) return unclear
  const { body, things } = splitLeftOut(question, plan, typed)
  if (things.some(({ thing }) => pointsBack(thing, plan))) return null
  const mayAssume = allowDefault ?? (things.length === 0 && isContinuation(body, plan) ? false : undefined)
  // What leaves something out asks for a figure, however little else it says: "spending without rent".
  const worksheet = readQuestionQuery(body, plan, {
    ...(things.length > 0 && { metric: 'spend' }),
    ...(mayAssume !== undefined && { allowDefault: mayAssume }),
  })
  if (!worksheet) return null
  // Refused where it is run, with the reason.
  const parts = worksheet.metric === 'balance' && balanceByPart.exec(body)
  if (parts) return { worksheet: { ...worksheet, groupBy: readDimensionWord(parts[0]) ?? 'none' } }
  return applyExclusions(aroundLeftOutTime(worksheet, things, body, plan), things, plan)
}

/** Asks about a month that is none, and about an account that the ledger lacks. */
export function askForUnread(question: string, plan: PlanContext): QuestionBack | null {
  return unclearMonth(question, plan) ?? unclearAccount(question, plan)
}

/** "Without that" leaves out what an earlier answer told. */
function pointsBack(thing: string, plan: PlanContext): boolean {
  return contentWords(thing).length === 0 && exclusionOf(thing, plan) === null
}

const balanceByPart = words('(by|per|each|every) (month|category|merchant|store|shop|place)')

function unclearMonth(question: string, plan: PlanContext): QuestionBack | null {
  const year = readUnknownYear(question)
  if (year !== null) {
    return {
      clarify: `I could not read "${year}" as a year. Which year did you mean?`,
      pending: { token: year, kind: 'month' },
    }
  }
  const token = readUnknownMonthWord(question, plan)
  if (token === null) return null
  return {
    clarify: `I could not read "${nameInAnswer(token)}" as a month. Which month did you mean?`,
    pending: { token, kind: 'month' },
  }
}

function unclearAccount(question: string, plan: PlanContext): QuestionBack | null {
  const token = readUnknownAccount(question, plan)
  if (token === null) return null
  const { accounts } = plan
  const known =
    accounts.length > 0
      ? `Your accounts are ${accounts.map(nameInAnswer).join(', ')}.`
      : 'No accounts are imported yet.'
  return {
    clarify: `There is no account called "${nameInAnswer(token)}" in your ledger. ${known} Which one did you mean?`,
    pending: { token, kind: 'account' },
  }
}

const goesOn =
  /^(?:and|also|but|then|now|what about|how about|just|only|sort|order|show me how|the (?:top|first|last|next|other)|in (?:ascending|descending|reverse)|by (?:date|name|amount))(?![\p{L}\p{N}])/iu
const measure = words(
  '(spend|spent|spending|income|money|net|balance|owe|cash|transaction|purchase|biggest|largest|smallest|categor|merchant|account)\\p{L}*',
  'came in|went out',
)

/** Whether a text says too little to be about spending by itself: "and by name", "which one?" */
function isContinuation(body: string, plan: PlanContext): boolean {
  // "Now TV in May" begins with a name.
  const startsWithName = wholeNames(body, plan).some(({ words }) => words.length > 1 && words[0].at === 0)
  if (goesOn.test(body.trim()) && !startsWithName) return true
  const isBound = readAmountBounds(amountsInDigits(body.toLowerCase()), plan) !== null
  // "How much is my mortgage?" holds no other word than that of an account.
  const namesNothing = contentWords(body).length === 0 && !findCategory(body.toLowerCase(), plan)
  const saysNothing = namesNothing && !namesTime(body, plan) && !isBound
  return saysNothing && readDimensionWord(body) === null && !measure.test(body)
}

/** "Spending excluding March" is not about the month on screen, in which there is no March to leave out. */
function aroundLeftOutTime(
  worksheet: Worksheet,
  things: readonly ThingWithPeriod[],
  body: string,
  plan: PlanContext,
): Worksheet {
  const leavesOutTime = things.some(({ thing }) => isTime(thing, plan))
  if (!leavesOutTime || worksheet.period.kind !== 'month' || namesTime(body, plan)) return worksheet
  return { ...worksheet, period: { kind: 'all' } }
}
