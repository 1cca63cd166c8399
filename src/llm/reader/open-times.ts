import { addDays, addMonths, monthOf, monthStart } from '../../bridge/days.ts'
import { monthEndOrToday, todayIso } from '../../budget/money/today.ts'
import type { Period } from '../../budget/query/worksheet.ts'
import { monthKey, yearOfBareMonth } from './month-words.ts'
import type { Asked } from './period.ts'
import type { TimeName } from './time-names.ts'
import { days, joined, months, periodOf, type TimeSpan } from './time-spans.ts'

// Times of which a text names one end: "since March", "until May 18".

/** "Since March", "before 2026", "from February to now". */
export function openTime(asked: Asked): { period: Period } | null {
  const { text, names } = asked
  for (const name of names) {
    const [, opener = '', edge = ''] = openerBefore.exec(text.slice(0, name.start)) ?? []
    const isUntilNow = untilNow.test(text.slice(name.end))
    const span = isUntilNow ? sinceTime(name, asked) : openedBy(opener, edge, name, asked)
    if (span) return { period: periodOf(span) }
  }
  return null
}

// "Money gone through last month" is what was spent in it.
const openerBefore =
  /\b(since|starting|from|before|prior to|after|until|till?|by|as of|up to|(?<!\b(?:go|going|gone|went|got) )through)(?:(?<=since)\s+(?:i|we|my|our|he|she|they)(?:\s+[\p{L}'’]+){1,5}?\s+(?:back\s+)?(?:in|on))?\s+(?:on\s+)?(?:the\s+)?(?:(?:very\s+)?(start|beginning|end|middle)\s+of\s+(?:the\s+)?)?$/u
const untilNow =
  /^\s*(?:(?:up\s+)?(?:to|until|till?|through|thru)|-|–)\s*(?:now|today|date|the\s+present|present)\b/

function openedBy(opener: string, edge: string, name: TimeName, asked: Asked): TimeSpan | null {
  if (opener === 'since' || opener === 'starting') {
    return edge === 'end' ? afterTime(name, asked) : sinceTime(name, asked)
  }
  if (opener === 'from') {
    const opens = name.unit === 'day' ? name.from === name.to : name.monthIndex !== undefined
    return opens && !rowsFrom.test(asked.text.slice(0, name.start)) ? sinceTime(name, asked) : null
  }
  if (opener === 'before' || opener === 'prior to') return beforeTime(name, asked)
  if (opener === 'after') return afterTime(name, asked)
  // "What had I spent by May 10?", but a bill is due by Friday.
  if (opener === 'by' && (name.unit !== 'day' || name.from !== name.to || name.to >= todayIso())) return null
  return opener === '' ? null : untilTime(name, edge, asked)
}

// "The purchases from March" are those of March.
const rowsFrom =
  /\b(?:transactions?|purchases?|charges?|rows?|ones?|orders?|payments?|expenses?|receipts?|bills?|deposits?|refunds?|items?|things?|stuff|everything|that|those)\s+from\s+(?:the\s+)?$/

function sinceTime(name: TimeName, { screenMonth }: Asked): TimeSpan {
  const { unit, from } = lastTimeOf(name, screenMonth)
  // From the first of a month on, whole months say the same and can be compared.
  if (unit === 'month' || from.endsWith('-01')) return upToScreen(monthOf(from), screenMonth)
  return daysFrom(from, screenMonth)
}

function afterTime(name: TimeName, { screenMonth }: Asked): TimeSpan {
  const { unit, to } = lastTimeOf(name, screenMonth)
  if (unit === 'month') return upToScreen(addMonths(to, 1), screenMonth)
  return daysFrom(addDays(to, 1), screenMonth)
}

function daysFrom(from: string, screenMonth: string): TimeSpan {
  const end = monthEndOrToday(screenMonth)
  return days(from, end < from ? from : end)
}

/** What begins or ends an open time has been, so the ledger need not hold it. */
function lastTimeOf(name: TimeName, screenMonth: string): TimeSpan {
  const { unit, monthIndex, hasYear } = name
  if (unit === 'day' || monthIndex === undefined || hasYear) return name
  return months(monthKey(yearOfBareMonth(monthIndex, screenMonth), monthIndex))
}

function upToScreen(from: string, screenMonth: string): TimeSpan {
  return months(from, from > screenMonth ? from : screenMonth)
}

function beforeTime(name: TimeName, asked: Asked): TimeSpan {
  if (name.unit === 'day') {
    const last = addDays(name.from, -1)
    // "Before the 10th" begins with its month.
    const isOfMonth = name.kind === 'day by number' || name.kind === 'day of this month'
    return days(
      isOfMonth ? monthStart(monthOf(last)) : [...asked.months.map(monthStart), last].sort()[0],
      last,
    )
  }
  const last = addMonths(name.from, -1)
  return months([...asked.months, last].sort()[0], last)
}

function untilTime(name: TimeName, edge: string, asked: Asked): TimeSpan {
  if (edge === 'start' || edge === 'beginning') return beforeTime(name, asked)
  // "Until May 18" looks at that month, "until May" at all that was before.
  if (name.unit === 'day') return { ...name, from: monthStart(monthOf(name.to)) }
  return joined(months([...asked.months, monthOf(name.from)].sort()[0]), name)
}
