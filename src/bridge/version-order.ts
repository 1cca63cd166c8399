type Version = { numbers: number[]; preRelease: string[] | null }

/** Whether `first` is newer than `second`. A text that is no version is never newer, nor is anything newer than it. */
export function isNewerVersion(first: string, second: string): boolean {
  const [a, b] = [readVersion(first), readVersion(second)]
  if (!a || !b) return false
  for (let place = 0; place < Math.max(a.numbers.length, b.numbers.length); place++) {
    const difference = (a.numbers[place] ?? 0) - (b.numbers[place] ?? 0)
    if (difference) return difference > 0
  }
  // What is being tried out comes before the version it leads to.
  if (!a.preRelease || !b.preRelease) return !a.preRelease && b.preRelease !== null
  return comparePreReleases(a.preRelease, b.preRelease) > 0
}

function readVersion(text: string): Version | null {
  const match = /^v?(\d+(?:\.\d+)*)(?:-([A-Za-z0-9.-]+))?$/.exec(text.trim())
  return match && { numbers: match[1].split('.').map(Number), preRelease: match[2]?.split('.') ?? null }
}

function comparePreReleases(a: string[], b: string[]): number {
  for (let place = 0; place < Math.min(a.length, b.length); place++) {
    const [left, right] = [a[place], b[place]]
    if (left === right) continue
    const [isNumber, isOtherNumber] = [/^\d+$/.test(left), /^\d+$/.test(right)]
    if (isNumber !== isOtherNumber) return isNumber ? -1 : 1
    const difference = isNumber ? Number(left) - Number(right) : left > right ? 1 : -1
    if (difference) return difference
  }
  return a.length - b.length
}
