/** The one of these names that a typed name would repeat, or null. Case and the number of blanks make no difference. */
export function takenName(typed: string, names: readonly string[]): string | null {
  const wanted = folded(typed)
  return names.find((name) => folded(name) === wanted) ?? null
}

function folded(name: string): string {
  return name.trim().toLowerCase().replace(/\s+/g, ' ')
}
