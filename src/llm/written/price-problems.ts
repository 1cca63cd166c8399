import { marked, money, percentText, plainNumber, told, type WordProblem } from './problem-text.ts'

const forOne = /^ (?:each|apiece|a head|a piece|a pop|per [a-z]+|an? [a-z]+|\/ ?[a-z]+)(?![a-z])/
const asksForOne =
  /\b(?:each|apiece|a head|per|average|(?:for|does|is|was) (?:one|a single))\b|\bhow much (?:is|was) (?:one|an?)\b/
const sharing =
  /\b(?:split|splitting|share|shared|sharing|divided?|between|among|each|per person|a head|for W|pays?|owes?|ways)\b/

/** "$240 between 5 people"; "5 people, $62 each". */
export const amongPeople: WordProblem = (problem) => {
  const { text, marks } = problem
  if (marks !== 'MW' && marks !== 'RW') return null
  const [amount, people] = [marked(problem, 'M', 'R')[0], marked(problem, 'W')[0].value]
  if (people < 1) return null
  const byTime = amount.unit ? ` a ${amount.unit}` : ''
  if (told(problem, [amount], { behind: forOne })) {
    return /\bsplit|\bdivide/.test(text)
      ? null
      : `${people} × ${money(problem, amount.value)} = ${money(problem, people * amount.value)}${byTime}.`
  }
  if (!sharing.test(text)) return null
  return `${money(problem, amount.value)} ÷ ${people} = ${money(problem, amount.value / people)} each${byTime}.`
}

