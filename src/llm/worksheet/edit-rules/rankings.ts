import {
  isExtreme,
  isMoneyIn,
  isState,
  tellsSpending,
  type Worksheet,
} from '../../../budget/query/worksheet.ts'
import { accountsWithMoney } from '../../reader/account-kinds.ts'
import { type Dimension, readDimensionWord } from '../../reader/grouping.ts'
import { numberOf, numberWords, ordinalWords } from '../../reader/reader-words.ts'
import { words } from '../../reader/wording.ts'
import { answeredRows } from '../answered-rows.ts'
import { isOneOfGroups } from '../apply-scope.ts'
import type { WorksheetEdit } from '../edits.ts'
import { type FollowUp, hasEdit } from '../follow-up.ts'
import { newestRows } from './newest.ts'
import { type EditRule, groupWord, rowWord } from './rule.ts'

const big =
  '(biggest|largest|highest|(?<!\\b(got|gotten|getting|become|became) )(more|most) (expensive|pricey|costly)|priciest|dearest|costliest|top(?! of)|max|maximum|best|worst|big(?= (one|purchase|order|thing))|(the )?most(?! (expensive|pricey|costly)))'
const small =
  '(smallest|lowest|(less|least) expensive|cheapest|min|minimum|(the )?least(?! expensive)|bottom)'
const isSmall = words(small)
const grew = '(has |have )?(grew|grown|rose|risen|jumped|increased|fell|dropped)\\b'
const ordinal = [...ordinalWords.keys()].join('|')
const count = `(?<many>\\d{1,2}|${numberWords.slice(1).join('|')})`
const thing = `(${rowWord}|${groupWord})`

export const rankings: readonly EditRule[] = [
  {
    // "The last three", "the two newest orders"
    says: words(
      `(?<end>last|latest|newest|most recent|first|oldest|earliest) ${count} (?<of>${rowWord})?`,
      `${count} (?<end>last|latest|newest|most recent|first|oldest|earliest) (?<of>${rowWord})?`,
    ),
    edits: (followUp, { groups }) => {
      const { query } = followUp.told
      const { end, many, of } = groups!
      const isFirst = /first|oldest|earliest/.test(end)
      const isOfList = /first|last/.test(end) && isList(query) && (of === undefined || query.sort !== 'date')
      if (isOfList)
        return [
          { op: 'pick', position: { kind: isFirst ? 'first' : 'last', start: 0, count: numberOf(many) } },
        ]
      // An average was told over whole months only.
      const isEver = query.aggregate === 'average' && !hasEdit(followUp, 'period')
      return [
        ...(isEver ? [{ op: 'period', period: { kind: 'all' } } as const] : []),
        { op: 'delta', query: newestRows(query, numberOf(many), isFirst) },
      ]
    },
  },
  {
    // "Top 3", "the two cheapest ones"
    says: words(`(?<end>${big}|${small}) ${count} ${thing}?`, `${count} (?<end>${big}|${small}) ${thing}?`),
    edits: ({ told }, match) => {
      const { end, many } = match.groups!
      const groupBy = dimensionOf(match[0])
      const kind = isSmall.test(end) ? 'smallest' : 'largest'
      const isOther = groupBy !== undefined && groupBy !== told.query.groupBy
      return [
        ...ofAll(told.query, groupBy),
        ...(isOther ? [{ op: 'group', groupBy } as const] : []),
        { op: 'pick', position: { kind, start: 0, count: numberOf(many) } },
      ]
    },
  },
  {
    // "Two more", "the rest", "next", "the next biggest"
    says: words(
      `(the)? ${count} (more|after (that|this|it|those|them))`,
      `(the)? (?<kind>next|previous|following) (?<end>${big}|${small})? ${count}? ${thing}?`,
      '(the)? (?<!last )(one|time|ones) (?<kind>before|after|below|under|following) (that|this|it)? (one)?',
      '^(what (came|comes|is|was))? (?<kind>after|before) (that|this|it) (one)?$',
      '(?<rest>((some|any)? more|the rest|the others) (of (them|those|these|it))?|\\S+ else|(go|keep|carry) (on|going)|continue)(?= *$)',
    ),
    edits: ({ told: { query } }, { groups }) => {
      const { many, kind: said = 'next', rest, end } = groups!
      const isFigure = query.groupBy === 'none' && !isState(query)
      if (isFigure && end) return [ranking(end, query, 2)]
      if (isFigure && rest) return null
      // Of the newest first, the one before is the next of the list.
      const isBack = said === 'previous' || (said === 'before' && (query.sort !== 'date' || query.sortAsc))
      const isOne = isExtreme(query) || query.latest || isFigure
      if (isOne && !isBack && !many) return [{ op: 'next' }]
      const count = rest ? 25 : many ? numberOf(many) : 1
      return [{ op: 'pick', position: { kind: isBack ? 'previous' : 'next', start: 0, count } }]
    },
  },
  {
    // "Rows 4 to 6", "numbers 2 and 3", "row 12"
    says: words(
      '(rows|numbers|items|entries|lines|places) (?<first>\\d{1,3}) (to|through|until|till|and|-|–) (?<last>\\d{1,3})',
      '(row|item|entry|line) (number)? (?<first>\\d{1,3})',
    ),
    edits: (_, { groups }) => {
      const first = Number(groups!.first)
      const count = Number(groups!.last ?? first) - first + 1
      return first < 1 || count < 1
        ? null
        : [{ op: 'pick', position: { kind: 'row', start: first - 1, count } }]
    },
  },
  {
    // "The second biggest", "and the third?", "number 4"
    says: words(
      `(?<place>${ordinal}) place`,
      `(?<place>${ordinal}) (?<end>${big}|${small})? (?<of>${thing})?`,
      `(number|no\\.?|#) (?<many>\\d{1,2}|${numberWords.join('|')})`,
    ),
    edits: ({ told: { query } }, { groups }) => {
      const { place, many, end, of } = groups!
      const rank = place ? ordinalWords.get(place)! : numberOf(many)
      if (end || isExtreme(query)) return [ranking(end, query, rank, of)]
      const isOfList = isList(query) || isState(query)
      return isOfList ? [{ op: 'pick', position: { kind: 'nth', start: rank - 1, count: 1 } }] : null
    },
  },
  {
    // "The first one", "the last one" of a list
    says: words('(?<end>first|last) (one|row|item|entry)'),
    edits: (_, { groups }) => [
      { op: 'pick', position: { kind: groups!.end as 'first' | 'last', start: 0, count: 1 } },
    ],
  },
  {
    // "Which month was the lowest", "who got the most"
    says: words(
      `((which|what) (?<of>${groupWord}|card)|who|whom|where) (?!${grew})(\\S+ ){0,5}?(?<end>${big}|${small})`,
    ),
    edits: ({ told: { query }, text }, { groups }) => {
      const { end, of = 'merchant' } = groups!
      return [
        ...ofAll(query, dimensionOf(of)),
        ...(visits.test(text) ? [{ op: 'measure', metric: 'count' } as const] : ofPrice(end, query)),
        ranking(end, query, 1, of),
      ]
    },
  },
  {
    // "The biggest one", "the priciest ride"
    says: words(`(?<end>${big}|${small}) (single)? (?<of>${thing})?`),
    edits: (followUp, { groups }) => {
      const { told, text, plan } = followUp
      const { query } = told
      const { end, of = 'one' } = groups!
      const shown = of === 'one' ? endOfShown(followUp, isSmall.test(end)) : null
      if (shown) return [{ op: 'delta', query: shown }]
      const isOfRows = of !== 'one' && (dimensionOf(of) ?? 'transaction') === 'transaction'
      const found = ranking(end, query, 1, isOfRows ? 'transaction' : of)
      // What is owed on a card is no little money.
      if (query.metric === 'balance' && /\b(?:money|cash)\b/.test(text)) {
        const among = { kind: 'account', names: accountsWithMoney(plan) } as const
        return [{ op: 'scope', among, replace: true }, found]
      }
      // A plan and a balance have no purchases, and neither a refund nor the salary is one.
      const isPurchase = isOfRows && !tellsSpending(query) && bought.test(of)
      return [
        ...ofAll(query, dimensionOf(of)),
        ...(isPurchase ? [{ op: 'metric', metric: 'spend' } as const] : ofPrice(end, query)),
        found,
      ]
    },
  },
]

