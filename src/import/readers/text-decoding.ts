/**
 * The text of a table in whatever encoding its bank chose. The region, the two letters of the ledger's country, tells
 * what the bytes alone leave open. Several readers look at one file, so its texts are kept for as long as its bytes
 * are: these must not change afterwards.
 */
export function decodeText(bytes: Uint8Array, region?: string | null): string {
  return keptText(bytes, `region ${region ?? ''}`, () => {
    if (beginsWith(bytes, utf8Mark)) return decodeAs(bytes, 'utf-8')
    if (beginsWith(bytes, [0xff, 0xfe])) return decodeAs(bytes, 'utf-16le')
    if (beginsWith(bytes, [0xfe, 0xff])) return decodeAs(bytes, 'utf-16be')
    const order = sniffUtf16(bytes)
    if (order) return decodeAs(bytes, order)
    return (
      utf8Text(bytes) ??
      countryText(bytes, region) ??
      tryShiftJis(bytes, region) ??
      tryGb18030(bytes, region) ??
      decodeAs(bytes, pickSingleByteEncoding(bytes, region))
    )
  })!
}

const utf8Mark = [0xef, 0xbb, 0xbf]

function beginsWith(bytes: Uint8Array, start: readonly number[]): boolean {
  return start.every((byte, index) => bytes[index] === byte)
}

const keptTexts = new WeakMap<Uint8Array, Map<string, string | null>>()

function keptText(bytes: Uint8Array, name: string, decode: () => string | null): string | null {
  let texts = keptTexts.get(bytes)
  if (!texts) {
    texts = new Map()
    keptTexts.set(bytes, texts)
  }
  let text = texts.get(name)
  if (text === undefined) {
    text = decode()
    texts.set(name, text)
  }
  return text
}

function decodeAs(bytes: Uint8Array, encoding: string): string {
  return keptText(bytes, encoding, () => new TextDecoder(encoding).decode(bytes))!
}

function decodeStrictly(bytes: Uint8Array, encoding: string): string | null {
  return keptText(bytes, `strict ${encoding}`, () => {
    try {
      return new TextDecoder(encoding, { fatal: true }).decode(bytes)
    } catch {
      return null
    }
  })
}

/**
 * The text, without a byte-order mark, when it is UTF-8. Banks cut texts after so many bytes, through the middle of a
 * letter: a few broken letters among many whole ones do not make it another encoding.
 */
function utf8Text(bytes: Uint8Array): string | null {
  const text = decodeStrictly(bytes, 'utf-8')
  if (text !== null) return text
  return keptText(bytes, 'nearly utf-8', () => {
    const mended = new TextDecoder().decode(bytes)
    let whole = 0
    let broken = 0
    for (let index = 0; index < mended.length; index++) {
      const code = mended.charCodeAt(index)
      if (code === 0xfffd) broken++
      else if (code > 0x7f) whole++
    }
    return whole >= broken * 4 ? mended : null
  })
}

/** The byte order of a UTF-16 text without a mark, told by the zeros beside its plain letters; null for other text. */
export function sniffUtf16(bytes: Uint8Array): 'utf-16le' | 'utf-16be' | null {
  const length = Math.min(bytes.length, 4096) & ~1
  if (length < 4) return null
  const zeros = [0, 0]
  for (let index = 0; index < length; index++) if (bytes[index] === 0) zeros[index & 1]++
  const [even, odd] = zeros
  const enough = 0.6 * (length / 2)
  if (odd >= enough && even <= 0.05 * odd) return 'utf-16le'
  if (even >= enough && odd <= 0.05 * even) return 'utf-16be'
  return null
}

// In these encodings the bytes make letters elsewhere too: "빵집" and "»§Áý". Only the country tells, and a piece of
// text that no other country writes.
const countryEncodings: readonly (readonly [regions: string, encoding: string, piece: RegExp])[] = [
  ['KR', 'euc-kr', /[가-힣]{2}/],
  ['TW HK', 'big5', /日期|金額|餘額|帳戶|帳號|摘要|交易|存入|支出|提款|轉帳/],
  ['GR CY', 'windows-1253', /\p{Script=Greek}{3}/u],
  ['TR', 'windows-1254', /[a-z][ğşıİ]|[ğşıİ][a-z]/i],
  ['IL', 'windows-1255', /\p{Script=Hebrew}{2}/u],
  ['AE SA QA KW JO EG MA TN DZ', 'windows-1256', /\p{Script=Arabic}{3}/u],
  ['LT LV EE', 'windows-1257', /[a-z][ąčėęģīįķļņšūųž]|[ąčėęģīįķļņšūųž][a-z]/i],
  ['TH', 'windows-874', /\p{Script=Thai}{3}/u],
]

