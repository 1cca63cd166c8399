/*
 * Turns the wording of a question into the grouping, aggregate, order and cut of a worksheet. The
 * steps share one worksheet and change it in place, in the order of `worksheetSteps`: `shape`
 * makes a first guess, and the later ones overwrite it for newest rows, bounds, lists of names and
 * counts. The question itself stays as it was read, so a step may see a metric there that the
 * worksheet no longer has. Moving a step changes answers, since many of them test what an earlier
 * one has set.
 */
import { isTaxonomyParent } from '../../budget/names/taxonomy.ts'
import { isExtreme, isPlan, isState, type Worksheet } from '../../budget/query/worksheet.ts'
import { groupBounded } from './amount-bounds.ts'
import { categoryAliases } from './category-aliases.ts'
import { asksForNewest, asksForOldest, readGroupBy } from './grouping.ts'
import { asksWhereToSave } from './metric.ts'
import type { QuestionReading } from './metric-decision.ts'
import { findName, nameKey } from './name-forms.ts'
import { readAggregate, readAskedCount, readLimit, readOrdinalRank } from './ranking.ts'
import {
  eachPurchase,
  groupNouns,
  largestWords,
  onePurchase,
  purchaseNoun,
  smallestWords,
  superlatives,
} from './reader-words.ts'
import { withoutTimes } from './time-names.ts'
import { words } from './wording.ts'
import type { Lookup } from './write-worksheet.ts'

/**
 * Has to come first, as the other steps correct what it sets. The grouping is read without place
 * names, but `endOfThing` gets the whole text, because it looks for the name there.
 */
export function shape(worksheet: Worksheet, { lookup, things }: Lookup): void {
  const text = withoutPlaceNames(lookup, things)
  const aggregate = readAggregate(text)
  worksheet.aggregate = aggregate === 'total' ? endOfThing(lookup, things) : aggregate
  const grouping = readGroupBy(text, worksheet.scope, worksheet.metric)
  // "How often do I shop at Costco?": one shop needs no parting by shops.
  worksheet.groupBy = grouping === worksheet.scope.kind && grouping !== 'category' ? 'none' : grouping
}

/**
 * Tested on the text that ends where a name begins, so `$` means right before the name. The group
 * `most` is filled by a largest word alone, which tells max from min.
 */
const beforeThing = new RegExp(`\\b(?:(?<most>${largestWords})|${smallestWords})\\s+(?:single\\s+)?$`)

/** "The cheapest coffee" is a purchase of it. */
function endOfThing(text: string, { scope }: QuestionReading['things']): Worksheet['aggregate'] {
  if (scope.kind !== 'category') return 'total'
  // In "the cheapest coffee" the name starts after "the cheapest ", and that piece is what gets
  // tested. Each place of the name or an alias is tried, and the first with such a word before it
  // decides.
  const places = [scope.name, ...categoryAliases(scope.name)].flatMap((name) => findName(text, name))
  const found = places.map(({ at }) => beforeThing.exec(text.slice(0, at))).find((match) => match !== null)
  return found ? (found.groups?.most ? 'max' : 'min') : 'total'
}

const placeWord = /^(?:shop|store|market|account|place)s?$/

/** "At the coffee shop" groups by nothing; "which coffee shop" and "how many different coffee shops" do. */
function withoutPlaceNames(text: string, { scope, among }: QuestionReading['things']): string {
  const things = scope.kind === 'all' ? (among?.names ?? []) : [scope.name]
  return things.flatMap((name) => [name, ...categoryAliases(name)]).reduce(withoutPlaceName, text)
}

/**
 * For "coffee shops" the place word has index 1, which makes the pattern `coffee\s+shops?`, for
 * one shop or several. Of a longer name only the word before the place word is used. With no place
 * word (-1), or one at the very start (0), the text stays as it is.
 */
function withoutPlaceName(text: string, thing: string): string {
  const name = nameKey(thing).split(' ')
  const place = name.findIndex((word) => placeWord.test(word))
  if (place < 1) return text
  const words = `${name[place - 1]} ${name[place].replace(/s$/, '')}s?`.replaceAll(' ', '\\s+')
  // The lookbehind keeps the name after "which", "by" or "different", where it does ask for
  // groups. The blank put in holds the neighbouring words apart.
  return text.replace(
    new RegExp(`(?<!\\b(?:which|what|by|top|visited|different|\\d)\\s+)${words}`, 'gu'),
    ' ',
  )
}

