import { type Decimals, decimalsOf, takeAmount } from './pdf-amounts.ts'
import { takeLeadingDates } from './pdf-dates.ts'
import { parseRowTail } from './pdf-row-tail.ts'

/**
 * The lines of a statement, each transaction brought onto one of them with its date and its amount. Where the places of
 * the lines are known (`arePlaced`), they tell better which amount belongs to the text above it.
 */
export function pdfStatementLines(text: string, arePlaced: boolean): { texts: string[]; decimals: Decimals } {
  const lines = text.split(/\r\n|[\r\n]/).map(plainLine)
  // What stands above a rule at the top is a note about the text, and no statement.
  const rule = lines.slice(0, 8).findIndex((line) => /^-{8,}$/.test(line.trim()))
  lines.fill('', 0, rule + 1)
  const decimals = decimalsOf(lines)
  const joining = arePlaced ? [] : [joinDateAndAmountLines]
  const steps = [pointNorwegianDates, joinCreditMarks, ...joining, writeDayBesideRows]
  return { texts: steps.reduce((done, step) => step(done, decimals), lines), decimals }
}

function plainLine(line: string): string {
  return (
    line
      // biome-ignore lint/suspicious/noControlCharactersInRegex: such characters stand in the texts of some files.
      .replace(/[\0-\x08\x0b-\x1f]/g, '')
      .replace(/\s{4,}/g, '   ')
      // "S A L D O" is a word too.
      .replace(/(?<!\S)(?:\p{Lu} ){3,}\p{Lu}(?!\S)/gu, (word) => word.replaceAll(' ', ''))
      .replace(/[‐‑‒–—−﹣－](?=\s?[\d.,€$£¥(])/g, '-')
      .trimEnd()
  )
}

/** Norwegian banks write the second of March as 0203. */
function pointNorwegianDates(lines: string[]): string[] {
  if (!lines.some((line) => /rentedato/i.test(line))) return lines
  return lines.map((line) => line.replace(/(?<=\s{3})([0-3]\d)([01]\d)(?=\s{3}|$)/g, '$1.$2.'))
}

/** Some cards print the mark of a credit below its amount. */
function joinCreditMarks(lines: string[], decimals: Decimals): string[] {
  const isUnsigned = (line = '') => takeAmount(line, decimals)?.amount.sign === null
  const isMark = (index: number) => lines[index]?.trim() === 'CR' && isUnsigned(lines[index - 1])
  return lines.map((line, index) => (isMark(index) ? '' : isMark(index + 1) ? `${line} CR` : line))
}

/** A long description can push the amount of its row onto a line of its own. */
function joinDateAndAmountLines(lines: string[], decimals: Decimals): string[] {
  const joined = [...lines]
  const endsInAmount = (line: string) => takeAmount(line, decimals) !== null
  joined.forEach((line, index) => {
    const { dates, rest } = takeLeadingDates(line)
    if (!dates.length || !/\p{L}/u.test(rest) || endsInAmount(line)) return
    for (let next = index + 1; next <= index + 3 && next < joined.length; next++) {
      const below = joined[next]
      if (!below || takeLeadingDates(below).dates.length) return
      if (!endsInAmount(below)) continue
      // Its balance may stand beside it.
      if (parseRowTail(below, { decimals, balance: true })?.text === '') {
        joined[index] = `${line}   ${below.trim()}`
        joined[next] = ''
      }
      return
    }
  })
  return joined
}

/** Some list the transactions of a day below its date. */
function writeDayBesideRows(lines: string[], decimals: Decimals): string[] {
  const read = lines.map((line) => {
    const { dates, rest } = takeLeadingDates(line)
    const hasAmount = takeAmount(rest, decimals) !== null
    return {
      isDay: dates.length === 1 && !rest,
      isDatedRow: dates.length > 0 && hasAmount,
      isUndatedRow: !dates.length && hasAmount,
    }
  })
  const days = read.filter(({ isDay }, index) => isDay && read[index + 1]?.isUndatedRow).length
  if (days < 2 || days < read.filter(({ isDatedRow }) => isDatedRow).length) return lines
  let day = ''
  return lines.map((line, index) => {
    if (read[index].isDay) {
      day = line
      return ''
    }
    return day && read[index].isUndatedRow ? `${day}   ${line.trim()}` : line
  })
}
