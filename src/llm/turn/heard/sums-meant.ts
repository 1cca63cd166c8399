import { formatAmount, isSameAmount } from '../../../budget/money/money-format.ts'
import { moneyMentions } from '../../../budget/money/money-text.ts'
import type { Ask, Reading } from '../../host/message-reader.ts'
import { amountNamed, amountsInDigits, numberWordsPattern, valueOfWords } from '../../reader/amount-words.ts'
import { monthIndexOf } from '../../reader/month-words.ts'
import { monthlyWordsPattern } from '../../reader/reader-words.ts'
import { percentIn } from '../../reader/share-questions.ts'
import { words } from '../../reader/wording.ts'
import { answerArithmetic } from '../../written/word-problems.ts'
import { workedOut } from '../stages/calculator.ts'
import type { Answer, ChatTurn } from '../turn-records.ts'

export type WorkedOut = { question: string; answer: Answer }

/**
 * What is known beside what was told: the figure that is asked for, the newest charge of what is named, what several things
 * come to, what it was in a whole year, and the sum that was worked out last.
 */
type Known = Record<'asked' | 'newest' | 'together' | 'inYear', readonly number[]> & {
  sumBefore: string | undefined
  thisMonth: string
}

/** Sums of an amount of the message with what was told last, or with what is known of the things that it names. */
export function sumsMeant(
  message: string,
  history: readonly ChatTurn[],
  { ask, otherAsks, change, spans }: Reading,
  { asked, newest, together, inYear, sumBefore, thisMonth }: Known,
): WorkedOut[] {
  const said = (who: ChatTurn['role']) =>
    history.flatMap(({ role, text }) => (role === who ? [text] : [])).toReversed()
  const [answer = ''] = said('assistant')
  const [told = 0, toldBefore = 0] = said('assistant').map(firstAmount)
  const figures = [...new Set([told, ...asked, ...newest, ...together])].filter((figure) => figure > 0)
  const before = said('user').slice(0, farthest)
  const [ofFirst = [], ...ofOthers] = figures.map((figure) => sumsWith(figure, message, before))
  const times = spans.flatMap(({ kind, text }) => (kind === 'time' ? [text] : []))
  const until = times.join(' ') || (unmarkedTime.exec(message)?.[0] ?? '')
  const isAmountNamed = amountsIn(message).length > 0
  // "What stays of it when the rent is paid?", "and this year without that one?"
  const isLess = change.is === 'out' || setsOff.test(message)
  const isLeft = isLess || [ask, ...otherAsks].some(({ is }) => whatStays.has(is))
  const beside = pairs(told, isLess ? [toldBefore, ...newest, ...asked, ...together] : newest)
  const [held = 0, each = 0] = figures
  const sums = [
    ...ofFirst,
    ...inYear.flatMap((figure) => (figure === 0 ? [] : sumsWith(figure, message, before, true))),
    ...untilThen(message, monthsUntil(until, thisMonth), told, newest),
    ...(told > 0 ? byMonthOrYear(told, answer, message) : []),
    // "And the internet the same way?" behind a sum
    ...(isAmountNamed ? [] : [...newest, ...asked].slice(0, 2).flatMap((each) => sumAgain(sumBefore, each))),
    ...(inPercent.test(message) && !isAmountNamed
      ? pairs(told, [...newest, ...asked, toldBefore]).map(([all, part]) => partOf(part, all, message))
      : []),
    ...(isLeft && !inPercent.test(message) ? joinPairs(beside, '-') : []),
    // "If they agreed on 800 a quarter, what is that a year?"
    ...(aYear.test(message) && byQuarter.test(message)
      ? amountsIn(message).map((amount) => `${formatAmount(amount)} * 4`)
      : []),
    // "How many months of rent is that?", "how many swims would a month of the gym pay for?"
    ...(each > 0 && howLong.test(message)
      ? [`How long would ${formatAmount(held)} last at ${formatAmount(each)} a month?`]
      : []),
    ...(paysFor.test(message) ? joinPairs(pairs(held, [each]), '/') : []),
    ...ofOthers.flat(),
  ]
  return [...new Set(sums)].slice(0, mostSums).flatMap((question) => {
    const text = answerArithmetic(question)?.text
    return text ? [{ question, answer: workedOut(text, question) }] : []
  })
}

/** "By new year's", "can I clear that in 6 months?" */
const unmarkedTime = /\b(?:by|until|till)\b\D*|\b(?:in|over|within) \d+ months\b/i

/** Any figures make a sum, and each takes time to be weighed. */
const mostSums = 8

/** What comes every few months, by the month or by the year. */
function byMonthOrYear(told: number, answer: string, message: string): string[] {
  const apart = /\ba quarter\b/.test(answer) ? 3 : Number(/\bevery (\d+) months\b/.exec(answer)?.[1])
  if (!apart) return []
  const figure = formatAmount(told)
  return [
    ...(monthlyWordsPattern.test(message) ? [`${figure} / ${apart}`] : []),
    ...(aYear.test(message) ? [`${figure} * ${12 / apart}`] : []),
  ]
}

