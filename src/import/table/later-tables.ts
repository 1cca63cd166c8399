// Fewer can be words of a text.
const fewestNames = 3

/**
 * Brings the rows of later tables into the columns of the first, whose header stands first. Some banks put the lists of
 * several accounts into one file, and a card has a column more than the account that pays it.
 */
export function alignLaterTables([header = [], ...rows]: readonly string[][]): void {
  let places: readonly number[] = []
  for (const row of rows) {
    if (row[0] !== '' && header.includes(row[0]) && isHeader(row, header)) places = placesIn(row, header)
    if (places.some((place, col) => place !== col))
      row.splice(0, row.length, ...places.map((place) => row[place] ?? ''))
  }
}

function isHeader(row: readonly string[], header: readonly string[]): boolean {
  return row.filter((name) => name !== '' && header.includes(name)).length >= fewestNames
}

/** Where a later header has each column of the first one. A column under another name keeps its place. */
function placesIn(later: readonly string[], header: readonly string[]): number[] {
  return header.map((name, col) => {
    if (later[col] === name) return col
    const place = name === '' ? -1 : later.indexOf(name)
    return place >= 0 || header.includes(later[col]) ? place : col
  })
}
