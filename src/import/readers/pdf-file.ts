import { fileURLToPath } from 'node:url'
import type { TextItem as PdfJsText } from 'pdfjs-dist/types/src/display/api.js'
import { type TextItem, textItems } from './pdf-text-items.ts'

// More than any statement holds. Such a file is refused, as a part of it would lack rows unseen.
const maxPages = 1500
const maxCharacters = 8_000_000

/**
 * The texts of every page, as they read from left to right. Raises for a file that cannot be opened; the error of a
 * locked one is named PasswordException. Run it where a slow file keeps nobody waiting.
 */
export async function pdfPages(bytes: Uint8Array): Promise<TextItem[][]> {
  const { getDocument, VerbosityLevel } = await import('pdfjs-dist/legacy/build/pdf.mjs')
  const folder = new URL('./', import.meta.resolve('pdfjs-dist/package.json'))
  const place = (name: string) => fileURLToPath(new URL(`${name}/`, folder))
  const task = getDocument({
    // The library empties what it is given, and takes no Buffer.
    data: new Uint8Array(bytes),
    verbosity: VerbosityLevel.ERRORS,
    cMapUrl: place('cmaps'),
    cMapPacked: true,
    standardFontDataUrl: place('standard_fonts'),
    disableFontFace: true,
    useSystemFonts: false,
  })
  try {
    const document = await task.promise
    if (document.numPages > maxPages) throw new Error('The PDF has too many pages.')
    const pages: TextItem[][] = []
    let characters = 0
    for (let number = 1; number <= document.numPages; number++) {
      const page = await document.getPage(number)
      const { items } = await page.getTextContent()
      const texts = items.filter((item): item is PdfJsText => 'str' in item && item.str.trim() !== '')
      for (const { str } of texts) characters += str.length
      if (characters > maxCharacters) throw new Error('The PDF holds too much text.')
      pages.push(textItems(texts))
      page.cleanup()
    }
    return pages
  } finally {
    await task.destroy()
  }
}
