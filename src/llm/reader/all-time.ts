import { monthNamePattern } from './month-words.ts'
import { everywhere, words } from './wording.ts'

/** Whether a question means the whole history: "ever", "so far", "since we started". */
export function saysAllTime(question: string): boolean {
  if (sinceTheStart.test(question)) return true
  return (soFar.test(question) || hasEver.test(question)) && !anyPeriod.test(question)
}

const sinceWeStarted = 'since (we|i) (started|began|moved in|joined|signed up|opened it)'
const sinceTheStart = words(sinceWeStarted, 'since the (start|beginning)(?! of\\b)', 'all time', 'to date')
const soFar = words('so far(?! (this|in|during)\\b)')
const hasEver = words("(has|have|'ve) ((\\S+\\s+){0,3})(charged|billed|dinged|hit)", 'ever')
const anyPeriod = words('(this|last|next) (month|year|week)', monthNamePattern, '(19|20)\\d\\d')

/** The text without its words for the whole history. */
export function withoutAllTime(text: string): string {
  return text.replace(wholeHistory, ' ')
}

const wholeHistory = everywhere(
  'so far',
  'to date',
  'all time',
  `${sinceWeStarted} (tracking|using (this|the app|orvel))?`,
  'since the (start|beginning)',
  '(over|in|during) the (whole)? course of',
)
