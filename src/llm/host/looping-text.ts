/** Cuts a model's text where it begins to say the same again. */
export function cutRepetition(text: string): string {
  return beforeRepeatedWords(beforeRepeatedLine(text))
}

// Shorter lines and words may well come twice.
const shortestLine = 13
const wordsInRun = 5
const shortestSentence = 20

function beforeRepeatedLine(text: string): string {
  const seen = new Set<string>()
  const lines = text.split('\n')
  const end = lines.findIndex((line) => {
    const key = line.trim().replace(listMarker, '').toLowerCase()
    if (key.length < shortestLine) return false
    if (seen.has(key)) return true
    seen.add(key)
    return false
  })
  return end < 0 ? text : lines.slice(0, end).join('\n')
}

/** "- ", "2. ": the amount or the day that an item may begin with tells it from others. */
const listMarker = /^(?:[-*•]|\d{1,2}[.)])\s+/

function beforeRepeatedWords(text: string): string {
  const words = [...text.matchAll(/\S+/g)]
  const seen = new Set<string>()
  for (const [at, { index }] of words.entries()) {
    const run = words.slice(at, at + wordsInRun).map(([word]) => word.toLowerCase())
    if (run.length < wordsInRun) break
    const key = run.join(' ')
    if (seen.has(key)) return upToLastEnd(text.slice(0, index))
    seen.add(key)
  }
  return text
}

function upToLastEnd(text: string): string {
  const end = lastEnd(text)
  return (end > shortestSentence ? text.slice(0, end) : text).trim()
}

/** The length of a text up to its last sentence end, 0 without one. The point of "12.50" ends none. */
function lastEnd(text: string): number {
  const last = [...text.matchAll(/[.!?](?=\s|$)/g)].at(-1)
  return last ? last.index + 1 : 0
}

/** Drops the sentence in whose middle a model's text stops, where enough is left without it. */
export function dropUnfinishedSentence(text: string): string {
  const whole = text.trimEnd()
  const lastLine = whole.slice(whole.lastIndexOf('\n') + 1).trimStart()
  // An item of a list, and a row of a table, needs no mark at its end.
  if (whole === '' || /[.!?)"”'’\]|]$/.test(whole) || listMarker.test(lastLine)) return text
  const end = lastEnd(whole)
  return end < whole.length / 3 ? text : whole.slice(0, end)
}
