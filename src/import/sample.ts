import { addMonths, monthOf, monthsFromTo, sameDayIn } from '../bridge/days.ts'
import { setAccount } from '../budget/ledger/accounts.ts'
import { categoryIdsByName } from '../budget/ledger/category-list.ts'
import { inLedgerTransaction } from '../budget/ledger/ledger-file.ts'
import { currentRegion, isUsRegion, regionByCode } from '../budget/money/regions.ts'
import { todayIso } from '../budget/money/today.ts'
import type { ImportResult } from './import-records.ts'
import { csvCell } from './readers/statement-csv.ts'
import { sampleAmount, sampleAmountText } from './sample-amounts.ts'
import {
  localAccountName,
  sampleAccounts,
  sampleCategories,
  sampleDescriptions,
  sampleFileName,
  sampleMerchantsByCountry,
  sampleText,
} from './sample-tables.ts'
import { splitCsv } from './table/split-csv.ts'
import { importCsv } from './write.ts'

/** Brings in the sample as somebody in the ledger's country would know it now, all of it or nothing. */
export function importSample(): ImportResult {
  const { code, currency } = currentRegion()
  const text = localizeSampleCsv(moveSample(sampleText(), todayIso()), code)
  return inLedgerTransaction(() => {
    // Where its lines say "Other", that is meant, whatever a merchant's name tells.
    const categoryMap = { Other: categoryIdsByName().get('Other') ?? '' } as const
    const result = importCsv(sampleFileName, text, sampleAccounts[0].name, { categoryMap, isSample: true })
    for (const { name, kind, balance, creditLimit } of sampleAccounts) {
      const limit = creditLimit && sampleAmount(creditLimit, currency)
      setAccount(localAccountName(name, code), kind, sampleAmount(balance, currency), limit)
    }
    return result
  })
}

/**
 * The sample moved by whole months, so that its last rows lie in the month of `today`. What would be still to come is
 * left out.
 */
export function moveSample(text: string, today: string): string {
  const [header, ...lines] = text.trimEnd().split('\n')
  const lastMonth = monthOf(lines.at(-1)!)
  if (lastMonth === monthOf(today)) return text
  const moved = lines.flatMap((line) => {
    const monthsBefore = monthsFromTo(monthOf(line), lastMonth).length - 1
    const day = sameDayIn(addMonths(monthOf(today), -monthsBefore), line)
    return day <= today ? day + line.slice(day.length) : []
  })
  return [header, ...moved, ''].join('\n')
}

/**
 * The sample with the merchants, the categories and the money of a country. That of the US is the text as it stands,
 * and its rows are filed as those of any bank file.
 */
export function localizeSampleCsv(text: string, regionCode: string): string {
  const region = regionByCode(regionCode)
  if (region === null || isUsRegion(region.code)) return text
  const [headers = [], ...rows] = splitCsv(text)
  const columnOf = (name: string) => headers.findIndex((header) => header.trim().toLowerCase() === name)
  const [date, description, amount] = ['date', 'description', 'amount'].map(columnOf)
  if (Math.min(date, description, amount) < 0) return text
  const account = columnOf('account')

  const localLines = sampleMerchantsByCountry(region.code)
  const lines = rows.map((row) => {
    const line = row[description]?.trim() ?? ''
    const place = sampleDescriptions.indexOf(line)
    const dollars = Number(row[amount] ?? 0)
    return [
      row[date],
      csvCell(localLines[place] ?? line),
      sampleAmountText(sampleAmount(dollars, region.currency), region.currency),
      csvCell(localAccountName(row[account] ?? '', region.code)),
      csvCell(sampleCategories[place]?.[1] ?? ''),
    ].join(',')
  })
  return ['Date,Description,Amount,Account,Category', ...lines, ''].join('\n')
}