/** "Which shop gets the most?" behind what one of them got is about all of them, and so is "top category" behind one. */
function ofAll(query: Worksheet, groupBy: Dimension | undefined): WorksheetEdit[] {
  return isOneOfGroups(query, groupBy) ? [{ op: 'scope', scope: { kind: 'all' } }] : []
}

const visits = words('(did|do|have) (i|we) (go|been|visit|eat|shop|order)')

/** What is expensive was bought: no pay is, and no number of visits. */
function ofPrice(end: string, query: Worksheet): WorksheetEdit[] {
  if (!/expens|pric|dear|cost|cheap/.test(end)) return []
  return [isMoneyIn(query) ? { op: 'metric', metric: 'spend' } : { op: 'measure', metric: 'money' }]
}

const bought = /thing|purchase|buy|item|expense|charge|order|visit|trip|meal/

/** Whether the answer had several rows or groups, each with its place. */
function isList(query: Worksheet): boolean {
  return query.groupBy !== 'none' && query.aggregate === 'total' && !query.latest
}

/** "Which was the biggest?" behind the last five purchases is one of these five. */
function endOfShown({ told: { query }, runQuery }: FollowUp, isLeast: boolean): Worksheet | null {
  const { pick, groupBy } = query
  if (!pick || pick.count === 1 || pick.fromEnd || pick.byRank || groupBy !== 'transaction') return null
  const sizes = answeredRows(query, runQuery).map(({ amount }) => Math.abs(amount))
  const at = sizes.indexOf(isLeast ? Math.min(...sizes) : Math.max(...sizes))
  return { ...query, pick: { start: pick.start + at, count: 1 } }
}

/** What a wording ranks, where it says so. */
function dimensionOf(text = ''): Dimension | undefined {
  return readDimensionWord(text) ?? undefined
}

function ranking(end: string | undefined, last: Worksheet, rank: number, named?: string): WorksheetEdit {
  // The worst month of what came in or was kept is the one with the least.
  const isWorst = end === 'worst' && (isMoneyIn(last) || last.metric === 'net')
  const isLeast = end === undefined ? last.aggregate === 'min' : isWorst || isSmall.test(end)
  const groupBy = dimensionOf(named)
  return { op: 'aggregate', aggregate: isLeast ? 'min' : 'max', rank, ...(groupBy && { groupBy }) }
}
