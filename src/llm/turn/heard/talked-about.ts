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
  const asked = exchanges(history).map(({ text, query }) => {
    // "Which card was it?" names the one that was told.
    return { text, query: query && query.groupBy === 'account' ? onlyTold(query, runQuery) : query }
  })
  const [last] = asked
  if (!last) return null
  const before = last.query ? inPlainWords(last.query) : last.text
  let [thing, time, isDone] = ['', '', false]
  const things: string[] = []
  for (const [place, { text, query }] of asked.slice(0, farthest).entries()) {
    const spans = query ? [] : (await read(text, asked[place + 1]?.text)).spans
    const named = (kind: 'thing' | 'time') => spans.filter((span) => span.kind === kind).at(-1)?.text ?? ''
    const name = query ? aboutWords(query) : named('thing')
    things.push(withoutPlace(name))
    if (isDone) continue
    thing = name
    time ||= query ? timeWords(query.period) : named('time')
    // A time is that of the last figure, or of what was asked since.
    isDone = thing !== '' || query !== undefined
  }
  const first = last.query ? aboutWords(onlyTold(last.query, runQuery)) : ''
  return { before, thing, time, first, things: [...new Set(things.filter(Boolean))] }
}

/** Nobody means by "it" what was said long ago. */
const farthest = 3

/** What was asked, the newest first, each with the worksheet that answered it, or the likeliest that was offered. */
function exchanges(history: readonly ChatTurn[]): { text: string; query?: Worksheet }[] {
  return history
    .flatMap(({ role, text }, place) => {
      const { pending, query: told, declined } = history[place + 1]?.state ?? {}
      const offered = pending?.question === text ? pending.options?.[0]?.query : undefined
      // What no ledger can know leaves the figure before it as it was, and has a subject of its own.
      const isTold = !declined && history[place + 1]?.text !== beyondLedger
      const query = offered ?? (isTold ? told : undefined)
      return role === 'user' ? [{ text, ...(query && { query }) }] : []
    })
    .toReversed()
}
