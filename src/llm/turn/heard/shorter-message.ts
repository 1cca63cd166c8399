import type { Reading, Span } from '../../host/message-reader.ts'
import { timeWord } from '../../reader/month-words.ts'
import type { HeardMessage, Sentence } from './heard-message.ts'

/** A message in fewer words that ask the same. */
export function shorterMessage({ asking, beside }: HeardMessage): string {
  return fromQuestion(inFull(withLent(asking, beside)), asking.reading)
}

/** The sentence that asks, with the names and times of the others that it points to. */
function withLent(asking: Sentence, beside: readonly Sentence[]): string {
  const { text } = asking
  const lent = beside.flatMap((other) =>
    lentBy(other, asking).map((span) => withPreposition(other.text, span)),
  )
  if (lent.length === 0) return text
  const end = text.endsWith('?') ? '?' : ''
  return `${[text.replace(/[\s?.!,]+$/, ''), ...lent].join(' ')}${end}`
}

/** The names and times of another sentence that the one that asks lacks, and points to. */
export function lentBy({ reading }: Sentence, { text, reading: asked }: Sentence): Span[] {
  if (!pointing.test(text) || !reading.spans.some(({ kind }) => kind === 'thing')) return []
  return reading.spans.filter(({ kind }) => !asked.spans.some((span) => span.kind === kind))
}

/** A word that stands for something said elsewhere. */
export const pointing = /\b(?:it|that|this|there|them|those|these|they|him|her)\b(?! (?:month|year|week))/i

function withPreposition(text: string, { at, end, kind }: Span): string {
  const name = text.slice(at, end)
  const before = /\b(?:at|in|on|for|from|to|before|after|since|with)\s+(?:(?:the|my|our)\s+)?$/i.exec(
    text.slice(0, at),
  )
  if (/^(?:from|before|after|since|on|in|last|this|yesterday)\b/i.test(name)) return name
  return (before?.[0] ?? (kind === 'thing' ? 'for ' : '')) + name
}

/** "I merely wish to know how much …" begins with the "how". What was named before it is never passed over. */
function fromQuestion(text: string, { spans }: Reading): string {
  const start = text.search(
    /\b(?:(?:since|for|at|on|in|to) )?(?:how|what|which|when|where|who|did|does|show|list)\b/i,
  )
  const before = text.slice(0, Math.max(start, 0))
  const isNeeded =
    changesFigure.test(before) || timeWord.test(before) || spans.some((span) => before.includes(span.text))
  return isNeeded ? text : text.slice(before.length)
}

/** "Leaving that one aside, what is the total?" needs its beginning, and so does "by how much?" */
const changesFigure = /\d|\b(?:without|except|leav\w+|aside|apart|not|but|only|if|by|instead|minus)\b/i

/** What people write short, as the rules know it. */
const shortForms: readonly (readonly [RegExp, string])[] = [
  [/\byrs?\b/gi, 'year'],
  [/\b(?:mths?|mos?)\b/gi, 'month'],
  [/\bwks?\b/gi, 'week'],
  [/\brn\b/gi, 'right now'],
  [/\b(?:pls|plz)\b/gi, 'please'],
  [/\bavg\b/gi, 'average'],
  [/\bacc(?:t|ts|s)?\b/gi, 'account'],
  [/\bcc\b/gi, 'credit card'],
  [/\bw\/o\b/gi, 'without'],
  [/\bsubs\b/gi, 'subscriptions'],
  [/\babt\b/gi, 'about'],
  [/\b(this|last) years\b/gi, '$1 year'],
  [/\b(?:idk|omg|lol|tbh|btw|smh|ngl)\b/gi, ''],
  [/\p{Extended_Pictographic}/gu, ''],
]

export function inFull(message: string): string {
  const text = shortForms.reduce((left, [short, full]) => left.replace(short, full), message)
  return text.replace(/\s+/g, ' ').trim()
}
