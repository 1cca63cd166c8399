/*
 * Solves short word problems about prices by pattern and answers with the written-out sum. Each
 * solver first checks which kinds of figures occur, through the letters in marks, and then the
 * wording of the text, where those letters stand in place of the figures. A solver returns null as
 * soon as the shape or the wording does not fit, so a doubtful problem gets no answer from it.
 */
import { askedUnit, marked, money, oneOfEach, plainNumber, told, type WordProblem } from './problem-text.ts'
import { betweenUnits, byTime } from './time-units.ts'

/**
 * Anchored at the start because it is tested on what follows an amount. The closing lookahead
 * keeps it from matching only the front part of a longer word.
 */
const forOne = /^ (?:each|apiece|a head|a piece|a pop|per [a-z]+|an? [a-z]+|\/ ?[a-z]+)(?![a-z])/
const asksForOne =
  /\b(?:each|apiece|a head|per|average|(?:for|does|is|was) (?:one|a single))\b|\bhow much (?:is|was) (?:one|an?)\b/
/**
 * The narrower list, used when the amount has a time unit. Words such as "each" or "pays" are then
 * not enough to divide it.
 */
const dividing = /\b(?:split|splitting|share|shared|sharing|divided?|between|among)\b/
const sharing =
  /\b(?:split|splitting|share|shared|sharing|divided?|between|among|each|per person|a head|for W|mine|my share|pays?|owes?|ways)\b/

/** "$240 between 5 people"; "5 people, $62 each". */
export const amongPeople: WordProblem = (problem) => {
  const { text, marks } = problem
  if (marks !== 'MW' && marks !== 'RW') return null
  const [amount, people] = [marked(problem, 'M', 'R')[0], marked(problem, 'W')[0].value]
  // Also keeps the division below from running with zero people.
  if (people < 1) return null
  if (told(problem, [amount], { behind: forOne })) {
    return /\bsplit|\bdivide/.test(text)
      ? null
      : `${people} × ${money(problem, amount.value)} = ${money(problem, people * amount.value)}${byTime(amount.unit)}.`
  }
  // "$20 a month for 10 people" may be what each of them pays.
  if (!(amount.unit ? dividing : sharing).test(text)) return null
  return `${money(problem, amount.value)} ÷ ${people} = ${money(problem, amount.value / people)} each${byTime(amount.unit)}.`
}

/** "6 coffees at $4.85", "$2.75 a ride, 44 rides"; "$60 for 4 tickets, how much per ticket". */
export const priceAndCount: WordProblem = (problem) => {
  const { text, marks } = problem
  if (marks !== 'MN' && marks !== 'MT') return null
  const [{ value: price }, { value: count }] = [marked(problem, 'M')[0], marked(problem, 'N', 'T')[0]]
  // "6 hours at $33"
  if (marks === 'MT' && !/\bT (?:[a-z'-]+ ){0,3}at M\b/.test(text)) return null
  // The price is for one if such words follow it, or if the count leads to it, as in "6 coffees at
  // $4.85". A following "total" or "altogether" rules out the second way, since the amount is then
  // for the whole lot.
  const isForOne =
    told(problem, marked(problem, 'M'), { behind: forOne }) !== undefined ||
    /\b[NT] (?:[a-z'-]+ ){0,3}(?:at|@|x|costing|of) M(?! (?:total|altogether|in all))/.test(text)
  if (isForOne) return `${plainNumber(count)} × ${money(problem, price)} = ${money(problem, count * price)}.`
  // From here the price is for all of them, so a positive count and a wording that links the two
  // are required.
  if (
    count <= 0 ||
    !/\bM (?:[a-z'-]+ ){0,3}(?:for|on|across|over) N\b|\bN (?:[a-z'-]+ ){0,3}(?:for|cost|costs?|were|was|are) M\b/.test(
      text,
    )
  )
    return null
  // "$60 for 4 tickets" gives 60 ÷ 4 = 15, but only when the question asks about one.
  return asksForOne.test(text)
    ? `${money(problem, price)} ÷ ${plainNumber(count)} = ${money(problem, price / count)} each.`
    : null
}

const adding = /\b(?:sum|plus|total|altogether|all together|together|add|added|in all|combined|add up)\b/
const average = /\b(?:average|avg|mean)\b/
/**
 * Any of these words suggests something other than a plain sum, such as a difference, a debt or a
 * rate, so the list is left alone.
 */
const unlike =
  /\b(?:owe|owed|debts?|loan|earn|make|income|salary|save|saved|left|refund|back|goal|difference|than|net|was|now|worth|percent|share|fraction|percentage|from|how long|when|off|each|per)\b|%/

/** "The sum of $120, $45 and $18.50"; their average. */
export const sumOfList: WordProblem = (problem) => {
  const { text, marks, figures } = problem
  if (!/^(?:M{2,}|R{2,})$/.test(marks) || unlike.test(text)) return null
  const isAverage = average.test(text)
  // Exactly one of the two readings must be asked for: neither or both gives null. Amounts with
  // different time units are not added.
  if (isAverage === adding.test(text) || figures.some(({ unit }) => unit !== figures[0].unit)) return null
  // Others are merely mentioned.
  const gaps = text.match(/[MR][^A-Z]*(?=[MR])/g) ?? []
  // Each gap between neighbouring amounts needs a comma, "and", "plus" or a similar joiner to
  // count as one list.
  if (!gaps.every((gap) => /[,&+;]|\band\b|\bplus\b/.test(gap))) return null
  // 120 + 45 + 18.50 is 183.50; for an average that total is divided by the 3 figures.
  const total = figures.reduce((sum, { value }) => sum + value, 0)
  const sum = `${figures.map(({ value }) => money(problem, value)).join(' + ')} = ${money(problem, total)}`
  const unit = byTime(figures[0].unit)
  return isAverage
    ? `${sum}; ÷ ${figures.length} = ${money(problem, total / figures.length)}${unit} on average.`
    : `${sum}${unit}.`
}

/** "$240 last year for 4 subscriptions, how much each a month" */
export const eachByTime: WordProblem = (problem) => {
  const { text, marks } = problem
  const asked = askedUnit(problem)
  if (!/^(?:MN|NR)$/.test(marks) || !asked || !asksForOne.test(text)) return null
  if (!/\b[MR] (?:[a-z'-]+ ){0,3}(?:for|on|across|over) N\b/.test(text)) return null
  const [amount] = marked(problem, 'M', 'R')
  const [{ value: count }] = oneOfEach(problem, 'N')
  // Without a unit on the amount, words such as "last year" supply it; no other period is read
  // from the text.
  const unit = amount.unit ?? (/\b(?:last|this|one|whole) year\b/.test(text) ? 'year' : undefined)
  // An amount already in the asked unit needs no conversion and is not handled here, nor is
  // anything by the hour.
  if (!unit || unit === asked || unit === 'hour' || asked === 'hour' || count <= 0) return null
  // The steps show the conversion in the answer and the factor carries it out: $240 a year for 4,
  // asked by the month, is 240 ÷ 12 ÷ 4 = 5 each.
  const { factor, steps } = betweenUnits(unit, asked)
  return `${money(problem, amount.value)}${steps} ÷ ${plainNumber(count)} = ${money(problem, (amount.value * factor) / count)}${byTime(asked)} each.`
}