function countryText(bytes: Uint8Array, region?: string | null): string | null {
  const known = region && countryEncodings.find(([regions]) => regions.includes(region))
  if (!known) return null
  const [, encoding, piece] = known
  const text = decodeAs(bytes, encoding)
  return piece.test(text) ? text : null
}

/** The Japanese text, or null when the bytes are none. */
export function tryShiftJis(bytes: Uint8Array, region?: string | null): string | null {
  const text = decodeStrictly(bytes, 'shift_jis')
  if (text === null) return null
  if (region === 'JP' && /[\u3000-\u9fff\uff00-\uffef]/.test(text)) return text
  return /[\u3041-\u3096\u30a1-\u30fa][\s\S]*?[\u3041-\u3096\u30a1-\u30fa]/.test(text) ? text : null
}

// The characters of words such as date, amount, account, balance, payee, debit, credit, fee and interest.
const financeHanSet = new Set(
  '日期金额交易账户余收支付款人民币转名称摘要说明时间类型号码借贷方记入出存取用途对行银卡帐单本笔商消费利息手续',
)

/** The Chinese text, or null when the bytes are none: too many other texts can be read as Chinese by accident. */
export function tryGb18030(bytes: Uint8Array, region?: string | null): string | null {
  const text = decodeStrictly(bytes, 'gb18030')
  if (text === null) return null
  let han = 0
  let finance = 0
  for (let index = 0; index < text.length; index++) {
    const code = text.charCodeAt(index)
    if (code < 0x4e00 || code > 0x9fff) continue
    han++
    if (financeHanSet.has(text[index])) finance++
  }
  return finance >= (region === 'CN' ? 1 : 4) && finance >= han / 8 ? text : null
}

const centralEuropeRegions = new Set(['CZ', 'SK', 'PL', 'HU', 'SI', 'HR', 'RO', 'BA', 'RS'])

/** The code page of a European text, by which one makes letters of its bytes. */
export function pickSingleByteEncoding(
  bytes: Uint8Array,
  region?: string | null,
): 'windows-1251' | 'ISO-8859-2' | 'windows-1250' | 'windows-1252' {
  if (looksWindows1251(bytes)) return 'windows-1251'

  const { latin2, central, western } = codePages()
  const uses = new Array<number>(256).fill(0)
  for (let index = 0; index < bytes.length; index++) uses[bytes[index]]++
  const score = (page: CodePage) =>
    uses.reduce((sum, count, byte) => (byte < 128 ? sum : sum + (page.isLetter[byte] ? count : -count)), 0)
  const latin2Score = score(latin2)
  if (latin2Score > score(central) && latin2Score > score(western)) return 'ISO-8859-2'

  let centralVotes = 0
  let westernVotes = 0
  let shared = false
  for (let index = 0; index < bytes.length; index++) {
    const byte = bytes[index]
    if (byte < 128 || central.characters[byte] === western.characters[byte]) continue
    if (!central.isLetter[byte]) westernVotes += western.isLetter[byte] ? 1 : 0
    else if (!western.isLetter[byte]) centralVotes++
    else {
      shared = true
      const beside = isCentralNeighbour(bytes[index - 1]) || isCentralNeighbour(bytes[index + 1])
      if (beside && !besideAccentsInWest.has(western.characters[byte])) centralVotes++
    }
  }
  if (centralVotes !== westernVotes) return centralVotes > westernVotes ? 'windows-1250' : 'windows-1252'
  return shared && region && centralEuropeRegions.has(region) ? 'windows-1250' : 'windows-1252'
}

// The letters of Cyrillic from 0xC0 on, and those of Russian and Ukrainian that stand before them.
const cyrillicBytes = new Uint8Array(256).fill(1, 0xc0)
for (const byte of [0xa8, 0xb8, 0xaa, 0xba, 0xaf, 0xbf, 0xb2, 0xb3, 0xa5, 0xb4]) cyrillicBytes[byte] = 1

