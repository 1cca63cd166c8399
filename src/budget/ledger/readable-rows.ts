import Database from 'better-sqlite3'

/** The largest number that a row can have. */
const lastRowid = 2n ** 63n - 1n

/** Gives the rows of a table in the order of their numbers, without those that a damaged page has taken along. */
export function* readableRows(db: Database.Database, table: string, columns: string[]): Generator<unknown[]> {
  const [{ wr: hasNoRowid }] = db.pragma(`table_list(${table})`) as { wr: number }[]
  const number = hasNoRowid ? '0' : 'rowid'
  // Not by an index: that may be damaged too. Whole numbers travel as big ones, or the largest would lose digits.
  const rows = db
    .prepare<[bigint], unknown[]>(`
      SELECT ${[...columns, number].join(', ')} FROM ${table} NOT INDEXED WHERE ${number} >= ?
    `)
    .raw()
    .safeIntegers()
  let next = 0n
  while (next <= lastRowid) {
    try {
      for (const row of rows.iterate(next)) {
        const rowid = row.pop() as bigint
        // Damage can bring back earlier rows, which must not be read again and again.
        if (rowid >= next) next = rowid + 1n
        yield row
      }
      return
    } catch (error) {
      if (!isDamage(error)) throw error
      next = behindDamage(rows, next)
    }
  }
}

/** Whether the database could not make sense of its file. */
export function isDamage(error: unknown): boolean {
  return error instanceof Database.SqliteError && /^SQLITE_(CORRUPT|NOTADB)/.test(error.code)
}

/** The first number behind `damaged` from which rows can be read again: found in leaps, then by halves. */
function behindDamage(rows: Database.Statement<[bigint], unknown[]>, damaged: bigint): bigint {
  let leap = 1n
  while (!isReadable(rows, damaged + leap)) leap *= 2n
  let unreadable = damaged + leap / 2n
  let readable = damaged + leap
  while (readable - unreadable > 1n) {
    const middle = (unreadable + readable) / 2n
    if (isReadable(rows, middle)) readable = middle
    else unreadable = middle
  }
  return readable
}

function isReadable(rows: Database.Statement<[bigint], unknown[]>, from: bigint): boolean {
  // Behind the last row there is nothing that could be damaged.
  if (from > lastRowid) return true
  try {
    rows.get(from)
    return true
  } catch (error) {
    if (isDamage(error)) return false
    throw error
  }
}
