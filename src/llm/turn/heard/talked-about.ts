import { joinWithAnd } from '../../../budget/names/joined-names.ts'
import type { RunQuery } from '../../../budget/query/query-records.ts'
import type { Worksheet } from '../../../budget/query/worksheet.ts'
import type { ReadMessage } from '../../host/message-reader.ts'
import { onlyTold } from '../../worksheet/told-part.ts'
import { beyondLedger } from '../stages/out-of-reach.ts'
import type { ChatTurn } from '../turn-records.ts'
import { aboutWords, inPlainWords, timeWords, withoutPlace } from './plain-words.ts'

/** What the talk is about, whether or not it was understood: "it" and "that month" stand for this. */
export type TalkedAbout = {
  /** The last question in plain words, as the reader model knows it. */
  before: string
  thing: string
  time: string
  /** What came first, where one was looked for: "which shop do I go to most? And what do I pay there?" */
  first: string
  /** Each thing that was told, the newest first: "those three". */
  things: string[]
}

/** Goes back until a thing is found: what no worksheet holds is read again. */
export async function talkedAbout(
  read: ReadMessage,
  history: readonly ChatTurn[],
  runQuery: RunQuery,
): Promise<TalkedAbout | null> {
  // "Which card was it?" names the one that was told.
  const ofOne = (query: Worksheet) => (query.groupBy === 'account' ? onlyTold(query, runQuery) : query)
  const asked = exchanges(history).map(({ text, told }) => ({ text, told: told.map(ofOne) }))
  const [last] = asked
  if (!last) return null
  const before = last.told.length === 1 ? inPlainWords(last.told[0]) : last.text
  let [thing, time, isDone] = ['', '', false]
  const things: string[] = []
  for (const [place, { text, told }] of asked.slice(0, farthest).entries()) {
    const spans = told.length > 0 ? [] : (await read(text, asked[place + 1]?.text)).spans
    const named = (kind: 'thing' | 'time') => spans.filter((span) => span.kind === kind).at(-1)?.text ?? ''
    const names = told.length > 0 ? told.map(aboutWords) : [named('thing')]
    things.push(...names.map(withoutPlace))
    if (isDone) continue
    thing = names.length > 1 ? joinWithAnd(names.map(withoutPlace)) : names[0]
    time ||= told.length > 0 ? timeWords(told[0].period) : named('time')
    // A time is that of the last figure, or of what was asked since.
    isDone = thing !== '' || told.length > 0
  }
  const first = last.told.length === 1 ? aboutWords(onlyTold(last.told[0], runQuery)) : ''
  return { before, thing, time, first, things: [...new Set(things.filter(Boolean))] }
}

/** Nobody means by "it" what was said long ago. */
const farthest = 3

/** What was asked, the newest first, each with the worksheets that answered it, or the likeliest that was offered. */
function exchanges(history: readonly ChatTurn[]): { text: string; told: Worksheet[] }[] {
  return history
    .flatMap(({ role, text }, place) => {
      const { pending, query, combined = [], declined } = history[place + 1]?.state ?? {}
      const isAskedBack = pending?.question === text
      const offered = isAskedBack ? pending.options?.find(({ query }) => query)?.query : undefined
      // What no ledger can know leaves the figure before it as it was, and has a subject of its own.
      const isTold = !isAskedBack && !declined && history[place + 1]?.text !== beyondLedger
      const told = isTold ? (query ? [query] : combined) : []
      return role === 'user' ? [{ text, told: offered ? [offered] : told }] : []
    })
    .toReversed()
}
