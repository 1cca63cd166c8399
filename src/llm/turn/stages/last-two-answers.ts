import { isDeepStrictEqual } from 'node:util'
import {
  countsRows,
  hasGroups,
  isExtreme,
  isMoneyIn,
  isOneRow,
  isPlan,
  type Worksheet,
} from '../../../budget/query/worksheet.ts'
import { lastText } from '../../host/continuing.ts'
import { whole, words } from '../../reader/wording.ts'
import { namedThings, type ToldAnswer, toldAnswers } from '../../worksheet/alike-answers.ts'
import { editWorksheet } from '../../worksheet/apply-edit.ts'
import { addedNamed, besideNamed } from '../../worksheet/beside-named.ts'
import { type CombinedTurns, combineTurns, totalOf } from '../../worksheet/combine-turns.ts'
import {
  asksForYear,
  type Combining,
  readCombining,
  timesInPlainWords,
} from '../../worksheet/combine-wording.ts'
import { combineFigures } from '../../worksheet/combined-figures.ts'
import { explainDifference } from '../../worksheet/explain-difference.ts'
import { timeIn } from '../../worksheet/named-time.ts'
import { runWorksheet } from '../../worksheet/run-worksheet.ts'
import { isTime } from '../../worksheet/thing-lists.ts'
import { rowAlone } from '../../worksheet/told-part.ts'
import { asMoneyWent } from '../../worksheet/which-figure.ts'
import { readWhyHigher } from '../../worksheet/why-higher.ts'
import { yearAtRate } from '../../worksheet/year-at-rate.ts'
import { joinAnswers } from '../steps/joined-answers.ts'
import { leftOfPay, spentSincePay } from '../steps/pay.ts'
import type { Reply, Stage, Turn } from '../turn.ts'
import type { Answer } from '../turn-records.ts'

/** Works on what was told before: "what's the difference?", "which one was higher?", "all three together". */
export const lastTwoAnswers: Stage = {
  name: 'lastTwoAnswers',
  steps: [
    whyHigher,
    otherTimes,
    sidesInOtherTime,
    leftOfPay,
    spentSincePay,
    combine,
    besideOtherMonths,
    besideRowBefore,
    setBesideNamed,
    addNamed,
    inAYear,
  ],
}

const byHowMuch = whole('(and|so|ok)* by how much[?.!]*')

/** "Why is Dining over?" */
function whyHigher({ said, plan, last, context }: Turn): Answer | null {
  const told = last?.query
  // "Why was April higher?" behind what came in is about no spending.
  if (told?.compare === 'previous' && isMoneyIn(told) && whyOther.test(said))
    return explainDifference(told, context.runQuery)
  const worksheet = readWhyHigher(said, plan, told)
  if (!worksheet) return null
  const changes = worksheet.compare === 'none' ? null : explainDifference(worksheet, context.runQuery)
  return { ...(changes ?? runWorksheet(worksheet, context.runQuery)), readAs: '' }
}

const whyOther =
  /^\s*(?:(?:and|so|but|ok)[\s,]+)*why\b(?!.*\bspen[dt]).*\b(?:higher|lower|more|less|better|worse|up|down)\b/i

/** "The difference to May", "April and May together": the last answer at other times, in the words that an edit has. */
function otherTimes(turn: Turn): Promise<Reply> | null {
  const told = turn.last?.query
  const edit = told ? timesInPlainWords(turn.said, turn.plan, told.period) : null
  return edit === null ? null : turn.anew(edit, turn.history)
}

const goesOn = /^\W*(?:(?:and|or|what about|how about)\s+)*|[\s?.!]+$/gi

/** "And in 2026?" behind fees and interest, which were told one after the other, or behind two averages. */
function sidesInOtherTime({ said, plan, last, context }: Turn): Answer | null {
  const told = last?.combined ?? []
  const time = said.replace(goesOn, '')
  if (told.length < 2 || !isTime(time, plan)) return null
  const { period } = timeIn(time, plan)
  const combined = told.map((each) => ({ ...each, period }))
  const isOneTime = told.every((each) => isDeepStrictEqual(each.period, told[0].period))
  if (isOneTime && told.every(({ aggregate }) => aggregate !== 'total'))
    return combineFigures({ figures: combined, by: 'thing' }, { ask: 'which' }, context.runQuery)
  if (!last?.query || told.some(({ rows }) => rows === undefined)) return null
  const joined = joinAnswers(combined.map((each) => runWorksheet(each, context.runQuery)))
  return { ...joined, state: { ...joined.state, combined }, readAs: '' }
}

