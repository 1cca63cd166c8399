// A longer text hardly comes again, and thousands of them would fill the memory.
const longestKept = 500

/**
 * The same pure function of a text, its answers kept, since a ledger and a bank file say the same few things again and
 * again. Once `limit` answers are kept, it begins anew.
 */
export function answersByText<Answer>(
  answer: (text: string) => Answer,
  limit = 2_000,
): (text: string) => Answer {
  const kept = new Map<string, Answer>()
  return (text) => {
    if (text.length > longestKept) return answer(text)
    const known = kept.get(text)
    if (known !== undefined) return known
    const found = answer(text)
    if (kept.size >= limit) kept.clear()
    kept.set(text, found)
    return found
  }
}

/** The same for a list or another object: its answer is kept for as long as it is. */
export function answersByObject<Key extends WeakKey, Answer extends object>(
  answer: (key: Key) => Answer,
): (key: Key) => Answer {
  const kept = new WeakMap<Key, Answer>()
  return (key) => {
    const known = kept.get(key) ?? answer(key)
    kept.set(key, known)
    return known
  }
}

/**
 * The same for statement lines, whose long numbers the function must not depend on: it sees a zero for each of their
 * digits. Many banks give each row a number of its own, so that no two lines would be alike.
 */
export function answersByLine<Answer>(
  answer: (line: string) => Answer,
  limit: number,
): (line: string) => Answer {
  const answerOf = answersByText(answer, limit)
  return (line) => answerOf(lineOfZeros(line))
}

/** One row after the other goes through several of these functions. */
const lineOfZeros = answerToLast(withPlainNumbers)

/** How such a function sees a text. What it looks for in one must be written so, too. */
export function withPlainNumbers(text: string): string {
  return text.replace(/\d{3,}/g, (digits) => '0'.repeat(digits.length))
}

/** The same function of a text, for those who ask it several times in a row about one. */
export function answerToLast<Answer>(answer: (text: string) => Answer): (text: string) => Answer {
  let last: { text: string; answer: Answer } | null = null
  return (text) => {
    if (last?.text !== text) last = { text, answer: answer(text) }
    return last.answer
  }
}
