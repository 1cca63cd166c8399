import { isSameName } from '../../budget/ledger/category-list.ts'
import { namesBonus } from '../../budget/names/bonus-words.ts'
import type { RunQuery } from '../../budget/query/query-records.ts'
import { isMoneyIn, type Period, plainTotal, type Worksheet } from '../../budget/query/worksheet.ts'
import type { PlanContext } from '../../payloads/plan-context.ts'
import { whole } from '../reader/wording.ts'
import { isPartOfPay } from './asked-kinds.ts'
import type { FollowUp, PartReading } from './follow-up.ts'
import { applyExclusions, exclusionOf, splitLeftOut } from './left-out.ts'
import { timeAfter } from './times-after.ts'
import { toldLeftOut } from './told-left-out.ts'
import { asOneFigure } from './whole-list.ts'
import { isAlike, toldName, wholeOf } from './whole-of-part.ts'

/** What a follow-up leaves out of the last answer, or brings back into it. */
export function leftOutAfter(followUp: FollowUp): PartReading {
  const found = readLeftOut(followUp)
  const { aggregate, rank } = followUp.told.query
  if (!found || !('rest' in found) || !rank || rank === 1) return found
  // Of what is left, the biggest is asked for anew.
  return { ...found, edits: [...found.edits, { op: 'aggregate', aggregate, rank: 1 }] }
}

function readLeftOut(followUp: FollowUp): PartReading {
  return (
    broughtBack(followUp) ??
    besidesPay(followUp) ??
    theRest(followUp) ??
    toldLeftOut(followUp) ??
    moreLeftOut(followUp) ??
    thingsLeftOut(followUp)
  )
}

const putBack = whole(
  '(put|add|bring|include|count|with) (the|my)? (?<thing>.+?) (back|back in|again|in|after all)',
  '(put|add|bring) back (in)? (the|my)? (?<thing>.+)',
  '(include|including|reinclude|re-include|restore|with|count|counting) (the|my)? (?<thing>.+?) (again)?',
)

const rest = whole(
  "(all|what about|(what|what's|whats|where|how much) (is|was|went on|for)?)? (the)? (rest|remainder|others|other (ones|shops|places|stores))",
)

const elseIn = whole(
  '(and|but|so)? (what|who|anything|something|how much) else (came in|paid (me|us)|(did|do|have) (i|we) (get|got|earn|earned|make|made|receive|received))? (from|for)?',
)

/** "What else came in?" behind the salary or the bonus, and "the rest?" */
function besidesPay({ text, told: { query } }: FollowUp): PartReading {
  if (!isPartOfPay(query.rows) || !(elseIn.test(text) || (rest.test(text) && query.groupBy === 'none')))
    return null
  const { account } = query
  const income: Worksheet = {
    ...plainTotal('income', { kind: 'all' }, query.period),
    ...{ groupBy: 'merchant', ...(account && { account }) },
  }
  const thing = query.rows === 'bonus' ? 'the bonus' : 'salary'
  return {
    edits: [
      { op: 'delta', query: income },
      { op: 'exclude', things: [{ thing }] },
    ],
    rest: '',
  }
}

/** "And the rest?" behind "only at Starbucks" is all the other coffee, behind some shops one by one all but these. */
function theRest({ text, told, runQuery }: FollowUp): PartReading {
  if (!rest.test(text) || told.query.groupBy !== 'none') return null
  const { account, ...all } = told.query
  const { period } = all
  // "How much was on the Visa?", asked of groceries, leaves the other cards.
  const isOnAccount = account !== undefined && told.earlier[0]?.account === undefined
  const name = isOnAccount ? account : toldName(told.query)
  if (name === undefined) return null
  const known = isOnAccount ? all : wholeOf(told.query, told.earlier, runQuery)
  const whole = known ?? { ...asOneFigure(all), scope: { kind: 'all' }, category: undefined }
  // A shop within a category brings its whole with it.
  const isOne = isOnAccount || (known !== null && !told.earlier.includes(known))
  const end = told.earlier.findIndex(
    (each) => each === known || !isAlike(each, all) || toldName(each) === undefined,
  )
  const between = isOne ? [] : told.earlier.slice(0, end < 0 ? undefined : end)
  const before = between.flatMap((each) => toldName(each) ?? [])
  const names = new Set([name, ...before])
  return {
    edits: [
      { op: 'delta', query: { ...asOneFigure(whole), metric: all.metric, period } },
      { op: 'exclude', things: Array.from(names, (thing) => ({ thing })) },
    ],
    rest: '',
  }
}

