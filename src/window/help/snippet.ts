import { type HelpQuery, helpHits } from './words.ts'

export type SnippetPiece = { text: string; isMarked: boolean }

/** About `width` characters of a text around the first word that was searched for, with such words marked. */
export function helpSnippet(text: string, query: HelpQuery, width = 110): SnippetPiece[] {
  const hits = helpHits(text, query)
  if (hits.length === 0) return [{ text: beginning(text, width), isMarked: false }]

  const start = snippetStart(text, hits[0].start, Math.min(28, Math.floor(width / 4)))
  const edge = snippetEnd(text, hits[0].end, start + width)
  const shown = hits.filter((hit) => hit.start < edge)
  // A word at the edge is given whole.
  const end = Math.max(edge, shown.at(-1)!.end)

  const pieces: SnippetPiece[] = []
  const add = (piece: string, isMarked = false) => piece && pieces.push({ text: piece, isMarked })
  if (start > 0) add('…')
  let at = start
  for (const hit of shown) {
    add(text.slice(at, hit.start))
    add(text.slice(hit.start, hit.end), true)
    at = hit.end
  }
  add(text.slice(at, end))
  if (end < text.length) add('…')
  return pieces
}

function beginning(text: string, width: number): string {
  if (text.length <= width) return text
  const blank = text.lastIndexOf(' ', width)
  return `${text.slice(0, blank > 0 ? blank : width)}…`
}

/** A few words before the hit, and none of them cut. */
function snippetStart(text: string, hit: number, before: number): number {
  if (hit <= before) return 0
  const blank = text.indexOf(' ', hit - before)
  return blank >= 0 && blank < hit ? blank + 1 : hit
}

function snippetEnd(text: string, hitEnd: number, end: number): number {
  if (end >= text.length) return text.length
  const blank = text.lastIndexOf(' ', end)
  return blank >= hitEnd ? blank : Math.max(end, hitEnd)
}
