// Sentences that several readers say. Each function gives a list, which is empty when there is nothing to say. The
// window knows a sentence by its beginning: see warning-keys.ts.

/** How many entries or lines of the file are missing among its rows. */
export function leftOutWarnings(count: number, format: string, piece: 'entry' | 'line'): string[] {
  if (count === 0) return []
  if (count === 1) return [`1 ${format} ${piece} was left out because it could not be read.`]
  const pieces = piece === 'entry' ? 'entries' : 'lines'
  return [`${count} ${format} ${pieces} were left out because they could not be read.`]
}

/** How many entries the bank has not booked yet. */
export function pendingWarnings(count: number): string[] {
  if (count === 0) return []
  return count === 1
    ? ['1 pending entry is left out: it is not booked yet, and the next statement carries it once booked.']
    : [
        `${count} pending entries are left out: they are not booked yet, and the next statement carries them once booked.`,
      ]
}

/** How many statements do not lead from their opening to their closing balance. */
export function unbalancedWarnings(count: number, suspicion: keyof typeof suspicions): string[] {
  if (count === 0) return []
  const whose = count === 1 ? "One statement's" : `${count} statements'`
  return [`${whose} balances do not add up${suspicions[suspicion]}`]
}

const suspicions = {
  missing:
    ' (opening balance plus the transactions is not the closing balance), so a transaction may be missing from the file. The rows are imported as written.',
  misread: ': a row may be missing or misread. Check the rows in the preview.',
}

/** The currencies of a file that has more than one. */
export function currencyWarnings(currencies: readonly string[]): string[] {
  if (currencies.length < 2) return []
  const list = currencies.join(' and ')
  return [`This file holds statements in ${list}. Nothing is converted: the figures land as they are.`]
}

/** That the signs are taken as written, as the file has nothing to hold them against. */
export function uncheckedSignsWarning(format: string, witness: 'transaction type' | 'balance'): string {
  return `Orvel read a minus as money out and every other amount as money in, as the ${format} format writes them, but no ${witness} in this file checks that way round.`
}
