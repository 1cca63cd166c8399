import type { Worksheet } from '../../../budget/query/worksheet.ts'
import { isSameFigure } from '../../worksheet/alike-answers.ts'
import { noFigure } from '../../worksheet/run-worksheet.ts'
import { isFromLedger } from '../finish.ts'
import type { Turn } from '../turn.ts'
import type { ChatAnswer, Option } from '../turn-records.ts'
import { aboutWords, inPlainWords, timeWords } from './plain-words.ts'
import type { Found } from './signs.ts'

/** A question to press, with its worksheet where it has one. */
type Offer = Pick<Option, 'label'> & Partial<Option>

const mostOffers = 3

/** The likeliest of the answers that there are, to be pressed. */
export function offersOf(likeliest: readonly Found[]): Offer[] {
  return ofSeveralSubjects(withoutLikes(likeliest.flatMap(offerOf))).slice(0, mostOffers)
}

/** What leads to an answer, to be pressed; nothing for one that has nothing to tell, or that only this turn can tell. */
function offerOf({ answer, ways }: Found): Offer[] {
  const { path, results = [], state } = answer
  const isFigure = isFromLedger(answer) || path === 'merchant' || path === 'arithmetic'
  if (!isFigure || (results.length > 0 && results.every(({ empty }) => empty))) return []
  const question = ways.find(({ how }) => how === 'plain' || how === 'sum')?.question
  if (question) return [{ label: question }]
  const query = state?.query
  return query ? [{ label: withCapital(inPlainWords(query)), query }] : []
}

/** A list of purchases tells their sum and their number too, and stands for all three. */
function withoutLikes(offers: readonly Offer[]): Offer[] {
  const kept: Offer[] = []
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
function ofSeveralSubjects(offers: readonly Offer[]): Offer[] {
  const subjectOf = ({ label, query }: Offer) => (query ? aboutWords(query) + timeWords(query.period) : label)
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

const lacksName =
  /^(?:Orvel has no category, merchant or account called "[^"]*"|There is no merchant called [^.]+ in your ledger)\./

/** Offers what may be meant. What the ledger lacks is still said, and why the last answer can't be changed so. */
export function askBack({ last, typed }: Turn, own: ChatAnswer, offers: readonly Offer[]): ChatAnswer {
  const [known] = own.kind === 'refused' && last ? [own.text] : (lacksName.exec(own.text) ?? [])
  const lead = known ?? 'I am not sure what you mean.'
  const text = `${lead} ${offers.length > 1 ? 'Is it one of these?' : 'Is it this?'}`
  const options = offers.flatMap(({ label, query }) => (query ? [{ label, query }] : []))
  const pending = { question: typed, token: '', kind: 'choice', options, stale: true } as const
  const state = { ...(last ?? noFigure), ...(options.length > 0 && { pending }) }
  // "The second" is looked for among those with a worksheet, so that they come first.
  const labels = [...options, ...offers.filter(({ query }) => !query)].map(({ label }) => label)
  return {
    ...{ path: 'clarify', text, tables: '', state, leftOut: [], trail: own.trail },
    followUps: labels,
    newTurns: [{ role: 'assistant', text, state }],
  }
}
