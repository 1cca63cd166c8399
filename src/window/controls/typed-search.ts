import { searchForm } from '../../bridge/search-form.ts'
import { currentUiLanguage } from '../texts/ui-language.ts'
import { readingOf, soundOf, typedSound } from './japanese-sounds.ts'

/** What something in a list is called, what other words there are for it, and what stands above it. */
export type Searched = Record<'names' | 'synonyms' | 'headings', readonly string[]>

/**
 * How near something is to a typed text: the lower, the nearer; infinite where nothing of it holds the text. Whole words
 * come first, and names before other words that fit about as well: "pet" is no petrol, and a "pub" no public transport.
 */
export function searchRank({ names, synonyms, headings }: Searched, typed: string): number {
  const wanted = plainForm(typed)
  const sound = currentUiLanguage() === 'ja' ? typedSound(typed) : null
  const isSpaced = /[a-z]/.test(wanted)
  const ranks = [names, synonyms, headings].map((texts, place) => {
    const found = Math.min(
      ...texts.flatMap((text) => [
        fitOf(plainForm(text), wanted),
        sound ? fitOf(soundOf(readingOf(text)), sound) : fit.none,
      ]),
    )
    // Inside a word, "ice" is no ice: only a longer piece of a name is one that somebody remembers.
    const isChance = found === fit.part && isSpaced && (place > 0 || wanted.length < 4)
    return found === fit.none || isChance ? Infinity : 2 * found + 3 * place
  })
  return Math.min(...ranks)
}

/** How a text holds another one. */
const fit = { same: 0, firstWords: 1, words: 2, beginning: 3, wordBeginning: 4, part: 5, none: 6 }

function fitOf(text: string, wanted: string): number {
  if (text === wanted) return fit.same
  let best = fit.none
  for (let at = text.indexOf(wanted); at >= 0; at = text.indexOf(wanted, at + 1)) {
    const [isStart, isEnd] = [text[at - 1], text[at + wanted.length]].map(
      (beside) => !isLetter.test(beside ?? ''),
    )
    const found = !isStart ? fit.part : isEnd ? fit.words : fit.wordBeginning
    best = Math.min(best, at === 0 ? found - 1 : found)
  }
  return best
}

const isLetter = /[\p{L}\p{N}\p{M}]/u

/** One gift is looked for as several are. */
function plainForm(text: string): string {
  return searchForm(text.trim()).replace(/(?<=[a-z]{3})s(?![a-z])/g, '')
}
