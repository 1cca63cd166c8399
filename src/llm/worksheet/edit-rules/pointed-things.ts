/*
 * Turns words that point without naming, such as "there", "the second one" or "the other card",
 * into edits on the last query. A reading of null means that the wording points at nothing here,
 * and the caller can try another. Names are looked up by running the told query again through
 * answeredRows or toldRow, so a place counts in the list as it was told. Where a name is found,
 * the told list becomes one figure and the scope is set to that name.
 */
import { hasGroups } from '../../../budget/query/worksheet.ts'
import { ordinalWords } from '../../reader/reader-words.ts'
import { words } from '../../reader/wording.ts'
import { answeredRows } from '../answered-rows.ts'
import { editWorksheet } from '../apply-edit.ts'
import { countThings, type Thing, type ThingsRead, thingNamed } from '../counted-things.ts'
import type { WorksheetEdit } from '../edits.ts'
import { type FollowUp, hasEdit, type PartReading } from '../follow-up.ts'
import { onlyTold, toldRow } from '../told-part.ts'
import { asOneFigure } from '../whole-list.ts'
import { otherAccount } from './other-account.ts'

/** "And the other card?" */
export function otherThing(followUp: FollowUp): PartReading {
  const other = otherAccount(followUp)
  if (!other || 'clarify' in other) return other
  const { names, of, said } = other
  // The matched words are cut out first, so that countThings reads only what is left around them.
  const meant = names.map((account) => countThings(followUp, { account }, followUp.text.replace(said, ' ')))
  if (meant.length === 1) return meant[0]
  const { told, edits, plan } = followUp
  // Several accounts fit, so each becomes an option with its own finished query. One whose edit
  // would itself need a question is dropped, and if none is left the first reading stands.
  const options = meant.flatMap((thing, place) => {
    const query = editWorksheet(told.query, [...edits, ...thing.edits], plan)
    return 'clarify' in query ? [] : [{ label: names[place], query }]
  })
  return options.length > 0 ? { choice: { question: `Which other ${of} did you mean?`, options } } : meant[0]
}

/** "First", "top", "third" or "last", as a part of a wording. */
export const places: string = ['first', 'top', ...ordinalWords.keys(), 'last'].join('|')

/** What stands at such a place of a list. */
export function atPlace<Item>(list: readonly Item[], place: string): Item | undefined {
  // A word without an entry counts as 1 and so takes index 0. A place past the end gives
  // undefined, which pointedThing turns into null.
  return place === 'last' ? list.at(-1) : list[(ordinalWords.get(place) ?? 1) - 1]
}

const oneOfList = words(
  `(to|at|in|from|on|for|of|with) the (?<place>${places}) (one|shop|store|place|merchant|category|account|card)?`,
)
/**
 * "There is" and "there are" point at no place, hence the lookahead.
 */
const pointed = words(
  '(over|in|out|up)? there(?! (is|are|was|were|any)\\b)',
  '(on|with|from|at|in|for)? (that|this|the same) (place|merchant|store|shop|company|category|one|card|account)',
  "(?<!\\b(what's|whats|is|was) )(at|from|with|to|by|in|on|for) (it|them|that|those|these)",
)
const shopOfRow = words(
  '(over|in|out|up)? there(?! (is|are|was|were|any)\\b)|(at|from|to|by)? that (place|shop|store)',
  '(?<=\\b(at|from|to|by|pay|paid|paying) )them|(?<=\\bhow often (do|did) (i|we) (pay|buy|get) )(it|that)',
)

/** "There" behind a ranking, or the biggest purchase, is the place that it named; "at the first one" is of the list. */
export function pointedThing(followUp: FollowUp): ThingsRead | null {
  const { text, told, runQuery } = followUp
  const { query } = told
  // "And Costco, what do I pay there?" means Costco.
  if (hasEdit(followUp, 'scope', 'kind')) return null
  const isOfList = hasGroups(query) && query.groupBy !== 'month'
  const row = toldRow(query, runQuery)
  const listed = isOfList ? oneOfList.exec(text) : null
  const said = listed ?? (row ? shopOfRow : pointed).exec(text)
  if (!said) return null
  const rest = text.replace(said[0], ' ')
  // Compared by identity: a new object from onlyTold is the whole edit, while the same one means
  // that a name must still be found.
  const only = listed || row ? query : onlyTold(query, runQuery)
  if (only !== query) return { edits: [{ op: 'delta', query: only }], rest }
  // Behind a list "there" is the first one, which its sentence names.
  const place = listed?.groups?.place ?? 'first'
  const name = row?.merchant ?? (isOfList ? atPlace(answeredRows(query, runQuery), place)?.label : undefined)
  if (name === undefined) return null
  const kind = row ? 'merchant' : (query.groupBy as Thing['kind'])
  return {
    edits: [
      { op: 'delta', query: asOneFigure(query) },
      { op: 'scope', ...thingNamed({ kind, name }) },
    ],
    rest,
  }
}

/** "The second one, how much in March?" is about that shop, wherever it stood then. */
export function listedInOtherTime(
  edits: readonly WorksheetEdit[],
  { told: { query }, runQuery }: Pick<FollowUp, 'told' | 'runQuery'>,
): WorksheetEdit[] {
  const { groupBy } = query
  const isOther = edits.some(({ op }) => op === 'period')
  if (!isOther || !hasGroups(query) || groupBy === 'month') return [...edits]
  return edits.flatMap((edit): WorksheetEdit | WorksheetEdit[] => {
    // Positions start at 0, so "the second one" has start 1 and reads the label of
    // answeredRows[1]. Other edits get -1 and pass through unchanged, as does a place beyond the
    // list.
    const at = edit.op === 'pick' && edit.position.kind === 'nth' ? edit.position.start : -1
    const name = at < 0 ? undefined : answeredRows(query, runQuery)[at]?.label
    if (name === undefined) return edit
    const thing = thingNamed({ kind: groupBy as Thing['kind'], name })
    return [
      { op: 'delta', query: asOneFigure(query) },
      { op: 'scope', ...thing },
    ]
  })
}
