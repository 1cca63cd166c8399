/** Puts the characters in the place of references such as "&amp;", "&#252;" and "&#xFC;". Unknown names stay as they are. */
export function decodeReferences(text: string, names: ReadonlyMap<string, string>): string {
  if (!text.includes('&')) return text
  return text.replace(
    /&(?:#(\d{1,16})|#x([\da-f]{1,16})|([a-z]\w{1,8}));/gi,
    (reference, decimal?: string, hexadecimal?: string, name?: string) => {
      if (name) return names.get(name) ?? reference
      const code = decimal ? Number(decimal) : Number.parseInt(hexadecimal!, 16)
      return code >= 1 && code <= 0x10ffff ? String.fromCodePoint(code) : reference
    },
  )
}

/** The names that every XML file knows. */
export const xmlNames: ReadonlyMap<string, string> = new Map(
  Object.entries({ amp: '&', lt: '<', gt: '>', quot: '"', apos: "'" }),
)

// From 160 on, in the order of their codes.
const latinNames = `nbsp iexcl cent pound curren yen brvbar sect uml copy ordf laquo not shy reg macr
  deg plusmn sup2 sup3 acute micro para middot cedil sup1 ordm raquo frac14 frac12 frac34 iquest
  Agrave Aacute Acirc Atilde Auml Aring AElig Ccedil Egrave Eacute Ecirc Euml Igrave Iacute Icirc Iuml
  ETH Ntilde Ograve Oacute Ocirc Otilde Ouml times Oslash Ugrave Uacute Ucirc Uuml Yacute THORN szlig
  agrave aacute acirc atilde auml aring aelig ccedil egrave eacute ecirc euml igrave iacute icirc iuml
  eth ntilde ograve oacute ocirc otilde ouml divide oslash ugrave uacute ucirc uuml yacute thorn yuml`

/** The names of web pages. Those of XML also count in capitals, and a blank is a blank. */
export const webNames: ReadonlyMap<string, string> = new Map([
  ...latinNames.split(/\s+/).map((name, index) => [name, String.fromCharCode(160 + index)] as const),
  ...[...xmlNames, ['nbsp', ' '] as const].flatMap(([name, character]) => [
    [name, character] as const,
    [name.toUpperCase(), character] as const,
  ]),
  ...Object.entries({ euro: '€', minus: '-', ndash: '–', mdash: '—', hellip: '…', bull: '•' }),
  ...Object.entries({ lsquo: '‘', rsquo: '’', ldquo: '“', rdquo: '”', bdquo: '„' }),
  ...Object.entries({ scaron: 'š', Scaron: 'Š', oelig: 'œ', OElig: 'Œ' }),
])