/** The sum that was worked out last, with another amount in it. */
function sumAgain(sum: string | undefined, figure: number): string[] {
  const [amount] = sum ? moneyMentions(sum).toReversed() : []
  return sum && amount ? [sum.slice(0, amount.start) + formatAmount(figure) + sum.slice(amount.end)] : []
}

type Pair = [more: number, less: number]

/** A figure beside each of the others, the larger one first. */
function pairs(figure: number, others: readonly number[]): Pair[] {
  const beside = figure > 0 ? others.filter((other) => other > 0 && other !== figure) : []
  return beside.map((other) => [Math.max(figure, other), Math.min(figure, other)])
}

function joinPairs(sides: readonly Pair[], sign: '-' | '/'): string[] {
  return sides.map((pair) => pair.map(formatAmount).join(` ${sign} `))
}

/** Nobody means an amount or a number of people that was said long ago. */
const farthest = 3

const whatStays: ReadonlySet<Ask> = new Set(['left', 'kept', 'reach', 'balance'])

function firstAmount(text: string): number {
  const [first = 0, second = 0, third = 0] = moneyMentions(text).map(({ value }) => value)
  // "It went up by 2.50, from 15.49 to 17.99", "from 255 to 259: 4 more": what it is now is meant.
  if (third > 0 && isSameAmount(Math.abs(first - second), third)) return second
  return third > 0 && isSameAmount(Math.abs(third - second), first) ? third : first
}

/** How many months are told, or lie before the next one of a name. */
function monthsUntil(time: string, thisMonth: string): number {
  const dated = time.replace(/\b(?:christmas|xmas|new years?)\b/i, 'december')
  // "From July to December"
  const month = (dated.match(/\p{L}{3,}/gu) ?? []).flatMap((word) => monthIndexOf(word) ?? []).at(-1)
  const count = /\b\d\d?\b(?! (?:day|week|year))/.exec(amountsInDigits(time))?.[0] ?? 0
  return month === undefined ? Number(count) : ((month + 12 - Number(thisMonth.slice(5))) % 12) + 1
}

/** What is put away until then, or what it takes: "250 a month until December", "3000 by next June", "if I stop it now". */
function untilThen(message: string, months: number, told: number, newest: readonly number[]): string[] {
  const isMonthly = monthlyWordsPattern.test(message)
  const [amount] = isMonthly ? amountsIn(message) : []
  if (!amount) {
    const [goal, ...rates] = [told, ...newest].filter((figure) => figure > 0).map(formatAmount)
    if (months === 0 || !goal) return []
    return isMonthly ? [`${goal} / ${months}`] : [goal, ...rates].map((rate) => `${rate} * ${months}`)
  }
  const [figure, had] = [amount, told].map(formatAmount)
  const saved = `${figure} * ${months}`
  const sums = months > 0 ? [saved, `${had} + ${saved}`, `${figure} / ${months}`] : []
  return howLong.test(message) ? [...sums, `How long to save ${had} at ${figure} a month?`] : sums
}

const paysFor = words('how many .* (would|could|pay|worth|for that)', '(pay|worth) .* how many')
const howLong = words('(?<!\\bevery )how (long|many months)')

/** "How many percent up is that?" asks for the change, and else for the part. */
function partOf(part: number, all: number, message: string): string {
  const isChange = dearer.test(message) || cheaper.test(message)
  const [one, other] = [part, all].map(formatAmount)
  return isChange ? `from ${one} to ${other} in percent` : `${one} of ${other} in percent`
}

