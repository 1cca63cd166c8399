import type { AccountKind } from '../../bridge/all-account-kinds.ts'
import { phrasesOfLine } from './bank-words.ts'

/** What the name of an account, which can be that of a file, says of its kind; null when it says nothing. */
export function kindOfAccountName(name: string): AccountKind | null {
  const told = kinds.find((kind) => wordsOfKinds[kind]?.test(name)) ?? null
  return told ?? (phrasesOfLine('savings', name).length > 0 ? 'savings' : null)
}

/** Asked in this order. No name tells the other kinds for sure. */
const wordsOfKinds: Readonly<Record<AccountKind, RegExp | null>> = {
  loan: /mortgage|hypothek|darlehen|(?<!\p{L})loans?(?!\p{L})|pr[eê]t immobilier|hipoteca|mutuo|ローン/iu,
  investment: /brokerage|investment|wertpapier|(?<!\p{L})(?:depot|ira|401k|nisa)(?!\p{L})|証券|投資/iu,
  // In the texts of payments, these say less than those that banks print.
  savings: /saving|(?<!\p{L})saver|sparkonto|ahorro|貯蓄|貯金|積立/iu,
  checking: /che(?:ck|qu)ing|current account|(?<!\p{L})giro|普通預金/iu,
  credit: null,
  unknown: null,
}

const kinds = Object.keys(wordsOfKinds) as AccountKind[]
