/** What a bank account's name ends with: a blank, four middle dots and the last digits of its number. */
const maskedNumber = / \u00b7{4}\d+$/

/** An account's name without its masked number, unless another account would then be called the same. */
export function shortAccountName(name: string, allNames: readonly string[]): string {
  const short = name.replace(maskedNumber, '')
  const isTaken = allNames.some((other) => other !== name && other.replace(maskedNumber, '') === short)
  return isTaken ? name : short
}
