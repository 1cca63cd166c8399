import { currencyDecimals } from '../budget/money/money-style.ts'

/** What a transaction is known again by when its file is imported once more. */
export type FingerprintedRow = { date: string; name: string; amount: number; account: string }

/**
 * Gives each row of one import its fingerprint. Rows that are alike in everything are told apart by their number, in
 * the order in which they are asked for.
 */
export function fingerprintCounter(): (row: FingerprintedRow) => string {
  const decimals = amountDecimals()
  const counts = new Map<string, number>()
  return ({ date, name, amount, account }) => {
    const plain = `${date}|${name.toLowerCase()}|${amount.toFixed(decimals)}|${account.toLowerCase()}`
    const count = counts.get(plain) ?? 0
    counts.set(plain, count + 1)
    return count === 0 ? plain : `${plain}#${count}`
  }
}

/** A fingerprint as far as it does not depend on the account of its row. */
export function withoutAccount(fingerprint: string, account: string): string {
  return withAccount(fingerprint, account, '')
}

/** The fingerprint that `withoutAccount` made shorter. */
export function fingerprintOfKey(key: string, account: string): string {
  return key.replace(/(?:#\d+)?$/, (number) => `|${account.toLowerCase()}${number}`)
}

/** The fingerprint that a row has once its account is called otherwise. */
export function underNewName(fingerprint: string, account: string, newName: string): string {
  return withAccount(fingerprint, account, `|${newName.toLowerCase()}`)
}

function withAccount(fingerprint: string, account: string, replacement: string): string {
  const end = `|${account.toLowerCase()}`
  const start = fingerprint.lastIndexOf(end)
  if (start < 0) return fingerprint
  return fingerprint.slice(0, start) + replacement + fingerprint.slice(start + end.length)
}

/**
 * Gives for a stored fingerprint the one that its row would get now. It was written with the decimals of the country
 * that the ledger had then.
 */
export function presentFingerprint(): (stored: string) => string {
  const zeros = '0'.repeat(amountDecimals() - 2)
  return (stored) => stored.replace(/(?<=\|-?\d+\.\d\d)0?(?=\|)/, zeros)
}

function amountDecimals(): number {
  return Math.max(2, currencyDecimals())
}