/** "How many deposits?" counts rows, but not those of spending. */
export function countOfIncome(worksheet: Worksheet, { lookup, metric }: Lookup): void {
  if (metric !== 'count' || !/\bdeposits?\b/.test(lookup)) return
  // Only the worksheet's metric changes. `newestRows` and `groupOfNames` read the question's,
  // which is still "count".
  worksheet.metric = 'income'
  worksheet.asCount = true
}

const rowWord = words(
  // "Average expenses" are those of a month.
  `(${purchaseNoun}|buy|price|fare)s?|expense`,
  eachPurchase,
  onePurchase,
  '(restaurant|bar|dinner|lunch|coffee|hotel|vet|doctor) bill',
)
const monthWord = words('monthly|months?')

/**
 * "Average purchase" is a mean of rows, "average purchase per month" one of months. Times are
 * taken out first, so that the month of a named time does not decide it. `averageOverMonths` and
 * `allTime` ask the same, and must agree with the grouping made here.
 */
export function averagesRows({ aggregate }: Worksheet, { lookup, context }: Lookup): boolean {
  return aggregate === 'average' && rowWord.test(lookup) && !monthWord.test(withoutTimes(lookup, context))
}

const nextBiggest = words(`next (single)? (${superlatives})`)

/**
 * Comes before `groupOfAggregate`, which makes recurring charges a total: `someOfRecurring` still
 * needs the rank from here.
 */
export function rank(worksheet: Worksheet, { lookup }: Lookup): void {
  if (!isExtreme(worksheet)) return
  const place = readOrdinalRank(lookup) ?? (nextBiggest.test(lookup) ? 2 : null)
  if (place !== null) worksheet.rank = place
}

const oneThing = words(
  'purchase|transaction|charge|buy|bought|expense|payment|thing|item|trip|visit|order|meal|ride|receipt|amount',
)
const monthOfTime = /\b(?:(?:this|last|that|the|a|per|each|every) month|months? ago)\b/g
const dimension = words(groupNouns)

/** Whether a text, in small letters, ranks single rows: "the biggest purchase this month". */
export function namesOneThing(text: string): boolean {
  // "The biggest purchase this month" loses "this month" before the test, or its month would pass
  // for a group.
  return oneThing.test(text) && !dimension.test(text.replace(monthOfTime, ' '))
}

/** The biggest, smallest or average of what? */
export function groupOfAggregate(worksheet: Worksheet, question: Lookup): void {
  const { scope, aggregate, metric } = worksheet
  if (metric === 'recurring') {
    worksheet.aggregate = 'total'
    worksheet.groupBy = 'none'
  } else if (worksheet.groupBy === 'none' && aggregate !== 'total') {
    // An extreme without a group is sought among rows, and so is an average of rows; any other
    // average is one of months.
    worksheet.groupBy = isExtreme(worksheet) || averagesRows(worksheet, question) ? 'transaction' : 'month'
  }
  const namesThing = namesOneThing(question.lookup)
  // A category with none below it would be the only group, and its extreme would say nothing, so
  // the rows are ranked instead.
  const isInCategory =
    worksheet.groupBy === 'category' && scope.kind === 'category' && !isTaxonomyParent(scope.name)
  const isOfRows = isInCategory || (namesThing && worksheet.groupBy !== 'merchant')
  // Recurring charges are left out here, or they would lose the "none" they got above.
  if (isExtreme(worksheet) && metric !== 'recurring' && isOfRows) worksheet.groupBy = 'transaction'
  if (worksheet.groupBy === 'none' && scope.kind === 'all' && asksWhereToSave(question.lookup)) {
    worksheet.groupBy = 'category'
  }
}

export function latestCharge(worksheet: Worksheet, { latestCharge, time }: Lookup): void {
  if (!latestCharge) return
  worksheet.latest = true
  worksheet.groupBy = 'transaction'
  worksheet.aggregate = 'total'
  delete worksheet.rank
  // With no time named, the newest charge may lie in any month.
  if (!time.explicit) worksheet.period = { kind: 'all' }
}

