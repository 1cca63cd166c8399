/** Whether a transaction type takes money out or brings it in. */
export type TypeSides = ReadonlyMap<string, 'in' | 'out'>

/**
 * Holds the signs of a statement against its transaction types: whether every amount is to be turned round, and what
 * the person should know of it.
 */
export function checkTypeSigns(
  rows: readonly { type: string; amount: string }[],
  sides: TypeSides,
  format: string,
): { turned: boolean; warnings: string[] } {
  const typed = rows.filter(({ type, amount }) => sides.has(type) && /[1-9]/.test(amount))
  const against = typed.filter(({ type, amount }) => amount.startsWith('-') !== (sides.get(type) === 'out'))

  // Banks also call it INT when they charge interest, so INT alone turns nothing.
  if (typed.length >= 2 && against.length === typed.length && against.some(({ type }) => type !== 'INT')) {
    return { turned: true, warnings: [turnedWarning] }
  }
  if (typed.length === 0 && rows.length > 0) return { turned: false, warnings: [uncheckedWarning(format)] }
  return { turned: false, warnings: against.length > 0 ? [againstWarning(against.length)] : [] }
}

/** The amount with the other sign; zero has none. */
export function turnedAmount(amount: string): string {
  if (amount.startsWith('-')) return amount.slice(1)
  return /[1-9]/.test(amount) ? `-${amount}` : amount
}

const turnedWarning =
  'The amounts in this statement carry the opposite sign of their transaction types (a debit written positive, as a card writes a purchase), so Orvel turned every row round.'

function uncheckedWarning(format: string): string {
  return `Orvel read a minus as money out and every other amount as money in, as the ${format} format writes them, but no transaction type in this file checks that way round.`
}

function againstWarning(count: number): string {
  return count === 1
    ? "1 row's sign disagrees with its transaction type in this statement. The rows are imported as written: check it in the preview."
    : `${count} rows' signs disagree with their transaction type in this statement. The rows are imported as written: check them in the preview.`
}
