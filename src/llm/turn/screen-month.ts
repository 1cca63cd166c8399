import { addMonths, monthOf } from '../../bridge/days.ts'
import { formatMonthLabel } from '../../budget/money/day-labels.ts'
import { capitalizeFirst } from '../../budget/query/sentence-words.ts'
import type { Turn } from './turn.ts'

/** Tells which month "this month" is, for the front of a figure, while an older one is on screen. */
export function screenMonthLead({ question, plan, context }: Turn): string {
  const { screenMonth } = plan
  if (screenMonth === monthOf(context.todayIso)) return ''
  const screen = formatMonthLabel(screenMonth)
  const before = /\b(?:last month|previous month|the month before)\b/i.exec(question)?.[0].toLowerCase()
  if (before) {
    const month = formatMonthLabel(addMonths(screenMonth, -1))
    return `"${capitalizeFirst(before)}" here is ${month}, the month before ${screen} on your screen. `
  }
  const current = /\b(?:this|current) month\b/i.exec(question)?.[0].toLowerCase()
  return current ? `"${capitalizeFirst(current)}" here is ${screen}, the month on your screen. ` : ''
}
