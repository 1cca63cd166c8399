/*
 * Reads a question for a percentage by cutting the asking words out of the text, then the small
 * words before the name, and resolving what remains as the part. The told query, made one figure,
 * stays as the whole and carries the part in its share.
 */
import { isState } from '../../../budget/query/worksheet.ts'
import { userCapitalisation } from '../../reader/spellings.ts'
import { words } from '../../reader/wording.ts'
import type { FollowUp, PartReading } from '../follow-up.ts'
import { resolveThing } from '../things.ts'
import { asOneFigure } from '../whole-list.ts'

/** "What percentage was Amazon?" */
export function shareAsked({ text, typed, told, plan }: FollowUp): PartReading {
  const { query } = told
  const wantsSum = isState(query) || query.metric === 'net'
  const said = wantsSum ? null : inPercent.exec(text)
  if (!said) return null
  const other = text.replace(said[0], ' ').trim()
  // "What percent of my food spending?" names the whole, and no part of what was told.
  if (other.startsWith('of ')) return null
  // "What percentage was Amazon" leaves "was Amazon", then "Amazon". An empty remainder names no
  // part and gives null.
  const name = other.replace(leadsToPart, '')
  const found = name === '' ? null : resolveThing(userCapitalisation(name, typed), plan)
  if (!found) return null
  const { scope, category, account } = found.constraints
  const part = { ...(scope && { scope }), ...(category && { category }), ...(account && { account }) }
  const metric = query.metric === 'count' ? 'spend' : query.metric
  // A count is turned into spend, so the share is one of money; other metrics stay.
  const whole = { ...asOneFigure(query), metric, asCount: undefined }
  return { edits: [{ op: 'delta', query: { ...whole, share: { parts: [part] } } }], rest: '' }
}

/**
 * The lookbehind keeps "ride share" from being read as a question for a share.
 */
const inPercent = words(
  '(what|which|how much|how many|how big)? (of (that|it|this|those|them))? (in|as)? (an?|the|what)? (percent|percentage|(?<!ride )share|part|portion|fraction|proportion|%) (of (that|it|this|those|them))?',
)
const leadsToPart = /^\s*(?:was|is|were|are|went|goes|go|going|came|comes)?\s*(?:to|on|for|at|from|in|by)?\s*/
