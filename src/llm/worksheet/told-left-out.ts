/*
 * Turns a follow-up that leaves out something just told into edits: where needed a base query,
 * then the exclusion. The wording is matched first, and its named groups tell a place in a list or
 * the biggest one from a plain "that". The cases are then tried from the narrowest: shops by name,
 * a group of a list, a dearest month, and last a part of a larger figure. Each reading also
 * returns the text with the matched words blanked, and null means that nothing was read.
 */
import { onDay } from '../../budget/query/periods.ts'
import {
  hasGroups,
  isExtreme,
  type Worksheet,
  withAllRows,
  withoutComparison,
} from '../../budget/query/worksheet.ts'
import { words } from '../reader/wording.ts'
import { answeredRows } from './answered-rows.ts'
import type { WorksheetEdit } from './edits.ts'
import type { FollowUp, PartReading } from './follow-up.ts'
import { atPlace, places } from './pointed-things.ts'
import type { ThingWithPeriod } from './thing-lists.ts'
import { toldRow } from './told-part.ts'
import { asOneFigure } from './whole-list.ts'
import { isAlike, toldName, wholeOf } from './whole-of-part.ts'

const told = '(that|this|it|them|those|these)( (one|ones|purchase|thing|row))?'
const listed = `the (?<place>${places})( (one|ones|purchase|thing|row|shop|store|place|merchant|category|account))`
const biggest = 'the (?<biggest>biggest|largest|most expensive|priciest|big)( (one|purchase|thing|row))?'
/**
 * At most one of `place` and `biggest` is set by a match; a plain "that" sets neither. The
 * lookbehind keeps questions such as "did i drop it" from being read as a request.
 */
const pointedOut = words(
  `(without|except|excluding|ignoring|minus|not counting|besides|other than|apart from) (${told}|${listed}|${biggest})`,
  `everything but (${told}|${listed}|${biggest})`,
  `(?<!\\b(did|do|does|have|has|had|can|will) (i|we|they|he|she|it|you) )(leave|take|cut|drop|remove|exclude|ignore|skip|subtract|deduct) (out)? (${told}|${listed}|${biggest}) (out|off|away|aside)?`,
)

/** "Without that", "leave out the biggest one": what was told is taken out of what it was a part of. */
export function toldLeftOut(followUp: FollowUp): PartReading {
  // This `told` hides the wording of the same name above.
  const { told, runQuery } = followUp
  const { query, earlier } = told
  const said = pointedOut.exec(followUp.text)
  if (!said) return null
  // `all` is the query without its list of shops, the base when the figure before is not the
  // category they came from.
  const { among, ...all } = query
  if (among?.kind === 'merchant' && several.test(said[0])) {
    const [before] = earlier
    const isWhole = before?.scope.kind === 'category' && !before.among && isAlike(before, query)
    return {
      edits: [
        { op: 'delta', query: asOneFigure(isWhole ? { ...before, period: query.period } : all) },
        { op: 'exclude', things: among.names.map((thing) => ({ thing })) },
      ],
      rest: followUp.text.replace(said[0], ' '),
    }
  }
  const group = listedGroup(followUp, said)
  if (group) {
    return {
      edits: [{ op: 'exclude', things: [{ thing: group }] }],
      rest: followUp.text.replace(said[0], ' '),
    }
  }
  // Without the thing that made October the dearest month, October is meant.
  const month = isExtreme(query) && query.groupBy === 'month' ? toldMonth(followUp) : null
  if (month) {
    // Without a row the reading ends here and does not fall through to the general case.
    const row = biggestRow(followUp, asBiggest(month))
    if (!row) return null
    return {
      edits: [
        { op: 'delta', query: month },
        { op: 'exclude', things: [row] },
      ],
      rest: followUp.text.replace(said[0], ' '),
    }
  }
  // A ranking is opened up into the one figure it ranked; any other figure needs the larger one it
  // was a part of.
  const whole = isExtreme(query) ? asOneFigure(query) : wholeOf(query, earlier, runQuery)
  const isBiggest = said.groups!.biggest !== undefined
  const name = isExtreme(query) || isBiggest || !whole ? undefined : toldName(query)
  // With no name to take out, the biggest row stands in. A ranking is run as it is, anything else
  // is ranked first.
  const thing =
    name === undefined ? biggestRow(followUp, isExtreme(query) ? query : asBiggest(query)) : { thing: name }
  if (!thing) return null
  // "Without the biggest one" keeps the told query and takes one thing from it, while "without
  // that" goes back to the whole, if there is one.
  const edits: WorksheetEdit[] = [
    { op: 'delta', query: isBiggest && !isExtreme(query) ? query : (whole ?? query) },
    { op: 'exclude', things: [thing] },
  ]
  return { edits, rest: followUp.text.replace(said[0], ' ') }
}

/** Behind some shops by name they are all meant. */
const several = words('them|those|these')

/** Behind a list of shops "that" is the first one, which its sentence names. */
function listedGroup({ told, runQuery }: FollowUp, said: RegExpExecArray): string | undefined {
  const { query } = told
  if (!hasGroups(query) || query.groupBy === 'month' || isExtreme(query)) return
  return atPlace(answeredRows(query, runQuery), said.groups!.place ?? 'first')?.label
}

function toldMonth({ told }: FollowUp): Worksheet | null {
  const { query, entities } = told
  const month = entities?.top?.kind === 'month' ? entities.top.name : entities?.months?.[0]
  return month === undefined ? null : { ...asOneFigure(query), period: { kind: 'month', month } }
}

function asBiggest(worksheet: Worksheet): Worksheet {
  return {
    ...withAllRows(withoutComparison(worksheet)),
    groupBy: 'transaction',
    aggregate: 'max',
    sort: 'amount',
  }
}

/** The single row or group that a ranking tells. */
function biggestRow({ runQuery }: FollowUp, query: Worksheet): ThingWithPeriod | null {
  // A single row carries its day along with the merchant; a group has only its label.
  const row = toldRow(query, runQuery)
  if (row) return { thing: row.merchant, period: onDay(row.day) }
  const group = answeredRows(query, runQuery).at(0)
  return group ? { thing: group.label } : null
}