/** "Put the rent back." */
function broughtBack({ text, told, plan }: FollowUp): PartReading {
  const { exclude = [] } = told.query
  const thing = exclude.length > 0 ? putBack.exec(text)?.groups?.thing : undefined
  if (thing === undefined) return null
  const asked = exclusionOf(thing, plan)?.label
  const isLast = /^(?:it|that|them|those|this|these)$/.test(thing)
  const entry = isLast
    ? exclude.at(-1)
    : exclude.find(({ label }) => label === asked || plainLabel(label) === thing)
  return entry ? { edits: [{ op: 'include', label: entry.label }], rest: '' } : null
}

function plainLabel(label: string): string {
  return label.toLowerCase().replace(/^the | \(.*\)$/g, '')
}

const notCounted = whole(
  "(?<thing>.+?) (doesn't|doesnt|does not|don't|dont|do not|shouldn't) count",
  '(?<thing>.+?) (aside|excluded|left out|removed|not included|not counted)',
  "(what)? if (i|we) (don't|dont|do not|didn't) count (?<thing>.+)",
  'no(t)? (?<thing>[^,]+)',
)

/** "Without rent." */
function thingsLeftOut(followUp: FollowUp): PartReading {
  const { text, plan, typed, told } = followUp
  const discounted = notCounted.exec(text)?.groups?.thing
  if (discounted && exclusionOf(discounted, plan))
    return { edits: [{ op: 'exclude', things: [{ thing: discounted }] }], rest: '' }
  const { body, things } = splitLeftOut(text, plan, typed)
  if (things.length === 0) return null
  // "Without rent, insurance" leaves out both, and asks nothing behind the comma.
  const isListed =
    body !== '' && text.endsWith(body) && text.includes(',') && exclusionOf(body, plan) !== null
  if (isListed) return { edits: [{ op: 'exclude', things: [...things, { thing: body }] }], rest: '' }
  const rest = body.toLowerCase()
  const whole = things.length === 1 ? wholeWithout(things[0].thing, followUp) : null
  if (whole) {
    return {
      edits: [
        { op: 'delta', query: whole },
        { op: 'exclude', things },
      ],
      rest,
    }
  }
  const period = rest !== '' && text.endsWith(rest) ? timeAfter(rest, told, plan)?.period : undefined
  // Behind a year, "without rent in March" leaves out one of the rents.
  return period?.kind === 'month' && isPartOf(period.month, told.query.period)
    ? { edits: [{ op: 'exclude', things: things.map((thing) => ({ ...thing, period })) }], rest: '' }
    : { edits: [{ op: 'exclude', things }], rest }
}

/** "And without the bonus?" behind the bonus itself: what it was a part of. */
function wholeWithout(thing: string, { told, plan, runQuery }: FollowUp): Worksheet | null {
  const { query, earlier } = told
  if (query.rows === 'bonus' && namesBonus(thing)) {
    const whole = earlier.find(
      (other) => isMoneyIn(other) && other.rows !== 'bonus' && toldName(other) === undefined,
    )
    return whole ? { ...asOneFigure(whole), period: query.period } : null
  }
  const name = toldName(query)
  const left = exclusionOf(thing, plan)
  const isIt = name !== undefined && left !== null && isSameName(left.label, name)
  const whole = isIt ? wholeOf(query, earlier, runQuery) : null
  return whole && { ...asOneFigure(whole), period: query.period }
}

function isPartOf(month: string, period: Period): boolean {
  return period.kind === 'months' && period.from <= month && month <= period.to
}

/** "And Target" right behind "leave out Amazon". */
function moreLeftOut({ text, typed, told, plan, runQuery }: FollowUp): PartReading {
  const [before] = told.earlier
  const hasLeftOut = (told.query.exclude?.length ?? 0) > (before?.exclude?.length ?? 0)
  if (!hasLeftOut || !joins.test(typed)) return null
  // "And streaming that month" asks about streaming.
  const exclusion = timeAfter(text, told, plan) ? null : exclusionOf(text, plan)
  const isThing = exclusion !== null && !exclusion.period && takesOff(text, told.query, plan, runQuery)
  return isThing ? { edits: [{ op: 'exclude', things: [{ thing: text }] }], rest: '' } : null
}

/** Groceries without restaurants are all groceries: "and restaurants" asks about them. */
function takesOff(thing: string, query: Worksheet, plan: PlanContext, runQuery: RunQuery): boolean {
  const less = applyExclusions(query, [{ thing }], plan)
  if ('clarify' in less) return false
  const [all, rest] = [query, less.worksheet].map((each) => runQuery(asOneFigure(each)))
  return all.error !== undefined || rest.error !== undefined || all.result.total !== rest.result.total
}

// "And on my Visa" asks what was spent there.
const joins = /^\s*(?:and|also|plus)\b(?! (?:what|how|on|at|in|with)\b)/i
