import type { AccountKind } from '../../bridge/all-account-kinds.ts'

/** What the name of an account, which can be that of a file, says of its kind; null when it says nothing. */
export function kindOfAccountName(name: string): AccountKind | null {
  return kinds.find((kind) => wordsOfKinds[kind]?.test(name)) ?? null
}

/** Asked in this order. No name tells the other kinds for sure. */
const wordsOfKinds: Readonly<Record<AccountKind, RegExp | null>> = {
  loan: /mortgage|hypothek|darlehen|(?<!\p{L})loans?(?!\p{L})|pr[eê]t immobilier|hipoteca|mutuo|ローン/iu,
  investment: /brokerage|investment|wertpapier|(?<!\p{L})(?:depot|ira|401k|nisa)(?!\p{L})|証券|投資/iu,
  savings:
    /saving|(?<!\p{L})saver|tagesgeld|festgeld|spar(?:konto|buch|en)|livret|[eé]pargne|ahorro|risparmio|poupan[cç]a|spaar|貯蓄|貯金|定期|積立/iu,
  checking: null,
  credit: null,
  unknown: null,
}

const kinds = Object.keys(wordsOfKinds) as AccountKind[]
