import {
  countsRows,
  hasGroups,
  isExtreme,
  isMoneyIn,
  isPlan,
  isState,
  type Worksheet,
  withAllRows,
} from '../../../budget/query/worksheet.ts'
import { lastText } from '../../host/continuing.ts'
import { words } from '../../reader/wording.ts'
import { namedThings, type ToldAnswer, toldAnswers } from '../../worksheet/alike-answers.ts'
import { addedNamed, besideNamed } from '../../worksheet/beside-named.ts'
import { type CombinedTurns, combineTurns } from '../../worksheet/combine-turns.ts'
import { asksForYear, type Combining, readCombining } from '../../worksheet/combine-wording.ts'
import { combineFigures } from '../../worksheet/combined-figures.ts'
import { explainDifference } from '../../worksheet/explain-difference.ts'
import { applyExclusions, splitLeftOut, withoutIdleExclusions } from '../../worksheet/left-out.ts'
import { timeIn } from '../../worksheet/named-time.ts'
import { runWorksheet } from '../../worksheet/run-worksheet.ts'
import { isTime } from '../../worksheet/thing-lists.ts'
import { onlyTold } from '../../worksheet/told-part.ts'
import { asMoneyWent } from '../../worksheet/which-figure.ts'
import { asWholeSum } from '../../worksheet/whole-list.ts'
import { readWhyHigher } from '../../worksheet/why-higher.ts'
import { yearAtRate } from '../../worksheet/year-at-rate.ts'
import { joinAnswers } from '../steps/joined-answers.ts'
import { leftOfPay, spentSincePay } from '../steps/pay.ts'
import type { Stage, Turn } from '../turn.ts'
import type { Answer } from '../turn-records.ts'

/** Works on what was told before: "what's the difference?", "which one was higher?", "all three together". */
export const lastTwoAnswers: Stage = {
  name: 'lastTwoAnswers',
  steps: [
    whyHigher,
    sidesInOtherTime,
    sidesWithout,
    leftOfPay,
    spentSincePay,
    combine,
    setBesideNamed,
    addNamed,
    inAYear,
  ],
}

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

/** "And in 2026?" behind fees and interest, which were told one after the other, or behind two averages. */
function sidesInOtherTime({ said, plan, last, context }: Turn): Answer | null {
  const time = said.replace(/^\W*(?:(?:and|what about|how about)\s+)*|[\s?.!]+$/gi, '')
  if (!last?.query || !last.combined || !isTime(time, plan)) return null
  const combined = last.combined.map((each) => ({ ...each, period: timeIn(time, plan).period }))
  if (combined.every(({ aggregate }) => aggregate !== 'total'))
    return combineFigures({ figures: combined, by: 'thing' }, { ask: 'which' }, context.runQuery)
  if (combined.some(({ rows }) => !rows)) return null
  const joined = joinAnswers(combined.map((each) => runWorksheet(each, context.runQuery)))
  return { ...joined, state: { ...joined.state, combined }, readAs: '' }
}

/** "And without the annual fee?" behind fees and interest is about the sum of both. */
function sidesWithout({ said, plan, last, context: { runQuery } }: Turn): Answer | null {
  const { body, things } = splitLeftOut(said.replace(/^\W*(?:(?:and|but|now)\s+)*|[\s?.!]+$/gi, ''), plan)
  const sides = last?.query && last.combined?.every(({ rows }) => rows) ? last.combined : []
  if (things.length === 0 || /\p{L}/u.test(body)) return null
  const figures = sides.flatMap((side) => {
    const left = applyExclusions(side, things, plan)
    return 'clarify' in left ? [] : withoutIdleExclusions(left.worksheet, runQuery)
  })
  if (figures.length < 2) return null
  return combineFigures({ figures, by: 'thing' }, { ask: 'sum' }, runQuery)
}

