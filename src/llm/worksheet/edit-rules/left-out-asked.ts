import { isDeepStrictEqual } from 'node:util'
import type { Period, Worksheet } from '../../../budget/query/worksheet.ts'
import { whole } from '../../reader/wording.ts'
import type { FollowUp, PartReading } from '../follow-up.ts'
import { exclusionOf, splitLeftOut } from '../left-out.ts'
import { timeAfter } from '../times-after.ts'
import { toldName, wholeOf } from '../told-part.ts'
import { asOneFigure } from '../whole-list.ts'
import { toldLeftOut } from './told-left-out.ts'

/** What a follow-up leaves out of the last answer, or brings back into it. */
export function leftOutAsked(followUp: FollowUp): PartReading {
  return (
    broughtBack(followUp) ??
    theRest(followUp) ??
    toldLeftOut(followUp) ??
    moreLeftOut(followUp) ??
    thingsLeftOut(followUp)
  )
}

const putBack = whole(
  '(put|add|bring|include|count) (the|my)? (?<thing>.+?) (back|back in|again|in|after all)',
  '(put|add|bring) back (in)? (the|my)? (?<thing>.+)',
  '(include|including|reinclude|re-include|restore|with) (the|my)? (?<thing>.+?) (again)?',
)

/** "Put the rent back." */
function broughtBack({ text, told, plan }: FollowUp): PartReading {
  const { exclude = [] } = told.query
  const thing = exclude.length > 0 ? putBack.exec(text)?.groups?.thing : undefined
  if (thing === undefined) return null
  const asked = exclusionOf(thing, plan)?.label
  const entry = /^(?:it|that|them|those|this|these)$/.test(thing)
    ? exclude.at(-1)
    : exclude.find(({ label }) => label === asked || plainLabel(label) === thing)
  return entry ? { edits: [{ op: 'include', label: entry.label }], rest: '' } : null
}

function plainLabel(label: string): string {
  return label.toLowerCase().replace(/^the | \(.*\)$/g, '')
}

const rest = whole(
  "(all|what about|(what|what's|whats|where|how much) (is|was|went on|for)?)? (the)? (rest|remainder|others|other (ones|shops|places|stores))",
)

/** "And the rest?" behind "only at Starbucks" is all the other coffee, behind some shops one by one all but these. */
function theRest({ text, told: { query, earlier } }: FollowUp): PartReading {
  const name = toldName(query)
  if (!rest.test(text) || query.groupBy !== 'none' || name === undefined) return null
  const all: Worksheet = { ...query, scope: { kind: 'all' }, category: undefined, account: undefined }
  const { metric, period } = query
  const whole = wholeOf(query, earlier)
  const end = earlier.findIndex((each) => {
    return each === whole || toldName(each) === undefined || !isDeepStrictEqual(each.period, period)
  })
  const before = earlier.slice(0, end < 0 ? undefined : end).flatMap((each) => toldName(each) ?? [])
  return {
    edits: [
      { op: 'delta', query: { ...asOneFigure(whole ?? all), metric, period } },
      { op: 'exclude', things: Array.from(new Set([name, ...before]), (thing) => ({ thing })) },
    ],
    rest: '',
  }
}

// "And on my Visa" asks what was spent there.
const joins = /^\s*(?:and|also|plus)\b(?! (?:what|how|on|at|in|with)\b)/i

/** "And Target" right behind "leave out Amazon". */
function moreLeftOut({ text, typed, told, plan }: FollowUp): PartReading {
  const [before] = told.earlier
  const hasLeftOut = (told.query.exclude?.length ?? 0) > (before?.exclude?.length ?? 0)
  // Of a single shop no other is a part.
  if (!hasLeftOut || !joins.test(typed) || told.query.scope.kind === 'merchant') return null
  // "And streaming that month" asks about streaming.
  const exclusion = timeAfter(text, told, plan) ? null : exclusionOf(text, plan)
  return exclusion ? { edits: [{ op: 'exclude', things: [{ thing: text }] }], rest: '' } : null
}

const notCounted = whole('no(t)? (?<thing>[^,]+)')

/** "Without rent", "not restaurants". */
function thingsLeftOut({ text, plan, typed, told }: FollowUp): PartReading {
  const thing = notCounted.exec(text)?.groups?.thing
  if (thing && exclusionOf(thing, plan)) return { edits: [{ op: 'exclude', things: [{ thing }] }], rest: '' }
  const { body, things } = splitLeftOut(text, plan, typed)
  if (things.length === 0) return null
  // "And without Costco?" behind Costco itself: what it was a part of.
  const { query, earlier } = told
  const isIt = things.length === 1 && exclusionOf(things[0].thing, plan)?.label === toldName(query)
  const whole = isIt ? wholeOf(query, earlier) : null
  const time = body === '' || whole ? null : timeAfter(body.toLowerCase(), told, plan)
  // Behind a year, "without rent in March" leaves out one of the rents.
  if (time?.period.kind === 'month' && isPartOf(time.period.month, query.period) && time.rest.trim() === '')
    return {
      edits: [{ op: 'exclude', things: things.map((thing) => ({ ...thing, period: time.period })) }],
      rest: '',
    }
  return {
    edits: [
      ...(whole ? [{ op: 'delta', query: { ...asOneFigure(whole), period: query.period } } as const] : []),
      { op: 'exclude', things },
    ],
    rest: body.toLowerCase(),
  }
}

function isPartOf(month: string, period: Period): boolean {
  return period.kind === 'months' && period.from <= month && month <= period.to
}
