import type { Mt940Tag } from './mt940-tags.ts'
import { foldSpaces, joinCutLines } from './statement-text.ts'

export type Mt940Information = {
  description: string
  merchant: string
  /** All of the information as it stands, for an entry that has nothing better. */
  freeText: string
}

/** What the fields behind an entry tell of it, in whichever of the forms that banks use. */
export function mt940Information(tags: readonly Mt940Tag[]): Mt940Information {
  const fields = tags.filter((tag) => tag.name !== 'NS')
  const freeText = foldSpaces(fields.map((tag) => joinCutLines(tag.lines, 65)).join(' '))
  // The parts of a structured text are cut anywhere.
  const structured = fields
    .flatMap((tag) => tag.lines)
    .join('')
    .trim()
  const found = germanField(structured) ??
    slashField(structured) ??
    numberedLines(tags) ?? { description: freeText, merchant: nameAfterLabel(freeText) }
  return { ...found, freeText }
}

type Found = { description: string; merchant: string }

// "166?00GUTSCHRIFT?20Miete": banks outside Germany take other marks than "?".
const subfieldMarks = new Map([
  ['?', /\?(\d\d)/],
  ['~', /~(\d\d)/],
  ['^', /\^(\d\d)/],
  ['<', /<(\d\d)/],
])

/** The widest line that a bank writes into one subfield. */
const subfieldWidth = 27

function germanField(text: string): Found | null {
  const mark = /^(?:\d{3})?([?~^<])\d\d/.exec(text)?.[1]
  if (!mark) return null
  const fields = codedValues(text.split(subfieldMarks.get(mark)!), (earlier, more) => earlier + more)
  const field = (code: number) => fields.get(String(code).padStart(2, '0')) ?? ''

  const purpose = joinPurpose([20, 21, 22, 23, 24, 25, 26, 27, 28, 29, 60, 61, 62, 63].map(field))
  const name = joinCutLines([field(32), field(33)], subfieldWidth)
  const [free, ...keywords] = purpose.split(sepaKeywords)
  const values = codedValues(['', ...keywords], (earlier, more) => `${earlier} ${more}`)
  const value = (keyword: string) => stripBankIds(values.get(keyword) ?? '')

  const otherParty = value('ABWE')
  const told = [stripBankIds(free), value('SVWZ')].filter(Boolean).join(' ')
  return {
    description: told || otherParty || value('ABWA') || field(0).trim() || name,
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

// A bank cuts a long text into subfields, or gives each line of the payer one. Only the look of the ends tells.
function joinPurpose(subfields: readonly string[]): string {
  let purpose = ''
  let previous = ''
  for (const next of subfields) {
    if (next.trim() === '') continue
    const newLine =
      previous.length < subfieldWidth && /(?:\p{Ll}|\p{L}{2})$/u.test(previous) && /^\p{Lu}/u.test(next)
    const newPhrase = /[,;:]$/.test(previous) && /^\p{L}/u.test(next)
    purpose += newLine || newPhrase ? ` ${next}` : next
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
function slashField(text: string): Found | null {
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
function numberedLines(tags: readonly Mt940Tag[]): Found | null {
  const lines = tags.filter((tag) => tag.name === 'NS').flatMap((tag) => tag.lines)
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

// "NAAM: J JANSEN OMSCHRIJVING: HUUR": the name ends where the next label begins.
function nameAfterLabel(text: string): string {
  return /\b(?:NAAM|NAME|Naam|Name) ?: ?(.*?)(?= [A-Z]{3,}:|$)/.exec(text)?.[1].trim() ?? ''
}