function combine(turn: Turn): Answer | null {
  const { said, plan, last, history, context } = turn
  // "By how much?" behind a plan that was passed asks for no other figure.
  if (last?.query && isPlan(last.query) && !last.combined && byHowMuch.test(said))
    return { ...runWorksheet(last.query, context.runQuery), readAs: '' }
  // "Which one was the priciest?" behind what is left for restaurants asks for a visit.
  if (last?.query && isPlan(last.query) && last.query.scope.kind === 'category' && priceWord.test(said))
    return null
  const read = readCombining(said, plan)
  if (!hasFigure(turn)) {
    const isDifference = read?.ask === 'difference' && read.isPlain && !read.period
    return isDifference ? { path: 'clarify', text: tooFew, state: last } : null
  }
  const wasCompared = last?.combined !== undefined || (last?.query?.compare ?? 'none') !== 'none'
  // "In percent?" behind a single figure asks for its share.
  const alone = read?.inPercent && !wasCompared ? null : read
  // "Where is it cheaper?" behind numbers of visits asks for their price.
  const isOfPrice = last?.query && countsRows(last.query) && priceWord.test(said)
  const asked = alone && isOfPrice ? { ...alone, measure: 'average' as const } : alone
  if (!asked || (asked.ask !== 'difference' && isOfList(turn, asked))) return null
  const told = toldAnswers(history, context.runQuery)
  const alike = combineTurns(asked, told)
  // "How much on both?" behind numbers of visits asks for their money.
  const isOfMoney = asked.ask === 'sum' && moneyAsked.test(said)
  const turns = alike && isOfMoney ? { ...alike, figures: alike.figures.map(moneyOfCount) } : alike
  if (turns && asksForOtherTime(said, turns)) return null
  // "Is that more?" behind the amount a week of this month, and then of last year, is not about their sums.
  if (turns?.by === 'period' && last?.each) return { path: 'clarify', text: ofTwoKinds, state: last }
  const answer = turns && combineFigures(turns, asked, context.runQuery)
  if (!answer) return uncombined(turn, asked, { turns, isList: told[0]?.isList === true })
  if (answer.path === 'clarify') return { ...answer, state: last }
  // A percentage is another way to tell what was told.
  if (asked.inPercent) return { ...answer, state: { ...last, ...answer.state } }
  return asked.ask === 'sum' && !asked.count ? { ...answer, lead: countedLead(turn, turns.figures) } : answer
}

const moneyAsked = words('how much', 'spend|spent|paid|cost')

function moneyOfCount(figure: Worksheet): Worksheet {
  return countsRows(figure) ? totalOf(figure) : figure
}

const priceWord = words('cheaper|cheapest|pricier|priciest|dearer|dearest|costlier|costliest|expensive')

/** "Which one was the biggest?" behind the shops of a month asks about these. */
function isOfList({ last }: Turn, { count, isOfTwo }: Combining): boolean {
  const query = last?.query
  if (!query || last.combined || count !== undefined || isOfTwo) return false
  // The list of what repeats has its names without being grouped.
  const isOfCharges = query.metric === 'recurring' && query.scope.kind === 'all'
  return (isOfCharges || hasGroups(query)) && query.among?.names.length !== 2
}

/** Three months and a single one have no most expensive month. */
function asksForOtherTime(said: string, { figures }: CombinedTurns): boolean {
  const periods = figures.map(({ period }) => period)
  return (
    (/\bwhich months?\b/i.test(said) && periods.some(({ kind }) => kind !== 'month')) ||
    (/\bwhich days?\b/i.test(said) &&
      periods.some((period) => period.kind !== 'range' || period.from !== period.to))
  )
}

/** What is asked of several answers that make no figure together: the last one may tell it, or another stage. */
function uncombined(
  { said, last, context }: Turn,
  asked: Combining,
  { turns, isList }: { turns: CombinedTurns | null; isList: boolean },
): Answer | null {
  const query = last?.query
  const refusal: Answer = { path: 'clarify', text: turns ? ofTwoKinds : tooFew, state: last }
  const isSum = asked.ask === 'sum'
  // Of a single row that was told, "altogether" means all that it is one of.
  if (isSum && query && (query.pick?.count === 1 || isOneRow(query)))
    return asked.count ? { ...refusal, text: ofTwoKinds } : null
  if (query) {
    // The sum of a list stands in its own sentence, and so does by how much a plan is over or a month unusual.
    const asksHowMuch = /\bby how much\b/i.test(said)
    const isAgainst = isPlan(query) || (asksHowMuch && query.compare !== 'none')
    if (isSum ? isList : (!turns || asksHowMuch) && isAgainst) {
      const exact = asksHowMuch && !isPlan(query) && ({ framing: 'which' } as const)
      return { ...runWorksheet({ ...query, ...exact }, context.runQuery), readAs: '' }
    }
    // "The total for those" behind a number of visits is what they cost.
    if (isSum && countsRows(query)) return null
  }
  // Which figures they are is what nobody can tell, so a reader of one answer would guess.
  if (!turns && (!asked.isPlain || (asked.period && !asked.count))) return null
  // "Which one is the most expensive?" behind food and restaurants means the last of them.
  return turns?.by === 'thing' && asked.ask === 'which' && !asked.isPlain ? null : refusal
}

/** The chat keeps the last answers only, and who adds up five of them has to see that three were added. */
function countedLead({ history, last }: Turn, { length }: readonly Worksheet[]): string {
  const answers = history.filter(({ role }) => role === 'assistant').length
  return length > 2 && length === answers && !last?.combined ? `The last ${length} answers: ` : ''
}

