import { searchForm } from '../../bridge/search-form.ts'
import { currentUiLanguage } from '../texts/ui-language.ts'
import { readingOf, typedSound } from './japanese-sounds.ts'

/** What something in a list is called, what other words there are for it, and what stands above it. */
export type Searched = Record<'names' | 'synonyms' | 'headings', readonly string[]>

/**
 * How near something is to a typed text: the lower, the nearer; -1 where nothing of it holds the text. Whole words and
 * the beginnings of names come first, so that "pet" is no petrol.
 */
export function searchRank(searched: Searched, typed: string): number {
  const wanted = searchForm(typed.trim())
  const rank = rankOf(searched, wanted)
  // "Pets" are looked for where there is a "pet shop".
  return rank < 0 && /[a-z]{3}s$/.test(wanted) ? rankOf(searched, wanted.slice(0, -1)) : rank
}

function rankOf({ names, synonyms, headings }: Searched, wanted: string): number {
  const sound = currentUiLanguage() === 'ja' ? typedSound(wanted) : null
  const fitOfAny = (texts: readonly string[]) => {
    const found = texts.flatMap((text) => [
      fitOf(searchForm(text), wanted),
      sound ? fitOf(searchForm(readingOf(text)), searchForm(sound)) : fit.none,
    ])
    return Math.min(...found)
  }
  const [name, synonym] = [names, synonyms].map(fitOfAny)
  if (name <= fit.wordBeginning) return name
  if (synonym <= fit.wordBeginning) return fit.none + synonym
  const part = [name, synonym, fitOfAny(headings)].findIndex((each) => each < fit.none)
  return part < 0 ? part : 2 * fit.none + part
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
