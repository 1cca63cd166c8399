import type { Worksheet } from '../../../budget/query/worksheet.ts'
import { isSameFigure } from '../../worksheet/alike-answers.ts'
import { hasExclusion } from '../../worksheet/left-out.ts'
import { noFigure } from '../../worksheet/run-worksheet.ts'
import { isFromLedger } from '../finish.ts'
import type { Turn } from '../turn.ts'
import type { ChatAnswer, Option } from '../turn-records.ts'
import { aboutWords, inPlainWords, timeWords } from './plain-words.ts'
import type { Found } from './signs.ts'
import { inPercent } from './sums-meant.ts'
import type { Meant } from './what-is-meant.ts'

const mostOffers = 3

/** The likeliest of the answers that there are, to be pressed. */
export function offersOf(likeliest: readonly Found[], meant: Meant): Option[] {
  const fitting = likeliest.filter((found) => isOfHelp(found, meant))
  return ofSeveralSubjects(withoutLikes(fitting.flatMap(offerOf))).slice(0, mostOffers)
}

/** No sum is the share that was asked for, and what everything came to says nothing of the thing that was named. */
function isOfHelp({ answer }: Found, { reading: { ask, spans }, said }: Meant): boolean {
  const { path, text, tables, state } = answer
  if (ask.is === 'share' || ask.is === 'rate' || inPercent.test(said))
    return path === 'arithmetic' || (text + tables).includes('%')
  const query = state?.query
  const isNamed = spans.some(({ kind }) => kind === 'thing') && !hasExclusion(said)
  if (!isNamed || !query || !isOfEverything(query)) return true
  // Among a few purchases it is found all the same.
  return purchasesOf(query)?.groupBy === query.groupBy && !isLongList(answer)
}

function isOfEverything({ metric, rows, groupBy, ...about }: Worksheet): boolean {
  const isSpending = (metric === 'spend' || metric === 'count' || metric === 'outflow') && !rows
  return isSpending && (groupBy === 'none' || groupBy === 'transaction') && aboutWords(about) === ''
}

/** Whether a figure that stands in a list has to be looked for. */
function isLongList({ state, results = [] }: ChatAnswer): boolean {
  return state?.query?.groupBy === 'transaction' && (results[0]?.rows.length ?? 0) > 8
}

/** What leads to an answer, to be pressed; nothing for one that has nothing to tell, or that only this turn can tell. */
function offerOf({ answer, ways }: Found): Option[] {
  const { path, results = [], state } = answer
  const isFigure = isFromLedger(answer) || path === 'merchant' || path === 'arithmetic'
  if (!isFigure || (results.length > 0 && results.every(({ empty }) => empty))) return []
  const question = ways.find(({ how }) => how === 'plain' || how === 'sum')?.question
  if (question) return [{ label: question }]
  const query = state?.query
  return query ? [{ label: withCapital(inPlainWords(query)), query }] : []
}

/** A list of purchases tells their sum and their number too, and stands for all three. */
function withoutLikes(offers: readonly Option[]): Option[] {
  const kept: Option[] = []
  for (const offer of offers) {
    const list = offer.query && purchasesOf(offer.query)
    const like = list
      ? kept.findIndex(({ query }) => query && isSameFigure(list, purchasesOf(query) ?? query))
      : -1
    if (like < 0) kept.push(offer)
    else kept[like] = { label: withCapital(inPlainWords(list!)), query: list }
  }
  return kept
}

/** Where the measure is in doubt, the thing or the time may be too: no more than two offers are about the same. */
function ofSeveralSubjects(offers: readonly Option[]): Option[] {
  const subjectOf = ({ label, query }: Option) =>
    query ? aboutWords(query) + timeWords(query.period) : label
  return offers.filter((offer, place) => {
    const before = offers.slice(0, place)
    const isNew = before.every(({ label }) => label !== offer.label)
    return isNew && before.filter((other) => subjectOf(other) === subjectOf(offer)).length < 2
  })
}

function purchasesOf(query: Worksheet): Worksheet | undefined {
  const { metric, aggregate, latest, compare, groupBy, pick } = query
  const isOfAll = aggregate === 'total' && compare === 'none' && !latest && !pick
  const isPlain = groupBy === 'none' || groupBy === 'transaction'
  return (metric === 'spend' || metric === 'count') && isOfAll && isPlain
    ? { ...query, metric: 'spend', groupBy: 'transaction' }
    : undefined
}

function withCapital(text: string): string {
  return text.charAt(0).toUpperCase() + text.slice(1)
}

const saysWhy =
  /^(?:Orvel has no category, merchant or account called "[^"]*"|There is no merchant called [^.]+ in your ledger|I could not (?:use|keep|leave out) (?:"[^"]*"|the)[^.]+)\./

/** Offers what may be meant. What the ledger lacks is still said, and why the last answer can't be changed so. */
export function askBack({ last, typed }: Turn, own: ChatAnswer, options: Option[]): ChatAnswer {
  const [known] = own.kind === 'refused' && last ? [own.text] : (saysWhy.exec(own.text) ?? [])
  const lead = known ?? 'I am not sure what you mean.'
  // That there is no such thing is an answer too.
  const asked = options.length > 1 ? ' Is it one of these?' : options.length === 1 ? ' Is it this?' : ''
  const text = lead + asked
  const pending = { question: typed, token: '', kind: 'choice', options, stale: true } as const
  const state = { ...(last ?? noFigure), ...(asked && { pending }) }
  return {
    ...{ path: 'clarify', text, tables: '', state, leftOut: [], trail: own.trail },
    followUps: asked ? options.map(({ label }) => label) : own.followUps,
    newTurns: [{ role: 'assistant', text, state }],
  }
}
