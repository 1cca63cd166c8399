import {
  countsRows,
  hasGroups,
  isExtreme,
  isMoneyIn,
  isState,
  type Worksheet,
  withAllRows,
} from '../../../budget/query/worksheet.ts'
import { accountsWithMoney } from '../../reader/account-kinds.ts'
import { type Dimension, readDimensionWord } from '../../reader/grouping.ts'
import { numberOf, numberWords, ordinalWords } from '../../reader/reader-words.ts'
import { words } from '../../reader/wording.ts'
import { isSameFigure } from '../alike-answers.ts'
import { answeredRows } from '../answered-rows.ts'
import type { Position, WorksheetEdit } from '../edits.ts'
import { type FollowUp, hasEdit } from '../follow-up.ts'
import { rowsToldBefore, type Told } from '../told.ts'
import { groupWithin } from './groupings.ts'
import { newestRows } from './newest.ts'
import { type EditRule, groupWord, rowWord } from './rule.ts'

const big =
  '(biggest|largest|highest|(?<!\\b(got|gotten|getting|become|became) )(more|most) (expensive|pricey|costly)|priciest|dearest|costliest|top|max|maximum|worst|big(?= (one|purchase|order|thing))|(the )?most(?! (expensive|pricey|costly)))'
const small =
  '(smallest|lowest|(less|least) expensive|cheapest|min|minimum|(the )?least(?! expensive)|bottom)'
const isSmall = words(small)
const isOfPrice = /expensive|pric|dear|costl|cheap/
const ordinal = [...ordinalWords.keys()].join('|')
const count = `(?<many>\\d{1,2}|${numberWords.slice(1).join('|')})`
const thing = `(${rowWord}|${groupWord})`
const part = '(parts?|chunks?|shares?|portions?|(?<=\\bmost )of (it|that|this))'

