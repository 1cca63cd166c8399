import { percentTokens } from '../../budget/query/figures-in-text.ts'
import { pointingOrThere } from './pointing-words.ts'
import { tidy } from './question-text.ts'
import { salaryNouns, wordSet } from './reader-words.ts'
import { everywhere, words } from './wording.ts'

// Such a question has three parts in any order: that a share is wanted, of which whole, and what makes it up. The first
// two are known by their words; what stands around them is the third. Times are taken out before.

/** What part of all that came in, or of all that was spent, went somewhere. */
type ShareQuestion = {
  of: 'income' | 'spending'
  /** What makes it up, as written; empty for all that was spent, or for what was told before. */
  part: string
  /** "What percent of my income is that?" */
  pointsBack: boolean
  /** Whether the part came in itself, as a salary does. */
  isSource: boolean
  /** What the share is held against, in "is rent more than 30% of my income?" */
  bound?: { percent: number; isOver: boolean }
}

const incomeWords = `incomes?|pay|${salaryNouns}|earnings|take-?home (pay)?|take home (pay)?|money (that)? (came|comes|coming) in|money in|what (i|we) (earn|earned|make|made|get paid|bring home)`
const spendingWords =
  'spending|expenses|outgoings|expenditures?|costs|money|cash|budget|what (i|we) (spend|spent)|everything (i|we) (spend|spent)'
const ofAll =
  "((that (month|year|week)['’]?s|all|of|my|our|the|total|overall|whole|entire|monthly|yearly|annual|household|family|net|gross|combined|own|full)\\s+)*"

const whole = everywhere(
  `(of|from|out of) ${ofAll}((?<income>${incomeWords})|(?<spending>${spendingWords}))`,
  `(to|vs\\.?|versus|against|relative to|compared (to|with)|than) ${ofAll}(?<other>${incomeWords})`,
)
const share = everywhere(
  '(as|in)? (what|which|an?|the)? (percent|per cent|percentages?|pct|proportion|fraction|portion|(?<!ride )share|part|ratio|chunk|slice)',
  '(?<!\\d\\s*)%',
)

/** Whether a text asks for a part of something, in whatever words. */
export function asksForShare(text: string): boolean {
  return text.search(share) >= 0
}

const howMuch = words('how (much|big|large|many)')
const fractions: Readonly<Record<string, number>> = {
  half: 50,
  third: 100 / 3,
  quarter: 25,
  fifth: 20,
  tenth: 10,
}
const fraction = words(`(an?|one)? (?<name>${Object.keys(fractions).join('|')})`)
const over = words('more|over|above|exceeds?|higher|bigger|at least|past')
const under = words('less|under|below|lower|smaller|at most|within')
// The savings rate, the plan and a moved balance are told by others.
const otherAim = words(
  'sav(e|ed|es|ing|ings)|keep|kept|keeping|left|leftover|remain\\w*|aside|away|used|invest\\w*|should|by (month|category|merchant|account)',
)

// A share now and then is two of them.
const comparing = words(
  'than|versus|vs\\.?|bigger|higher|lower|smaller|chang\\w*|trend|over time|grow\\w*|grew|most|least|biggest',
)

/** Reads "what percent of my spending goes to rent?", "rent as a share of income"; null for all else. */
export function readShareQuestion(text: string): ShareQuestion | null {
  if (otherAim.test(text)) return null
  const [found] = text.matchAll(whole)
  if (!found?.groups) return null
  const { income, spending } = found.groups
  const of = spending === undefined ? 'income' : 'spending'
  const before = text.slice(0, found.index)
  const behind = text.slice(found.index + found[0].length)
  const told = percentIn(before)
  if (told) {
    const held = text.slice(0, told.start)
    const isOver = over.test(held)
    if (isOver === under.test(held)) return null
    const part = namesLeft(held.replace(over, ' ').replace(under, ' '), behind)
    return shareOf(of, part, `${held} | ${behind}`, { percent: told.percent, isOver })
  }
  if (comparing.test(`${before} | ${behind}`)) return null
  const isShare = text.search(share) >= 0
  const isPartOfWhole = howMuch.test(before) && (income ?? spending) !== undefined
  if (!isShare && !isPartOfWhole) return null
  return shareOf(
    of,
    namesLeft(before.replace(share, ' | '), behind.replace(share, ' | ')),
    `${before} | ${behind}`,
  )
}

