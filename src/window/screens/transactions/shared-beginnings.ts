/** Fewer letters leave room for those that follow. */
const fewest = 12

/**
 * With how many letters a name begins as another of the list does, up to the word in which they part; only names that
 * have many of them. Banks begin lines alike, and where one is cut, its end tells it from the others.
 */
export function sharedBeginnings(names: readonly string[]): ReadonlyMap<string, number> {
  const sorted = [...new Set(names)].sort()
  const withNext = sorted.map((name, index) => sharedLength(name, sorted[index + 1] ?? ''))
  return new Map(
    sorted.flatMap((name, index) => {
      const length = Math.max(withNext[index], withNext[index - 1] ?? 0)
      const word = name.lastIndexOf(' ', length - 1) + 1 || length
      return word < fewest ? [] : [[name, word]]
    }),
  )
}

function sharedLength(one: string, other: string): number {
  let length = 0
  while (length < one.length && one[length] === other[length]) length++
  return length
}
