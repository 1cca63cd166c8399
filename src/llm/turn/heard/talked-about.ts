import { joinWithAnd } from '../../../budget/names/joined-names.ts'
import type { RunQuery } from '../../../budget/query/query-records.ts'
import {
  isMoneyIn,
  isNamedMerchant,
  isState,
  plainTotal,
  type Worksheet,
  withAllRows,
  withoutComparison,
} from '../../../budget/query/worksheet.ts'
import type { PlanContext } from '../../../payloads/plan-context.ts'
import type { ReadMessage } from '../../host/message-reader.ts'
import { categoryOf } from '../../reader/scope.ts'
import { termAsked } from '../../reader/term-questions.ts'
import { answeredRows } from '../../worksheet/answered-rows.ts'
import { askedKindsIn, worksheetOfKind } from '../../worksheet/asked-kinds.ts'
import { onlyTold, rowAlone } from '../../worksheet/told-part.ts'
import { accountOf, kindOfCategory } from '../../worksheet/with-thing.ts'
import { beyondLedger } from '../stages/out-of-reach.ts'
import type { Turn } from '../turn.ts'
import type { ChatTurn } from '../turn-records.ts'
import { aboutWords, inPlainWords, timeWords, withoutPlace } from './plain-words.ts'

/** Which rows of an account are meant, and which way their money went. */
export type Kind = Pick<Worksheet, 'metric' | 'rows'>

/** What the talk is about, whether or not it was understood: "it" and "that month" stand for this. */
export type TalkedAbout = {
  /** The last question in plain words, as the reader model knows it. */
  before: string
  thing: string
  /** The account of what was told: "how much is on there now?" */
  account: string
  time: string
  /** What came first, where one was looked for: "which shop do I go to most? And what do I pay there?" */
  first: string
  /** What it was on an account: fees, interest, pay. */
  kind: Kind | null
  /** The shop that all of it is from, though it was asked by another name: the bank's interest, the clothes sent back. */
  shop: string
  /** The month that did. */
  month: string
  /** Each thing that was told, the newest first: "those three". */
  things: string[]
}

/** Goes back until a thing is found: what no worksheet holds is read again. */
export async function talkedAbout(read: ReadMessage, turn: Turn): Promise<TalkedAbout | null> {
  const { history, plan, context } = turn
  const { runQuery } = context
  // "Which card was it?" names the one that was told.
  const ofOne = (query: Worksheet) => (query.groupBy === 'account' ? onlyTold(query, runQuery) : query)
  const asked = exchanges(history).map(({ text, told }) => ({ text, told: told.map(ofOne) }))
  const [last] = asked
  if (!last) return null
  // "What does savings rate mean?" "And mine?"
  const asksTerm = termAsked(last.text)
  const term = asksTerm && (await read(last.text)).ask.is === 'term' ? asksTerm : null
  if (term) last.told = []
  const before = last.told.length === 1 ? inPlainWords(last.told[0]) : (term ?? last.text)
  let [thing, time, account, isDone] = ['', '', '', false]
  const things: string[] = []
  let kind: Kind | null = null
  for (const [place, { text, told }] of asked.slice(0, farthest).entries()) {
    const spans = told.length > 0 ? [] : (await read(text, asked[place + 1]?.text)).spans
    const named = (kind: 'thing' | 'time') => spans.filter((span) => span.kind === kind).at(-1)?.text ?? ''
    const own = told.length === 1 ? accountOfTold(told[0], turn) : ''
    account ||= own
    // "How much did I put away?" is about the savings.
    const isSaved = told[0]?.rows && plan.accountKinds[withoutPlace(own)] !== 'credit'
    const names =
      told.length > 0 ? told.map((query) => aboutWords(query) || (isSaved ? own : '')) : [named('thing')]
    things.push(...names.map(withoutPlace))
    if (isDone) continue
    kind ??= kindOf(text, told, plan)
    thing = names.length > 1 ? joinWithAnd(names.map(withoutPlace)) : names[0]
    time ||= told.length > 0 ? timeWords(told[0].period) : named('time')
    // A time is that of the last figure, or of what was asked since.
    isDone = thing !== '' || told.length > 0
  }
  const only = last.told.length === 1 ? onlyTold(last.told[0], runQuery) : null
  const shop = last.told.length === 1 ? shopOfTold(last.told[0], turn) : ''
  const isOfCategory = only?.scope.kind === 'category'
  const first = (isOfCategory && shop) || (only ? aboutWords(only) : '')
  const month = only && last.told[0].groupBy === 'month' ? timeWords(only.period) : ''
  return {
    before,
    thing,
    account,
    time,
    first,
    kind,
    shop,
    month,
    things: [...new Set(things.filter(Boolean))],
  }
}

/** The account that is named, or that it lies on: "they charged a late fee, what do I owe on that card?" */
function accountOfTold(query: Worksheet, { plan, context: { runQuery } }: Turn): string {
  const category = categoryOf(query)
  // What is paid on a loan lies on another account.
  if (query.rows === 'loan payments' || (category && kindOfCategory(category) === 'debt'))
    return 'in loan accounts'
  const named = accountOf(query)
  if (named) return `with ${named}`
  if (query.metric === 'balance') return aboutWords(query)
  const names = allOf(query, 'account', runQuery).filter((name) => plan.accountKinds[name] !== 'checking')
  return names.length === 1 ? `with ${names[0]}` : ''
}

function shopOfTold(query: Worksheet, { context: { runQuery } }: Turn): string {
  const [name, ...others] = isNamedMerchant(query.scope) ? [] : allOf(query, 'merchant', runQuery)
  return name && others.length === 0 ? `at ${name}` : ''
}

/** All shops or accounts that a figure is made of. All that was spent is about none. */
function allOf(query: Worksheet, groupBy: 'account' | 'merchant', runQuery: RunQuery): string[] {
  if (isState(query) || !(query.rows || aboutWords(query))) return []
  const rows = withAllRows(withoutComparison(rowAlone(query, runQuery) ?? query))
  return answeredRows({ ...rows, groupBy, latest: undefined }, runQuery).map(({ label }) => label)
}

/** What was told, or offered. "Why was I charged interest?" is told no figure, and is about interest. */
function kindOf(text: string, [told]: readonly Worksheet[], plan: PlanContext): Kind | null {
  const [asked] = told ? [] : askedKindsIn(text, plan)
  const all = plainTotal('spend', { kind: 'all' }, { kind: 'all' })
  const { metric, rows } = told ?? (asked ? worksheetOfKind(asked.kind, all) : all)
  return rows || isMoneyIn({ metric }) ? { metric, rows } : null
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
