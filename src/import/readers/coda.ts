import { agreesWithTotals, isBalanced } from './balance-check.ts'
import { amountIn, columns, dayIn, signedAmountIn } from './fixed-columns.ts'
import type { StatementReader } from './reader-output.ts'
import { firstLines, statementLines } from './statement-lines.ts'
import { foldSpaces } from './statement-text.ts'
import { type BankStatement, overfullOutput, statementsOutput } from './statements-output.ts'

/** Reads the coded statements of Belgian banks, lines of 128 columns. */
export const readCoda: StatementReader = (bytes) => {
  if (!isCoda(firstLines(bytes))) return null
  const lines = statementLines(bytes)
  if (!lines) return overfullOutput('coda')
  const { statements, unread, wrongTrailers } = readStatements(lines)
  const unbalanced = statements.filter(
    ({ opening, movements, closing }) => !isBalanced(opening, movements, closing),
  ).length
  // One wrong movement can upset both the balance and the trailer, so the larger count is told,
  // not the sum: 1 and 1 give 1.
  return statementsOutput(
    'coda',
    'CODA',
    statements.map(({ account, currency, movements }) => ({
      account,
      currency,
      rows: movements.map(movementRow),
    })),
    { unbalanced: Math.max(unbalanced, wrongTrailers), unread },
  )
}

/**
 * For an empty file the defaults fail the first test. A header and a balance alone are not enough
 * either.
 */
function isCoda([header = '', balance = '', ...others]: string[]): boolean {
  return (
    /^0{5}\d{9}05/.test(header) &&
    /^1[0-3]\d{3}/.test(balance) &&
    others.length > 0 &&
    // Several files may have been put into one: the next begins with 0 again.
    others.every((line) => /^(?:[01489]|2[123]|3[123])/.test(line))
  )
}

type CodaStatement = {
  account: string
  currency: string
  opening: string | null
  closing: string | null
  movements: Movement[]
}

type Movement = {
  /** By which the further lines name the movement that they belong to. */
  sequence: string
  date: string
  amount: string
  bankReference: string
  customerReference: string
  isStructured: boolean
  communication: string
  name: string
  /** The name in the lines of information, for a movement that has none itself. */
  informationName: string
}

function readStatements(lines: Iterable<string>) {
  const statements: CodaStatement[] = []
  let unread = 0
  let wrongTrailers = 0
  let statement: CodaStatement | null = null
  let movement: Movement | null = null
  let sinceTrailer: string[] = []
  for (const line of lines) {
    // Kinds 2 and 3 need their second digit. Lines such as 32 and 4 are skipped below without
    // closing the movement.
    const record = /^[23]/.test(line) ? line.slice(0, 2) : line[0]
    if (record === '22' || record === '23' || record === '31') {
      if (movement?.sequence === columns(line, 3, 6)) addToMovement(movement, record, line)
      continue
    }
    if (!['0', '1', '21', '8', '9'].includes(record)) continue
    // Detail lines of a batch close the movement too. Their own 22 and 23 lines may repeat its
    // sequence and would otherwise be added to the batch.
    movement = null
    if (record === '1') {
      statement = openStatement(line)
      statements.push(statement)
    } else if (record === '21' && statement && columns(line, 7, 10) === '0000') {
      // The other detail numbers take a batch apart, whose sum is read already.
      movement = parseMovement(line)
      // A movement without a readable day or amount is counted, and its further lines are dropped.
      if (movement) {
        statement.movements.push(movement)
        sinceTrailer.push(movement.amount)
      } else unread++
    } else if (record === '8' && statement) {
      statement.closing = signedAmountIn(line, 42, 57, 3)
    } else if (record === '9') {
      if (!agreesWithTrailer(sinceTrailer, line)) wrongTrailers++
      sinceTrailer = []
    }
  }
  return { statements, unread, wrongTrailers }
}

function openStatement(line: string): CodaStatement {
  const structure = columns(line, 2)
  // The structure digit sets the width of the account: 12 columns for 0, 31 for 2 and 34 for the
  // others.
  const [account, currency] =
    structure === '0'
      ? [columns(line, 6, 17), columns(line, 19, 21)]
      : [columns(line, 6, structure === '2' ? 36 : 39), columns(line, 40, 42)]
  return {
    account: account.trim(),
    currency: currency.trim(),
    opening: signedAmountIn(line, 43, 58, 3),
    closing: null,
    movements: [],
  }
}

function parseMovement(line: string): Movement | null {
  const date = dayIn(line, 48, true) ?? dayIn(line, 116, true)
  const amount = signedAmountIn(line, 32, 47, 3)
  if (!date || !amount || !/[01]/.test(columns(line, 32))) return null
  return {
    sequence: columns(line, 3, 6),
    date,
    amount,
    bankReference: columns(line, 11, 31).trim(),
    customerReference: '',
    isStructured: columns(line, 62) === '1',
    communication: columns(line, 63, 115).padEnd(53),
    name: '',
    informationName: '',
  }
}

function addToMovement(movement: Movement, record: string, line: string): void {
  if (record === '22') {
    movement.communication += columns(line, 11, 63).padEnd(53)
    movement.customerReference = columns(line, 64, 98).trim()
  } else if (record === '23') {
    movement.name = foldSpaces(columns(line, 48, 82))
    movement.communication += columns(line, 83, 125)
  } else if (columns(line, 40, 43) === '1001') {
    // The first name stays if more such lines follow.
    movement.informationName ||= foldSpaces(columns(line, 44, 113))
  }
}

// The trailer closes a file, and several files may have been put into one.
function agreesWithTrailer(amounts: readonly string[], line: string): boolean {
  // A total that cannot be read counts as agreement. Amounts of -20, -5 and 100 agree with debits
  // of 25 and credits of 100.
  const debits = amountIn(line, 23, 37, 3)
  const credits = amountIn(line, 38, 52, 3)
  return !debits || !credits || agreesWithTotals(amounts, debits, credits)
}

function movementRow(movement: Movement): BankStatement['rows'][number] {
  // The movement's own name goes before the one from the lines of information.
  const merchant = movement.name || movement.informationName
  const { bankReference } = movement
  return {
    date: movement.date,
    description:
      codaCommunication(movement) ||
      merchant ||
      movement.customerReference ||
      (bankReference && `Ref. ${bankReference}`),
    merchant,
    amount: movement.amount,
    sourceRef: bankReference,
  }
}

function codaCommunication({ isStructured, communication }: Movement): string {
  const text = foldSpaces(communication)
  if (!isStructured) return text
  // The reference that Belgian bills ask the payer to give.
  const reference = /^10[12](\d{3})(\d{4})(\d{5})/.exec(text)
  // "101123456789012" becomes "+++123/4567/89012+++"; the first three digits only tell the type.
  if (reference) return `+++${reference.slice(1).join('/')}+++`
  // A direct debit: the payee's number and the mandate fill the columns before the text.
  if (text.startsWith('127')) return foldSpaces(columns(communication, 83, 144))
  // The number of a card has some of its digits hidden: "1136703XXXXXXXXXXX1".
  const told = text.replace(/^[\dX*]*\d/, '')
  // Skips digits and signs left before the words. Without a letter, the whole text is better than
  // an empty one.
  const firstLetter = told.search(/[A-Za-zÀ-ÿ]/)
  if (firstLetter === -1) return text
  // A run of ten digits ends the words: "Bakker Bart 2105111254 Gent" gives "Bakker Bart".
  return told
    .slice(firstLetter)
    .split(/\d{10}/, 1)[0]
    .trim()
}