/** The sums of a figure with what the message tells; one of a whole year is set beside twelve times what is paid a month. */
function sumsWith(value: number, message: string, before: readonly string[], isOfYear = false): string[] {
  const figure = formatAmount(value)
  const inDigits = amountsInDigits(message.toLowerCase())
  const told = percentIn(message)
  // "A quarter of that", and not "800 a quarter"
  const isFraction = told && !/\d/.test(message.slice(told.start, told.end)) && !byQuarter.test(inDigits)
  const parts = isFraction ? Math.round(100 / told.percent) : sharersIn(inDigits, before)
  const own = amountsIn(message)
  if (inPercent.test(message)) return own.map((amount) => partOf(amount, value, message))
  // "How far off am I?" is about the goal that was named before.
  const goal = own.length === 0 && lacks.test(message) ? before.map(amountsIn).find(([first]) => first) : []
  const times = doubled.test(inDigits) ? 2 : timesOver.exec(inDigits)?.slice(1).find(Boolean)
  const sums = [
    ...(parts ? [`${figure} / ${parts}`] : []),
    // "My brother takes a quarter of it. What remains for me?"
    ...(isFraction && parts !== 2 && stays.test(message) ? [`${figure} - ${figure} / ${parts}`] : []),
    ...(times ? [`${figure} * ${times}`] : []),
    ...[...own, ...(goal ?? [])].flatMap((amount) => {
      if (isSameAmount(amount, value)) return []
      // "The new flat is 1200, and we share it by half. How much cheaper is that?"
      const size = amount / (parts ?? 1)
      const both = [figure, isOfYear ? `(${formatAmount(size)} * 12)` : formatAmount(size)]
      const isMore = (isOfYear ? size * 12 : size) > value
      if (setsOff.test(message)) return (isMore ? both.toReversed() : both).join(' - ')
      return adds.test(message) ? both.join(' + ') : []
    }),
  ]
  // "What should we set aside every month?"
  if (isOfYear && monthlyWordsPattern.test(message)) sums.push(`${figure} / 12`)
  const sign = dearer.test(message) ? 'plus' : cheaper.test(message) || stays.test(message) ? 'minus' : ''
  const shares = Array.from(inDigits.matchAll(percent), ([, share]) =>
    sign ? `${figure} ${sign} ${share}%` : `${share}% of ${figure}`,
  )
  if (isOfYear || !aYear.test(message)) return [...shares, ...sums]
  return [...shares, ...(sums.length > 0 ? sums.map((sum) => `(${sum}) * 12`) : [`${figure} * 12`])]
}

/** Among how many it is shared, as this message tells or one before: "there are three of us", "so what does each pay?" */
function sharersIn(message: string, before: readonly string[]): number | undefined {
  const told = forEach.test(message) ? before.map((each) => amountsInDigits(each.toLowerCase())) : []
  const [number] = [message, ...told].flatMap((text) => {
    return [sharing, people].flatMap((pattern) => pattern.exec(text)?.slice(1).find(Boolean) ?? [])
  })
  const others = number === undefined ? 1 : Number(number) || valueOfWords(number)
  // "Between me and my two roommates"
  if (meToo.test(message) && (number !== undefined || splits.test(message))) return others + 1
  return number === undefined ? undefined : others
}

export const aYear: RegExp = words(
  '(a|per|each|every|one|1|whole|full|the) (year|yr|annum)|yearly|annually|(12|twelve) months',
)
const setsOff = words(
  'left|remains?|remaining|ow(e|ed|ing)|after|under|without|minus|off',
  'need|missing|short|far|more|less|cheaper|differen(ce|t)|instead|stays?|keep|worth',
  'for me|my (part|share|half)',
  // "If I take 1500 from it", "what would I save?"
  '(take|taking|took|draw|pull) .* (from|out)',
  '(what|how much) .* sav(e|es|ed|ing)',
)
const lacks = words('far|short|missing|enough|worth|to go|get there')
const adds = words('rais(e|ed|es|ing)|add|adding|plus|put|save|saved|together|total')
export const inPercent: RegExp = words('(how (many|much)|what|in|as|a) (percent|percentage|%)')
const splits = words('split|share|divided?|between')
const meToo = words('me and', 'and (me|i|myself)')
const aNumber = `\\b(\\d\\d?|${numberWordsPattern})\\b(?![.,]?\\d)`
const sharing = new RegExp(`\\b(?:split|share[ds]?|divided?|over|among|between)\\b.*?${aNumber}`)
const people = new RegExp(
  `${aNumber} (?:people|persons|friends|adults|heads|ways|of us)\\b|\\bwe(?:['’]re| are| were) ${aNumber}`,
)
const forEach = words(
  'each( (one|person))? (of us)?|(per|a) (head|person)|my (share|part)|everyone|everybody',
)
// "Times 12", "five months of it", "I get two of those"
const timesOver = new RegExp(
  `(?:\\b(?:x|times)|[×*]) ?${aNumber}|${aNumber} (?:months? of|of (?:those|these|them))\\b`,
)
const doubled = words('doubled?|twice (that|as much|the)')
const byQuarter = /\d (?:a|per|each|every) quarter\b/
const dearer = words('more|dearer|expensive|up|higher|rises?|raised?|increases?|on top')
const cheaper = words('less|cheaper|off|down|lower|discount|drops?|cut')
const stays = words('left|remains?|after|stays?|keep')
const percent = /(\d+(?:[.,]\d+)?)\s?(?:%|percent|per cent)/gi

/** The amounts of a message, with or without their currency. A year is none. */
export function amountsIn(message: string): number[] {
  const text = amountsInDigits(message.toLowerCase())
  const marked = moneyMentions(text, { bare: true }).map(({ value }) => value)
  const bare = Array.from(text.matchAll(bareNumber), ([number]) => Number(number))
  const named = [amountNamed(text) ?? []].flat()
  const found = new Set([...marked, ...named, ...bare.filter((value) => value < 2010 || value > 2040)])
  return [...found].slice(0, 2)
}

const bareNumber = /(?<![\d.,:/-])\d{2,7}(?![\d.,:/%-]*\d|%| ?percent)/g
