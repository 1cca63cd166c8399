import type { Worksheet } from '../../budget/query/worksheet.ts'
import { resolveMerchant } from '../reader/merchants.ts'
import { readQuestionQuery } from '../reader/read-question.ts'
import { nearNames } from '../worksheet/near-names.ts'
import { nearKeepsNamed, worksheetHasFigures } from '../worksheet/near-worksheets.ts'
import { checkReading, type ReadingMismatch } from '../worksheet/reading-check.ts'
import { refuseMismatch } from '../worksheet/reading-refusals.ts'
import { noFigure } from '../worksheet/run-worksheet.ts'
import { notInLedger } from '../worksheet/unknown-names.ts'
import { offerChoice, optionLine, withNameFor } from './asking-back.ts'
import { toldBefore } from './told-before.ts'
import type { Turn } from './turn.ts'
import type { Answer, Option } from './turn-records.ts'

/** Withholds a true figure that answers another question than was asked, and asks what was meant. */
export function checkIntent(turn: Turn, answer: Answer): Answer {
  const [result, ...also] = answer.results ?? []
  if (answer.path !== 'query' || !result || wasOffered(turn, answer)) return answer
  const ran = result.query
  const mismatches = checkReading(answer.readAs ?? turn.said, ran, turn.plan, {
    also: also.map(({ query }) => query),
    told: toldBefore(turn),
  }).filter((mismatch) => !isExcused(mismatch, answer))
  if (mismatches.length === 0) return answer
  if (process.env.PIPELINE_DEBUG) console.error('[pipeline:intent]', turn.said, mismatches)
  return askWhichName(turn, ran, mismatches) ?? askForWords(turn, ran, mismatches) ?? refuse(turn, mismatches)
}

/** Who picks an option has read what it counts. */
function wasOffered({ last }: Turn, { state }: Answer): boolean {
  return last?.pending?.options?.some(({ query }) => query === state?.query) ?? false
}

function isExcused({ field, said }: ReadingMismatch, { text, lead = '' }: Answer): boolean {
  if (said === 'a percentage') return /\d%/.test(text)
  return field === 'words' && lead.startsWith('Orvel has no category called ')
}

/** The name that was said beside the one that was counted. */
function askWhichName(turn: Turn, ran: Worksheet, mismatches: readonly ReadingMismatch[]): Answer | null {
  if (mismatches.some(({ field }) => field !== 'entity')) return null
  const said = withName(turn, ran, mismatches[0].said)
  if (!said) return null
  const { scope } = ran
  const isOther = scope.kind !== 'all' && scope.name.toLowerCase() !== said.label.toLowerCase()
  const options = isOther ? [said, { label: scope.name, query: ran }] : [said]
  const text = `${isOther ? 'Which did you mean:' : 'Did you mean'} ${optionLine(options)}?`
  return ask(turn, text, options)
}

/** The worksheet with a name of the ledger as what it is about. */
function withName({ plan, said }: Turn, ran: Worksheet, name: string): Option | null {
  if (plan.accounts.includes(name)) return { label: name, query: { ...ran, account: name } }
  if (plan.categories.includes(name))
    return { label: name, query: { ...ran, scope: { kind: 'category', name } } }
  const merchant = resolveMerchant(name, said, plan)
  if (!merchant) return null
  const { label, members } = merchant
  return { label, query: { ...ran, scope: { kind: 'merchant', name: label, members } } }
}

/** Names of the ledger near the words that nothing used. */
function askForWords(turn: Turn, ran: Worksheet, mismatches: readonly ReadingMismatch[]): Answer | null {
  if (mismatches.some(({ field }) => field !== 'words')) return null
  const { plan, context } = turn
  const options: Option[] = []
  const unused = new Set<string>()
  for (const word of mismatches[0].said.split(' ')) {
    for (const label of nearNames(word, plan)) {
      const query = withNear(turn, ran, word, label)
      if (!query || options.some((option) => option.label === label)) continue
      if (!worksheetHasFigures(query, context.runQuery)) continue
      if (!nearKeepsNamed(ran, query, label, context.runQuery)) continue
      options.push({ label, query })
      unused.add(word)
    }
  }
  if (options.length === 0 || options.length > 3) return null
  const text = `${notInLedger([...unused].join(' '))} Did you mean ${optionLine(options)}?`
  return ask(turn, text, options)
}

function withNear(turn: Turn, ran: Worksheet, word: string, name: string): Worksheet | null {
  const read = readQuestionQuery(withNameFor(word, name, turn.said), turn.plan)
  if (read && (read.scope.kind !== 'all' || read.category)) return read
  return withName(turn, ran, name)?.query ?? null
}

function ask(turn: Turn, text: string, options: Option[]): Answer {
  return { path: 'clarify', kind: 'intent', text, state: offerChoice(turn, options) }
}

function refuse({ said, plan }: Turn, mismatches: readonly ReadingMismatch[]): Answer {
  const text = refuseMismatch(mismatches, said, plan)
  // An older worksheet is not what the next "and in May?" goes on from.
  return { path: 'clarify', kind: 'intent', text, state: noFigure }
}
