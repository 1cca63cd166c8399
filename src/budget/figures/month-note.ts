/*
 * Turns a month's briefing into short lines of text, a fact a line. A fact that does not apply
 * becomes an empty string, and these are dropped before the lines are joined, so a helper can
 * return '' without leaving a gap. Amounts and lists are taken from the briefing in the order they
 * have there.
 */
import { shortDayLabel } from '../money/day-labels.ts'
import { formatAmount, roundMoney } from '../money/money-format.ts'
import { nameInAnswer } from '../names/name-in-answer.ts'
import type { MonthBriefing } from './briefing.ts'

/** What a model is told of a month to write a note on it, a fact a line. */
export function monthFactsText(briefing: MonthBriefing): string {
  const { monthLabel, inProgress, day, days, spent, transactions, income, groups, largest } = briefing
  // Nothing is sorted here: the first group is called the largest, so the briefing must put it
  // first. Without groups `first` and `share` are undefined, and their line is left out.
  const [first, ...next] = groups
  const share = first && Math.round(first.share * 100)
  return [
    `Month: ${monthLabel} (${inProgress ? `still running, day ${day} of ${days}` : 'complete'}).`,
    `Spent: ${formatAmount(spent)} across ${transactions} transactions.`,
    income > 0 ? `Income: ${formatAmount(income)}.` : '',
    first ? `Largest category: ${priced(first.name, first.amount)}, ${share}% of spending.` : '',
    listed(
      'Next',
      next.slice(0, 2).map(({ name, amount }) => priced(name, amount)),
    ),
    largest
      ? `Biggest single charge: ${priced(largest.merchant, largest.amount)} on ${shortDayLabel(largest.date)}.`
      : '',
    comparison(briefing),
    listed(
      'New merchants',
      briefing.newMerchants.slice(0, 3).map(({ merchant }) => nameInAnswer(merchant)),
    ),
    listed(
      'Repeating charges',
      briefing.streams.slice(0, 4).map(({ merchant, amount }) => priced(merchant, amount)),
    ),
  ]
    .filter((line) => line !== '')
    .join('\n')
}

function priced(name: string, amount: number): string {
  return `${nameInAnswer(name)} ${formatAmount(amount)}`
}

function listed(title: string, items: readonly string[]): string {
  return items.length > 0 ? `${title}: ${items.join(', ')}.` : ''
}

/** A running month is set against as much of the other one. */
function comparison({ previous, spent, inProgress, movers, endsOn }: MonthBriefing): string {
  // Leaves out the biggest move as well, since that is only told at the end of this line.
  if (!previous?.isComparable || endsOn !== null) return ''
  const { monthLabel, spentSameDay } = previous
  const upTo = inProgress ? ' up to the same day' : ''
  const difference = roundMoney(spent - spentSameDay)
  const size = formatAmount(Math.abs(difference))
  // 412.60 against 412.00 differs by 0.60 and counts as about the same; 380 against 412 is 32
  // less.
  const change = Math.abs(difference) < 1 ? 'about the same' : `${size} ${difference > 0 ? 'more' : 'less'}`
  return `Compared with ${monthLabel}${upTo} (${formatAmount(spentSameDay)}): ${change}.${biggestMove(movers)}`
}

/**
 * Begins its sentence with a space because it is appended straight to the comparison.
 */
function biggestMove([move]: MonthBriefing['movers']): string {
  if (!move) return ''
  const { name, delta, merchants } = move
  const [behind] = merchants
  const mostly = behind
    ? `, mostly ${nameInAnswer(behind.merchant)}${behind.isNew ? ' (new this month)' : ''}`
    : ''
  return ` Biggest move: ${nameInAnswer(name)} ${delta > 0 ? 'up' : 'down'} ${formatAmount(Math.abs(delta))}${mostly}.`
}
