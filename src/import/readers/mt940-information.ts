import { isAccountNumber } from '../../budget/names/account-numbers.ts'
import type { Mt940Field } from './mt940-fields.ts'
import { tellsNoParty } from './payment-texts.ts'
import { foldSpaces, joinCutLines } from './statement-text.ts'

type Information = { description: string; merchant: string }

/**
 * What the fields behind an entry tell of it, in whichever of the forms that banks use. The supplement is what stands
 * behind the references of the entry: the other party, or only a kind such as "TRANSFER".
 */
export function mt940Information(given: readonly Mt940Field[], supplement: string): Information {
  const fields = given.filter(({ tag }) => tag !== 'NS')
  // The parts of a structured text are cut anywhere.
  const structured = fields
    .flatMap(({ lines }) => lines)
    .join('')
    .slice(0, longestText)
    .trim()
  const freeText = () =>
    foldSpaces(
      fields
        .map(({ lines }) => joinCutLines(lines, 65))
        .join(' ')
        .slice(0, longestText),
    )
  const found =
    germanField(structured) ??
    slashField(structured) ??
    numberedLines(given) ??
    freeField(freeText(), supplement)
  // Beside a text the supplement is mostly the bank's own word for the booking, such as "911-TRANSAKCJA".
  if (found.description) return found
  const merchant = found.merchant || (isPlausibleName(supplement) ? supplement : '')
  return { description: merchant || supplement, merchant }
}

// Far more than any bank writes, and little enough to take apart.
const longestText = 10_000

// "166?00GUTSCHRIFT?20Miete": banks outside Germany take other marks than "?".
const subfieldMarks = new Map([
  ['?', /\?(\d\d)/],
  ['~', /~(\d\d)/],
  ['^', /\^(\d\d)/],
  ['<', /<(\d\d)/],
  ['>', />(\d\d)/],
])

const purposeCodes = '20 21 22 23 24 25 26 27 28 29 60 61 62 63'.split(' ')

/** The widest line that a bank writes into one subfield. */
const subfieldWidth = 27

function germanField(text: string): Information | null {
  const mark = /^(?:\d{3})?([?~^<>])\d\d/.exec(text)?.[1]
  if (!mark) return null
  const fields = codedValues(text.split(subfieldMarks.get(mark)!), (earlier, more) => earlier + more)
  const field = (code: string) => fields.get(code) ?? ''

  const purpose = joinPurpose(purposeCodes.map(field))
  const name = joinCutLines([field('32'), field('33')], subfieldWidth)
  const [free, ...keywords] = purpose.split(sepaKeywords)
  const values = codedValues(['', ...keywords], (earlier, more) => `${earlier} ${more}`)
  const value = (keyword: string) => stripBankIds(values.get(keyword) ?? '')

  const otherParty = value('ABWE')
  const posting = field('00').trim()
  const told = [stripBankIds(free), value('SVWZ')].filter(Boolean).join(' ')
  return {
    // A number alone names nothing.
    description:
      (/^\P{L}+$/u.test(told) ? `${posting} ${told}`.trim() : told) ||
      otherParty ||
      value('ABWA') ||
      posting ||
      name,
    merchant: name || otherParty,
  }
}

const sepaKeywords = /(EREF|KREF|MREF|CRED|DEBT|COAM|OAMT|SVWZ|ABWA|ABWE|IBAN|BIC|PURP)\+/

/** The value behind each code, from a text split at its codes. */
function codedValues(
  [, ...parts]: readonly string[],
  join: (earlier: string, more: string) => string,
): Map<string, string> {
  const values = new Map<string, string>()
  for (let index = 0; index < parts.length; index += 2) {
    const earlier = values.get(parts[index])
    const value = parts[index + 1]
    values.set(parts[index], earlier === undefined ? value : join(earlier, value))
  }
  return values
}

// A bank cuts a long text into subfields, or gives each line of the payer one. Only the look of the ends tells, and
// that a line shorter than another was not cut inside a word.
function joinPurpose(subfields: readonly string[]): string {
  const longest = Math.max(...subfields.map((subfield) => subfield.length))
  let purpose = ''
  let previous = ''
  for (const next of subfields) {
    if (next.trim() === '') continue
    const newLine =
      previous.length < subfieldWidth && /(?:\p{Ll}|\p{L}{2})$/u.test(previous) && /^\p{Lu}/u.test(next)
    const shortLine = previous.length < longest - 1 && /\p{L}$/u.test(previous) && /^\p{Ll}/u.test(next)
    const newPhrase = /[,;:]$/.test(previous) && /^\p{L}/u.test(next)
    purpose += newLine || shortLine || newPhrase ? ` ${next}` : next
    previous = next
  }
  return purpose
}

