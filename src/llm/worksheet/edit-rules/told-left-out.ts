import { onDay } from '../../../budget/query/periods.ts'
import {
  hasGroups,
  isExtreme,
  type Worksheet,
  withAllRows,
  withoutComparison,
} from '../../../budget/query/worksheet.ts'
import { words } from '../../reader/wording.ts'
import { answeredRows } from '../answered-rows.ts'
import type { FollowUp, PartReading } from '../follow-up.ts'
import type { ThingWithPeriod } from '../thing-lists.ts'
import { toldName, toldRow, wholeOf } from '../told-part.ts'
import { asOneFigure } from '../whole-list.ts'
import { atPlace, places } from './pointed-things.ts'

const told = '(that|this|it|them|those|these)( (one|ones|purchase|thing|row))?'
const listed = `the (?<place>${places})( (one|ones|purchase|thing|row|shop|store|place|merchant|category|account))`
const biggest = 'the (?<biggest>biggest|largest|most expensive|priciest|big)( (one|purchase|thing|row))?'
const pointedOut = words(
  `(without|except|excluding|ignoring|minus|not counting|besides|other than|apart from|everything but) (${told}|${listed}|${biggest})`,
  `(?<!\\b(did|do|does|have|has|had|can|will) (i|we|they|he|she|it|you) )(leave|take|cut|drop|remove|exclude|ignore|skip|subtract|deduct) (out)? (${told}|${listed}|${biggest}) (out|off|away|aside)?`,
)

/** "Without that", "leave out the biggest one": what was told is taken out of what it was a part of. */
export function toldLeftOut(followUp: FollowUp): PartReading {
  const { text, told, runQuery } = followUp
  const { query, earlier } = told
  const said = pointedOut.exec(text)
  if (!said) return null
  const { place = 'first', biggest } = said.groups!
  const { among, ...all } = query
  // Behind some shops by name they are all meant.
  if (among?.kind === 'merchant' && !biggest && !said.groups!.place)
    return {
      edits: [
        { op: 'delta', query: asOneFigure(all) },
        { op: 'exclude', things: among.names.map((thing) => ({ thing })) },
      ],
      rest: text.replace(said[0], ' '),
    }
  const isOfList = hasGroups(query) && query.groupBy !== 'month' && !isExtreme(query)
  // Behind a list of shops "that" is the first one, which its sentence names.
  const label = isOfList ? atPlace(answeredRows(query, runQuery), place)?.label : undefined
  const whole = isExtreme(query) ? asOneFigure(query) : wholeOf(query, earlier)
  const name = label ?? (isExtreme(query) || biggest || !whole ? undefined : toldName(query))
  const thing = name === undefined ? biggestRow(followUp) : { thing: name }
  if (!thing) return null
  return {
    edits: [
      { op: 'delta', query: label || (biggest && !isExtreme(query)) ? query : (whole ?? query) },
      { op: 'exclude', things: [thing] },
    ],
    rest: text.replace(said[0], ' '),
  }
}

/** The single row or group that a ranking told, else the biggest row of what was told. */
function biggestRow({ told: { query }, runQuery }: FollowUp): ThingWithPeriod | null {
  const ranked: Worksheet = isExtreme(query)
    ? query
    : {
        ...withAllRows(withoutComparison(query)),
        ...{ groupBy: 'transaction', aggregate: 'max', sort: 'amount' },
      }
  const row = toldRow(ranked, runQuery)
  if (row) return { thing: row.merchant, period: onDay(row.day) }
  const group = answeredRows(ranked, runQuery).at(0)
  return group ? { thing: group.label } : null
}