// Cyrillic words are runs of high bytes; in Latin ones a high byte stands alone or beside one more.
function looksWindows1251(bytes: Uint8Array): boolean {
  let high = 0
  let inRuns = 0
  let run = 0
  // One step past the end, where the last run is counted.
  for (let index = 0; index <= bytes.length; index++) {
    const byte = bytes[index] ?? 0
    if (byte >= 128) high++
    if (cyrillicBytes[byte]) run++
    else {
      if (run >= 3) inRuns += run
      run = 0
    }
  }
  return high >= 6 && inRuns >= 0.6 * high
}

/** What each byte stands for in an encoding of one byte a character. */
type CodePage = { characters: string; isLetter: boolean[] }

let knownCodePages: Record<'latin2' | 'central' | 'western', CodePage> | undefined

function codePages() {
  knownCodePages ??= {
    latin2: codePage('iso-8859-2'),
    central: codePage('windows-1250'),
    western: codePage('windows-1252'),
  }
  return knownCodePages
}

function codePage(encoding: string): CodePage {
  const characters = new TextDecoder(encoding).decode(Uint8Array.from({ length: 256 }, (_, byte) => byte))
  return { characters, isLetter: Array.from(characters, (character) => /\p{L}/u.test(character)) }
}

// "Dvořák": what stands beside the letters that only Central European words have.
const centralNeighbours = 'áéíóúýÁÉÍÓÚÝšžŠŽöüÖÜ'

function isCentralNeighbour(byte = 0): boolean {
  return byte >= 128 && centralNeighbours.includes(codePages().central.characters[byte])
}

// "compañía", "síða": in these the West has the same neighbours.
const besideAccentsInWest = new Set('ñÑðÐþÞæÆ')

/** The text of an OFX file, in the encoding that its header or XML declaration names unless it is UTF-8 all the same. */
export function decodeOfxText(bytes: Uint8Array): string {
  const start = latin1Text(bytes, 600)
  const page = /CHARSET\s*:\s*(125\d)\b/i.exec(start)?.[1]
  const declared = page ? `windows-${page}` : xmlEncoding(start)
  return declared ? decodeUtf8Else(bytes, declared) : decodeText(bytes)
}

/** The text of an XML message or a web page, in the encoding that it declares unless it is UTF-8 all the same. */
export function decodeXmlText(bytes: Uint8Array): string {
  const start = latin1Text(bytes, 4096)
  const page = /<meta[^>]*[\s;]charset\s*=\s*["']?([\w-]+)/i.exec(start)?.[1]
  const declared = knownEncoding(xmlEncoding(start) ?? page)
  return declared ? decodeUtf8Else(bytes, declared) : decodeText(bytes)
}

function xmlEncoding(start: string): string | undefined {
  return /<\?xml[^>]*\sencoding\s*=\s*["']([^"'>]*)["']/i.exec(start)?.[1]
}

/** The text of an OFC file: UTF-8, or in the Windows code page that it names. */
export function decodeOfcText(bytes: Uint8Array): string {
  const page = /<CPAGE>\s*(\d+)/i.exec(latin1Text(bytes, 600))?.[1]
  return decodeUtf8Else(bytes, page && `windows-${page}`)
}

/** The text of a format that says nothing of its encoding. */
export function decodeUtf8Else1252(bytes: Uint8Array): string {
  return decodeUtf8Else(bytes, undefined)
}

// Many banks write UTF-8 under a header that still names a code page. A text of a code page is hardly ever UTF-8 by
// accident, so the bytes are asked first.
function decodeUtf8Else(bytes: Uint8Array, label: string | undefined): string {
  return utf8Text(bytes) ?? decodeAs(bytes, knownEncoding(label) ?? 'windows-1252')
}

// Words that can be read byte by byte are no UTF-16, whatever they say.
function knownEncoding(label: string | undefined): string | null {
  try {
    const { encoding } = new TextDecoder(label)
    return encoding.startsWith('utf-') ? null : encoding
  } catch {
    return null
  }
}

/** The first bytes, or all of them, each as one character: enough for the marks by which a format is told. */
export function latin1Text(bytes: Uint8Array, length = bytes.length): string {
  return Buffer.from(bytes.buffer, bytes.byteOffset, Math.min(length, bytes.length)).toString('latin1')
}
