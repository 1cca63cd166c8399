import { isFigureText, isTotalLabel } from './cell-texts.ts'

/** Marks what stands out in the tables of an answer: figures, the columns that they make, and the row of their total. */
export function markTables(answer: Element): void {
  for (const table of answer.querySelectorAll('table')) {
    const rows = [...(table.tBodies[0]?.rows ?? [])]
    const last = rows.at(-1)
    if (last && isTotalLabel(last.cells[0].textContent)) last.classList.add('totalRow')
    for (const cell of rows.flatMap((row) => [...row.cells])) {
      if (isFigureText(cell.textContent)) cell.classList.add('figureCell')
      // All else stays on one line: "13 times" as well.
      else if (cell.textContent.length > 10) cell.classList.add('longCell')
    }

    // By column, so that a heading stands over its figures. The first column says whose they are.
    const columns = table.rows[0].cells.length
    for (let column = 1; column < columns; column++) {
      // A dash stands where there is no figure.
      const first = rows
        .map((row) => row.cells[column])
        .find((cell) => /[\p{L}\p{N}]/u.test(cell.textContent))
      if (!first?.matches('.figureCell, :has(.mdNum)')) continue
      for (const row of table.rows) row.cells[column].classList.add('figure')
    }
  }
}
