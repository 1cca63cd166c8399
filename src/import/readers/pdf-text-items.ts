/** One piece of text on a page. Its place is where its baseline starts; y grows upwards. */
export type TextItem = { str: string; x: number; y: number; width: number; height: number; fontSize: number }

/** A piece of text as the file has it: `transform` holds its direction, its size and its place. */
type PrintedText = { str: string; transform: number[]; width: number; height: number }

/**
 * The texts of a page as a reader sees them, from left to right. They are turned the way most of the page is written, so
 * that a page lying on its side reads as any other and the small print along its margin stays out of the rows.
 */
export function textItems(texts: readonly PrintedText[]): TextItem[] {
  const written = [0, 0, 0, 0]
  for (const text of texts) written[quarterTurns(text)] += text.str.length
  const turns = written.indexOf(Math.max(...written))
  const cos = [1, 0, -1, 0][turns]
  const sin = [0, 1, 0, -1][turns]
  const upright = texts
    .filter((text) => quarterTurns(text) === turns)
    .map(({ str, transform: [, , c, d, x, y], width, height }) => ({
      ...{ str: plainText(str), width, height, fontSize: Math.hypot(c, d) },
      x: x * cos + y * sin,
      y: y * cos - x * sin,
    }))
  const items = withoutOverprint(upright.filter(({ x, y, width }) => Number.isFinite(x + y + width)))
  // Such a page begins its lines at the right. It is read in a mirror.
  return isRightToLeft(items) ? items.map((item) => ({ ...item, x: -item.x - item.width })) : items
}

function quarterTurns({ transform: [a, b] }: PrintedText): number {
  return (Math.round(Math.atan2(b, a) / (Math.PI / 2)) + 4) % 4 || 0
}

/** Second forms of letters, which some fonts name in place of the letter: wide digits, narrow kana, joined letters. */
const doubledForms = /[\u2f00-\u2fdf\u3000\ufb00-\ufdff\ufe70-\ufefc\uff01-\uff9f\uffe5]+/g
/** Parts of Chinese characters, named in place of the character that looks the same. */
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

/** Some banks print a text twice, a hair apart, to make it bold: an amount would seem to have a balance beside it. */
function withoutOverprint(items: TextItem[]): TextItem[] {
  const printed = new Map<string, TextItem[]>()
  return items.filter((item) => {
    const same = printed.get(item.str) ?? []
    if (same.some(({ x, y }) => Math.abs(x - item.x) < 1 && Math.abs(y - item.y) < 1)) return false
    printed.set(item.str, same)
    same.push(item)
    return true
  })
}

/** Whether most letters of a page are Hebrew or Arabic. */
function isRightToLeft(items: readonly TextItem[]): boolean {
  const letters = items.flatMap(({ str }) => str.match(/\p{L}/gu) ?? [])
  const found = letters.filter((letter) => /[\p{Script=Hebrew}\p{Script=Arabic}]/u.test(letter))
  return found.length * 2 > letters.length
}