/** "6 coffees at $4.85", "$2.75 a ride, 44 rides"; "$60 for 4 tickets, how much per ticket". */
export const priceAndCount: WordProblem = (problem) => {
  const { text, marks } = problem
  if (marks !== 'MN' && marks !== 'MT') return null
  const [{ value: price }, { value: count }] = [marked(problem, 'M')[0], marked(problem, 'N', 'T')[0]]
  // "6 hours at $33"
  if (marks === 'MT' && !/\bT (?:[a-z'-]+ ){0,3}at M\b/.test(text)) return null
  const isForOne =
    told(problem, marked(problem, 'M'), { behind: forOne }) !== undefined ||
    /\b[NT] (?:[a-z'-]+ ){0,3}(?:at|@|x|costing|of) M(?! (?:total|altogether|in all))/.test(text)
  if (isForOne) return `${plainNumber(count)} × ${money(problem, price)} = ${money(problem, count * price)}.`
  if (
    count <= 0 ||
    !/\bM (?:[a-z'-]+ ){0,3}(?:for|across|over) N\b|\bN (?:[a-z'-]+ ){0,3}(?:for|cost|costs?|were|was|are) M\b/.test(
      text,
    )
  )
    return null
  return asksForOne.test(text)
    ? `${money(problem, price)} ÷ ${plainNumber(count)} = ${money(problem, price / count)} each.`
    : null
}

/** "3 at $19.99 and 2 at $5" */
export const severalPrices: WordProblem = (problem) => {
  const { text, figures, marks } = problem
  if (!/^(?:MMNN|MMMNNN|MMMMNNNN|MMWW|MMNW)$/.test(marks)) return null
  const pairs = [...text.matchAll(/\b[NW] (?:[a-z'-]+ ){0,3}(?:at|for|@|x|of) M( each| apiece)?/g)]
  if (pairs.length * 2 !== figures.length) return null
  // "2 for $5" is what both cost.
  if (pairs.some(([pair, each]) => / for M/.test(pair) && !each)) return null
  const products = pairs.map((_, at) => [figures[2 * at].value, figures[2 * at + 1].value])
  const total = products.reduce((sum, [count, price]) => sum + count * price, 0)
  return `${products.map(([count, price]) => `${plainNumber(count)} × ${money(problem, price)}`).join(' + ')} = ${money(problem, total)}.`
}

const adding = /\b(?:sum|plus|total|altogether|all together|together|add|added|in all|combined|add up)\b/
const average = /\b(?:average|avg|mean)\b/
const unlike =
  /\b(?:owe|owed|debts?|loan|earn|make|income|salary|save|saved|left|refund|back|goal|difference|than|net|was|now|worth|percent|from|how long|when|off|each|per)\b|%/

/** "The sum of $120, $45 and $18.50"; their average. */
export const sumOfList: WordProblem = (problem) => {
  const { text, marks, figures } = problem
  if (!/^(?:M{2,}|R{2,})$/.test(marks) || unlike.test(text)) return null
  const isAverage = average.test(text)
  if (isAverage === adding.test(text)) return null
  if (figures.some(({ unit }) => unit !== figures[0].unit)) return null
  // Amounts that are merely mentioned are no list.
  const gaps = text.match(/[MR][^A-Z]*(?=[MR])/g) ?? []
  if (!gaps.every((gap) => /[,&+;]|\band\b|\bplus\b/.test(gap))) return null
  const unit = figures[0].unit ? ` a ${figures[0].unit}` : ''
  const total = figures.reduce((sum, { value }) => sum + value, 0)
  const sum = `${figures.map(({ value }) => money(problem, value)).join(' + ')} = ${money(problem, total)}`
  return isAverage
    ? `${sum}; ÷ ${figures.length} = ${money(problem, total / figures.length)}${unit} on average.`
    : `${sum}${unit}.`
}

const having =
  /\b(?:have|had|started? with|begin with|budget(?: is| of)?|got|earn|make|income(?: is| of)?|paycheck(?: is| of)?)(?: an?| about)? $/

/** "I have $500 and spend $120 and $45, what's left?" */
export const whatIsLeft: WordProblem = (problem) => {
  const { text, marks, figures } = problem
  if (!/^(?:M{2,}|R{2,})$/.test(marks) || !/\b(?:left|remains?|remaining|leftover|left over)\b/.test(text))
    return null
  if (
    !/\b(?:spend|spent|pay|paid|costs?|rent|bills)\b/.test(text) ||
    /\b(?:back|owe|each|refund|percent|save)\b|%/.test(text)
  )
    return null
  const whole = told(problem, figures, { before: having, behind: /^ (?:income|salary|paycheck|budget)\b/ })
  if (!whole || figures.some(({ unit }) => unit !== whole.unit)) return null
  const others = figures.filter((figure) => figure !== whole)
  if (told(problem, others, { before: having })) return null
  const left = others.reduce((rest, { value }) => rest - value, whole.value)
  return `${[whole, ...others].map(({ value }) => money(problem, value)).join(' − ')} = ${money(problem, left)}${whole.unit ? ` a ${whole.unit}` : ''}.`
}

/** "The difference between $80 and $65", "how much more is $80 than $65". */
export const difference: WordProblem = (problem) => {
  const { text, marks } = problem
  if (marks !== 'MM') return null
  const [first, second] = marked(problem, 'M')
  if (/\bsubtract M from M\b/.test(text)) {
    return `${money(problem, second.value)} − ${money(problem, first.value)} = ${money(problem, second.value - first.value)}.`
  }
  if (
    !/\bdifference between M and M\b|\bhow much (?:more|less|cheaper|higher|lower) is (?:an? )?M (?:[a-z]+ ){0,2}than M\b/.test(
      text,
    )
  )
    return null
  const [other, one] = [first.value, second.value].sort((a, b) => a - b)
  return `${money(problem, one)} − ${money(problem, other)} = ${money(problem, one - other)}.`
}

/** "I bought 20 shares at $31 and they are now $44", "I paid $400 for it and it is now worth $520". */
export const gain: WordProblem = (problem) => {
  const { text, marks } = problem
  if (marks !== 'MMN' && marks !== 'MM') return null
  const amounts = marked(problem, 'M')
  const isOfShares = marks === 'MMN'
  if (
    isOfShares
      ? !/\bN (?:[a-z]+ )?(?:shares?|stocks?|coins?)\b/.test(text)
      : !/\b(?:gain|loss|lose|lost|profit|made or lost|up or down|unrealized)\b/.test(text)
  )
    return null
  const now = told(problem, amounts, {
    before: /\b(?:now|currently|today|trad(?:e|es|ing)|worth|sold|sell)\b[^,]*$/,
    behind: /^ (?:now|today)\b/,
  })
  const cost = told(problem, amounts, {
    before: /\b(?:bought|purchased?|paid|cost|invested|at|for) (?:[a-z]+ )*$/,
  })
  const bought = cost === now ? amounts.find((amount) => amount !== now) : cost
  if (!now || !bought || now === bought || !/\b(?:bought|purchased?|paid|cost|invested)\b/.test(text))
    return null
  const count = isOfShares ? marked(problem, 'N')[0].value : 1
  const change = (now.value - bought.value) * count
  const outcome = `a ${change < 0 ? 'loss' : 'gain'} of ${money(problem, Math.abs(change))}`
  if (isOfShares) {
    return `(${money(problem, now.value)} − ${money(problem, bought.value)}) × ${plainNumber(count)} shares = ${outcome} (unrealized).`
  }
  if (bought.value <= 0) return null
  return `${money(problem, now.value)} − ${money(problem, bought.value)} = ${outcome}, ${percentText((Math.abs(change) / bought.value) * 100)} of what you paid.`
}

const debt = /\b(?:owe|owed|debts?|loans?|mortgage|cards?|liabilit\w*)\b/
const owned = /\b(?:have|own|has|with|savings|worth|saved|cash|house|car|investments?|checking|assets?)\b/

/** "I own a $300,000 house, owe $210,000 on it and have $15,000 saved, net worth?" */
export const netWorth: WordProblem = (problem) => {
  const { text, marks, figures } = problem
  if (!/^M{2,}$/.test(marks) || !/\bnet worth\b/.test(text)) return null
  let wasDebt: boolean | null = null
  const owes = figures.map(({ place }, at) => {
    const start = at === 0 ? 0 : figures[at - 1].place + 1
    // A name belongs to the amount before it; behind a comma, a point or "and" to the next.
    const before = text.slice(start, place).replace(at === 0 ? /^$/ : /^.*?(?:[,;.:]|\band\b|\bbut\b|$)/, '')
    const after = /^[^A-Z,;.]*?(?=[A-Z,;.?]| and | but |$)/.exec(text.slice(place + 1))?.[0] ?? ''
    if (debt.test(after) || debt.test(before)) wasDebt = true
    else if (owned.test(after) || owned.test(before)) wasDebt = false
    return wasDebt
  })
  if (owes.includes(null)) return null
  const sum = (isDebt: boolean) =>
    figures.reduce((total, { value }, at) => (owes[at] === isDebt ? total + value : total), 0)
  return `Assets ${money(problem, sum(false))} minus debts ${money(problem, sum(true))} = net worth ${money(problem, sum(false) - sum(true))}.`
}
