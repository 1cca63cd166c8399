/*
 * Reads lines whose first two digits tell their kind and whose fields stand at fixed columns,
 * counted from 1 with both ends included. An 11 opens an account, a 22 adds a movement to it, a 23
 * adds text to that movement, and a 33 closes the account with the bank's own totals. The reading
 * therefore depends on the order of the lines. Movements of zero give no row, but they stay in the
 * account because addsUp needs them for the bank's counts.
 */
import { wordFile } from '../../budget/names/word-files.ts'
import { agreesWithTotals, isBalanced } from './balance-check.ts'
import { amountIn, columns, dayIn, signedAmountIn } from './fixed-columns.ts'
import type { StatementReader } from './reader-output.ts'
import { isMoneyOut, isZero } from './statement-amounts.ts'
import { firstLines, statementLines } from './statement-lines.ts'
import { foldSpaces } from './statement-text.ts'
import { type BankStatement, overfullOutput, statementsOutput } from './statements-output.ts'

/** Reads the account statements of Spanish banks, lines of 80 columns. */
export const readNorma43: StatementReader = (bytes) => {
  if (!isNorma43(firstLines(bytes))) return null
  const lines = statementLines(bytes)
  if (!lines) return overfullOutput('n43')
  const { accounts, unread } = readAccounts(lines)
  return statementsOutput(
    'n43',
    'Norma 43',
    accounts.map(({ account, currency, movements }) => ({
      account,
      currency,
      rows: movements.filter(({ amount }) => !isZero(amount)).map(movementRow),
    })),
    { unbalanced: accounts.filter((account) => !addsUp(account)).length, unread },
  )
}

function isNorma43([header = '', ...others]: string[]): boolean {
  // The header must have digits up to column 50, with a 1 or 2 in column 33, where the opening
  // balance begins. The lines after it, up to 39, must be of known kinds, and one line must be a
  // movement with four blanks, a 33 or an 88.
  return (
    /^11\d{30}[12]\d{17}/.test(header) &&
    others.slice(0, 39).every((line) => /^(?:11|22|23|24|33|88)/.test(line)) &&
    others.some((line) => /^(?:22 {4}|33|88)/.test(line))
  )
}

type Norma43Account = {
  account: string
  currency: string
  opening: string | null
  closing: string | null
  totals: Totals | null
  movements: Movement[]
}

/** What the bank counted itself. */
type Totals = { debitCount: number; debits: string; creditCount: number; credits: string }

type Movement = { date: string; amount: string; concept: string; texts: string[] }

function readAccounts(lines: Iterable<string>): { accounts: Norma43Account[]; unread: number } {
  const accounts: Norma43Account[] = []
  let unread = 0
  let account: Norma43Account | null = null
  let movement: Movement | null = null
  for (const line of lines) {
    const record = line.slice(0, 2)
    if (record === '23') {
      // An editor may have taken away the blanks at the end, which part the words.
      const full = line.padEnd(80)
      // Two pieces of 38 columns. Text behind a movement that could not be parsed is dropped, as
      // no movement is open then.
      movement?.texts.push(columns(full, 5, 42), columns(full, 43, 80))
      continue
    }
    // Other kinds, such as 24, leave the movement open, so a 23 behind them still finds it.
    if (!['11', '22', '33', '88'].includes(record)) continue
    movement = null
    if (record === '11') {
      account = openAccount(line)
      accounts.push(account)
    } else if (record === '22') {
      // A 22 outside an account, before an 11 or after a 33, counts as unread, just like one that
      // cannot be parsed.
      movement = account && parseMovement(line)
      if (account && movement) account.movements.push(movement)
      else unread++
    } else if (record === '33' && account) {
      account.totals = parseTotals(line)
      account.closing = signedAmountIn(line, 59, 73, 2)
      // Movements that follow must wait for the next 11, or they would join an account whose
      // totals are already set.
      account = null
    }
  }
  return { accounts, unread }
}

function openAccount(line: string): Norma43Account {
  // The code is looked up for the first name listed with it, and stands for itself when the list
  // lacks it.
  const currency = columns(line, 48, 50)
  return {
    account: columns(line, 3, 20),
    currency: wordFile('bank-codes/norma43-currencies').get(currency)?.[0] ?? currency,
    opening: signedAmountIn(line, 33, 47, 2),
    closing: null,
    totals: null,
    movements: [],
  }
}

function parseMovement(line: string): Movement | null {
  // The day at column 17 fills in when column 11 holds none.
  const date = dayIn(line, 11, false) ?? dayIn(line, 17, false)
  const amount = signedAmountIn(line, 28, 42, 2)
  if (!date || !amount || !/[12]/.test(columns(line, 28))) return null
  return { date, amount, concept: columns(line, 23, 24), texts: [] }
}

function parseTotals(line: string): Totals | null {
  const debits = amountIn(line, 26, 39, 2)
  const credits = amountIn(line, 45, 58, 2)
  // Counts and sums alternate: debits in columns 21 to 25 and 26 to 39, credits in 40 to 44 and 45
  // to 58. One unreadable part gives up all the totals, and addsUp then goes by the balances
  // alone.
  const counts = [columns(line, 21, 25), columns(line, 40, 44)]
  if (!debits || !credits || !counts.every((count) => /^\d{5}$/.test(count))) return null
  return { debitCount: Number(counts[0]), debits, creditCount: Number(counts[1]), credits }
}

function addsUp({ movements, totals, opening, closing }: Norma43Account): boolean {
  if (!isBalanced(opening, movements, closing)) return false
  if (!totals) return true
  const amounts = movements.map((movement) => movement.amount)
  const debitCount = amounts.filter(isMoneyOut).length
  // With three debits, two credits and one zero, the bank may count 3 and 3 or 4 and 2: its debits
  // lie between 3 and 4, and both counts make 6.
  const zeroCount = amounts.filter(isZero).length
  return (
    // A bank counts a movement of nothing on either side.
    totals.debitCount >= debitCount &&
    totals.debitCount <= debitCount + zeroCount &&
    totals.debitCount + totals.creditCount === amounts.length &&
    agreesWithTotals(amounts, totals.debits, totals.credits)
  )
}

/**
 * Without any text, the names of the concept stand in, and a fixed word when the concept is not
 * listed.
 */
function movementRow({ date, amount, concept, texts }: Movement): BankStatement['rows'][number] {
  // A piece that fills its columns goes on in the next, inside a word as likely as not.
  const text = foldSpaces(texts.filter((piece) => piece.trim() !== '').join(''))
  return {
    date,
    description: text || (wordFile('bank-codes/norma43-concepts').get(concept)?.join(', ') ?? 'Movimiento'),
    merchant: '',
    amount,
    sourceRef: '',
  }
}
