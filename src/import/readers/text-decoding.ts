import { pickSingleByteEncoding } from './european-code-pages.ts'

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
      nationalText(bytes, region) ??
      tryShiftJis(bytes, region) ??
      tryGb18030(bytes, region) ??
      // The one sign that banks need of the newer ISO-8859-15, in place of one that nobody writes.
      decodeAs(bytes, pickSingleByteEncoding(fromFirstLetter(bytes), region)).replaceAll('¤', '€')
    )
  })!
}

/** Some megabytes from the first national letter on: they tell the code page, and tens of them take seconds. */
function fromFirstLetter(bytes: Uint8Array): Uint8Array {
  const first = bytes.findIndex((byte) => byte >= 128)
  // The letter before it tells whether it stands in a word.
  return bytes.subarray(Math.max(first - 1, 0), first + 8_000_000)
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

// In these encodings the bytes make letters elsewhere too: "빵집" and "»§Áý". What tells are the words that banks print
// above their columns, or else the country together with a piece of text that no other one writes.
const nationalEncodings: readonly NationalEncoding[] = [
  ['shift_jis', /日付|取引日|利用日|金額|残高/, 'JP', /日付|取引日|利用日|金額|残高/],
  ['euc-kr', /거래|금액|잔액|적요/, 'KR', /[가-힣]{2}/],
  ['big5', /日期|金額|餘額|帳戶|帳號|摘要/, 'TW HK', /交易|存入|支出|提款|轉帳/],
  ['windows-1253', wholeWords('ημερομηνία|ποσό|υπόλοιπο|αιτιολογία'), 'GR CY', /\p{Script=Greek}{3}/u],
  ['windows-1254', wholeWords('açıklama|işlem'), 'TR', /[a-z][ğşıİ]|[ğşıİ][a-z]/i],
  ['windows-1255', wholeWords('תאריך|סכום|יתרה'), 'IL', /\p{Script=Hebrew}{2}/u],
  [
    'windows-1256',
    wholeWords('التاريخ|المبلغ|الرصيد'),
    'AE SA QA KW JO EG MA TN DZ',
    /\p{Script=Arabic}{3}/u,
  ],
  [
    'windows-1257',
    wholeWords('mokėtojas|gavėjas|saņēmējs'),
    'LT LV EE',
    /[a-z][ąčėęģīįķļņšūųž]|[ąčėęģīįķļņšūųž][a-z]/i,
  ],
  ['windows-874', /วันที่|จำนวนเงิน|รายการ/, 'TH', /\p{Script=Thai}{3}/u],
]

type NationalEncoding = readonly [encoding: string, headers: RegExp, regions: string, piece: RegExp]

function wholeWords(words: string): RegExp {
  return new RegExp(`(?<!\\p{L})(?:${words})(?!\\p{L})`, 'iu')
}

function nationalText(bytes: Uint8Array, region?: string | null): string | null {
  const start = bytes.subarray(0, 4096)
  const found = nationalEncodings.find(
    ([encoding, headers, regions, piece]) =>
      headers.test(new TextDecoder(encoding).decode(start)) ||
      (region && regions.includes(region) && piece.test(decodeAs(bytes, encoding))),
  )
  return found ? decodeAs(bytes, found[0]) : null
}

/** The Japanese text, or null when the bytes are none. */
function tryShiftJis(bytes: Uint8Array, region?: string | null): string | null {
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
function tryGb18030(bytes: Uint8Array, region?: string | null): string | null {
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

/** The text of an OFX file, whose header or XML declaration names its encoding. */
export function decodeOfxText(bytes: Uint8Array): string {
  const start = latin1Text(bytes, 600)
  return decodeDeclared(bytes, /CHARSET\s*:\s*([\w-]+)/i.exec(start)?.[1] ?? xmlEncoding(start))
}

/** The text of an OFC file, which names a code page of Windows. */
export function decodeOfcText(bytes: Uint8Array): string {
  return decodeDeclared(bytes, /<CPAGE>\s*(\d+)/i.exec(latin1Text(bytes, 600))?.[1])
}

/** The text of an XML message or a web page. */
export function decodeXmlText(bytes: Uint8Array): string {
  const start = latin1Text(bytes, 4096)
  const page = /<meta[^>]*[\s;]charset\s*=\s*["']?([\w-]+)/i.exec(start)?.[1]
  return decodeDeclared(bytes, xmlEncoding(start) ?? page)
}

function xmlEncoding(start: string): string | undefined {
  return /<\?xml[^>]*\sencoding\s*=\s*["']([^"'>]*)["']/i.exec(start)?.[1]
}

// Many banks write UTF-8 under a header that still names a code page. A text of a code page is hardly ever UTF-8 by
// accident, so the bytes are asked first.
function decodeDeclared(bytes: Uint8Array, label: string | undefined): string {
  const encoding = knownEncoding(label)
  return encoding ? (utf8Text(bytes) ?? decodeAs(bytes, encoding)) : decodeText(bytes)
}

/** The encoding that a label or the number of a code page names; null for none, and for one that need not be believed. */
function knownEncoding(label = ''): string | null {
  try {
    const { encoding } = new TextDecoder(/^\d+$/.test(label) ? `windows-${label}` : label)
    // A label that could be read byte by byte does not stand in UTF-16, whatever it says.
    return encoding.startsWith('utf-') ? null : encoding
  } catch {
    return null
  }
}

/** The first bytes, or all of them, each as one character: enough for the marks by which a format is told. */
export function latin1Text(bytes: Uint8Array, length = bytes.length): string {
  return Buffer.from(bytes.buffer, bytes.byteOffset, Math.min(length, bytes.length)).toString('latin1')
}
