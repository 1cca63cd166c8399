const separator = ' · '

/** The account that holds one of the currencies of a file. */
export function splitAccountName(account: string, currency: string): string {
  return `${account}${separator}${currency}`
}

/** The currency at the end of such a name; empty when there is none. */
export function splitAccountCurrency(account: string): string {
  const end = account.lastIndexOf(separator)
  return end < 0 ? '' : account.slice(end + separator.length)
}
