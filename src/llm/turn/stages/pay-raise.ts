/*
 * Tells whether and when a salary changed, from the run of pay amounts that context.nextPay finds.
 * Neighbouring amounts are paired into changes, and the latest one inside the time asked about is
 * told, or else the latest of all with a note that it falls outside. The told used here takes a
 * function that writes the text, unlike the one in own-habits.ts.
 */
import { plainDayLabel } from '../../../budget/money/day-labels.ts'
import { roundMoney } from '../../../budget/money/money-format.ts'
import { nameInAnswer } from '../../../budget/names/name-in-answer.ts'
import { formatReceiptMoney } from '../../../budget/query/claims.ts'
import { periodRange } from '../../../budget/query/periods.ts'
import { normalizeDateWords } from '../../reader/date-words.ts'
import { readPeriod } from '../../reader/period.ts'
import { words } from '../../reader/wording.ts'
import type { Turn } from '../turn.ts'
import type { Answer } from '../turn-records.ts'
import { told } from './money-ahead.ts'

const pay = '(pay|salary|salaries|wages?|paychecks?|paycheques?)'
/**
 * The closing lookahead leaves out "my pay went up compared to May", which sets two times side by
 * side.
 */
const raise = words(
  `(an?|any|my|our|last|latest|that|this|${pay}) (raises?|rise)`,
  `(my|our) (\\S+)? ${pay} (\\S+)? (go|goes|gone|went|been)? (up|down|raised|increased?|risen|rise|changed?)(?! (from|compared|than)\\b)`,
)
const otherRaise = words('price|prices|rent|bills?|if|would|should|ask|asking')
/** With more changes than these it is paid by the hour, and none of them is a raise. */
const mostChanges = 6

/** "Did I get a raise this year?" is told by the paychecks: the month that runs may have none yet. */
export function payRaise({ question, plan, context }: Turn): Answer | null {
  if (!raise.test(question) || otherRaise.test(question)) return null
  const found = context.nextPay()
  if (!found) return null
  const { explicit, period } = readPeriod(normalizeDateWords(question.toLowerCase()), plan)
  const { from, to } = periodRange(period)
  const { steps, lastDate, lastAmount } = found
  // The index counts from the shortened list, so steps[at] is the step before now: 3000, 3100,
  // 3050 gives 3000 to 3100 and 3100 to 3050.
  const changes = steps
    .slice(1)
    .map((now, at) => ({ before: steps[at].price, now: now.price, since: now.since }))
  // Without a named time the latest change is taken; with one, both end days count as inside.
  const asked = changes.findLast(({ since }) => !explicit || (from <= since && since <= to))
  return told(() => {
    const money = (value: number) => formatReceiptMoney(value, 'income')
    const name = `Your salary from ${nameInAnswer(found.payer)}`
    if (changes.length > mostChanges)
      return `${name} is another amount each time. The last was ${money(lastAmount)} on ${plainDayLabel(lastDate)}.`
    // Still undefined only when there is a single step, so the amount never changed.
    const change = asked ?? changes.at(-1)
    if (!change)
      return `${name} has not changed: it has been ${money(lastAmount)} since ${plainDayLabel(steps[0].since)}, the first in your ledger.`
    const { before, now, since } = change
    const [way, more] = now > before ? ['up', 'more'] : ['down', 'less']
    // Rounded because subtracting decimals can leave a stray fraction. The sign is dropped, as
    // "more" or "less" carries it.
    const size = money(roundMoney(Math.abs(now - before)))
    return `${asked ? '' : 'Not in that time. '}${name} went ${way} on ${plainDayLabel(since)}, from ${money(before)} to ${money(now)}: ${size} ${more} each time.`
  })
}