const severalRows = words(
  '(last|latest|recent|newest|first|oldest|earliest) (\\S+)? (transactions|charges|purchases|payments|orders|visits|trips|expenses|deposits)',
)

/** "My last five purchases", "when did I last go to the dentist?", "my first purchase of 2025". */
export function newestRows(worksheet: Worksheet, question: Lookup): void {
  const { lookup, latestCharge, time, metric } = question
  const isList = metric !== 'count' && metric !== 'recurring' && metric !== 'balance'
  const isOldest = asksForOldest(lookup)
  const isNewest = asksForNewest(lookup) || (metric === 'spend' && asksForLastOf(question))
  if (latestCharge || !isList || !(isOldest || isNewest)) return
  worksheet.groupBy = 'transaction'
  worksheet.aggregate = 'total'
  worksheet.compare = 'none'
  worksheet.sort = 'date'
  if (isOldest) worksheet.sortAsc = true
  delete worksheet.rank
  // "My last five purchases" gives 5 and "my last purchase" 1. "My latest purchases" has no number
  // and gives null: the rows are listed by date, with the period as it was read and nothing
  // picked.
  const count = readAskedCount(lookup) ?? (severalRows.test(lookup) ? null : 1)
  if (count === null) return
  if (!time.explicit) worksheet.period = { kind: 'all' }
  // What came back is no newest purchase.
  if (count === 1 && !isOldest && worksheet.metric === 'spend') worksheet.latest = true
  else worksheet.pick = { start: 0, count }
}

const beforeLastThing = /\b(?:the|my|our) (?:last|latest|most recent) $/
const severalCharges = words('travel|vacations?|holidays?|(?:flight|plane ticket)s')

/** "How much was the last fill-up?" A vacation is more than its newest charge. */
function asksForLastOf({ lookup, things: { scope } }: Lookup): boolean {
  // The wording "the last" before a category means one charge, except for things that are paid in
  // several.
  if (scope.kind !== 'category' || severalCharges.test(lookup)) return false
  return [scope.name, ...categoryAliases(scope.name)]
    .flatMap((name) => findName(lookup, name))
    .some(({ at }) => beforeLastThing.test(lookup.slice(0, at)))
}

/**
 * Runs after `compare` and `averageOverMonths`. An average by month keeps its period, which may be
 * the half year set there.
 */
export function mendGrouping(worksheet: Worksheet, { bounds, metric, time }: Lookup): void {
  if (bounds && worksheet.groupBy === 'none' && metric !== 'count') worksheet.groupBy = 'transaction'
  const noPlanGroup = ['merchant', 'transaction', 'account'].includes(worksheet.groupBy)
  if (isPlan(worksheet) && noPlanGroup) worksheet.groupBy = 'category'
  const isOpen = !time.explicit && !worksheet.compareWith
  if (worksheet.groupBy === 'month' && isOpen && worksheet.aggregate !== 'average')
    worksheet.period = { kind: 'all' }
}

const rowsInOrder = words(
  '(sorted|ordered) by (amount|size|date|day)',
  '(newest|latest|most recent|oldest|earliest|biggest|largest|highest|smallest|lowest|cheapest) (first|to \\S+)(?= *[?.!]*$)',
)
const byGroup = words(`by (${groupNouns})`)

/** A text without the order of its list: "newest first" asks for no newest purchase. */
export function withoutOrder(text: string): string {
  return text.replace(rowsInOrder, ' ')
}

/** "April purchases, smallest first": the rows themselves, in that order. */
export function orderOfRows(worksheet: Worksheet, { text, lookup }: Lookup): void {
  const [order] = rowsInOrder.exec(text) ?? []
  if (order === undefined) return
  const isByDate = /by (?:date|day)|newest|latest|recent|oldest|earliest/.test(order)
  // Groups stay where they were asked for, as in "by category, biggest first". An order by date
  // needs the rows, as groups have no day.
  const isList = isState(worksheet) || (byGroup.test(lookup) && !isByDate)
  if (!isList) Object.assign(worksheet, { groupBy: 'transaction', aggregate: 'total' })
  worksheet.sort = isByDate ? 'date' : 'amount'
  if (/(?:oldest|earliest|smallest|lowest|cheapest) (?:first|to)/.test(order)) worksheet.sortAsc = true
}

