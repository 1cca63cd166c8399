import { spellingsOf } from '../../bridge/plain-letters.ts'
import { brandAliases } from '../../budget/names/known-merchants.ts'
import type { MerchantScope } from '../../budget/query/worksheet.ts'
import { isJapanese, isSpokenAs } from './japanese-names.ts'
import { spokenLetters } from './ledger-names.ts'
import {
  isPlainWord,
  longestName,
  type NameWord,
  nameLetters,
  nameWords,
  plainKey,
  runLetters,
} from './name-forms.ts'
import { blank, type Span, spanOf } from './text-spans.ts'

/**
 * Where a text names the merchants of a scope. That can be a part of their names, as in "jb hifi" for "JB HI FI 221", so
 * the longest run of words that stands in one of them counts.
 */
function findMerchant(text: string, { name, members = [] }: MerchantScope): Span | null {
  const names = [name, ...brandAliases(name), ...members.slice(0, mostMembers)]
    .flatMap(spellingsOf)
    .map(plainKey)
  const parts = new Set(names.flatMap((key) => partsOf(key.split(' '))))
  const japanese = names.filter(isJapanese)
  const words = nameWords(text)
  let best: { span: Span; weight: number } | null = null
  for (let start = 0; start < words.length; start++) {
    for (let end = start + 1; end <= Math.min(words.length, start + longestName); end++) {
      const run = words.slice(start, end)
      const spoken = spokenLetters(run.map(({ word }) => word))
      const isHeard = japanese.some((each) => isSpokenAs(spoken, each))
      const letters = isHeard ? spoken : runLetters(run).find((each) => parts.has(each))
      const weight = letters === undefined ? 0 : weightOf(run, letters)
      if (weight > (best?.weight ?? 0)) best = { span: spanOf(run), weight }
      // "Uniqlo or" sounds much like Uniqlo.
      if (isHeard) break
    }
  }
  return best?.span ?? null
}

/** The text with blanks in place of the words that name the merchants. */
export function cutMerchant(text: string, scope: MerchantScope): string {
  const span = findMerchant(text, scope)
  return span ? blank(text, span) : text
}

/** The text with "it" in place of a name like "Average Joe's" or "Second Cup", whose words would ask for something. */
export function withoutPlainName(text: string, scope: MerchantScope): string {
  const span = findMerchant(text, scope)
  if (!span || !nameWords(text.slice(span.at, span.end)).some(({ word }) => isPlainWord(word))) return text
  return `${text.slice(0, span.at)}it${text.slice(span.end)}`
}

/** Thousands of merchants of one brand are named alike. */
const mostMembers = 20

function partsOf(words: readonly string[]): string[] {
  return words.flatMap((_, start) =>
    Array.from({ length: Math.min(words.length - start, longestName) }, (_, size) =>
      nameLetters(words.slice(start, start + size + 1)),
    ),
  )
}

/** A single plain word is the name only where nothing else is: "at next", but not the "the" of "the works". */
function weightOf(run: readonly NameWord[], letters: string): number {
  return run.length === 1 && isPlainWord(run[0].word) ? letters.length / 100 : letters.length
}
