/** A piece of a word as the reader model knows it, with the place of that word in the text. */
export type WordPiece = { id: number; at: number; end: number }

export const textStart = 101
export const textEnd = 102

/** Splits texts into the pieces of a vocabulary. A piece that goes on with a word has no "▁" before it in the file. */
export function wordSplitter(vocabulary: string): (text: string, most: number) => WordPiece[] {
  const ids = new Map(
    vocabulary
      .split('\n')
      .map((token, id) => [/^(?:▁|\[.*\]$)/.test(token) ? token.replace('▁', '') : `##${token}`, id]),
  )
  const unknown = ids.get('[UNK]')!

  function piecesOfWord(word: string): number[] {
    const plain = word
      .toLowerCase()
      .normalize('NFD')
      .replace(/\p{Mn}/gu, '')
    const found: number[] = []
    for (let start = 0; start < plain.length; ) {
      const front = start > 0 ? '##' : ''
      let end = plain.length
      while (end > start && !ids.has(front + plain.slice(start, end))) end--
      if (end === start) return [unknown]
      found.push(ids.get(front + plain.slice(start, end))!)
      start = end
    }
    return found
  }

  return (text, most) => {
    const pieces: WordPiece[] = []
    // A sign, and each letter of a script without blanks, is a word of its own.
    for (const { 0: word, index } of text.matchAll(/(?:(?![\u3040-\u9fff])[\p{L}\p{N}])+|\S/gu)) {
      if (pieces.length >= most) break
      // Nobody's word is longer, and the search for its pieces would take long.
      const ids = word.length > 40 ? [unknown] : piecesOfWord(word)
      for (const id of ids) pieces.push({ id, at: index, end: index + word.length })
    }
    return pieces.slice(0, most)
  }
}
