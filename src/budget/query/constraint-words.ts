import { formatMonthLabel, monthNames } from '../money/day-labels.ts'
import { joinWithAnd } from '../names/joined-names.ts'
import { nameInAnswer } from '../names/name-in-answer.ts'
import { findCategory } from './row-choice.ts'
import { placePrepositions } from './sentence-words.ts'
import { type Among, type Exclusion, isNamedMerchant, type Worksheet } from './worksheet.ts'

const months = monthNames.join('|')
const monthAtEnd = new RegExp(`(?: \\((?:${months}) \\d{4}\\))?(?: (?:of|in) (?:${months}) \\d{4})?$`)

/** What an answer calls something left out. Its month is told only where it is not the worksheet's own. */
export function exclusionLabel({ label, period }: Exclusion, worksheet: Worksheet): string {
  const name = nameInAnswer(label.replace(monthAtEnd, ''))
  const own = worksheet.period.kind === 'month' ? worksheet.period.month : null
  if (period?.kind !== 'month' || period.month === own) return name
  const month = formatMonthLabel(period.month)
  return name === month ? name : `${name} (${month})`
}

/** The constraints beside the scope, each with its preposition and a blank before it: " in Groceries on Checking". */
export function constraintPhrase(worksheet: Worksheet): string {
  const { scope, category, account, exclude = [], newMerchants, among } = worksheet
  const labels = exclude.map((exclusion) => exclusionLabel(exclusion, worksheet))
  return [
    category !== undefined && `in ${nameInAnswer(findCategory(category)?.name ?? category)}`,
    account !== undefined && `on ${nameInAnswer(account)}`,
    labels.length > 0 && `leaving out ${labels.join(' and ')}`,
    newMerchants && !isNamedMerchant(scope) && 'at new merchants',
    among !== undefined && amongPhrase(among, scope.kind === 'all' ? '' : scope.name),
  ]
    .filter((phrase) => phrase)
    .map((phrase) => ` ${phrase}`)
    .join('')
}

/** Months are told by the period, and the scope by its own sentence. */
function amongPhrase({ kind, names }: Among, scope: string): string {
  const others = names.filter((name) => name.toLowerCase() !== scope.toLowerCase())
  if (kind === 'month' || others.length === 0) return ''
  return `${placePrepositions[kind]} ${joinWithAnd(others.map(nameInAnswer))}`
}