export const rankings: readonly EditRule[] = [
  {
    // "Which month was the worst?" behind what came in or was kept is the one with the least.
    says: words(
      `((which|what) (?<of>${groupWord}) (\\S+ ){0,2}?)? (the|my|our)? (?<end>best|worst) (?<one>month)?`,
    ),
    edits: ({ told: { query } }, { groups }) => {
      if (!isMoneyIn(query) && query.metric !== 'net') return null
      const groupBy = dimensionOf(groups!.of ?? groups!.one ?? (hasGroups(query) ? '' : 'month'))
      const aggregate = groups!.end === 'best' ? 'max' : 'min'
      return [{ op: 'aggregate', aggregate, rank: 1, ...(groupBy && { groupBy }) }]
    },
  },
  {
    // "The last three", "the two newest orders"
    says: words(
      `(?<end>last|latest|newest|most recent|first|oldest|earliest) ${count} (?<of>${rowWord})?`,
      `${count} (?<end>last|latest|newest|most recent|first|oldest|earliest) (?<of>${rowWord})?`,
    ),
    edits: (followUp, { groups }) => {
      const { told } = followUp
      const { end, many, of } = groups!
      const isFirst = /first|oldest|earliest/.test(end)
      const number = numberOf(many)
      const { groupBy, sort } = told.query
      const isOfGroups = hasGroups(told.query) && of === undefined
      const isOfList =
        /first|last/.test(end) && (isOfGroups || (groupBy === 'transaction' && sort !== 'date'))
      if (isOfList)
        return [{ op: 'pick', position: { kind: isFirst ? 'first' : 'last', start: 0, count: number } }]
      // An average was told over whole months only.
      const isEver = told.query.aggregate === 'average' && !hasEdit(followUp, 'period')
      return [
        ...(isEver ? [{ op: 'period', period: { kind: 'all' } } as const] : []),
        { op: 'delta', query: newestRows(followUp, number, isFirst) },
      ]
    },
  },
  {
    // "Top 3", "the two cheapest ones"
    says: words(`(?<end>${big}|${small}) ${count} ${thing}?`, `${count} (?<end>${big}|${small}) ${thing}?`),
    edits: ({ told }, match) => {
      const { end, many } = match.groups!
      const groupBy = dimensionOf(match[0])
      const position = {
        kind: isSmall.test(end) ? 'smallest' : 'largest',
        start: 0,
        count: numberOf(many),
      } as const
      const isOther = groupBy !== undefined && groupBy !== told.query.groupBy
      return [...(isOther ? [{ op: 'group', groupBy } as const] : []), { op: 'pick', position }]
    },
  },
  {
    // "Two more", "the rest", "next", "the next biggest"
    says: words(
      `(the)? ${count} (more|after (that|this|it|those|them))`,
      `(the)? (?<kind>next|previous|following) (?<end>${big}|${small})? ${count}? ${thing}?`,
      '(the)? (?<!last )(one|time|ones) (?<kind>before|after|below|under|following) (that|this|it)? (one)?',
      '^(what (came|comes|is|was))? (?<kind>after|before) (that|this|it) (one)?$',
      '(?<rest>(?<!\\b(is|was|were|costs?|spend|spent|paid) )(some|any)? more|the rest|the others)(?= *$)',
    ),
    edits: ({ told }, { groups }) => {
      const { many, kind: said = 'next', rest, end } = groups!
      // Of the newest first, the one before is the next of the list.
      const isNewestFirst = told.query.sort === 'date' && !told.query.sortAsc
      const isBack = said === 'previous' || (said === 'before' && !isNewestFirst)
      const kind = isBack ? 'previous' : 'next'
      if (isExtreme(told.query) && many) {
        const start = told.query.rank ?? 1
        const list = {
          ...withAllRows(told.query),
          sort: 'amount' as const,
          sortAsc: told.query.aggregate === 'min' || undefined,
        }
        return [{ op: 'delta', query: { ...list, pick: { start, count: numberOf(many) } } }]
      }
      if (isFigure(told.query) && end) return [ranking(end, told.query, 2)]
      if (isFigure(told.query) && rest) return null
      const isOne = isExtreme(told.query) || told.query.latest || isFigure(told.query)
      if (isOne && !isBack) return [{ op: 'next' }]
      const count = rest ? 25 : many ? numberOf(many) : 1
      return [{ op: 'pick', position: { kind, start: 0, count } }]
    },
  },
  {
    // "Rows 4 to 6", "numbers 2 and 3", "row 12"
    says: words(
      '(rows|numbers|items|entries|lines|places) (?<first>\\d{1,3}) (to|through|until|till|and|-|–) (?<last>\\d{1,3})',
      '(row|item|entry|line) (number)? (?<first>\\d{1,3})',
    ),
    edits: ({ told }, { groups }) => {
      const first = Number(groups!.first)
      const count = Number(groups!.last ?? first) - first + 1
      return first < 1 || count < 1 ? null : picked({ kind: 'row', start: first - 1, count }, told)
    },
  },
  {
    // "The second biggest", "and the third?", "number 4", "the runner-up"
    says: words(
      '(?<second>runner(-| )?up)',
      `(?<place>${ordinal}) (?<end>${big}|${small})? (?<of>${thing})?`,
      `(number|no\\.?|#) (?<many>\\d{1,2}|${numberWords.join('|')})`,
    ),
    edits: ({ told }, { groups }) => {
      const { second, place, many, end, of } = groups!
      const rank = second ? 2 : place ? ordinalWords.get(place)! : numberOf(many)
      // "Second place" names no shop.
      const ranked = end || of !== 'place' ? of : undefined
      if (end || isExtreme(told.query)) return [ranking(end, told.query, rank, ranked)]
      return picked({ kind: 'nth', start: rank - 1, count: 1 }, told)
    },
  },
  {
    // "The first one", "the last one" of a list
    says: words(`(?<end>first|last) (one|row|item|entry)`),
    edits: ({ told }, { groups }) =>
      isFigure(told.query) || isExtreme(told.query)
        ? null
        : [{ op: 'pick', position: { kind: groups!.end as 'first' | 'last', start: 0, count: 1 } }],
  },
  {
    // "Which one did I go to the most?" counts visits.
    says: words(
      '(which|what|where) (?<of>\\S+) (\\S+ ){0,3}?(go|went|been|visit|visited|eat|ate|shop|shopped|order|ordered) (to|at|from|there)? (the)? (?<end>most|least) (often)?',
    ),
    edits: ({ told }, { groups }) => {
      const { end, of } = groups!
      const groupBy = dimensionOf(of) ?? 'merchant'
      // One shop has its months alone.
      const isOneShop = told.query.scope.kind === 'merchant' && groupBy !== 'month'
      if (isOneShop || isState(told.query)) return null
      return [{ op: 'measure', metric: 'count' }, ranking(end, told.query, 1, groupBy)]
    },
  },
  {
    // "Who got the most", "where did I spend the least"
    says: words(`(who|whom|where) (\\S+ ){0,4}?(?<end>${big}|${small})`),
    edits: ({ told, text }, { groups }) => {
      // Who pays most of it is not where it goes.
      const goesOut = /\b(?:go|goes|going|went|spend|spent)\b/.test(text)
      const isOfIncome = isMoneyIn(told.query) || told.query.metric === 'net'
      return isOfIncome && goesOut
        ? [
            { op: 'metric', metric: 'spend' },
            { op: 'group', groupBy: 'category' },
          ]
        : [
            // "Where does the most money go?" is about all of it, whatever was told.
            ...(goesOut && /\bmoney\b/.test(text) ? [{ op: 'scope', scope: { kind: 'all' } } as const] : []),
            ...amongShops(told.query, ranking(groups!.end, told.query, 1, 'merchant')),
          ]
    },
  },
  {
    // "Which month was the lowest"
    says: words(`(which|what) (?<of>${groupWord}|card) (\\S+ ){0,5}?(?<end>${big}|${small})`),
    edits: ({ told }, { groups }) => {
      const ranked = amongShops(told.query, ranking(groups!.end, told.query, 1, groups!.of))
      // A shop is where money goes, not who pays.
      const isOfIncome = isMoneyIn(told.query) || told.query.metric === 'net'
      return isOfIncome && /^(?:shop|store)/.test(groups!.of)
        ? [{ op: 'metric', metric: 'spend' }, ...ranked]
        : ranked
    },
  },
  {
    // "The biggest one", "the priciest ride"
    says: words(
      `(?<end>${big}|${small}) (single)? (?<part>${part})`,
      `(?<end>${big}|${small}) (single)? (?<of>${thing})?`,
    ),
    edits: (followUp, { groups }) => {
      const { told, text, plan } = followUp
      const { end, of, part } = groups!
      const shown = of === undefined || of === 'one' ? endOfShown(followUp, isSmall.test(end)) : null
      if (shown) return [{ op: 'delta', query: shown }]
      // What makes up most of a year's healthcare is no single purchase.
      if (part !== undefined && isFigure(told.query))
        return [ranking(end, told.query, 1, groupWithin(told.query))]
      const isOfRows =
        of !== undefined && (dimensionOf(of) ?? 'transaction') === 'transaction' && of !== 'one'
      const found = ranking(end, told.query, 1, isOfRows ? 'transaction' : of)
      // The most expensive behind a count is not what was bought most often.
      if (countsRows(told.query) && isOfPrice.test(end)) return [{ op: 'measure', metric: 'money' }, found]
      // A plan and a balance have no purchases, and a refund is none.
      const isPurchase =
        isOfRows &&
        (isState(told.query) ||
          (told.query.rows !== undefined &&
            /thing|purchase|buy|item|expense|order|visit|trip|meal/.test(of)) ||
          // Behind what was saved, the biggest expense is no salary.
          ((told.query.metric === 'net' || isMoneyIn(told.query)) && /purchase|buy|expense/.test(of)))
      if (isPurchase) return [{ op: 'metric', metric: 'spend' }, found]
      // What is owed on a card is no little money.
      const isOfMoney = told.query.metric === 'balance' && /\b(?:money|cash)\b/.test(text)
      const names = accountsWithMoney(plan)
      return isOfMoney ? [{ op: 'scope', among: { kind: 'account', names }, replace: true }, found] : [found]
    },
  },
]

