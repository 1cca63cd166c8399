/*
 * Checks an answer by tracing each amount and percentage in its text and tables back to claims.
 * The claims are split first: those from the ledger can back a figure, while those from the
 * question or the worksheet's bounds only excuse one in fitting words. A figure in the text is
 * read with the words of its clause, and one in a table with its column header and its row. Those
 * words must agree with the claim's metric and months. Each mismatch becomes a reason, and the
 * answer passes when there are none.
 */
import { formatAmount } from '../money/money-format.ts'
import { type Backing, type ClaimedFigures, claimedFigures, plainFigure } from './claimed-figures.ts'
import { acceptedClaimMetrics } from './claims.ts'
import { figureClauses, maskOtherWords } from './figure-clauses.ts'
import {
  boundContextPattern,
  labelHeaderPattern,
  leadingBoundPattern,
  metricMentions,
  monthsInText,
  trailingBoundPattern,
} from './figure-words.ts'
import { foreignMoney, type MoneyToken, moneyMark, moneyTokens, percentTokens } from './figures-in-text.ts'
import { coverNames, type NameIndex, nameIndex } from './names-in-text.ts'
import type { Claim, ClaimMetric } from './query-records.ts'

export type FigureCheckOptions = {
  /** The names of the ledger that the answer may hold. Their words say nothing about a figure. */
  names?: readonly string[]
  /** The percentages of the text come from a written note, and are not checked. */
  notePercentages?: boolean
}

/** The reasons are for whoever works on the chat, one for each figure without a claim. */
type FigureCheck = { ok: true } | { ok: false; reasons: string[] }

/** Whether a claim stands behind every figure of an answer, and fits the words around it. */
export function checkAnswerFigures(
  text: string,
  tables: string,
  claims: readonly Claim[],
  { names = [], notePercentages = false }: FigureCheckOptions = {},
): FigureCheck {
  // Question and bound claims are kept out of the ledger set, so a number the person merely
  // mentioned cannot pass as a ledger figure.
  const ledger = claims.filter(({ source }) => source === 'receipt' || source === 'skill')
  const evidence: Evidence = {
    figures: claimedFigures(ledger),
    percentages: ledger.filter(isFinitePercent).map(({ value }) => value),
    given: claims.filter(({ source }) => source === 'question' || source === 'bound'),
    names: nameIndex(names),
    ownMark: moneyMark(formatAmount(1)),
  }
  const reasons = [
    ...textReasons(text, evidence, notePercentages),
    ...foreignReasons(`${text}\n${tables}`, evidence),
    ...tableReasons(tables, evidence),
  ]
  return reasons.length > 0 ? { ok: false, reasons } : { ok: true }
}

/**
 * Built once for each check and shared by the text and table passes, so that both judge by the
 * same claims.
 */
type Evidence = {
  figures: ClaimedFigures
  percentages: readonly number[]
  /** What the person's question stated, and the bounds of the worksheet. */
  given: readonly Claim[]
  names: NameIndex
  /**
   * The currency mark of the ledger's own amounts, read off a formatted 1.
   */
  ownMark: string
}

function isFinitePercent({ unit, value }: Claim): boolean {
  return unit === 'percent' && Number.isFinite(value)
}

