import { formatAmount, formatPercent, isSameAmount, roundPercent } from '../money/money-format.ts'
import { joinWithAnd } from '../names/joined-names.ts'
import { nameInAnswer } from '../names/name-in-answer.ts'
import { percentClaim, recordClaim } from './claims.ts'
import { constraintPhrase } from './constraint-words.ts'
import { periodRange } from './periods.ts'
import type { QueryAnswer, QueryResult, ResultRow, RunQuery } from './query-records.ts'
import { sizeOfRows } from './row-kinds.ts'
import { measureWord } from './row-nouns.ts'
import { amountBoundPhrase, periodPreposition, scopePhrase } from './sentence-words.ts'
import {
  isKeyword,
  isMoneyIn,
  type Metric,
  type Scope,
  type SharePart,
  type Worksheet,
  withAllRows,
} from './worksheet.ts'

/** Answers how much of a whole lies in the parts of `worksheet.share`. */
export function answerShare(worksheet: Worksheet, answer: RunQuery): QueryAnswer {
  const { share, ...asked } = worksheet
  const listing: Worksheet = {
    ...withAllRows(asked),
    ...{ groupBy: 'transaction', compare: 'none', sort: 'amount', asCount: undefined },
  }
  const wholeAnswer = answer(listing)
  if (wholeAnswer.error !== undefined) return wholeAnswer
  const { result } = wholeAnswer
  const rows = countedRows(result)
  const byKey = new Map(rows.map((row) => [row.key, row]))

  const parts = share?.parts ?? []
  // A row that lies in two parts counts once.
  const found = new Set<ResultRow>()
  for (const part of parts) {
    const { category = listing.category, account = listing.account, period = listing.period } = part
    const partAnswer = answer({ ...listing, category, account, period, scope: scopeOfPart(part, listing) })
    if (partAnswer.error !== undefined) return partAnswer
    for (const row of countedRows(partAnswer.result)) {
      const ofWhole = byKey.get(row.key)
      if (ofWhole && isAtMerchant(row, part, listing)) found.add(ofWhole)
    }
  }

  const whole = sizeOfRows(rows)
  const part = sizeOfRows([...found])
  const { period } = worksheet
  const where = isKeyword(worksheet.scope)
    ? constraintPhrase({ ...asked, scope: { kind: 'all' } })
    : scopePhrase(worksheet.scope) + constraintPhrase(asked)
  const hasRefunds = rows.length < result.rows.length && !result.otherKind
  const measured = measureWord(wholeAnswer.query)
  const measure = hasRefunds
    ? (oneWayOnly[wholeAnswer.query.metric] ?? `${measured} before refunds`)
    : measured
  const about = `${measure}${amountBoundPhrase(worksheet)}${where} ${periodPreposition(period, worksheet)} ${result.periodLabel}`
  const text =
    whole === 0
      ? `No ${about}.`
      : `${part === 0 ? 'None' : formatAmount(part)} of the ${formatAmount(whole)} of ${about} is ` +
        `${tellParts(parts, worksheet)}${verdict(part, whole, share?.asks)}.`
  return {
    ...{ text, tables: '', query: worksheet },
    result: {
      // The rates of a loan are answered as money out, and their figures are claimed as that.
      ...{ query: wholeAnswer.query, periodLabel: result.periodLabel, total: part, wholeTotal: whole },
      ...{ rows: rows.filter((row) => found.has(row)), empty: rows.length === 0 },
      ...(result.entities && { entities: result.entities }),
    },
  }
}

/** What a figure is called without the rows that went the other way. */
const oneWayOnly: Partial<Record<Metric, string>> = { spend: 'purchases', income: 'deposits' }

/**
 * The rows that make up a figure. Of spending and money out these are the charges, of money in the deposits: what came
 * back may lie outside the part, and then the part would be more than the whole.
 */
function countedRows({ query, rows, otherKind }: QueryResult): ResultRow[] {
  if (otherKind) return []
  const isOneWay = ['spend', 'outflow', 'income'].includes(query.metric) && query.rows !== 'refunds'
  return rows.filter(({ key, amount }) => key !== undefined && (!isOneWay || amount > 0))
}

/** A merchant within rows that are found by a word, as the fees of one bank, is looked for among those rows. */
function scopeOfPart({ scope }: SharePart, { scope: asked }: Worksheet): Scope {
  return !scope || (scope.kind === 'merchant' && isKeyword(asked)) ? asked : scope
}

function isAtMerchant({ label }: ResultRow, { scope }: SharePart, { scope: asked }: Worksheet): boolean {
  if (scope?.kind !== 'merchant' || !isKeyword(asked)) return true
  return label.toLowerCase().includes(scope.name.toLowerCase())
}

/** The words that name a part: "at Costco in Groceries". */
function sharePartWords({ scope, category, account }: SharePart, worksheet: Worksheet): string {
  return [
    scope && scopePhrase(scope, isMoneyIn(worksheet) ? 'from' : 'at').trim(),
    category !== undefined && `in ${nameInAnswer(category)}`,
    account !== undefined && `on ${nameInAnswer(account)}`,
  ]
    .filter(Boolean)
    .join(' ')
}

function tellParts(parts: readonly SharePart[], worksheet: Worksheet): string {
  const words = parts.map((part) => {
    const { period } = part
    const isOwn = period !== undefined && JSON.stringify(period) !== JSON.stringify(worksheet.period)
    const when = isOwn ? `${periodPreposition(period)} ${periodRange(period).label}` : ''
    return [sharePartWords(part, worksheet), when].filter(Boolean).join(' ')
  })
  const [preposition] = words[0]?.split(' ') ?? []
  const isShared =
    words.length > 1 &&
    parts.every(({ period }) => !period) &&
    words.every((each) => each.startsWith(`${preposition} `))
  if (!isShared) return joinWithAnd(words)
  return `${preposition} ${joinWithAnd(words.map((each) => each.slice(preposition.length + 1)))}`
}

function verdict(part: number, whole: number, asks: 'most' | undefined): string {
  if (isSameAmount(whole, part)) return ': all of it'
  // "None of the …" has said it.
  if (part === 0) return ''
  if (asks !== 'most') {
    const percent = roundPercent((part / whole) * 100)
    recordClaim(percentClaim(percent, { source: 'receipt', label: 'share' }))
    return `: ${formatPercent(percent)}`
  }
  return part > whole / 2 ? ': most of it' : ': not most of it'
}
