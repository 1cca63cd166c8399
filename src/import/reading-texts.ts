/*
 * Holds the sentences that tell a person why a table, or some of its rows, cannot be imported, in
 * English and Japanese. Fixed sentences are plain strings, and those that depend on the table are
 * functions that build a string from counts, cell texts and flags. The short reasons for single
 * rows are made to be handed back in: callers pass them to the texts that list left-out rows or
 * explain why none could be read. Nothing here reads a file or keeps state.
 */
import { interfaceLanguage, type Language } from '../state/language.ts'

/** What is said about a table that cannot be read as it stands, and about the rows that are left out of it. */
type ReadingTexts = {
  noRows: string
  /**
   * The limit comes as text and is put in as it stands, so any grouping of digits is up to the
   * caller.
   */
  tooManyRows(most: string): string
  tooManyColumns(most: string): string
  columnsCollide: string
  missingColumn(field: 'date' | 'description' | 'amount'): string
  failedRows: string
  /** `lines` are some of the rows; `hasMore` says that there are others. */
  leftOut(count: number, lines: readonly { line: number; reason: string }[], hasMore: boolean): string
  /**
   * The separator is the character itself and serves as a key in a small table in each language,
   * so a further separator needs a word in both.
   */
  delimited(by: ';' | '|' | '\t', hasDecimalComma: boolean): string
  depositList: string
  securityList: string
  /** Why no row can be imported. `reasons` are those of single rows. */
  noneReadable(count: number, reasons: readonly string[], summaryLines: number, noteLines: number): string
  // Why a row is left out
  noDate: string
  /**
   * This and the other reasons for a row are fragments without a full stop, because they end up
   * inside brackets or between commas.
   */
  notDate(text: string): string
  noDescription: string
  noAmount: string
  notAmount(text: string): string
  zeroAmount: string
  points(unit: string): string
  rolledOver: string
  aboveHeader: string
  status(status: string): string
}

/**
 * Caps only the reasons in `noneReadable`. `leftOut` prints every line it is given, so there the
 * caller does the shortening.
 */
const mostReasons = 3

/**
 * The Record type makes the compiler refuse a language that lacks any of the texts.
 */
