// Sentences that several readers say. Each function gives a list, which is empty when there is nothing to say. The
// window knows a sentence by its beginning: see warning-keys.ts.

/** What is said of one thing, or of several. */
export function countedWarnings(count: number, one: string, several: string): string[] {
  return count === 0 ? [] : [count === 1 ? one : `${count} ${several}`]
}

/** How many entries or lines of the file are missing among its rows. */
export function leftOutWarnings(count: number, format: string, piece: 'entry' | 'line'): string[] {
  const pieces = piece === 'entry' ? 'entries' : 'lines'
  return countedWarnings(
    count,
    `1 ${format} ${piece} was left out because it could not be read.`,
    `${format} ${pieces} were left out because they could not be read.`,
  )
}

/** How many entries the bank has not booked yet. */
export function pendingWarnings(count: number): string[] {
  return countedWarnings(
    count,
    '1 pending entry is left out: it is not booked yet, and the next statement carries it once booked.',
    'pending entries are left out: they are not booked yet, and the next statement carries them once booked.',
  )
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

/** That the file prints nothing that its rows can be held against. */
export const uncheckedWarning =
  'This statement prints no running balance, and no opening and closing balance, that Orvel could check its rows against. Check every row in the preview.'

/** That the signs are taken as written, as the file has nothing to hold them against. */
export function uncheckedSignsWarning(format: string, witness: 'transaction type' | 'balance'): string {
  return `Orvel read a minus as money out and every other amount as money in, as the ${format} format writes them, but no ${witness} in this file checks that way round.`
}
