/**
 * How many letters must be added, left out or changed to make one word of the other. Two swapped neighbours are one slip,
 * as they are on a keyboard.
 */
export function transpositionDistance(word: string, other: string): number {
  const letters = Array.from(word)
  const others = Array.from(other)
  // The distances between the beginnings of both words: a row for each letter of the first.
  let beforeLast: number[] = []
  let last = [0, ...others.keys().map((index) => index + 1)]
  for (const [row, letter] of letters.entries()) {
    const current = [row + 1]
    for (const [column, otherLetter] of others.entries()) {
      const changed = last[column] + (letter === otherLetter ? 0 : 1)
      let least = Math.min(changed, last[column + 1] + 1, current[column] + 1)
      const isSwap =
        row > 0 && column > 0 && letter === others[column - 1] && letters[row - 1] === otherLetter
      if (isSwap) least = Math.min(least, beforeLast[column - 1] + 1)
      current.push(least)
    }
    beforeLast = last
    last = current
  }
  return last[others.length]
}

/** The same for a name as it was typed; without end where there are too many for slips. */
export function lettersMistyped(typed: string, name: string): number {
  const most = typed.length > 7 ? 2 : 1
  if (Math.abs(name.length - typed.length) > most) return Infinity
  const distance = transpositionDistance(typed, name)
  return distance <= most ? distance : Infinity
}