const texts: Record<Language, ReadingTexts> = {
  en: {
    noRows: 'That file has no rows under its header.',
    tooManyRows: (most) =>
      `This table has more than ${most} rows, so it cannot be read. Export a shorter period from your bank.`,
    tooManyColumns: (most) => `This table has more than ${most} columns, so it cannot be read.`,
    columnsCollide:
      'The columns could not be told apart: the date, description and amount all landed in one column. The file is not separated the way its header suggests, so nothing can be imported from it.',
    missingColumn: (field) => `No ${field} column was found. Pick it below.`,
    failedRows: 'Mercury rows marked failed or cancelled will be left out.',
    leftOut: (count, lines, hasMore) =>
      `${count} ${count === 1 ? 'row is' : 'rows are'} left out: ${lines
        .map(({ line, reason }) => `line ${line} (${reason})`)
        .join(', ')}${hasMore ? ', and more' : ''}.`,
    delimited: (by, hasDecimalComma) =>
      `Read as ${{ ';': 'semicolon', '|': 'pipe', '\t': 'tab' }[by]}-separated${hasDecimalComma ? ', with a decimal comma' : ''}.`,
    depositList:
      "This file lists deposits, each with its rate and maturity day, not transactions, so nothing can be imported from it. Export the account's transactions (its movements) instead.",
    securityList:
      "This file lists securities, each with its quantity and market value, not transactions, so nothing can be imported from it. Export the account's transactions (its movements) instead.",
    noneReadable(count, reasons, summaryLines, noteLines) {
      // Zero gives an empty array, which `flat` below removes, so no part speaks of nothing.
      const counted = (number: number, one: string, many: string) =>
        number === 0 ? [] : number === 1 ? `one ${one}` : `${number} ${many}`
      // Four reasons, one summary line and no note lines leave two parts: three reasons with ",
      // and more", then "one line is the file's own balance or total". They are joined by
      // semicolons because the reasons already have commas between them.
      const parts = [
        reasons.length === 0
          ? []
          : reasons.slice(0, mostReasons).join(', ') + (reasons.length > mostReasons ? ', and more' : ''),
        counted(
          summaryLines,
          "line is the file's own balance or total",
          "lines are the file's own balances or totals",
        ),
        counted(noteLines, 'line has no date and no amount', 'lines have no date and no amount'),
      ].flat()
      const rows =
        count === 1
          ? 'The one row under the header could not'
          : `None of the ${count} rows under the header could`
      const why = parts.length > 0 ? ` (${parts.join('; ')})` : ''
      return `${rows} be read as a transaction${why}, so nothing can be imported from this file. Check the columns below, or export the file again from the bank.`
    },
    noDate: 'no date',
    notDate: (text) => `"${text}" is not a date`,
    noDescription: 'no description',
    noAmount: 'no amount',
    notAmount: (text) => `"${text}" is not an amount`,
    zeroAmount: 'zero amount',
    points: (unit) => `in "${unit}", reward points, not money`,
    rolledOver: 'a deposit rolled over, no money moved',
    aboveHeader: "above the table's header",
    status: (status) => `marked "${status}"`,
  },
  ja: {
    noRows: 'このファイルには、見出しの下に行がありません。',
    tooManyRows: (most) =>
      `この表は${most}行を超えているため、読み取れません。銀行のサイトで期間を短くして、もう一度ダウンロードしてください。`,
    tooManyColumns: (most) => `この表は${most}列を超えているため、読み取れません。`,
    columnsCollide:
      '日付、内容、金額が1つの列にまとまっていて、区別できません。ファイルの区切り方が見出しと合っていないため、何も取り込めません。',
    missingColumn: (field) =>
      `${{ date: '日付', description: '内容', amount: '金額' }[field]}の列が見つかりませんでした。下で選んでください。`,
    failedRows: '失敗または取り消しとなっているMercuryの行は除外します。',
    leftOut: (count, lines, hasMore) =>
      `${count}行を除外します：${lines.map(({ line, reason }) => `${line}行目（${reason}）`).join('、')}${hasMore ? 'など' : ''}。`,
    delimited: (by, hasDecimalComma) =>
      `${{ ';': 'セミコロン', '|': '縦線', '\t': 'タブ' }[by]}区切りのファイルとして読みました。${hasDecimalComma ? '小数点はカンマです。' : ''}`,
    depositList:
      'このファイルは、利率と満期日が付いた定期預金の一覧で、明細ではないため、何も取り込めません。代わりに口座の入出金明細をダウンロードしてください。',
    securityList:
      'このファイルは、数量と時価が付いた有価証券の一覧で、明細ではないため、何も取り込めません。代わりに口座の入出金明細をダウンロードしてください。',
    noneReadable(count, reasons, summaryLines, noteLines) {
      // Unlike in English, each reason is a part of its own, and the word for "others" follows the
      // third as one more.
      const parts = [
        ...reasons.slice(0, mostReasons),
        ...(reasons.length > mostReasons ? ['ほか'] : []),
        ...(summaryLines > 0 ? [`残高や合計の行が${summaryLines}行`] : []),
        ...(noteLines > 0 ? [`日付も金額もない行が${noteLines}行`] : []),
      ]
      const why = parts.length > 0 ? `（${parts.join('、')}）` : ''
      return `見出しの下の${count}行は、どれも明細として読み取れませんでした${why}。このファイルからは何も取り込めません。下の列を確認するか、銀行のサイトからもう一度ダウンロードしてください。`
    },
    noDate: '日付がありません',
    notDate: (text) => `「${text}」は日付ではありません`,
    noDescription: '内容がありません',
    noAmount: '金額がありません',
    notAmount: (text) => `「${text}」は金額ではありません`,
    zeroAmount: '金額が0です',
    points: (unit) => `「${unit}」はポイントで、お金ではありません`,
    rolledOver: '定期預金の継続で、お金は動いていません',
    aboveHeader: '表の見出しより上にあります',
    status: (status) => `状態が「${status}」です`,
  },
}

/** These sentences in the language of the window. */
export function readingTexts(): ReadingTexts {
  // The language is asked for at each call, so a result that is kept stays in the language of that
  // moment.
  return texts[interfaceLanguage()]
}
