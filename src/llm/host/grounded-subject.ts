import type { EarlierReading } from './reader-prompt.ts'
import { parseReaderQuery, type ReaderQuery } from './reader-query.ts'

/**
 * Whether the person has spoken of the merchant or account that a reading is about, now or just before. A small model
 * picks one from its list also where none was meant.
 */
export function isQuerySubjectGrounded(
  { act, measure, subject, subject_kind: kind }: ReaderQuery,
  question: string,
  earlier: readonly EarlierReading[],
): boolean {
  const isName = subject !== '' && (kind === 'merchant' || kind === 'account')
  if (act !== 'lookup' || !isName || measure === 'income') return true
  const before = earlier.at(-1)
  const last = before && parseReaderQuery(before.json)
  const said = subjectWords(`${question} ${before?.question ?? ''} ${last?.subject ?? ''}`)
  if (subjectWords(subject).some((word) => said.some((other) => subjectWordsMatch(word, other)))) return true
  const isOther = kind === 'account' && last?.subject_kind === 'account' && last.subject !== subject
  return isOther && /\b(?:other|another|second)\b/i.test(question)
}

/** The words of a text that can tell a name from others. */
export function subjectWords(text: string): string[] {
  const words = text.toLowerCase().match(/[\p{L}\p{N}]{3,}/gu) ?? []
  return words.filter((word) => !subjectStopWords.has(word))
}

const subjectStopWords = new Set(
  'the and for with from inc llc pmt payment payments card account bank des ppd ach online store shop my our'.split(
    ' ',
  ),
)

function subjectWordsMatch(one: string, other: string): boolean {
  const hasSameStart = one.length > 3 && other.length > 3 && one.slice(0, 4) === other.slice(0, 4)
  return (
    one === other ||
    hasSameStart ||
    subjectSynonymGroups.some((group) => group.includes(one) && group.includes(other))
  )
}

const subjectSynonymGroups = [
  ['house', 'home', 'mortgage'],
  ['car', 'auto', 'vehicle'],
  ['card', 'credit', 'visa', 'mastercard', 'amex'],
  ['pharmacy', 'drug', 'drugstore', 'chemist'],
  ['savings', 'saver'],
  ['checking', 'current'],
]
