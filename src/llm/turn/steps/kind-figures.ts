import type { Receipt } from '../../../budget/query/query-records.ts'
import { type Worksheet, withAllRows } from '../../../budget/query/worksheet.ts'
import { namesLedgerThing } from '../../reader/named-things.ts'
import { readQuestionQuery } from '../../reader/read-question.ts'
import { type AskedKind, askedKindsIn, worksheetOfKind } from '../../worksheet/asked-kinds.ts'
import { kindWorksheet } from '../../worksheet/kind-worksheet.ts'
import { namesTime, timeIn } from '../../worksheet/named-time.ts'
import { runWorksheet } from '../../worksheet/run-worksheet.ts'
import type { Turn } from '../turn.ts'
import type { Answer } from '../turn-records.ts'
import { inLastPeriod } from './last-period.ts'

/** What the rows of a kind come to in the time that a question names; null where it names none, or a thing of its own. */
export function figureInTime(turn: Turn): Answer | null {
  const { question, plan } = turn
  const kinds = askedKindsIn(question, plan)
  if (kinds.length !== 1 || !namesTime(question, plan) || namesLedgerThing(question, plan)) return null
  const [{ at, end }] = kinds
  const { period } = timeIn(question, plan)
  const [figure] = figuresOf(`how much were my ${question.slice(at, end)}`, turn, { period })
  return figure?.answer ?? null
}

/** Whether all rows of a kind that a ledger has hold a word in their name. */
export function isKindByName(kind: AskedKind, word: string, turn: Turn): boolean {
  const sum = readQuestionQuery('How much did I spend?', turn.plan)
  const all =
    sum &&
    figureOf(
      { ...withAllRows(worksheetOfKind(kind, sum)), period: { kind: 'all' }, groupBy: 'transaction' },
      turn,
    )
  const rows = all?.result.rows ?? []
  return rows.length > 0 && rows.every(({ label }) => label.toLowerCase().includes(word))
}

/** A figure with its sentence, and with the remarks that stood behind that. */
export type Figure = { text: string; note: string; result: Receipt; answer: Answer }

/** What a plainer question about kinds comes to, in its order. */
export function figuresOf(question: string, turn: Turn, change: Partial<Worksheet> = {}): Figure[] {
  const reading = kindWorksheet(question, turn.plan)
  if (!reading || 'clarify' in reading) return []
  const { kinds, isOpen, hasPeriod, readAs } = reading
  const figures = kinds.flatMap(({ worksheet }) => {
    const timed = hasPeriod ? worksheet : inLastPeriod(turn, worksheet)
    const figure = figureOf({ ...timed, ...change }, turn)
    return figure ? { ...figure, answer: { ...figure.answer, readAs } } : []
  })
  // Interest may be what was paid or what was earned: it is the one that there is.
  const found = isOpen ? figures.filter(({ result }) => !result.empty) : figures
  return found.length > 0 ? found : figures.slice(0, 1)
}

/** What a worksheet comes to; null where there is no figure. */
export function figureOf(worksheet: Worksheet, { context }: Turn): Figure | null {
  const answer = runWorksheet(worksheet, context.runQuery)
  const [result] = answer.results ?? []
  if (!result) return null
  const { note = '' } = result
  const text =
    note !== '' && answer.text.endsWith(note) ? answer.text.slice(0, -note.length).trim() : answer.text
  return { text, note, result, answer }
}
