import { addMonths, monthOf } from '../../bridge/days.ts'
import { formatMonthLabel } from '../../budget/money/day-labels.ts'
import { capitalizeFirst } from '../../budget/query/sentence-words.ts'
import type { Worksheet } from '../../budget/query/worksheet.ts'
import { monthWordPattern } from '../reader/month-words.ts'
import { words } from '../reader/wording.ts'
import type { Turn } from './turn.ts'

/** Tells which month "this month" is, for the front of a figure, while an older one is on screen. */
export function screenMonthLead({ question, plan, context }: Turn, told?: Worksheet): string {
  const { screenMonth, months } = plan
  const today = monthOf(context.todayIso)
  if (screenMonth === today) return ''
  const screen = formatMonthLabel(screenMonth)
  const before = /\b(?:last month|previous month|the month before)\b/i.exec(question)?.[0].toLowerCase()
  if (before) {
    const month = formatMonthLabel(addMonths(screenMonth, -1))
    return `"${capitalizeFirst(before)}" here is ${month}, the month before ${screen} on your screen. `
  }
  const current = /\b(?:this|current) month\b/i.exec(question)?.[0].toLowerCase()
  if (current) return `"${capitalizeFirst(current)}" here is ${screen}, the month on your screen. `
  const period = told?.period
  if (period?.kind === 'months' && period.to === screenMonth && untilNow.test(question)) {
    return `This ends with ${screen}, the month on your screen. `
  }
  if (period?.kind !== 'month' || !bareMonth.test(question) || namedYear.test(question)) return ''
  // "In May", asked in June with March on screen
  const newer = addMonths(period.month, 12)
  const isNewer = screenMonth < newer && newer <= today && months.includes(newer)
  return isNewer
    ? `This is the last ${formatMonthLabel(period.month, { withYear: false })} before ${screen}, the month on your screen. `
    : ''
}

const untilNow = words('this year|year to date|ytd|so far|since|(last|past) \\S+ (months|quarters)')
const bareMonth = words(monthWordPattern)
const namedYear = words('(19|20)\\d\\d|years?')