const bankIds = [
  /(?<!\p{L})IBAN:?\s?[A-Z]{2}\d{2}(?:[A-Z\d]{10,30}|(?: [A-Z\d]{4}){2,7}(?: [A-Z\d]{1,3})?)(?![\w:])/gu,
  /(?<!\p{L})BIC:?\s?[A-Z]{6}[A-Z\d]{2}(?:[A-Z\d]{3})?(?![\p{L}\d])/gu,
  /EREF:\s?\S+/g,
]

function stripBankIds(text: string): string {
  return foldSpaces(bankIds.reduce((rest, id) => rest.replace(id, ''), foldSpaces(text)))
}

const field86Codes =
  /\/(TRTP|IBAN|BIC|NAME|REMI|EREF|MARF|CSID|ORDP|BENM|ISDT|ADDR|CNTP|ULTC|ULTD|ULTB|PURP|RTRN|PREF|SVCL|CDTRREFTP|CDTRREF|ACCW|OCMT|CHGS|EXCH)(?=\/)/

// "/TRTP/SEPA OVERBOEKING/NAME/J JANSEN/REMI/HUUR MEI", as Dutch banks write it.
function slashField(text: string): Information | null {
  const fields = codedValues(text.split(field86Codes), (earlier) => earlier)
  if (!['NAME', 'REMI', 'TRTP', 'CNTP'].some((code) => fields.has(code))) return null
  const value = (code: string) => trimSlashes((fields.get(code) ?? '').slice(1))
  const message = value('REMI').replace(/^\/*(?:USTD|STRD)\/+(?:(?:CUR|ISO|SCOR)\/+)?/, '')
  // Account, bank, name, town.
  const counterparty = value('CNTP').split('/', 3)[2]?.trim() ?? ''
  const merchant = value('NAME') || counterparty
  return { description: message || value('TRTP') || merchant, merchant }
}

function trimSlashes(text: string): string {
  return foldSpaces(text.replace(/(?<!\/)\/+\s*$/, ''))
}

// Each line begins with its number: 01 to 14 the purpose, 15 and 16 the name, 17 the kind of booking.
function numberedLines(fields: readonly Mt940Field[]): Information | null {
  const lines = fields.filter(({ tag }) => tag === 'NS').flatMap((field) => field.lines)
  if (lines.length === 0) return null
  const between = (first: string, last: string) =>
    joinCutLines(
      lines
        .filter((line) => line.slice(0, 2) >= first && line.slice(0, 2) <= last)
        .map((line) => line.slice(2)),
      subfieldWidth,
    )
  return { description: between('01', '14') || between('17', '17'), merchant: between('15', '16') }
}

function freeField(written: string, supplement: string): Information {
  const [account] = /^\S+ /.exec(written) ?? ['']
  const text = isAccountNumber(account) ? written.slice(account.length) : written.replace(/^999PN\d{4}/, '')
  // "j jansen Huur": the other party, who stands behind the references too, and the purpose.
  if (isPlausibleName(supplement) && text.startsWith(supplement)) {
    return { description: text.slice(supplement.length).trim() || supplement, merchant: supplement }
  }
  const found = (pattern: RegExp) => pattern.exec(text)?.[1].trim()
  return {
    description: found(labelledPurpose) || text,
    merchant: found(labelledName) || '',
  }
}

// "NAAM: J JANSEN OMSCHRIJVING: HUUR", "OD: JAN NOWAK; TYT.: CZYNSZ": each ends where the next label begins.
const labelledName = /(?<![^ ;])(?:NAAM|NAME|Naam|Name|OD) ?: ?(.*?)(?= [A-Z]{3,}:|;|$)/
const labelledPurpose = /(?<![^ ;])(?:OMSCHRIJVING|TYT\.) ?: ?(.*?)(?= [A-Z]{3,}:|;|$)/

function isPlausibleName(text: string): boolean {
  if (text.startsWith('/') || !/\p{L}{2}/u.test(text) || isAccountNumber(text) || tellsNoParty(text))
    return false
  return text.replace(/\D/g, '').length <= 0.3 * text.length
}