function textReasons(text: string, evidence: Evidence, notePercentages: boolean): string[] {
  // Figures are found in the covered text, but their positions are used to slice the original, so
  // covering a name must keep its length. `clauses` runs parallel to `money`, one entry for each
  // figure in the same order.
  const named = coverNames(text, evidence.names)
  const money = moneyTokens(named)
  const clauses = figureClauses(text, named, money)
  const reasons: string[] = []
  money.forEach((figure, at) => {
    const { metricWords, monthWords, lead, clause } = clauses[at]
    const metrics = metricWords.flatMap(metricsIn)
    const backings = backingsOf(figure, evidence, (each) => fits(each, metrics, monthWords))
    // One fitting claim is enough, even if others written the same way do not fit.
    if (backings.some((each) => fits(each, metrics, monthWords))) return

    // An amount from the question passes only if its clause claims no metric and reads like a
    // bound or a denial. A worksheet bound needs its bounding words right beside it: "over" just
    // before the amount, or "or more" within the 16 characters behind it.
    const isGiven = evidence.given.some(({ unit, source, value }) => {
      if (unit !== 'money' || plainFigure(formatAmount(value)) !== plainFigure(figure.text)) return false
      if (source === 'question') return metrics.length === 0 && boundContextPattern.test(clause)
      return (
        leadingBoundPattern.test(lead) || trailingBoundPattern.test(text.slice(figure.end, figure.end + 16))
      )
    })
    if (isGiven) return
    // An empty string here means no claim has this amount at all; otherwise the amount exists but
    // its words say something else, and the reason names the metrics it does have.
    const metricsFound = [...new Set(backings.map(({ metric }) => metric))].join('/')
    reasons.push(
      metricsFound
        ? `money ${figure.text} (${metricsFound}) does not bind to its clause "${clause.slice(0, 80)}"`
        : `money ${figure.text} is not the rendering of any claim`,
    )
  })
  if (notePercentages) return reasons

  // Signs are dropped so that a negative amount can also be one side of a ratio.
  const sizes = [...new Set(money.map(({ value }) => Math.abs(value)))]
  for (const percent of percentTokens(named)) {
    // A claim may hold a percentage as a fraction or as a whole number: 0.25 and 25 both back
    // "25%".
    const isClaimed = evidence.percentages.some((value) =>
      [value, value * 100].some((each) => isNear(each, percent.value)),
    )
    if (isClaimed || isRatio(percent.value, sizes)) continue
    const isAsked = evidence.given.some(
      ({ unit, source, value }) =>
        unit === 'percent' && source === 'question' && isNear(value, percent.value),
    )
    // A percentage repeated from the question passes only in a sentence that speaks of it as a
    // bound or a question.
    if (isAsked && boundContextPattern.test(sentenceAround(text, percent.start))) continue
    reasons.push(`percent ${percent.text} is not a percentage of the ledger's nor a ratio of printed figures`)
  }
  return reasons
}

function metricsIn(words: string): ClaimMetric[] {
  return metricMentions(words).map(({ metric }) => metric)
}

/** The claims written like a figure. Only where none of them fits is it looked for among sums and differences. */
function backingsOf(
  { text, value, mark }: MoneyToken,
  { figures, ownMark }: Evidence,
  fitsHere: (backing: Backing) => boolean,
): readonly Backing[] {
  const written = figures.writtenAs(text)
  // Sums and differences are not tried for another currency's mark or for a figure with a leading
  // minus. The written matches stay in the returned list even when none fits, so the reason can
  // name their metrics.
  if (mark !== ownMark || text.startsWith('-') || written.some(fitsHere)) return written
  return [...written, ...figures.workedOut(value)]
}

function fits(backing: Backing, metrics: readonly ClaimMetric[], monthWords: string): boolean {
  return fitsMetrics(backing, metrics) && fitsMonths(backing, monthWords)
}

function fitsMetrics({ metric }: Backing, metrics: readonly ClaimMetric[]): boolean {
  const accepted = acceptedClaimMetrics(metric)
  // Every metric named near the figure must be acceptable for the claim. With no metric words
  // nearby the test holds for any claim.
  return metrics.every((each) => accepted.includes(each))
}

function fitsMonths({ months }: Backing, words: string): boolean {
  // A claim without months fits any. Otherwise each month named must be among the claim's: "April
  // 2026" needs the key 2026-04, while "April" alone matches a key of any year that ends in -04.
  if (!months) return true
  return monthsInText(words).every(({ key, month }) =>
    key ? months.includes(key) : months.some((each) => each.endsWith(`-${month}`)),
  )
}

function isNear(one: number, other: number): boolean {
  // A little over half a point, so a share of 12.5 may be printed as 12 or 13.
  return Math.abs(one - other) <= 0.55
}

/** Whether a percentage compares two amounts of the text. */
function isRatio(percent: number, sizes: readonly number[]): boolean {
  if (percent < 0) return false
  // The tolerance is one hundredth of the percentage once that exceeds 0.55, so 400% may be off by
  // 4 points.
  const tolerance = Math.max(0.55, percent / 100)
  return sizes.some(
    (whole) =>
      whole > 0 &&
      sizes.some((part) => {
        // Each pair is read as a share, as the rest and as a growth. Amounts of 50 and 200 allow
        // 25% and 75%, and with the roles swapped 400% and 300%. An amount is also paired with
        // itself, which allows 100% and 0%.
        const share = (part / whole) * 100
        return [share, 100 - share, share - 100].some((each) => Math.abs(each - percent) <= tolerance)
      }),
  )
}

function sentenceAround(text: string, position: number): string {
  // A point ends a sentence only before a space or at the end of the text, so the one in "12.5"
  // does not cut it.
  const before = text.slice(0, position).split(/[\n;]|\.(?=\s)/)
  const after = text.slice(position).split(/[\n;]|\.(?=\s|$)/)
  return before.at(-1)! + after[0]
}

