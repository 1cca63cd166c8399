import { fileURLToPath } from 'node:url'
import type { TextItem as PdfJsText } from 'pdfjs-dist/types/src/display/api.js'

type PrintedText = Pick<PdfJsText, 'str' | 'transform' | 'width' | 'height'>

/** One piece of text on a page. Its place is where its baseline starts; y grows upwards. */
export type TextItem = { str: string; x: number; y: number; width: number; height: number; fontSize: number }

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
      pages.push(uprightItems(texts))
      page.cleanup()
    }
    return pages
  } finally {
    await task.destroy()
  }
}

/**
 * The texts in the direction in which most of the page is written, so that a page lying on its side reads as any
 * other and the small print along its margin stays out of the rows.
 */
export function uprightItems(texts: readonly PrintedText[]): TextItem[] {
  const written = [0, 0, 0, 0]
  for (const text of texts) written[quarterTurns(text)] += text.str.length
  const turns = written.indexOf(Math.max(...written))
  const cos = [1, 0, -1, 0][turns]
  const sin = [0, 1, 0, -1][turns]
  const items = texts
    .filter((text) => quarterTurns(text) === turns)
    .map((text): TextItem => {
      const [, , c, d, x, y] = text.transform as number[]
      return {
        str: plainText(text.str),
        x: x * cos + y * sin,
        y: y * cos - x * sin,
        width: text.width,
        height: text.height,
        fontSize: Math.hypot(c, d),
      }
    })
  const placed = withoutOverprint(items.filter(({ x, y, width }) => Number.isFinite(x + y + width)))
  return isRightToLeft(placed) ? placed.map((item) => ({ ...item, x: -item.x - item.width })) : placed
}

/** A page in Hebrew or Arabic begins its lines at the right. It is read in a mirror. */
function isRightToLeft(items: readonly TextItem[]): boolean {
  const letters = items.flatMap(({ str }) => str.match(/\p{L}/gu) ?? [])
  return (
    letters.filter((letter) => /[\p{Script=Hebrew}\p{Script=Arabic}]/u.test(letter)).length * 2 >
    letters.length
  )
}

/** Wide digits, narrow kana, joined letters and the radicals that some fonts name in place of the character. */
const doubledForms = /[\u2f00-\u2fdf\u3000\ufb00-\ufdff\ufe70-\ufefc\uff01-\uff9f\uffe5]+/g
const radicals = new Map(
  '⺟母⺠民⺼月⻄西⻅见⻆角⻉贝⻋车⻑長⻓长⻔门⻘青⻙韦⻚页⻛风⻜飞⻝食⻢马⻣骨⻤鬼⻥鱼⻦鸟⻨麦⻩黄⻬齐⻮齿⻰龙⻳龟⼾户'
    .match(/../gu)!
    .map(([form, character]) => [form, character]),
)

function plainText(text: string): string {
  return text
    .replace(/[\u2e80-\u2eff\u2f3e]/g, (form) => radicals.get(form) ?? form)
    .replace(doubledForms, (form) => form.normalize('NFKC'))
}

function quarterTurns({ transform: [a, b] }: PrintedText): number {
  return (Math.round(Math.atan2(b, a) / (Math.PI / 2)) + 4) % 4 || 0
}

/** Some banks print a text twice, a hair apart, to make it bold: an amount would seem to have a balance beside it. */
function withoutOverprint(items: TextItem[]): TextItem[] {
  const printed = new Map<string, TextItem[]>()
  return items.filter((item) => {
    const key = `${Math.round(item.y / 10)} ${item.str}`
    const same = printed.get(key) ?? []
    if (same.some(({ x, y }) => Math.abs(x - item.x) < 1 && Math.abs(y - item.y) < 1)) return false
    same.push(item)
    printed.set(key, same)
    return true
  })
}
