import type { Span } from '../../host/message-reader.ts'
import type { HeardMessage, Sentence } from './heard-message.ts'

/** A message in fewer words that ask the same: how much of it a rule can read is not known before it is tried. */
export function shorterMessages(message: string, { asking, beside }: HeardMessage): string[] {
  const asked = inFull(withLent(asking, beside))
  return [...new Set([asked, fromQuestion(asked, asking.reading.spans), inFull(message)])]
}

/** The sentence that asks, with the names and times of the others that it points to. */
function withLent({ text, reading }: Sentence, beside: readonly Sentence[]): string {
  const isLent = ({ kind }: Span) =>
    (pointing.test(text) || reading.carries.includes(kind)) && !reading.spans.some((own) => own.kind === kind)
  const lent = beside.flatMap((other) =>
    other.reading.spans.filter(isLent).map((span) => withPreposition(other.text, span)),
  )
  if (lent.length === 0) return text
  const end = text.endsWith('?') ? '?' : ''
  return `${[text.replace(/[\s?.!,]+$/, ''), ...lent].join(' ')}${end}`
}

/** A word that stands for something said elsewhere. */
export const pointing = /\b(?:it|that|this|there|them|those|these|they)\b(?! (?:month|year|week))/i

function withPreposition(text: string, { at, end, kind }: Span): string {
  const name = text.slice(at, end)
  const before = /\b(?:at|in|on|for|from|to|before|after|since|with)\s+(?:(?:the|my|our)\s+)?$/i.exec(
    text.slice(0, at),
  )
  if (/^(?:from|before|after|since|on|in|last|this|yesterday)\b/i.test(name)) return name
  return (before?.[0] ?? (kind === 'thing' ? 'for ' : '')) + name
}

/** "I merely wish to know how much …" begins with the "how". */
function fromQuestion(text: string, named: readonly Span[]): string {
  const start = text.search(
    /\b(?:(?:since|for|at|on|in|to) )?(?:how|what|which|when|where|who|did|does|show|list)\b/i,
  )
  const opening = text.slice(0, Math.max(0, start))
  const isNeeded = changesFigure.test(opening) || named.some((span) => opening.includes(span.text))
  return isNeeded ? text : text.slice(opening.length)
}

/** "Leaving that one aside, what is the total?" needs its beginning, and so does "by how much?" */
const changesFigure = /\b(?:without|except|leav\w+|aside|apart|not|but|only|if|by|instead|minus)\b/i

/** What people write short, as the rules know it. */
const shortForms: readonly (readonly [RegExp, string])[] = [
  [/\byrs?\b/gi, 'year'],
  [/\b(?:mths?|mos?)\b/gi, 'month'],
  [/\bwks?\b/gi, 'week'],
  [/\brn\b/gi, 'right now'],
  [/\b(?:pls|plz)\b/gi, 'please'],
  [/\bavg\b/gi, 'average'],
  [/\bacc(?:t|ts|s)?\b/gi, 'account'],
  [/\bw\/o\b/gi, 'without'],
  [/\bsubs\b/gi, 'subscriptions'],
  [/\babt\b/gi, 'about'],
  [/\b(?:idk|omg|lol|tbh|btw|smh|ngl)\b/gi, ''],
  [/\p{Extended_Pictographic}/gu, ''],
]

export function inFull(message: string): string {
  const text = shortForms.reduce((left, [short, full]) => left.replace(short, full), message)
  return text.replace(/\s+/g, ' ').trim()
}
