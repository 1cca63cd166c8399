import { isSameAmount } from '../../../budget/money/money-format.ts'
import { isExtreme, type Worksheet } from '../../../budget/query/worksheet.ts'
import { inPlainWords } from '../../reader/plain-wordings.ts'
import { readQuestionQuery } from '../../reader/read-question.ts'
import { words } from '../../reader/wording.ts'
import { namesTime, timeIn } from '../../worksheet/named-time.ts'
import { resolveThing } from '../../worksheet/things.ts'
import type { Turn } from '../turn.ts'
import type { Answer } from '../turn-records.ts'
import { figureOf } from './kind-figures.ts'
import { inLastPeriod } from './last-period.ts'

const size = 'biggest|largest|highest|top|priciest|most expensive|smallest|lowest|cheapest|least expensive'
const isBiggest = new RegExp(
  `^\\W*(?:(?:and|so) )?(?:is|was|are|were) (?:my |our |the )?(?<thing>\\S.*?) (?<most>(?:my|our|the) (?:${size})\\b.*|the month (?:with|when|where|in which|that|i|we) .*)$`,
  'i',
)

const shop = words('(shop|store|merchant|place)s?')

/** "Is rent my biggest expense?" wants a yes or no, and what the biggest one is. */
export function whetherBiggest(turn: Turn): Answer | null {
  const { question, plan } = turn
  const { thing, most } = isBiggest.exec(question)?.groups ?? {}
  if (thing === undefined) return null
  const named = resolveThing(thing, plan)?.constraints
  const read = readQuestionQuery(inPlainWords(`what was ${most}`), plan)
  if (!read || !isExtreme(read)) return null
  // "Was April my dearest month this year?"
  const { explicit, period } = timeIn(`in ${thing}`, plan)
  const isMonth = read.groupBy === 'month' && explicit && period.kind === 'month'
  // "Is Lidl my biggest grocery store?"
  const { scope } = read
  const within = scope.kind === 'all' ? {} : { category: scope.name }
  const isWithin = scope.kind === 'all' || (scope.kind === 'category' && named?.scope)
  if (!isMonth && !(named && isWithin)) return null
  const timed = namesTime(question, plan) ? read : inLastPeriod(turn, read)
  // "My biggest grocery store" is the one that got the most, and no single purchase.
  const worksheet: Worksheet = shop.test(most) ? { ...timed, groupBy: 'merchant' } : timed
  const biggest = figureOf(worksheet, turn)
  const isOfRows = worksheet.groupBy === 'transaction'
  const ofThing = figureOf(
    {
      ...worksheet,
      ...(isMonth ? { period } : { ...within, ...named }),
      ...(!isOfRows && { groupBy: 'none', aggregate: 'total' }),
    },
    turn,
  )
  if (!biggest || !ofThing || biggest.result.empty) return null
  const isIt = !ofThing.result.empty && isSameAmount(biggest.result.total, ofThing.result.total)
  const { result, text } = biggest
  // The thing has been compared, so no word of it is left for the worksheet of all.
  const answer = { ...biggest.answer, readAs: '' }
  return isIt
    ? { ...answer, text: `Yes. ${text}` }
    : { ...answer, text: `No. ${text} ${ofThing.text}`, results: [result, ofThing.result] }
}
