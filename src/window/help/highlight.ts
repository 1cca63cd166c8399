import { helpHits, parseHelpQuery } from './words.ts'

/** What is pressed, what frames the text, and what the search does not know. */
const unmarked =
  'a, button, nav, aside, script, style, mark, input, textarea, svg, [data-nosearch], [aria-hidden="true"]'

export type HelpMarks = { marks: HTMLElement[]; undo(): void }

/** Marks the words of a query in the page shown. `undo` puts the text back as it was. */
export function highlightHelpMatches(page: Element, text: string): HelpMarks {
  const query = parseHelpQuery(text)
  const replaced = new Map<Element, Text>()
  // All of them first: what is marked changes the page.
  for (const piece of textPieces(page)) {
    const hits = helpHits(piece.data, query)
    if (hits.length === 0) continue
    const span = document.createElement('span')
    span.dataset.docsHighlight = ''
    let at = 0
    for (const { start, end } of hits) {
      const mark = document.createElement('mark')
      mark.className = 'hvMark'
      mark.textContent = piece.data.slice(start, end)
      span.append(piece.data.slice(at, start), mark)
      at = end
    }
    span.append(piece.data.slice(at))
    piece.replaceWith(span)
    replaced.set(span, piece)
  }
  return {
    marks: [...replaced.keys()].flatMap((span) => [...span.querySelectorAll('mark')]),
    undo() {
      for (const [span, piece] of replaced) span.replaceWith(piece)
      replaced.clear()
    },
  }
}

/** What to bring into view: the first mark from the heading on, or else the first of all, or else the heading. */
export function firstMarkAfter(marks: readonly HTMLElement[], anchor: Element | null): Element | null {
  const follows = (mark: Element) =>
    !anchor || anchor.compareDocumentPosition(mark) & Node.DOCUMENT_POSITION_FOLLOWING
  return marks.find(follows) ?? marks[0] ?? anchor
}

function textPieces(page: Element): Text[] {
  const walker = document.createTreeWalker(page, NodeFilter.SHOW_TEXT)
  const pieces: Text[] = []
  while (walker.nextNode()) {
    const piece = walker.currentNode as Text
    if (!piece.parentElement!.closest(unmarked)) pieces.push(piece)
  }
  return pieces
}
