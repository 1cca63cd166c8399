import { nameInAnswer } from '../../budget/names/name-in-answer.ts'
import { capitalizeFirst } from '../../budget/query/sentence-words.ts'
import { hasGroups, isState, type Worksheet } from '../../budget/query/worksheet.ts'
import { sentencesOf } from '../host/sentences.ts'
import { groupWithin } from '../worksheet/edit-rules/groupings.ts'
import { runWorksheet } from '../worksheet/run-worksheet.ts'
import { applyAnswerForm } from './answer-form.ts'
import type { Turn } from './turn.ts'
import type { Answer } from './turn-records.ts'
import { yesOrNo } from './yes-or-no.ts'

/** A sum that is to be told in bullets, with its largest parts: the sum alone would be one of them. */
export function inParts({ form, context }: Turn, answer: Answer): Answer {
  const query = answer.path === 'query' ? answer.state?.query : undefined
  if (form?.kind !== 'bullets' || form.n < 2 || !query || !isSumOfRows(query)) return answer
  const groupBy = query.groupBy === 'none' ? groupWithin(query) : query.groupBy
  const limit = Math.min(form.n, query.limit)
  const ranked = query.ranked ?? (groupBy === 'transaction' ? true : undefined)
  const parts = runWorksheet({ ...query, groupBy, limit, ranked }, context.runQuery)
  return parts.tables ? { ...answer, ...parts } : answer
}

function isSumOfRows(query: Worksheet): boolean {
  const { metric, groupBy, ranked, aggregate, latest, share, pick, newMerchants } = query
  const isSum = !isState(query) && metric !== 'net' && metric !== 'count' && aggregate === 'total'
  return isSum && (groupBy === 'none' || ranked === true) && !latest && !share && !pick && !newMerchants
}

/** An answer in the form that its question asks for. What asks back, or says why there is no figure, stays whole. */
export function inForm(turn: Turn, answer: Answer): { text: string; tables: string } {
  const { form } = turn
  const { path, tables = '' } = answer
  const isOwnJson = form?.kind === 'json' && path !== 'model' && path !== 'classify'
  if (!form || path === 'clarify' || path === 'decline' || isOwnJson) return { text: answer.text, tables }
  const text = answer.text
    .replace(comparisonBehind, ', ')
    .replace('. About the same as ', ', about the same as ')
  if (form.kind === 'bullets') return { text: inBullets({ ...answer, text }, form.n), tables: '' }
  if (form.kind === 'oneWord') return { text: inOneWord(turn, { ...answer, text }, form.options), tables: '' }
  return { text: applyAnswerForm(text, form), tables: isToldInWords(answer) ? '' : tables }
}

/** "$20 more than April, …" says nothing without the sentence before it. */
const comparisonBehind = /\. (?=\S*\d\S*(?:\s\S{1,3})? (?:more|less|fewer|higher|lower|better|worse) than\b)/

/** A month is told in sentences, and its table only adds to them. */
function isToldInWords({ path, text }: Answer): boolean {
  return path === 'briefing' && sentencesOf(text).length > 2
}

/** A verdict, or the name that comes first; where neither says it, the shortest that does. */
function inOneWord(turn: Turn, answer: Answer, options: readonly string[]): string {
  const { path, text, state } = answer
  // What a model says by a single word cannot be held against anything.
  const verdict = path === 'model' ? null : yesOrNo(turn, answer)
  const [yes = 'yes', no = 'no'] = options
  if (verdict !== null) return capitalizeFirst(verdict ? yes : no)
  const first =
    options.length === 0 && state?.query && hasGroups(state.query) ? state.entities?.top : undefined
  return first ? nameInAnswer(first.name) : applyAnswerForm(text, { kind: 'sentences', n: 1 })
}

function inBullets(answer: Answer, n: number): string {
  const { text, tables = '' } = answer
  const rows = tables.split('\n').filter((line) => line.startsWith('|'))
  if (rows.length === 0 || isToldInWords(answer)) return applyAnswerForm(text, { kind: 'bullets', n })
  const [headers, , ...cells] = rows.map((row) => row.slice(2, -2).split(' | '))
  const items = cells.slice(0, n).map((row) => `- ${rowInWords(headers, row)}`)
  // Behind a long table stands where the rest of it is.
  const after = cells.length > n ? '' : tables.slice(tables.lastIndexOf('|') + 1)
  return `${sentencesOf(text)[0].trim()}\n\n${items.join('\n')}${after}`
}

function rowInWords(headers: readonly string[], [name, ...values]: readonly string[]): string {
  if (headers[0] === 'Date') return [name, ...values].join(', ')
  if (values.length === 1) return `${name}: ${values[0]}`
  return `${name}: ${values.map((value, at) => `${headers[at + 1].toLowerCase()} ${value}`).join(', ')}`
}
