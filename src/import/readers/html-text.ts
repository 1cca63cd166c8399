/** What a reader of a web page sees of a piece of its text, on one line. */
export function plainText(source: string): string {
  // References are decoded before spaces are folded, so a decoded nbsp becomes a plain space too.
  // A single pass decodes each reference once: "&amp;lt;" gives "&lt;", not "<".
  return source
    .replace(/&(?:#(\d{1,7})|#x([0-9a-f]{1,6})|([a-z]\w{1,8}));/gi, (mark, decimal, hex, name) => {
      // An unknown name stays as written. The pattern ignores case but the lookup does not, as
      // Auml and auml are different letters.
      if (name) return namedCharacters.get(name) ?? mark
      const code = decimal ? Number(decimal) : Number.parseInt(hex, 16)
      // String.fromCodePoint throws above 0x10ffff, which seven decimal or six hex digits can
      // exceed; such codes and zero are dropped.
      return code > 0 && code <= 0x10ffff ? String.fromCodePoint(code) : ''
    })
    .replace(/\s+/g, ' ')
    .trim()
}

// From 160 on, in the order of their codes.
const latinNames = `nbsp iexcl cent pound curren yen brvbar sect uml copy ordf laquo not shy reg macr
  deg plusmn sup2 sup3 acute micro para middot cedil sup1 ordm raquo frac14 frac12 frac34 iquest
  Agrave Aacute Acirc Atilde Auml Aring AElig Ccedil Egrave Eacute Ecirc Euml Igrave Iacute Icirc Iuml
  ETH Ntilde Ograve Oacute Ocirc Otilde Ouml times Oslash Ugrave Uacute Ucirc Uuml Yacute THORN szlig
  agrave aacute acirc atilde auml aring aelig ccedil egrave eacute ecirc euml igrave iacute icirc iuml
  eth ntilde ograve oacute ocirc otilde ouml divide oslash ugrave uacute ucirc uuml yacute thorn yuml`

/**
 * The place in the list gives the code: nbsp is 160, iexcl 161, eacute 233. A name added or
 * removed there would shift all that follow.
 */
const namedCharacters = new Map<string, string>([
  ...latinNames.split(/\s+/).map((name, index) => [name, String.fromCharCode(160 + index)] as const),
  ...Object.entries({ amp: '&', lt: '<', gt: '>', quot: '"', apos: "'", euro: '€', minus: '-' }),
  ...Object.entries({ ndash: '–', mdash: '—', lsquo: '‘', rsquo: '’', ldquo: '“', rdquo: '”', bdquo: '„' }),
  ...Object.entries({ hellip: '…', bull: '•', scaron: 'š', Scaron: 'Š', oelig: 'œ', OElig: 'Œ' }),
])
