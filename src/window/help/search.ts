import type { HelpDocs, HelpEntry } from './help-docs.ts'
import { helpSnippet, type SnippetPiece } from './snippet.ts'
import { helpWords, parseHelpQuery } from './words.ts'

export type HelpResult = { entry: HelpEntry; score: number; snippet: SnippetPiece[] }

/** An entry is known by its place among the entries. */
export type HelpIndex = {
  entries: readonly HelpEntry[]
  /** For each word the entries that hold it, and where. */
  postings: ReadonlyMap<string, ReadonlyMap<number, Place>>
  /** All words, sorted. */
  vocabulary: readonly string[]
  /** What each entry's score is multiplied with. */
  weights: readonly number[]
}

type Place = { title: boolean; body: boolean }

const helpScoreWeights = { titleExact: 5, bodyExact: 3, titlePrefix: 1.8, bodyPrefix: 1 }

/** The index of all help pages. */
export function buildHelpSearch({ index, weights }: Pick<HelpDocs, 'index' | 'weights'>): HelpIndex {
  const postings = new Map<string, Map<number, Place>>()
  const add = (text: string, entry: number, where: keyof Place) => {
    for (const word of helpWords(text)) {
      const places = postings.get(word) ?? new Map<number, Place>()
      postings.set(word, places)
      places.set(entry, { ...(places.get(entry) ?? { title: false, body: false }), [where]: true })
    }
  }
  for (const [at, { page, section, text }] of index.entries()) {
    add(`${page} ${section}`, at, 'title')
    add(text, at, 'body')
  }
  return {
    entries: index,
    postings,
    vocabulary: [...postings.keys()].sort(),
    weights: index.map(({ href }) => weights[href] ?? 1),
  }
}

/** The entries that hold every word of the query, the best first. */
export function searchHelp(index: HelpIndex, text: string, limit = 8): HelpResult[] {
  const query = parseHelpQuery(text)
  const terms = query.exact.map((word) => scoreHelpWord(index, word, false))
  if (query.prefix !== null) terms.push(scoreHelpWord(index, query.prefix, true))
  if (terms.length === 0) return []

  const [first, ...others] = terms
  return [...first]
    .filter(([entry]) => others.every((scores) => scores.has(entry)))
    .map(([entry, score]) => {
      const sum = others.reduce((total, scores) => total + scores.get(entry)!, score)
      return { at: entry, score: sum * index.weights[entry] }
    })
    .sort((a, b) => b.score - a.score || a.at - b.at)
    .slice(0, limit)
    .map(({ at, score }) => {
      const entry = index.entries[at]
      return { entry, score, snippet: helpSnippet(entry.text, query) }
    })
}

/** The best score of each entry for one word. */
function scoreHelpWord(index: HelpIndex, word: string, isPrefix: boolean): Map<number, number> {
  const { titleExact, bodyExact, titlePrefix, bodyPrefix } = helpScoreWeights
  const scores = new Map<number, number>()
  for (const found of isPrefix ? prefixWords(index.vocabulary, word) : [word]) {
    const [inTitle, inBody] = found === word ? [titleExact, bodyExact] : [titlePrefix, bodyPrefix]
    for (const [entry, { title, body }] of index.postings.get(found) ?? []) {
      scores.set(entry, Math.max(scores.get(entry) ?? 0, title ? inTitle : 0, body ? inBody : 0))
    }
  }
  return scores
}

/** The words that begin so. They stand beside each other. */
function prefixWords(vocabulary: readonly string[], prefix: string): string[] {
  let from = 0
  let to = vocabulary.length
  while (from < to) {
    const middle = (from + to) >> 1
    if (vocabulary[middle] < prefix) from = middle + 1
    else to = middle
  }
  const found: string[] = []
  for (let at = from; vocabulary[at]?.startsWith(prefix); at++) found.push(vocabulary[at])
  return found
}
