/** Whether a row that begins so sums up the ones above it. */
export function isTotalLabel(text: string): boolean {
  return /^(?:total|net worth|net|altogether|sum|together|owed in all)\b/i.test(text.trim())
}

/** Whether a cell holds a figure or a date and nothing else. */
export function isFigureText(text: string): boolean {
  return figureForms.some((form) => form.test(text.trim()))
}

const figureForms = [
  /^[+\-−]?[$€£¥]\s*[\d,]+(?:\.\d+)?(?:\s*\w+)?$/,
  /^[+\-−]?\d+(?:\.\d+)?%?$/,
  /^[A-Z][a-z]{2} \d{1,2}(?:, \d{4})?$/,
  // Answers that were stored before have their days so.
  /^\d{4}-\d{2}-\d{2}$/,
]
