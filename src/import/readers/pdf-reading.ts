import { pdfPages } from './pdf-file.ts'
import { pdfPagesToText } from './pdf-page-text.ts'
import { type PdfStatementParse, parsePdfStatementText } from './pdf-statement.ts'

/** What came of a PDF: its transactions, or why there are none. */
export type PdfReading = PdfStatementParse | 'locked' | 'unopened' | 'scanned'

/** Reads a PDF from its bytes to its transactions. */
export async function readPdf(bytes: Uint8Array, monthFirst: boolean): Promise<PdfReading> {
  try {
    const { text, places } = pdfPagesToText(await pdfPages(bytes))
    if (text.replace(/\s+/g, '').length < 20) return 'scanned'
    return parsePdfStatementText(text, places, monthFirst)
  } catch (error) {
    return error instanceof Error && error.name === 'PasswordException' ? 'locked' : 'unopened'
  }
}