/** "Which was the biggest?" behind the last five purchases is one of these five. */
function endOfShown({ told, runQuery }: FollowUp, isLeast: boolean): Worksheet | null {
  // "And the smallest?" behind that one still means the five.
  const query = rowsToldBefore(told) ?? told.query
  const { pick, groupBy } = query
  if (!pick || pick.count === 1 || pick.fromEnd || pick.byRank || groupBy !== 'transaction') return null
  const rows = answeredRows(query, runQuery)
  // What came back is no purchase. Where both ways are listed, the sign is only the way.
  const sizes = rows.map(({ amount }) => (query.metric === 'any' ? Math.abs(amount) : amount))
  const meant = sizes.filter((size) => size > 0)
  if (meant.length === 0) return null
  const at = sizes.indexOf(isLeast ? Math.min(...meant) : Math.max(...meant))
  return { ...query, pick: { start: pick.start + at, count: 1 } }
}

/** What a wording ranks, where it says so. */
function dimensionOf(text = ''): Dimension | undefined {
  return readDimensionWord(text) ?? undefined
}

function ranking(end: string | undefined, last: Worksheet, rank: number, named?: string): WorksheetEdit {
  const isLeast = end === undefined ? last.aggregate === 'min' || isSmallestFirst(last) : isSmall.test(end)
  const groupBy = dimensionOf(named)
  return { op: 'aggregate', aggregate: isLeast ? 'min' : 'max', rank, ...(groupBy && { groupBy }) }
}

/** "Which shop gets the most?" behind what one of them got is about all of them. */
function amongShops({ scope }: Worksheet, ranked: WorksheetEdit): WorksheetEdit[] {
  const isOneShop = scope.kind === 'merchant' && (scope.members?.length ?? 1) < 2
  const isOfShops = ranked.op === 'aggregate' && ranked.groupBy === 'merchant'
  return [...(isOneShop && isOfShops ? [{ op: 'scope', scope: { kind: 'all' } } as const] : []), ranked]
}

function isSmallestFirst({ sort, sortAsc }: Worksheet): boolean {
  return sort === 'amount' && sortAsc === true
}

/** Whether the answer was a sum alone, without a row or a group that could have a place. */
function isFigure(query: Worksheet): boolean {
  return query.groupBy === 'none' && !isState(query)
}

function picked(position: Position, told: Told): WorksheetEdit[] | null {
  const pick = { op: 'pick', position } as const
  const list = isFigure(told.query) ? listCounted(told) : null
  if (list) return [{ op: 'delta', query: list }, pick]
  return isFigure(told.query) && position.kind === 'nth' ? null : [pick]
}

/** "How many are there?" behind a list leaves the list to pick from. */
function listCounted({ query, earlier: [before] }: Told): Worksheet | null {
  if (before?.groupBy !== 'transaction' || before.aggregate !== 'total' || !countsRows(query)) return null
  const counted = { ...before, metric: query.metric, asCount: query.asCount, groupBy: query.groupBy }
  return isSameFigure(query, counted) ? before : null
}
