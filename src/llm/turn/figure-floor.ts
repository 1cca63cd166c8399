import { moneyClaim } from '../../budget/query/claims.ts'
import { checkAnswerFigures } from '../../budget/query/figure-check.ts'
import type { Claim } from '../../budget/query/query-records.ts'
import type { PlanContext } from '../../payloads/plan-context.ts'
import { merchantNames } from '../reader/ledger-names.ts'
import { noFigure } from '../worksheet/run-worksheet.ts'
import { questionClaims } from './question-claims.ts'
import type { Turn } from './turn.ts'
import type { Answer, AnswerPath } from './turn-records.ts'

/** No figure of the ledger stands in these, or it was worked out from the question alone. */
const uncheckedPaths: ReadonlySet<AnswerPath> = new Set([
  'model',
  'arithmetic',
  'capability',
  'concept',
  'tradeoff',
  'smalltalk',
  'ledger-meta',
])

/** Withholds an answer with a figure that nothing in the ledger, and nothing in the question, stands behind. */
export function figureFloor(turn: Turn, answer: Answer): Answer {
  if (uncheckedPaths.has(answer.path)) return answer
  const { text, written = '', tables = '' } = answer
  const check = checkAnswerFigures(text.replace(written, ''), tables, claimsOf(turn, answer), {
    names: namesFor(turn, answer),
    notePercentages: answer.path === 'explainer',
  })
  if (check.ok) return answer
  console.error(`[pipeline:floor] ${answer.path} ${check.reasons.join('; ')}`)
  return {
    path: 'clarify',
    kind: 'unverified',
    text: 'Orvel could not verify every figure in that answer against your ledger, so it will not show it. Ask about a month, a category or a merchant to see a worksheet with its rows.',
    state: noFigure,
  }
}

type LedgerNames = { list: readonly string[]; all: ReadonlySet<string> }

const namesByMerchants = new WeakMap<readonly string[], LedgerNames>()

/** The names that an answer may hold. It is one list for as long as the ledger stays: the check keeps its index by it. */
function namesFor({ plan }: Turn, { state }: Answer): readonly string[] {
  const { list, all } = namesByMerchants.get(plan.merchants) ?? ledgerNames(plan)
  const others = (state?.entities?.merchants ?? []).filter((name) => !all.has(name))
  return others.length > 0 ? [...list, ...others] : list
}

function ledgerNames(plan: PlanContext): LedgerNames {
  // The plan has merchants as banks write them, and answers as rows show them.
  const shown = merchantNames(plan).all.map(({ display }) => display)
  const all = new Set([...plan.categories, ...plan.merchants, ...shown, ...plan.accounts])
  const names = { list: [...all], all }
  namesByMerchants.set(plan.merchants, names)
  return names
}

function claimsOf({ question }: Turn, { results = [], claims = [], state }: Answer): Claim[] {
  const bounds = [state?.query?.minAmount, state?.query?.maxAmount].filter((bound) => bound !== undefined)
  return [
    ...results.flatMap((result) => result.claims),
    ...claims,
    ...questionClaims(question),
    ...bounds.map((value) => moneyClaim(value, 'bound', { source: 'bound', label: 'bound' })),
  ]
}
