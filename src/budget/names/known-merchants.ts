import fs from 'node:fs'
import path from 'node:path'

/** What the merchant is that a text names, and how it bills, in a sentence; null for one that the list lacks. */
export function knownMerchantText(text: string, options?: KnownMerchantOptions): string | null {
  const key = knownMerchantKey(text, options)
  return key === null ? null : (list().texts.get(key) ?? null)
}

/** `whole` asks for a text that is the name and says nothing more. */
type KnownMerchantOptions = { whole?: boolean }

/** The name, in small letters, under which the list has the merchant that a text names, or null. */
export function knownMerchantKey(text: string, { whole = false }: KnownMerchantOptions = {}): string | null {
  const folded = folding(text)
  if (folded === '') return null
  const isNamed = ({ form, isAlone }: NameForm) => (whole || isAlone ? isName : holdsName)(folded, form)
  return list().forms.find(isNamed)?.key ?? null
}

/** The other forms in which statements write a merchant of the list, in small letters. */
export function brandAliases(brand: string): string[] {
  const key = brand.toLowerCase()
  return [...list().aliases].filter(([, aliased]) => aliased === key).map(([alias]) => alias)
}

function isName(text: string, name: string): boolean {
  return [name, `${name}'s`, `${name}s`].includes(text)
}

/** Only a longer name can run on: "Targetsmart" is Target, but "Zoomcar" is not Zoom. */
function holdsName(text: string, name: string): boolean {
  return (name.length >= 5 && text.startsWith(name)) || ` ${text} `.includes(` ${name} `)
}

function folding(text: string): string {
  return text
    .toLowerCase()
    .replaceAll('’', "'")
    .replace(/[^a-z0-9+&.']+/g, ' ')
    .trim()
}

type KnownMerchants = {
  texts: ReadonlyMap<string, string>
  aliases: ReadonlyMap<string, string>
  /** How the merchants are looked for: the aliases first, of each the longest first. */
  forms: readonly NameForm[]
}

/** A name that many others begin with counts only where it stands alone: United Healthcare is no airline. */
type NameForm = { form: string; key: string; isAlone: boolean }

let known: KnownMerchants | null = null

function list(): KnownMerchants {
  known ??= readList()
  return known
}

function readList(): KnownMerchants {
  const { _aliases = {}, _alone = [], ...entries } = listFile()
  const texts = new Map(
    Object.entries(entries).filter(
      (entry): entry is [string, string] => !entry[0].startsWith('_') && typeof entry[1] === 'string',
    ),
  )
  const aliases = new Map(Object.entries(_aliases as Record<string, string>))
  const forms = [[...aliases], [...texts.keys()].map((key) => [key, key])].flatMap((names) =>
    names
      .toSorted(([one], [other]) => other.length - one.length)
      .map(([name, key]) => ({ form: folding(name), key, isAlone: (_alone as string[]).includes(name) })),
  )
  return { texts, aliases, forms }
}

/** Without its file the list is empty: an answer then only tells what the ledger holds. */
function listFile(): Record<string, unknown> {
  try {
    return JSON.parse(
      fs.readFileSync(path.join(import.meta.dirname, '../../../data/merchants-known.json'), 'utf8'),
    )
  } catch {
    return {}
  }
}
