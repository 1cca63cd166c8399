import { Worker } from 'node:worker_threads'
import type { PdfReading } from './pdf-thread.ts'
import type { ReaderOutput, StatementReader } from './reader-output.ts'
import { statementCsv } from './statement-csv.ts'

/** Reads the statement of a bank or a card that was saved as PDF, as best it can be read. */
export const readPdfStatement: StatementReader = async (bytes) => {
  if (!isPdfBytes(bytes)) return null
  const reading = await readInThread(bytes)
  if (typeof reading === 'string') return refusal(refusals[reading])
  if (reading.investment) return refusal(pdfInvestmentMessage)
  const { rows, warnings, currency } = reading
  return {
    format: 'pdf',
    csv: statementCsv(rows),
    warnings: [pdfBestEffortNote, ...warnings, ...(rows.length ? [] : [pdfNoRowsMessage])],
    ...(currency && { currency }),
  }
}

/** Whether a file is a PDF, which may have a few bytes before its mark. */
export function isPdfBytes(bytes: Uint8Array): boolean {
  return Buffer.from(bytes.buffer, bytes.byteOffset, Math.min(bytes.length, 1024)).includes('%PDF-')
}

export const pdfBestEffortNote =
  'Orvel read this PDF as best it can: a PDF keeps words on lines, not columns. Check every row in the preview before you import.'
export const pdfInvestmentMessage =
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

const longestReading = 45_000

/** A file that takes too long or too much memory ends its thread, and is refused as a whole: half of it would lack rows. */
function readInThread(bytes: Uint8Array): Promise<PdfReading> {
  return new Promise((resolve) => {
    const worker = new Worker(new URL('./pdf-thread.ts', import.meta.url), {
      workerData: bytes,
      resourceLimits: { maxOldGenerationSizeMb: 1024 },
      stdout: true,
      stderr: true,
    })
    const finish = (reading: PdfReading) => {
      clearTimeout(timer)
      resolve(reading)
      void worker.terminate()
    }
    const timer = setTimeout(() => finish('unopened'), longestReading)
    worker.once('message', finish)
    worker.once('error', () => finish('unopened'))
    worker.once('exit', () => finish('unopened'))
  })
}
