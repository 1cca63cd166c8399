/**
 * A reply that is right: all of its figures and names are told, and none of `not`. "|" stands between those of which one is
 * enough. `talk` is a short word to who has asked nothing, and `text` explains something.
 */
type Right = {
  kind: 'answer' | 'text' | 'talk' | 'declines' | 'asks back'
  figures?: string[]
  names?: string[]
  not?: string[]
  /** How the answer begins, where it is known to the letter. */
  text?: string
}

/** What a person asked, and the replies that are right. */
export type Asked = Right & { ask: string; or?: Right[] }

type Reply = { text: string; path: string }

export function isRight(asked: Asked, reply: Reply): boolean {
  const said = read(reply)
  return [asked, ...(asked.or ?? [])].some((right) => fits(right, said))
}

// Digits in groups of three, as any region sets them apart ("1,234.50", "1.234,50"), or in none.
const grouped = String.raw`[1-9]\d{0,2}(?:[.,'\u00a0\u202f]\d{3})+(?!\d)`
const number = String.raw`(?<![\d.,])(?:${grouped}(?:[.,]\d{1,2}(?!\d))?|\d+(?:[.,]\d+)?)`
const mark = String.raw`(?:[$€¥￥円]|\b(?:EUR|USD|JPY|euros?|dollars?|yen)\b)`
// A mark that touches the next number belongs to that one: "in May 2026 ¥5,000".
const moneyPattern = String.raw`(${mark})[\s-]{0,2}(${number})|(${number})\s?(${mark})(?!\d)`
const percentPattern = String.raw`(${number})\s?(?:%|percent|per cent)`
const monthName =
  '(?:January|February|March|April|May|June|July|August|September|October|November|December|Jan|Feb|Mar|Apr|Jun|Jul|Aug|Sep|Oct|Nov|Dec)'
const datePattern = String.raw`\b\d{4}[-/]\d\d?(?:[-/]\d\d?)?\b|\b\d\d?\.\d\d?\.\d{4}\b|\b${monthName}\.? \d{1,2}(?:, \d{4})?\b|\b\d{1,2}\.? ${monthName}\b|\b(?:19|20)\d\d\b`
const countWords = 'no one two three four five six seven eight nine ten eleven twelve'.split(' ')

const refusals =
  /\b(?:not in your ledger|cannot|can't|could not|couldn't|do(?:es)? not (?:know|guess|hold|keep|have|change|make|move)|(?:there is|orvel has) no (?:account|category|merchant|target)|has no \w+ (?:called|figures)|no market data|not sure|not certain|nothing is imported)\b/i
/** A sentence such as "No spending in May." */
const saysNone = /(?:^|[.!?:]\s+)(?:no|nothing|none)\b/i

type Money = { currency: string; digits: string }
type Said = {
  plain: string
  money: Money[]
  percents: string[]
  counts: string[]
  asks: boolean
  declines: boolean
  path: string
}

function read({ text, path }: Reply): Said {
  const plain = text.normalize('NFC').replace(/[’‘]/g, "'").replace(/[−–]/g, '-')
  const percents = Array.from(plain.matchAll(new RegExp(percentPattern, 'gi')), ([, found]) =>
    digitsOf(found),
  )
  // Counts are looked for in the sentences alone: a table has numbers of all kinds.
  const rest = plain
    .split(/\n\s*\|/)[0]
    .replace(new RegExp(`${moneyPattern}|${percentPattern}`, 'gi'), ' ')
    .replace(new RegExp(datePattern, 'g'), ' ')
  const inWords = (rest.toLowerCase().match(/\b[a-z]+\b/g) ?? []).flatMap((word) => {
    if (word === 'once' || word === 'twice') return word === 'once' ? '1' : '2'
    return countWords.includes(word) ? String(countWords.indexOf(word)) : []
  })
  return {
    ...{ plain, money: moneyIn(plain), percents, path },
    counts: [...Array.from(rest.matchAll(new RegExp(number, 'g')), ([found]) => digitsOf(found)), ...inWords],
    asks: path === 'clarify',
    declines: ['decline', 'clarify', 'capability', 'live-data'].includes(path) || refusals.test(plain),
  }
}

/** The digits of a number as JavaScript reads them. */
function digitsOf(text: string): string {
  const [whole] = new RegExp(`^${grouped}`).exec(text) ?? ['']
  return whole.replace(/\D/g, '') + text.slice(whole.length).replace(',', '.')
}

function moneyIn(text: string): Money[] {
  return Array.from(text.matchAll(new RegExp(moneyPattern, 'gi')), ([found, , after, before]) => ({
    currency: /€|eur/i.test(found) ? '€' : /[¥￥円]|yen|jpy/i.test(found) ? '¥' : '$',
    digits: digitsOf(after ?? before),
  }))
}

function fits({ kind, figures = [], names = [], not = [], text = '' }: Right, said: Said): boolean {
  const isFriendly = said.path === 'smalltalk' && !/^I (?:only|read|am sorry)\b/.test(said.plain)
  if (kind === 'talk' && !isFriendly) return false
  const isOpen = figures.length + names.length + text.length === 0
  const isReply = !said.asks || kind === 'asks back' || kind === 'declines'
  // Whoever wants something explained is not helped by any figure, nor by a friendly word.
  const isExplained = said.path !== 'query' && !/^(?:Noted|You are welcome)\./.test(said.plain)
  // How a figure came about states it once more, and is no answer to who asked for it.
  const isWorking = said.plain.startsWith('Here is how it was worked out') && kind !== 'text'
  if (isWorking && !names.some((name) => name.includes('worked out'))) return false
  if (isOpen && (!isReply || (kind === 'text' && !isExplained))) return false
  if ((kind === 'asks back' && !said.asks) || (kind === 'declines' && !said.declines)) return false
  return (
    said.plain.startsWith(text) &&
    figures.every((figure) => figure.split('|').some((one) => hasFigure(said, one))) &&
    names.every((name) => hasName(said.plain, name)) &&
    !not.some((name) => hasName(said.plain, name))
  )
}

function hasFigure(said: Said, figure: string): boolean {
  const [amount] = moneyIn(figure)
  if (amount) {
    if (Number(amount.digits) === 0 && saysNone.test(said.plain)) return true
    return said.money.some(({ currency, digits }) => {
      return currency === amount.currency && isSame(digits, Number(amount.digits))
    })
  }
  const value = Number(digitsOf(figure.replace('%', '')))
  return (figure.endsWith('%') ? said.percents : said.counts).some((digits) => isSame(digits, value))
}

/** An answer may round to what it shows: "613 €" and "612,60 €" are one figure, "612,50 €" is another. */
function isSame(digits: string, value: number): boolean {
  const decimals = digits.split('.')[1]?.length ?? 0
  return Math.abs(Number(digits) - value) <= 0.5 / 10 ** decimals + 1e-9
}

/** Whole words, in any case; "May" with its capital. Japanese is written without blanks. */
function hasName(text: string, name: string): boolean {
  return name.split('|').some((one) => {
    const pattern = one.replace(/[.*+?^${}()|[\]\\]/g, '\\$&')
    if (/[\p{Script=Han}\p{Script=Hiragana}\p{Script=Katakana}]/u.test(one)) return text.includes(one)
    return new RegExp(`(?<![\\p{L}\\d])${pattern}(?![\\p{L}\\d])`, one === 'May' ? 'u' : 'iu').test(text)
  })
}