function foreignReasons(text: string, { figures, names }: Evidence): string[] {
  // The text is first tried as it stands. Only when some foreign amount has no claim are names
  // covered and the rest looked at again, so that a name that reads like foreign money gives no
  // reason.
  if (foreignMoney(text).every((figure) => figures.isForeign(figure.text))) return []
  return foreignMoney(coverNames(text, names))
    .filter((figure) => !figures.isForeign(figure.text))
    .map(
      (figure) =>
        `money ${plainFigure(figure.text)} is in another currency and no claim in that currency renders it`,
    )
}

/**
 * What a header says about the cells under it: the metrics they must agree with, and whether they
 * hold names.
 */
type Column = { metrics: ClaimMetric[]; isLabel: boolean }

function tableReasons(tables: string, evidence: Evidence): string[] {
  const lines = tables
    .split('\n')
    .map((line) => line.trim())
    .filter((line) => line.startsWith('|'))
  const reasons: string[] = []
  let columns: Column[] = []
  lines.forEach((line, at) => {
    if (isSeparator(line)) return
    const cells = cellsOf(line)
    // A header is the first table line or a line with a separator below it. Several tables can
    // therefore follow one another, each header replacing the columns of the last. Figures in a
    // header are not checked.
    if (at === 0 || isSeparator(lines[at + 1] ?? '')) {
      columns = cells.map((cell) => ({
        metrics: metricsOfCell(cell, evidence.names),
        isLabel: labelHeaderPattern.test(cell),
      }))
    } else reasons.push(...rowReasons(line, cells, columns, evidence))
  })
  return reasons
}

function isSeparator(line: string): boolean {
  // Only the first cell is looked at, and it needs at least two dashes.
  return /^\|\s*:?-{2,}/.test(line)
}

function cellsOf(line: string): string[] {
  return line
    .replace(/^\||\|$/g, '')
    .split('|')
    .map((cell) => cell.trim())
}

function rowReasons(line: string, cells: string[], columns: readonly Column[], evidence: Evidence): string[] {
  const { names, percentages } = evidence
  const read = cells.map((cell) => {
    // Names are covered only in cells that appear to hold a figure. The others get an empty
    // string, which yields no figures and leaves them to count as words.
    const named = /\d/.test(cell) && holdsFigure(cell) ? coverNames(cell, names) : ''
    return { cell, money: moneyTokens(named), percents: percentTokens(named) }
  })
  const isWords = ({ money, percents }: (typeof read)[number]) => money.length + percents.length === 0
  // Cells of words describe the whole row, so their metrics bind every figure in it. A known name
  // in a label column is passed over, because a merchant called "Interest" would otherwise demand
  // interest claims.
  const rowMetrics = read.flatMap((each, at) => {
    const isName = columns[at]?.isLabel && names.names.has(each.cell.toLowerCase())
    return isWords(each) && !isName ? metricsOfCell(each.cell, names) : []
  })
  // The months of the whole line apply to each of its figures, with names covered so that a month
  // inside a name does not count.
  const monthWords = monthsInText(line).length > 0 ? coverNames(line, names) : ''

  return read.flatMap(({ cell, money, percents }, at) => {
    const figures = [...money, ...percents]
    // The figures are blanked out so that the words left in the same cell can be read for metrics.
    const words = figures.reduce((left, { text }) => left.replace(text, ' '.repeat(text.length)), cell)
    // Column, row and cell words add up, and a claim has to agree with all of them together.
    const metrics = [...(columns[at]?.metrics ?? []), ...rowMetrics, ...metricsOfCell(words, names)]
    const fitsRow = (backing: Backing) => fits(backing, metrics, monthWords)
    const ofMoney = money.flatMap((figure) => {
      const backings = backingsOf(figure, evidence, fitsRow)
      if (backings.some(fitsRow)) return []
      return backings.length === 0
        ? `table cell ${figure.text} is not the rendering of any claim`
        : `table cell ${figure.text} does not bind to its row "${line.slice(0, 60)}"`
    })
    // Percentages in a table must match a ledger percentage directly. Ratios of printed amounts,
    // which the text may use, do not count here.
    const ofPercents = percents
      .filter(({ value }) => !percentages.some((each) => isNear(each, value)))
      .map(({ text }) => `table cell ${text} is not a percentage of the ledger's`)
    return [...ofMoney, ...ofPercents]
  })
}

function holdsFigure(cell: string): boolean {
  return moneyTokens(cell).length > 0 || percentTokens(cell).length > 0
}

/** Most cells hold no word about figures, and are not looked at any closer. */
function metricsOfCell(cell: string, names: NameIndex): ClaimMetric[] {
  // A cheap test before names are covered and other words masked; what survives the masking
  // decides.
  if (metricMentions(cell).length === 0) return []
  return metricsIn(maskOtherWords(coverNames(cell, names), []))
}