const spent = words('spend|spent|spending|expenses|outgoings|goes out|went out|use up')
const fromSource = words('(come|comes|came|coming|is|was|are|were) from')

function shareOf(
  of: ShareQuestion['of'],
  part: string,
  around: string,
  bound?: ShareQuestion['bound'],
): ShareQuestion {
  const isAllSpent = of === 'income' && spent.test(around) && !pointingOrThere.test(around)
  const isSource = of === 'income' && fromSource.test(around)
  return { of, part, pointsBack: part === '' && !isAllSpent, isSource, ...(bound && { bound }) }
}

const ofThing = words(
  '(how (much|many|big)|percent|per cent|percentages?|pct|%|proportion|fraction|portion|(?<!ride )share|part) of (?<whole>\\S.*?) (?<verb>goes|go|went|gone|is|was|are|were|comes|came|did (i|we)|do (i|we)|has|have) (?<part>\\S.*)',
)

/** The same of one thing: "how much of my food was restaurants?" */
export function readShareOfThing(text: string): { whole: string; part: string } | null {
  const { whole = '', part = '' } = ofThing.exec(text)?.groups ?? {}
  if (otherAim.test(text) || comparing.test(text)) return null
  const names = { whole: namesLeft(whole), part: namesLeft(part.replace(share, ' | ')) }
  return names.part === '' || (names.whole === '' && !pointingOrThere.test(whole)) ? null : names
}

/** The one percentage of a text, in digits or as "half" and "a third". */
export function percentIn(text: string): { percent: number; start: number; end: number } | null {
  const [token, other] = percentTokens(text)
  if (token)
    return other || fraction.test(text) ? null : { percent: token.value, start: token.start, end: token.end }
  const found = fraction.exec(text)
  const percent = fractions[found?.groups?.name.toLowerCase() ?? '']
  return found && percent ? { percent, start: found.index, end: found.index + found[0].length } : null
}

/** A percentage of a figure that stands in the ledger: "what is 15% of my savings?" */
export function readPercentOfFigure(
  text: string,
): { percent: number /** As written: "a third". */; typed: string; figure: string } | null {
  const told = percentIn(text)
  if (!told || !asksAmount.test(text.slice(0, told.start))) return null
  const [, figure = ''] = figureBehind.exec(text.slice(told.end)) ?? []
  return figure === '' ? null : { percent: told.percent, typed: text.slice(told.start, told.end), figure }
}

const figureBehind =
  /^\s*of\s+(.*?)(?:,.*|\s+(?:aside|away|by|each|every|how much|what|a month|per month|into|in savings)\b.*)?[\s?.!]*$/is
const asksAmount =
  /^\s*(?:(?:and|so|ok|okay|then|now|please|show me|tell me|calculate|work out),?\s+)*(?:(?:what|how much)(?:['’]?s| is| was| are| would(?: be)?)?\s*|if (?:i|we) (?:\S+\s+){1,2})?$/i

/** The names that are left of the texts around the words that are known. */
export function namesLeft(...texts: string[]): string {
  return tidy(
    texts
      .flatMap((text) => text.split(/[|,;:?!]|\.(?!\S)/))
      .map(withoutSmallWords)
      .filter((text) => text !== '')
      .join(' '),
  )
}

const smallWords =
  wordSet(`and so ok okay but then now also please show me tell give what whats what's which how much many big large is was are were be been
  being am do does did has have had i we my our the a an it that this them there as in on at to for of from with by into towards toward during
  over since going goes go went gone spend spends spent spending take takes took taken up eat eaten ate make makes made use uses
  paid pay pays paying put come comes came cost costs costing account accounts represent represents equal equals about roughly
  currently usually normally typically would could get gets got getting buy buying bought total all 's than just only actually`)

function withoutSmallWords(text: string): string {
  const parts = text.split(/\s+/).filter(Boolean)
  const isSmall = (word: string | undefined) =>
    word !== undefined && smallWords.has(word.toLowerCase().replace('’', "'"))
  while (isSmall(parts[0])) parts.shift()
  while (isSmall(parts.at(-1))) parts.pop()
  return parts.join(' ')
}
