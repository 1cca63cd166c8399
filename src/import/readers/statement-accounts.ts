/** What is known of the account of a statement; a text is empty where the file does not tell it. */
type StatementAccount = { account: string; currency: string; entries: number }

/** The accounts of a file of one or several statements, and the currencies that they are in. */
export function statementAccounts(written: readonly StatementAccount[]) {
  const statements = written.map((each) =>
    /^[A-Z]{3}$/.test(each.currency) ? each : { ...each, currency: '' },
  )
  const accounts = distinct(statements.map(({ account }) => account))
  const filled = statements.filter(({ entries }) => entries > 0)
  const currencies = distinct(filled.map(({ currency }) => currency))
  const found = {
    account: accounts.at(0),
    currency: currencies.at(0) ?? distinct(statements.map(({ currency }) => currency)).at(0),
  }
  if (currencies.length < 2)
    return { ...found, names: statements.map(({ account }) => (accounts.length > 1 ? account : '')) }

  const byAccount = Map.groupBy(filled, ({ account }) => account)
  const ownCurrencies = new Map(
    Array.from(byAccount, ([account, own]) => [account, distinct(own.map(({ currency }) => currency))]),
  )
  const named = statements.map(({ account, currency }) => {
    const own = ownCurrencies.get(account) ?? []
    const its = currency || own[0] || currencies[0]
    // Some banks keep several currencies under one number.
    return [account !== '' && own.length < 2 ? account : `${account} ${its}`.trim(), its] as const
  })
  const accountCurrencies = new Map(named.filter((_, index) => statements[index].entries > 0))
  return { ...found, names: named.map(([name]) => name), accountCurrencies: [...accountCurrencies] }
}

/** The texts that are not empty, each once. */
export function distinct(texts: readonly string[]): string[] {
  return [...new Set(texts)].filter((text) => text !== '')
}
