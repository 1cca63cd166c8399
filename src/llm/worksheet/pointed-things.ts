import { hasGroups, isExtreme, isNamedMerchant, isOneRow, isState } from '../../budget/query/worksheet.ts'
import { ordinalWords } from '../reader/reader-words.ts'
import { words } from '../reader/wording.ts'
import { answeredRows } from './answered-rows.ts'
import { countThings, type Thing, type ThingsRead, thingNamed, toldThing } from './counted-things.ts'
import type { WorksheetEdit } from './edits.ts'
import { type FollowUp, hasEdit } from './follow-up.ts'
import { otherAccount } from './other-account.ts'
import { onlyTold, toldRow } from './told-part.ts'
import { asOneFigure } from './whole-list.ts'

const theOther = words('(the|my|our) other (one|shop|store|place|category)')

/** "And the other shop?" goes back to the one before. */
export function otherThing(followUp: FollowUp): ThingsRead | { clarify: string } | null {
  const { text, told } = followUp
  const own = toldThing(told.query)
  const account = otherAccount(followUp, own?.kind === 'account' ? own.name : undefined)
  if (account && 'clarify' in account) return account
  if (account) return countThings(followUp, { account: account.name }, text.replace(account.said, ' '))
  const asked = theOther.exec(text)
  if (!asked || !own) return null
  const before = told.earlier
    .flatMap((worksheet) => toldThing(worksheet) ?? [])
    .find(({ kind, name }) => kind === own.kind && name !== own.name)
  return before ? countThings(followUp, thingNamed(before), text.replace(asked[0], ' ')) : null
}

/** "First", "top", "third" or "last", as a part of a wording. */
export const places: string = ['first', 'top', ...ordinalWords.keys(), 'last'].join('|')

/** What stands at such a place of a list. */
export function atPlace<Item>(list: readonly Item[], place: string): Item | undefined {
  return place === 'last' ? list.at(-1) : list[(ordinalWords.get(place) ?? 1) - 1]
}

const group = '(one|shop|store|place|merchant|category|account|card)'
const oneOfList = words(
  `(to|at|in|from|on|for|of|with) the (?<place>${places}) ${group}?`,
  `(was|is|did) the (?<place>${places}) ${group}`,
)
const there = '(over|in|out|up)? there(?! (is|are|was|were|any)\\b)'
const toldPlace = words(
  there,
  '(on|with|from|at|in|for)? (that|this|the same) (place|merchant|store|shop|company|category|one|card|account)',
  "(?<!\\b(what's|whats|is|was) )(at|from|with|to|by|in|on|for) (it|them|that)",
)

const severalTold = words(
  '(on|for|at|with|to|from|by) (all (of)?)? (them|those|these)( (\\S+ )?(shops|stores|places|merchants|categories|subscriptions|bills|charges))?(?! (\\S+ )?(months?|days?|weeks?|years?)\\b)',
)

const sameShop = words(
  '(at|to|in|from|with|by)? (that|this|the same) (place|merchant|store|shop|company|restaurant)',
)

/** "There" behind a ranking is the place that it named, and "the first one" behind a list the first of it. */
export function pointedThing(followUp: FollowUp): ThingsRead | null {
  const { text, told, runQuery } = followUp
  const { query, entities } = told
  // "And Costco, what do I pay there?" means Costco.
  if (hasEdit(followUp, 'scope', 'kind')) return null
  if (isOneRow(query)) return placeOfRow(followUp)
  // "How much did we pay for that?" behind one of the repeating charges is about its shop.
  const [only, ...others] = isState(query) ? (entities?.set?.names ?? []) : []
  if (only !== undefined && others.length === 0 && toldPlace.test(text)) {
    const thing = thingNamed({ kind: entities!.set!.kind as Thing['kind'], name: only })
    return { edits: [{ op: 'scope', ...thing, replace: true }], rest: text.replace(toldPlace, ' ') }
  }
  // "And at that store in April?" behind a shop stays there.
  if (isNamedMerchant(query.scope) && sameShop.test(text))
    return { edits: [], rest: text.replace(sameShop, ' ') }
  // "How much did I spend on them in May?" behind the subscriptions, or the three biggest shops, is about those alone.
  const those = severalTold.exec(text)
  const part = those && onlyTold(query, runQuery)
  if (those && part?.among) {
    return { edits: [{ op: 'delta', query: asOneFigure(part) }], rest: text.replace(those[0], ' ') }
  }
  if (!hasGroups(query) || query.groupBy === 'month') return null
  const kind = query.groupBy as Thing['kind']
  const listed = oneOfList.exec(text)
  if (listed) {
    const row = atPlace(answeredRows(query, runQuery), listed.groups!.place)
    return row
      ? {
          edits: [{ op: 'scope', ...thingNamed({ kind, name: row.label }) }],
          rest: text.replace(listed[0], ' '),
        }
      : null
  }
  const said = toldPlace.exec(text)
  const isOne = isExtreme(query) || (entities?.set?.names.length ?? 1) === 1
  if (!said || !isOne || !entities?.top || entities.top.kind === 'month') return null
  const rest = text.replace(said[0], ' ')
  // Of the dearest shop nothing is the dearest.
  if (isExtreme(query)) return { edits: [{ op: 'delta', query: onlyTold(query, runQuery) }], rest }
  return { edits: [{ op: 'scope', ...thingNamed({ kind, name: entities.top.name }) }], rest }
}

/** The words for the shop that was told, where nothing else can be meant. */
export const pointedPlace = words(
  there,
  '(?<=(at|from|to|by|pay|paid|paying|give|gave) )them',
  '(at|from|to|by)? that (place|shop|store)',
)

/** "How often was I there?" behind the biggest purchase asks about its shop. */
function placeOfRow({ text, told: { query }, runQuery }: FollowUp): ThingsRead | null {
  const said = pointedPlace.exec(text)
  const row = said && toldRow(query, runQuery)
  if (!row) return null
  return {
    edits: [
      { op: 'delta', query: { ...asOneFigure(query), latest: undefined } },
      { op: 'scope', ...thingNamed({ kind: 'merchant', name: row.merchant }), replace: true },
    ],
    rest: text.replace(said[0], ' '),
  }
}

const asksSame: ReadonlySet<WorksheetEdit['op']> = new Set(['period', 'measure'])

/** "The third one, how much last year?" is about that shop, wherever it stood last year. */
export function inOtherTime(
  edits: readonly WorksheetEdit[],
  { told: { query }, runQuery }: Pick<FollowUp, 'told' | 'runQuery'>,
): WorksheetEdit[] {
  const { groupBy } = query
  const isOther = edits.some(({ op }) => op === 'period')
  if (!isOther || groupBy === 'none' || groupBy === 'month' || groupBy === 'transaction') return [...edits]
  // "And in April?" behind the third one alone is about that one, too.
  const isOfOne = query.pick?.count === 1 && edits.every(({ op }) => asksSame.has(op))
  if (isOfOne) return [{ op: 'delta', query: onlyTold(query, runQuery) }, ...edits]
  return edits.flatMap((edit): WorksheetEdit | WorksheetEdit[] => {
    const at = edit.op === 'pick' && edit.position.kind === 'nth' ? edit.position.start : -1
    const name = at < 0 ? undefined : answeredRows(query, runQuery)[at]?.label
    if (name === undefined) return edit
    return [
      { op: 'delta', query: asOneFigure(query) },
      { op: 'scope', ...thingNamed({ kind: groupBy, name }) },
    ]
  })
}
