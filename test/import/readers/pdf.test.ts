/*
 * Statements are drawn as small PDFs in memory from placed texts, then given to readPdfStatement,
 * and its CSV, currency, card accounts and warnings are compared. The two shared pages form one
 * account, whose second page relies on the headings of the first. The remaining tests cover files
 * that yield no rows, each with its own message, and bytes standing before the PDF mark.
 */
import { deepEqual, equal } from 'node:assert/strict'
import { test } from 'node:test'
import {
  pdfBestEffortNote,
  pdfLockedMessage,
  pdfNoRowsMessage,
  pdfScannedMessage,
  pdfUnopenedMessage,
  readPdfStatement,
} from '../../../src/import/readers/pdf.ts'
import { type PlacedText, smallPdf } from './small-pdf.ts'

/**
 * Courier at ten points is six points wide per letter, so a figure shares its heading's right
 * edge: Debit ends at 330 + 5 * 6 = 360, and so does 1000.00 at 318 + 7 * 6. Moving an x without
 * regard to text length breaks that alignment.
 */
const headings: PlacedText[] = [
  [40, 700, 'Date'],
  [120, 700, 'Description'],
  [330, 700, 'Debit'],
  [424, 700, 'Credit'],
  [518, 700, 'Balance'],
]
const firstPage: PlacedText[] = [
  [40, 740, 'Account statement EUR'],
  ...headings,
  [40, 680, '04/03/2024'],
  [120, 680, 'Linden Stores 12'],
  [330, 680, '12.50'],
  [524, 680, '987.50'],
]
// It repeats no headings, and the account goes below zero.
const secondPage: PlacedText[] = [
  [40, 740, '18/03/2024'],
  [120, 740, 'Moss & Fern'],
  [318, 740, '1000.00'],
  [524, 740, '-12.50'],
  [40, 725, '25/03/2024'],
  [120, 725, 'Anna'],
  [424, 725, '100.00'],
  [530, 725, '87.50'],
]

test('the columns of a printed statement tell money in from money out, on every page', async () => {
  const output = await readPdfStatement(smallPdf([firstPage, secondPage]), 'march.pdf')
  equal(
    output?.csv,
    'Date,Description,Merchant,Amount,Account,Source Ref\n' +
      '2024-03-04,Linden Stores 12,,-12.50,,\n' +
      '2024-03-18,Moss & Fern,,-1000.00,,\n' +
      '2024-03-25,Anna,,100.00,,\n',
  )
  equal(output?.currency, 'EUR')
  deepEqual(output?.warnings, [pdfBestEffortNote])
})

test('the account of a card statement is a credit card', async () => {
  // The slices keep the Date and Description headings and the row without its balance, so no Debit
  // or Credit heading is left.
  const card = smallPdf([
    [[40, 740, 'Credit card statement'], ...firstPage.slice(1, 3), ...firstPage.slice(6, 9)],
  ])
  deepEqual((await readPdfStatement(card, 'a.pdf'))?.cardAccounts, [''])
  equal((await readPdfStatement(smallPdf([firstPage]), 'a.pdf'))?.cardAccounts, undefined)
})

test('a PDF without anything to import says why', async () => {
  const key = '12345678901234567890123456789012'
  const encryption = `/Encrypt<</Filter/Standard/V 1/R 2/P -4/O(${key})/U(${key})>>/ID[(0123456789abcdef)(0123456789abcdef)]`
  const manyPages = Array.from({ length: 1600 }, (): PlacedText[] => [[40, 700, 'x']])
  // The cut at 400 bytes loses the table of objects and the trailer. The 1600 pages are well
  // formed, so their number alone leads to the refusal.
  for (const [file, message] of [
    [smallPdf([[]]), pdfScannedMessage],
    [smallPdf([firstPage], encryption), pdfLockedMessage],
    [smallPdf([firstPage]).slice(0, 400), pdfUnopenedMessage],
    [smallPdf(manyPages), pdfUnopenedMessage],
  ] as const) {
    deepEqual(await readPdfStatement(file, 'a.pdf'), { format: 'pdf', csv: '', warnings: [message] })
  }
  const letter = await readPdfStatement(
    smallPdf([[[40, 700, 'Dear customer, our branch will move.']]]),
    'a.pdf',
  )
  // Two parts are the heading line and the empty text after its line break, so there is no row.
  equal(letter?.csv.split('\n').length, 2)
  deepEqual(letter?.warnings, [pdfBestEffortNote, pdfNoRowsMessage])
})

test('a PDF is known by its mark, which may stand a little later', async () => {
  const file = smallPdf([firstPage])
  const late = (count: number) => Buffer.concat([Buffer.alloc(count, 10), file])
  equal((await readPdfStatement(late(20), 'a'))?.csv.split('\n').length, 3)
  equal(await readPdfStatement(late(1030), 'a.pdf'), null)
})
