import { accountLabel } from '../../texts/account-label.ts'

/** What a bank account's name ends with: a blank, four middle dots and the last digits of its number. */
const maskedNumber = / \u00b7{4}\d+$/

/** What an import calls an account of which it knows nothing but the number. */
const unnamed = /^(?:Account|口座)$/

/** An account's name without its masked number, unless that is all that tells it from others. */
export function shortAccountName(name: string, allNames: readonly string[]): string {
  const short = name.replace(maskedNumber, '')
  const isTaken = allNames.some((other) => other !== name && other.replace(maskedNumber, '') === short)
  return isTaken || unnamed.test(short) ? name : accountLabel(short)
}
