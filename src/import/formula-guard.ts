/** A text that a person or a bank wrote, so marked that no spreadsheet runs it as a formula. */
export function addFormulaGuard(text: string): string {
  return /^[=+\-@\t\r]/.test(text) ? `'${text}` : text
}

/** The text as it was before it was marked. */
export function stripFormulaGuard(text: string): string {
  return text.startsWith("'") && /^'[=+\-@\t\r]/.test(text) ? text.slice(1) : text
}
