/**
 * `next`, with every part that equals what `before` held there replaced by that older part. What comes from the
 * main process is new through and through each time; so only the views whose part really changed draw again.
 */
export function keepUnchanged<Value>(before: unknown, next: Value): Value {
  if (Object.is(before, next) || !isPlain(before) || !isPlain(next)) return next
  if (Array.isArray(before) !== Array.isArray(next)) return next
  const names = Object.keys(next)
  // The order of a record can mean something too.
  const namesBefore = Object.keys(before)
  let isSame = names.length === namesBefore.length
  const parts = names.map((name, at) => {
    const part = keepUnchanged(Object.hasOwn(before, name) ? before[name] : undefined, next[name])
    isSame &&= name === namesBefore[at] && Object.is(part, before[name])
    return part
  })
  if (isSame) return before as Value
  const kept = Array.isArray(next) ? parts : Object.fromEntries(names.map((name, at) => [name, parts[at]]))
  return kept as Value
}

/** Lists and records as JSON knows them. Of an error, say, the message is no part that could be compared. */
function isPlain(value: unknown): value is Record<string, unknown> {
  if (typeof value !== 'object' || value === null) return false
  return Array.isArray(value) || Object.getPrototypeOf(value) === Object.prototype
}
