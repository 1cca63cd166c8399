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

/**
 * The text with a zero for each digit of its long numbers. What a merchant is called never depends on these, and many
 * banks give each row one of its own, so that no two lines would be alike.
 */
export function withoutReferences(text: string): string {
  return text.replace(/\d{3,}/g, (digits) => '0'.repeat(digits.length))
}