const tooFew =
  'There are not enough figures before this to work with. Ask for one against the other, for example "restaurants in April against March".'
const ofTwoKinds =
  'The last answers do not go together that way, so I will not make one figure of them. Ask for one against the other, for example "restaurants in April against March".'

const thanTime =
  /^\W*(?:(?:and|so|but)\s+)*(?:is|was) (?:that|it|this) (?:more|less|higher|lower|better|worse) than (?:in )?(\S.*?)[\s?.!]*$/i

/** "Is that more than last summer?" behind what a month costs is about a month of that summer. */
function besideOtherMonths({ said, last, plan, context }: Turn): Answer | null {
  const query = last?.query
  const time = thanTime.exec(said)?.[1]
  if (query?.aggregate !== 'average' || query.groupBy !== 'month' || !time || !isTime(time, plan)) return null
  const { period } = timeIn(time, plan)
  if (period.kind !== 'months') return null
  const figures = [query, { ...query, period }]
  return combineFigures({ figures, by: 'period' }, { ask: 'difference' }, context.runQuery)
}

const thanBefore = whole(
  '((and|so|but),? )?(is|was) (it|that|this( one)?) (a bit|a lot|much|any|even)? (more|less|higher|lower|bigger|smaller|better|cheaper|more expensive) than (the)? (last|previous|one|time)( one| time)?( before)?[?.!]*',
  '((and|so|but),? )?(is|was) (it|that|this( one)?) (about)? the same as (the)? (last|previous|one|time)( one| time)?( before)?[?.!]*',
)

/** "Is it more than the last one?" behind the newest paycheck sets it against the one before. */
function besideRowBefore({ said, last, plan, context }: Turn): Answer | null {
  const query = last?.query
  if (!query || !isOneRow(query) || isExtreme(query) || !thanBefore.test(said)) return null
  const before = editWorksheet(query, [{ op: 'next' }], plan)
  if ('clarify' in before) return null
  const figures = [query, before].flatMap((each) => rowAlone(each, context.runQuery) ?? [])
  const answer =
    figures.length === 2 && combineFigures({ figures, by: 'period' }, { ask: 'difference' }, context.runQuery)
  // "And the one before?" goes on along the rows.
  return answer ? { ...answer, state: { query: before, combined: figures } } : null
}

/** "Is rent higher than that?" */
function setBesideNamed(turn: Turn): Answer | null {
  const { said, plan, last, history, context } = turn
  const [newest] = hasFigure(turn) ? toldAnswers(history, context.runQuery) : []
  // Behind two that were compared "that" is the first, and behind a sum all of it.
  const isCompared = last?.combined !== undefined && !/^Together /.test(lastText(history, 'assistant') ?? '')
  const told = (isCompared ? null : newest?.whole) ?? newest?.parts[0]
  const turns = told ? besideNamed(said, plan, last!, told) : null
  if (!turns) return null
  const figures = turns.figures.map((each) => asMoneyWent(said, each, context.runQuery) ?? each)
  return combineFigures({ ...turns, figures }, { ask: 'difference' }, context.runQuery)
}

const paidWith = words('(?<!together |along )with')

/** "Plus rent", "and with Kindergeld?" */
function addNamed(turn: Turn): Answer | null {
  const { said, plan, last, history, context } = turn
  // "And with Lidl?" behind what was paid with Aldi asks for the other alone.
  if (!hasFigure(turn) || [said, lastText(history, 'user') ?? ''].every((text) => paidWith.test(text)))
    return null
  const [newest] = toldAnswers(history, context.runQuery)
  const turns = newest ? addedNamed(said, plan, last!, newest) : null
  if (!turns) return null
  const figures = turns.figures.map((each) => asMoneyWent(said, each, context.runQuery) ?? each)
  const [told] = figures
  const added = figures.at(-1)!
  const isInside = figures.length === 2 && !told.rows && told.scope.kind === 'all' && !namedThings(told)
  if (!isInside || isMoneyIn(added) !== isMoneyIn(told))
    return combineFigures({ ...turns, figures }, { ask: 'sum' }, context.runQuery)
  // All that came in has it already, and stays what is talked about.
  const share = { parts: [{ scope: added.scope, category: added.category }] }
  return { ...runWorksheet({ ...told, share }, context.runQuery), readAs: '', state: last }
}

/** "How much is that a year?" */
function inAYear(turn: Turn): Answer | null {
  const newest = asksForYear(turn.said) ? newestTold(turn) : null
  return newest && yearAtRate(turn.last!.query!, newest, turn.context.runQuery)
}

/** Where the last answer had no figure, nobody means the ones before it. */
function hasFigure({ last }: Turn): boolean {
  return Boolean(last && !last.declined && (last.query || last.combined))
}

function newestTold(turn: Turn): ToldAnswer | null {
  const { last, history, context } = turn
  return last?.query && hasFigure(turn) ? (toldAnswers(history, context.runQuery)[0] ?? null) : null
}
