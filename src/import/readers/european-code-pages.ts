const centralEuropeRegions = new Set(['CZ', 'SK', 'PL', 'HU', 'SI', 'HR', 'RO', 'BA', 'RS'])

/** The code page of a European text, by which one makes letters of its bytes. */
export function pickSingleByteEncoding(bytes: Uint8Array, region?: string | null) {
  const cyrillic = cyrillicPages.filter((page) => looksCyrillic(bytes, page))
  if (cyrillic.length > 0) return commonestLetters(bytes, cyrillic)

  const uses = new Array<number>(256).fill(0)
  for (let index = 0; index < bytes.length; index++) if (isInWord(bytes, index)) uses[bytes[index]]++
  if (isMacText(bytes, uses)) return 'macintosh'
  const score = (page: CodePage) =>
    uses.reduce((sum, count, byte) => sum + (page.isLetter[byte] ? count : -count), 0)
  const latin2Score = score(latin2)
  if (latin2Score > score(central) && latin2Score > score(western)) return 'ISO-8859-2'

  let centralVotes = 0
  let westernVotes = 0
  let shared = false
  for (let index = 0; index < bytes.length; index++) {
    const byte = bytes[index]
    if (!isInWord(bytes, index) || central.characters[byte] === western.characters[byte]) continue
    if (!central.isLetter[byte]) westernVotes += western.isLetter[byte] ? 1 : 0
    else if (!western.isLetter[byte]) centralVotes++
    else {
      shared = true
      const around = [index - 1, index, index + 1].map((at) => central.characters.charAt(bytes[at]))
      if (centralSpelling.test(around.join('')) && !besideAccentsInWest.has(western.characters[byte])) {
        centralVotes++
      }
    }
  }
  if (centralVotes !== westernVotes) return centralVotes > westernVotes ? 'windows-1250' : 'windows-1252'
  return shared && region && centralEuropeRegions.has(region) ? 'windows-1250' : 'windows-1252'
}

// Cyrillic words are runs of high bytes; in Latin ones a high byte stands alone or beside one more.
function looksCyrillic(bytes: Uint8Array, cyrillic: CodePage): boolean {
  let high = 0
  let inRuns = 0
  let run = 0
  // One step past the end, where the last run is counted.
  for (let index = 0; index <= bytes.length; index++) {
    const byte = bytes[index] ?? 0
    if (byte >= 128) high++
    if (byte >= 128 && cyrillic.isLetter[byte]) run++
    else {
      if (run >= 3) inRuns += run
      run = 0
    }
  }
  return high >= 6 && inRuns >= 0.6 * high
}

/** The page by which most of the text is the letters that are commonest in Slavic words; by another one few are. */
function commonestLetters(bytes: Uint8Array, pages: readonly CodePage[]): string {
  const uses = new Array<number>(256).fill(0)
  for (const byte of bytes) uses[byte]++
  const score = ({ characters }: CodePage) =>
    uses.reduce((sum, count, byte) => sum + (/[оеаинтсрвл]/i.test(characters[byte]) ? count : 0), 0)
  return pages.reduce((best, page) => (score(page) > score(best) ? page : best)).encoding
}

/**
 * Whether a spreadsheet program of the Mac wrote it in the Mac's own letters, as some do to this day: its lines end in
 * a lone carriage return, and its letters stand where Windows has most of its punctuation.
 */
function isMacText(bytes: Uint8Array, uses: readonly number[]): boolean {
  if (!bytes.includes(13) || bytes.includes(10)) return false
  const count = (from: number, to: number) => uses.slice(from, to).reduce((sum, each) => sum + each, 0)
  return count(0x80, 0xa0) > count(0xc0, 0x100)
}

/** Whether a byte above ASCII stands beside a letter. The "£" of "£12" is none, though it would be a good "Ł". */
function isInWord(bytes: Uint8Array, index: number): boolean {
  return bytes[index] >= 128 && (isWordByte(bytes[index - 1]) || isWordByte(bytes[index + 1]))
}

function isWordByte(byte = 0): boolean {
  return byte >= 128 || western.isLetter[byte]
}

/** What each byte stands for in an encoding of one byte a character. */
type CodePage = { encoding: string; characters: string; isLetter: boolean[] }

// That of Windows, of Unix and of DOS.
const cyrillicPages = ['windows-1251', 'koi8-r', 'ibm866'].map(codePage)
const latin2 = codePage('iso-8859-2')
const central = codePage('windows-1250')
const western = codePage('windows-1252')

function codePage(encoding: string): CodePage {
  const characters = new TextDecoder(encoding).decode(Uint8Array.from({ length: 256 }, (_, byte) => byte))
  return { encoding, characters, isLetter: Array.from(characters, (character) => /\p{L}/u.test(character)) }
}

// "Dvořák" and "račun": which letters stand beside each other only in Central European words.
const centralSpelling = /^[áéíóúýšžöü]|[áéíóúýšžöü]$|č[aeiou]$/i

// "compañía", "síða": in these the West has the same neighbours.
const besideAccentsInWest = new Set('ñÑðÐþÞæÆ')
