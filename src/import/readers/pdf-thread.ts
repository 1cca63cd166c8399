// Reads one PDF in a thread of its own, where a slow or broken file keeps nobody waiting.
import { parentPort, workerData } from 'node:worker_threads'
import { pdfPages } from './pdf-file.ts'
import { type PdfText, pdfPagesToText } from './pdf-lines.ts'
import { type PdfStatementParse, parsePdfStatementText } from './pdf-statement.ts'

/** What came of a PDF. */
export type PdfReading = PdfStatementParse | 'locked' | 'unopened' | 'scanned'

async function read(bytes: Uint8Array): Promise<PdfReading> {
  let laidOut: PdfText
  try {
    laidOut = pdfPagesToText(await pdfPages(bytes))
  } catch (error) {
    return error instanceof Error && error.name === 'PasswordException' ? 'locked' : 'unopened'
  }
  return /(?:\S\s*){20}/.test(laidOut.text)
    ? parsePdfStatementText(laidOut.text, laidOut.amountLines)
    : 'scanned'
}

parentPort?.postMessage(await read(workerData))
