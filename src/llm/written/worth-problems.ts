import type { Problem } from './problem-figures.ts'
import { marked, money, percentText, plainNumber, told, type WordProblem } from './problem-text.ts'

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
  // "Shares for $500" may be what all of them cost.
  if (/\bN (?:[a-z]+ )+(?:for|worth) M(?! (?:each|apiece|a share|per share)\b)/.test(text)) return null
  // In "paid $400 now $520" the "now" is that of the second.
  const now =
    told(problem, amounts, {
      before:
        /\b(?:now|currently|today|trad(?:e|es|ing)|worth|sold|sell)\b(?!.*\b(?:bought|paid|cost)\b)[^,]*$/,
    }) ?? told(problem, amounts, { behind: /^ (?:now|today)\b/ })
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
  if (!/^M{2,}$/.test(marks) || !/\bnet worth\b/.test(text) || !areParted(text)) return null
  let wasDebt: boolean | null = null
  const owes = figures.map((_, at) => {
    const words = wordsOf(problem, at)
    if (debt.test(words)) wasDebt = true
    else if (owned.test(words)) wasDebt = false
    return wasDebt
  })
  if (owes.includes(null)) return null
  const sum = (isDebt: boolean) =>
    figures.reduce((total, { value }, at) => (owes[at] === isDebt ? total + value : total), 0)
  return `Assets ${money(problem, sum(false))} minus debts ${money(problem, sum(true))} = net worth ${money(problem, sum(false) - sum(true))}.`
}

const parting = /[,;.:]|\b(?:and|but|with|minus)\b/

/** "Rent $1,500 food $600": whose name is "food"? */
function areParted(text: string): boolean {
  return (text.match(/M[^A-Z]*(?=M)/g) ?? []).every((between) => parting.test(between))
}

/** What is said about one of several amounts: a name belongs to the one before it, and behind a comma or "and" to the next. */
function wordsOf({ text, figures }: Problem, at: number): string {
  const { place } = figures[at]
  const before = text.slice(at === 0 ? 0 : figures[at - 1].place + 1, place)
  const own = at === 0 ? before : before.slice(before.search(parting))
  const [behind] = text.slice(place + 1).split(/[A-Z?]/)
  return ` ${own} | ${behind.split(parting)[0]}`
}

const asksShare =
  /\b(?:what|which|how much) (?:share|percent|percentage|fraction|%|of (?:that|it|the total)) (?:of (?:that|it|the total|them) )?(?:is|was|are|does|goes to) (?:the |my )?([a-z'&-]+(?: [a-z'&-]+)?)(?: make up)?[\s?.!]*$/

/** "$500 in checking, $2,000 in savings, what share is checking?" */
export const shareOfTotal: WordProblem = (problem) => {
  const { text, marks, figures } = problem
  const [question, name] = asksShare.exec(text) ?? []
  if (!/^M{2,}$/.test(marks) || !question || !areParted(text)) return null
  const told = text.slice(0, -question.length)
  if (/\b(?:income|salary|earn|make|budget|total|owe)\b/.test(told)) return null
  const named = figures.filter((_, at) => wordsOf({ ...problem, text: told }, at).includes(` ${name}`))
  const total = figures.reduce((sum, { value }) => sum + value, 0)
  if (named.length !== 1 || total <= 0) return null
  const [{ value }] = named
  return `Total ${money(problem, total)}; ${money(problem, value)} ÷ ${money(problem, total)} = ${percentText((value / total) * 100)}.`
}
