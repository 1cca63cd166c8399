import { isUsRegion } from '../../budget/money/regions.ts'
import type { PdfReading } from './pdf-reading.ts'
import type { ReaderOutput, StatementReader } from './reader-output.ts'
import { inProcess } from './reader-process.ts'
import { statementCsv } from './statement-csv.ts'

/** Reads the statement of a bank or a card that was saved as PDF, as best it can be read. */
export const readPdfStatement: StatementReader = async (bytes) => {
  if (!isPdfBytes(bytes)) return null
  const reading = await readInProcess(bytes)
  if (typeof reading === 'string') return refusal(refusals[reading])
  if (reading.investment) return refusal(pdfInvestmentMessage)
  const { rows, warnings, card, currency } = reading
  return {
    format: 'pdf',
    csv: statementCsv(rows),
    warnings: [pdfBestEffortNote, ...warnings, ...(rows.length ? [] : [pdfNoRowsMessage])],
    ...(card && { cardAccounts: [''] }),
    ...(currency && { currency }),
  }
}

/** Whether a file is a PDF, which may have a few bytes before its mark. */
function isPdfBytes(bytes: Uint8Array): boolean {
  return Buffer.from(bytes.buffer, bytes.byteOffset, Math.min(bytes.length, 1024)).includes('%PDF-')
}

export const pdfBestEffortNote =
  'Orvel read this PDF as best it can: a PDF keeps words on lines, not columns. Check every row in the preview before you import.'
const pdfInvestmentMessage =
  'This PDF looks like an investment statement; Orvel Local imports bank and card statements.'
export const pdfNoRowsMessage =
  'No transactions could be read from this PDF. Download the statement from your bank as CSV if it offers one.'
export const pdfLockedMessage =
  'This PDF is locked with a password. Open it, save a copy without the password, and import that copy.'
export const pdfScannedMessage =
  "This PDF has no text to read (it is a scanned image). Download the statement from your bank as CSV, or as a PDF made by the bank's website."
export const pdfUnopenedMessage = 'This PDF could not be opened. Download the statement again, or as CSV.'

const refusals = { locked: pdfLockedMessage, unopened: pdfUnopenedMessage, scanned: pdfScannedMessage }

function refusal(message: string): ReaderOutput {
  return { format: 'pdf', csv: '', warnings: [message] }
}

/** A file that is too slow or too large to be read whole is refused: a part of it would lack rows. */
async function readInProcess(bytes: Uint8Array): Promise<PdfReading> {
  try {
    return await inProcess<PdfReading>(
      new URL('./pdf-reading.ts', import.meta.url),
      'readPdf',
      bytes,
      isUsRegion(),
    )
  } catch {
    return 'unopened'
  }
}
