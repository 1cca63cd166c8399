import { type Decimals, decimalsOf, takeAmount } from './pdf-amounts.ts'
import { takeLeadingDates } from './pdf-dates.ts'
import { parseRowTail } from './pdf-row-tail.ts'

/** The lines of a statement, each transaction brought onto one of them with its date and its amount. */
export function statementLines(text: string): { texts: string[]; decimals: Decimals } {
  const lines = text.split(/\r\n|[\r\n]/).map(plainLine)
  // What stands above a rule at the top is a note about the text, and no statement.
  const rule = lines.slice(0, 8).findIndex((line) => /^-{8,}$/.test(line.trim()))
  lines.fill('', 0, rule + 1)
  const decimals = decimalsOf(lines)
  const written = lines.some((line) => /rentedato/i.test(line)) ? lines.map(markDates) : lines
  return { texts: writeDayBesideRows(joinDateAndAmountLines(written, decimals), decimals), decimals }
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
function markDates(line: string): string {
  return line.replace(/(?<=\s{3})([0-3]\d)([01]\d)(?=\s{3}|$)/g, '$1.$2.')
}

/** A long description can push the amount of its row onto a line of its own. */
function joinDateAndAmountLines(lines: readonly string[], decimals: Decimals): string[] {
  const joined = [...lines]
  lines.forEach((line, index) => {
    // Some cards print the mark of a credit below its amount.
    if (index === 0 || line.trim() !== 'CR' || takeAmount(lines[index - 1], decimals)?.amount.sign !== null)
      return
    joined[index - 1] += ' CR'
    joined[index] = ''
  })
  const endsInAmount = (line: string) => takeAmount(line, decimals) !== null
  joined.forEach((line, index) => {
    const { dates, rest } = takeLeadingDates(line, false)
    if (!dates.length || !/\p{L}/u.test(rest) || endsInAmount(line)) return
    for (let next = index + 1; next <= index + 3 && next < joined.length; next++) {
      const below = joined[next]
      if (!below || takeLeadingDates(below, false).dates.length) return
      if (!endsInAmount(below)) continue
      if (parseRowTail(below, { balance: true, valueDate: false, dateLast: false, decimals })?.text === '') {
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
    const { dates, rest } = takeLeadingDates(line, false)
    return {
      isDay: dates.length === 1 && !rest,
      isDated: dates.length > 0,
      hasAmount: takeAmount(rest, decimals) !== null,
    }
  })
  const days = read.filter(
    ({ isDay }, index) => isDay && read[index + 1]?.hasAmount && !read[index + 1].isDated,
  )
  if (days.length < 2 || days.length < read.filter(({ isDated, hasAmount }) => isDated && hasAmount).length)
    return lines
  let day = ''
  return lines.map((line, index) => {
    const { isDay, isDated, hasAmount } = read[index]
    if (isDay) {
      day = line
      return ''
    }
    return day && hasAmount && !isDated ? `${day}   ${line.trim()}` : line
  })
}
