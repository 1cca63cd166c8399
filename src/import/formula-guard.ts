// A spreadsheet can split a text at these characters, so that each of them begins a cell.
const mayBeginFormula = /(?<=^|[;\t\r\n])(?='*[=+\-@\t\r])/g
const marked = /(?<=^|[;\t\r\n])'(?='*[=+\-@\t\r])/g

/** A text that a person or a bank wrote, so marked that no spreadsheet runs it as a formula. */
export function addFormulaGuard(text: string): string {
  return text.replace(mayBeginFormula, "'")
}

/** The text as it was before it was marked. */
export function stripFormulaGuard(text: string): string {
  return text.includes("'") ? text.replace(marked, '') : text
}
