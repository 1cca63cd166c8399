/** An element by its local name, whatever prefix its file uses. */
export type XmlElement = {
  name: string
  attributes: ReadonlyMap<string, string>
  children: readonly XmlElement[]
  /** The characters directly inside it, without the blanks before the first of them. */
  text: string
}

/**
 * The elements of a text, below a nameless root. Nothing is validated: a broken file gives what it still holds. Only
 * the five named references and numbers are known, so that no text can unfold into a larger one.
 */
export function parseXml(text: string): XmlElement {
  const root = newElement('')
  const open = [root]
  const asideAt = asideReader(text)
  const tagAt = tagReader(text)
  let current = root
  let unread = 0
  for (let start = text.indexOf('<'); start !== -1; start = text.indexOf('<', Math.max(start + 1, unread))) {
    const aside = asideAt(start)
    const tag = aside ? null : tagAt(start)
    if (!aside && !tag) continue
    if (start > unread) addText(current, decodeReferences(text.slice(unread, start)))
    if (aside) {
      addText(current, aside.characters)
      unread = aside.end
      continue
    }
    const { name, kind, attributes, end } = tag!
    unread = end
    if (kind === 'closing') {
      // What was left open inside it ends with it.
      const level = openLevel(open, name)
      if (level > 0) open.length = level
      current = open[open.length - 1]
      continue
    }
    const element = newElement(name, attributes)
    if (current.children === noChildren) current.children = [element]
    else current.children.push(element)
    if (kind === 'empty') continue
    open.push(element)
    current = element
  }
  addText(current, decodeReferences(text.slice(unread)))
  return root
}

// A bank's message is some twenty levels deep. Without an end to the search, a hostile file could keep it busy for hours.
const searchedLevels = 100

/** The level of the innermost open element of a name, 0 when there is none. */
function openLevel(open: readonly XmlElement[], name: string): number {
  const last = Math.max(open.length - searchedLevels, 1)
  for (let level = open.length - 1; level >= last; level--) if (open[level].name === name) return level
  return 0
}

type GrowingElement = Omit<XmlElement, 'children'> & { children: GrowingElement[] }

// Most elements of a large file have neither, and share these.
const noAttributes: ReadonlyMap<string, string> = new Map()
const noChildren: GrowingElement[] = []

function newElement(name: string, attributes = noAttributes): GrowingElement {
  return { name, attributes, children: noChildren, text: '' }
}

// The blanks that indent the children are most of a file, and tell nothing.
function addText(element: GrowingElement, characters: string): void {
  if (characters !== '' && (element.text !== '' || /\S/.test(characters))) element.text += characters
}

/** What is no tag: where it ends, and the characters that it gives. */
type Aside = { end: number; characters: string }

function asideReader(text: string): (start: number) => Aside | null {
  const endOf = (mark: string) => {
    const find = forwardSearch(text, mark)
    return (from: number) => find(from) + mark.length
  }
  const sections = [
    { begins: '<![CDATA[', endAfter: endOf(']]>'), isText: true },
    { begins: '<!--', endAfter: endOf('-->'), isText: false },
    { begins: '<?', endAfter: endOf('?>'), isText: false },
  ]
  const bracket = forwardSearch(text, '[')
  const bracketEnd = forwardSearch(text, ']')
  const tagEnd = forwardSearch(text, '>')
  return (start) => {
    const sign = text[start + 1]
    if (sign !== '!' && sign !== '?') return null
    for (const { begins, endAfter, isText } of sections) {
      if (!text.startsWith(begins, start)) continue
      const from = start + begins.length
      const end = endAfter(from)
      if (end < Infinity) return { end, characters: isText ? text.slice(from, end - 3) : '' }
    }
    if (sign === '?') return null
    // A declaration may hold others in brackets.
    const declared = tagEnd(start)
    const end = bracket(start) < declared ? tagEnd(bracketEnd(start)) : declared
    return end < Infinity ? { end: end + 1, characters: '' } : null
  }
}

/**
 * Where a mark next stands, for questions that only go forward. Each stretch is searched once, however often a hostile
 * file begins what it never ends.
 */
function forwardSearch(text: string, mark: string): (from: number) => number {
  let found = -1
  return (from) => {
    if (found < from) {
      const index = text.indexOf(mark, from)
      found = index === -1 ? Infinity : index
    }
    return found
  }
}

type Tag = {
  name: string
  kind: 'opening' | 'closing' | 'empty'
  attributes: ReadonlyMap<string, string>
  end: number
}

const plainTag = /^\/?[A-Za-z_][\w.:-]*$/
const tagStart = /<(\/?)([A-Za-z_][\w.:-]*)/y
const attribute = /\s+([A-Za-z_][\w.:-]*)\s*=\s*(?:"([^"]*)"|'([^']*)')/y
const tagEnd = /\s*(\/?)>/y

function tagReader(text: string): (start: number) => Tag | null {
  const bracket = forwardSearch(text, '>')
  return (start) => {
    const end = bracket(start)
    if (end === Infinity) return null
    const inside = text.slice(start + 1, end)
    if (!plainTag.test(inside)) return readTag(text, start)
    const isClosing = inside.startsWith('/')
    return {
      name: localName(isClosing ? inside.slice(1) : inside),
      kind: isClosing ? 'closing' : 'opening',
      attributes: noAttributes,
      end: end + 1,
    }
  }
}

// A tag with attributes, whose values may hold a ">", or with blanks.
function readTag(text: string, start: number): Tag | null {
  tagStart.lastIndex = start
  const opened = tagStart.exec(text)
  if (!opened) return null
  let end = tagStart.lastIndex
  let attributes: Map<string, string> | undefined
  for (;;) {
    attribute.lastIndex = end
    const found = attribute.exec(text)
    if (!found) break
    attributes ??= new Map()
    attributes.set(localName(found[1]), decodeReferences(found[2] ?? found[3]))
    end = attribute.lastIndex
  }
  tagEnd.lastIndex = end
  const closed = tagEnd.exec(text)
  if (!closed) return null
  return {
    name: localName(opened[2]),
    kind: opened[1] ? 'closing' : closed[1] ? 'empty' : 'opening',
    attributes: attributes ?? noAttributes,
    end: tagEnd.lastIndex,
  }
}

function localName(name: string): string {
  return name.slice(name.indexOf(':') + 1)
}

const namedReferences = new Map([
  ['amp', '&'],
  ['lt', '<'],
  ['gt', '>'],
  ['quot', '"'],
  ['apos', "'"],
])

function decodeReferences(text: string): string {
  if (!text.includes('&')) return text
  return text.replace(
    /&(?:(amp|lt|gt|quot|apos)|#(\d{1,16})|#x([\dA-Fa-f]{1,16}));/g,
    (reference, name?: string, decimal?: string, hexadecimal?: string) => {
      if (name) return namedReferences.get(name)!
      const code = decimal ? Number(decimal) : Number.parseInt(hexadecimal!, 16)
      return code >= 1 && code <= 0x10ffff ? String.fromCodePoint(code) : reference
    },
  )
}
