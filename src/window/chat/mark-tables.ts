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

/** Whether a row that begins so sums up the ones above it. */
export function isTotalLabel(text: string): boolean {
  return /^(?:total|net worth|net|altogether|sum)\b/i.test(text.trim())
}

/** Whether a cell holds a figure or a date and nothing else. */
export function isFigureText(text: string): boolean {
  return figureForms.some((form) => form.test(text.trim()))
}

const figureForms = [
  /^[+\-−]?[$€£¥]\s*[\d,]+(?:\.\d+)?(?:\s*\w+)?$/,
  /^[+\-−]?\d+(?:\.\d+)?%?$/,
  /^[A-Z][a-z]{2} \d{1,2}$/,
  /^\d{4}-\d{2}-\d{2}$/,
]