function combine(turn: Turn): Answer | null {
  const { said, plan, last, history, context } = turn
  const asked = readCombining(said, plan)
  if (!asked) return null
  if (!hasFigure(turn)) {
    const isDifference = asked.ask === 'difference' && asked.isPlain && !asked.period
    return isDifference ? { path: 'clarify', text: tooFew, state: last } : null
  }
  const wasCompared = last?.combined !== undefined || (last?.query?.compare ?? 'none') !== 'none'
  // "In percent?" behind a single figure asks for its share.
  if (asked.inPercent && !wasCompared) return null
  const told = toldAnswers(history, context.runQuery)
  const alike = combineTurns(asked, told)
  // "How much on both?" behind numbers of visits asks for their money.
  const isOfMoney = asked.ask === 'sum' && moneyAsked.test(said)
  const turns = alike && isOfMoney ? { ...alike, figures: alike.figures.map(moneyOfCount) } : alike
  if (turns && asksForOtherTime(said, turns)) return null
  const answer = turns && combineFigures(turns, asked, context.runQuery)
  if (!answer) return uncombined(turn, asked, { turns, isList: told[0]?.isList === true })
  if (answer.path === 'clarify') return { ...answer, state: last }
  // "Both together in one year?" behind what each costs a month
  const all = asked.ask === 'sum' && asked.aYear && answer.state?.query
  if (all) return yearAtRate(all, { whole: all }, context.runQuery)
  // A percentage is another way to tell what was told.
  if (asked.inPercent) return { ...answer, state: { ...last, ...answer.state } }
  return asked.ask === 'sum' && !asked.count ? { ...answer, lead: countedLead(turn, turns.figures) } : answer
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
  { ask, isPlain, isOfTwo, count, period }: Combining,
  { turns, isList }: { turns: CombinedTurns | null; isList: boolean },
): Answer | null {
  const query = last?.query
  // "Those two merchants in April" are the same ones, and not the biggest of April.
  const isOfGroups = isList && query && hasGroups(query)
  if (ask === 'sum' && isOfGroups && period)
    return { ...runWorksheet({ ...onlyTold(query, context.runQuery), period }, context.runQuery), readAs: '' }
  // The sum of a list stands in its own sentence, and so does by how much a plan is over.
  const isOver = (!turns || /\bby how much\b/i.test(said)) && query && isPlan(query)
  if (query && !period && (ask === 'sum' ? isList : isOver))
    return { ...runWorksheet(query, context.runQuery), readAs: '' }
  // "Which of them was the biggest?" is one of what the last answer told.
  if (ask === 'which' && !isOfTwo && !count && (!turns || (query && isState(query)))) return null
  // Which figures they are is what nobody can tell, so a reader of one answer would guess.
  const text = turns ? ofTwoKinds : tooFew
  return isPlain ? { path: 'clarify', kind: 'refused', text, state: last } : null
}

const moneyAsked = words('how much', 'spend|spent|paid|cost')

function moneyOfCount(figure: Worksheet): Worksheet {
  return countsRows(figure) ? asWholeSum(figure) : figure
}

/** The chat keeps the last answers only, and who adds up five of them has to see that three were added. */
function countedLead({ history, last }: Turn, { length }: readonly unknown[]): string {
  const answers = history.filter(({ role }) => role === 'assistant').length
  return length > 2 && length === answers && !last?.combined ? `The last ${length} answers: ` : ''
}

const tooFew =
  'There are not enough figures before this to work with. Ask for one against the other, for example "restaurants in April against March".'
const ofTwoKinds =
  'The last answers do not go together that way, so I will not make one figure of them. Ask for one against the other, for example "restaurants in April against March".'

/** "Is rent higher than that?" */
function setBesideNamed(turn: Turn): Answer | null {
  const { said, plan, last, history, context } = turn
  const [newest] = hasFigure(turn) ? toldAnswers(history, context.runQuery) : []
  // Behind two that were compared "that" is the first, and behind a sum all of it.
  const isCompared = last?.combined !== undefined && !/^Together /.test(lastText(history, 'assistant') ?? '')
  const told = (isCompared ? null : newest?.whole) ?? newest?.parts[0]
  // "Aldi was the biggest" is about Aldi.
  const figure = told && isExtreme(told) ? onlyTold(told, context.runQuery) : told
  const turns = figure ? besideNamed(said, plan, figure) : null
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

const severalThings = words('they|them|all|those|these')

/** "How much is that a year?" */
function inAYear(turn: Turn): Answer | null {
  const query = turn.last?.query
  // "How much do they cost a year?" behind the dearest subscription is about all of them.
  const isOfAll = query?.metric === 'recurring' && query.scope.kind === 'all' && severalThings.test(turn.said)
  if (isOfAll && asksForYear(turn.said))
    return { ...runWorksheet({ ...withAllRows(query), yearly: true }, turn.context.runQuery), readAs: '' }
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