const monthsAgainstOne = words('(which|what) months?\\b[^?]* than')

/** "Which months were over $5,000?", "in which month did I spend more than in March?" */
export function groupsOfBound(worksheet: Worksheet, { text, context, time }: Lookup): void {
  // Relies on `compare`, which has put the March of "more than in March" into `compareWith`. Here
  // it is a bound and no second period, so it is taken away below.
  const isAgainstMonth = worksheet.compareWith?.kind === 'month' && monthsAgainstOne.test(text)
  const group = isAgainstMonth ? 'month' : groupBounded(text, context)
  if (group === null) return
  // Under an upper bound the smallest come first, otherwise the largest.
  const isUpper = /\b(?:under|below|less|at most|up to|lower|fewer|cheaper)\b/.test(text)
  Object.assign(worksheet, { groupBy: group, aggregate: 'total', sort: 'amount', limit: 25 })
  if (isUpper) worksheet.sortAsc = true
  if (isAgainstMonth) {
    worksheet.compare = 'none'
    delete worksheet.compareWith
  }
  if (group === 'month' && (isAgainstMonth || !time.explicit)) worksheet.period = { kind: 'all' }
  // A bound is for single rows.
  worksheet.reading = `This lists every ${group}, the ${isUpper ? 'smallest' : 'largest'} first.`
}

const setsSides = words('or|versus|vs\\.?|against|compared?|each|separately')

/** Several shops or categories are told one by one, and several accounts where one is set against another. */
export function groupOfNames(worksheet: Worksheet, { things, metric, lookup }: Lookup): void {
  const kind = things.among?.kind
  const isSum = worksheet.groupBy === 'none' && metric !== 'balance' && metric !== 'recurring'
  // Accounts are added up unless the words set them against each other; shops and categories are
  // parted without such words.
  const isOneByOne = kind === 'account' ? setsSides.test(lookup) : kind === 'merchant' || kind === 'category'
  if (!isSum || !kind || kind === 'month' || !isOneByOne) return
  worksheet.groupBy = kind
  if (!worksheet.compareWith || !compareInTime.test(lookup)) return
  // For "compare in April", April was read as the other side. It becomes the period itself.
  worksheet.period = worksheet.compareWith
  worksheet.compare = 'none'
  delete worksheet.compareWith
}

/** "How did groceries and coffee compare in April?" sets them against each other, and April against nothing. */
const compareInTime = words('compare (in|during|for|over)')

const largestRows = words(
  `(${largestWords}|top) (\\S+)? (\\S+)? (transactions|charges|purchases|payments|expenses|items|deposits|things|orders|bills)`,
)
const smallest = words(smallestWords, 'bottom')

/** "My 3 biggest purchases", "top 5 merchants". */
export function countOfLargest(worksheet: Worksheet, { lookup }: Lookup): void {
  const { groupBy, aggregate, pick } = worksheet
  if (!pick && groupBy === 'month' && aggregate !== 'max') worksheet.sort = 'name'
  // Each name that was asked for gets its line: seven shops raise a limit of 5 to 7.
  worksheet.limit = Math.max(readLimit(lookup), worksheet.among?.names.length ?? 0)
  if (pick || worksheet.sort === 'date' || groupBy === 'none') return
  const count = readAskedCount(lookup)
  // A max is a single row, so "my 3 biggest purchases" becomes a total of which three are shown.
  if (count !== null && count > 1 && isExtreme(worksheet)) worksheet.aggregate = 'total'
  if (worksheet.aggregate !== 'total') return
  if (smallest.test(lookup) && (count !== null || groupBy === 'transaction')) {
    // Made before the limit is overwritten, as without a count the old limit says how many to
    // show. The pick then does the cutting, and the limit is raised out of its way.
    const shown = { start: 0, count: count ?? worksheet.limit }
    Object.assign(worksheet, { sort: 'amount', sortAsc: true, limit: 100_000, pick: shown })
  } else if (count !== null || (groupBy === 'transaction' && largestRows.test(lookup))) {
    worksheet.sort = 'amount'
    worksheet.ranked = true
  }
}
