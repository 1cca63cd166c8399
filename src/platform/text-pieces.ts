/**
 * Cuts a text into numbered pieces for the browser's debugging pipe: a message of 100 MB closes it for good, and
 * the page takes texts of more than 16,383 characters ever more slowly, the more of one length it has had. The
 * page runs this function too, so it stands on nothing around it.
 */
export function cutText(text: string): string[] {
  const size = 16_000
  const count = Math.max(1, Math.ceil(text.length / size))
  return Array.from({ length: count }, (_, index) => {
    return `${index}/${count}:${text.slice(index * size, (index + 1) * size)}`
  })
}

/**
 * Gives the function that takes the pieces and calls back with each text once it is whole. The rest of a text
 * whose beginning went to an earlier page is dropped. The page runs this one too.
 */
export function joinPieces(take: (text: string) => void): (piece: string) => void {
  let pieces: string[] = []
  return (piece) => {
    const head = piece.slice(0, piece.indexOf(':'))
    const [index, count] = head.split('/').map(Number)
    if (index === 0) pieces = []
    if (index !== pieces.length) return
    pieces.push(piece.slice(head.length + 1))
    if (pieces.length < count) return
    const text = pieces.join('')
    pieces = []
    take(text)
  }
}
