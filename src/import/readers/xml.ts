import { decodeReferences, xmlNames } from './character-references.ts'
import { foldSpaces } from './statement-text.ts'

/** An element by its local name, whatever prefix its file uses. */
export type XmlElement = {
  name: string
  attributes: ReadonlyMap<string, string>
  children: readonly XmlElement[]
  /** The characters directly inside it, without the blanks before the first of them. */
  text: string
}

/**
 * The elements of a text, below a nameless root. Nothing is validated: a broken file gives what it still holds.
 * Declarations stand outside every value and count as text, so that no reference can unfold into a larger one. Null for
 * a text of more elements than any bank writes, which could fill the memory.
 */
export function parseXml(text: string): XmlElement | null {
  const root = newElement('')
  const open = [root]
  const markupAt = markupReader(text)
  let current = root
  let unread = 0
  let elements = 0
  for (let start = text.indexOf('<'); start !== -1; start = text.indexOf('<', Math.max(start + 1, unread))) {
    const markup = markupAt(start)
    if (!markup) continue
    if (start > unread) addText(current, characters(text, unread, start))
    unread = markup.end
    if (markup.kind === 'aside') {
      addText(current, markup.characters)
      continue
    }
    const { name, kind, attributes } = markup
    if (kind === 'closing') {
      // What was left open inside it ends with it.
      const level = openLevel(open, name)
      if (level > 0) open.length = level
      current = open[open.length - 1]
      continue
    }
    if (++elements > mostElements) return null
    const element = newElement(name, attributes)
    if (current.children === noChildren) current.children = [element]
    else current.children.push(element)
    if (kind === 'empty') continue
    open.push(element)
    current = element
  }
  addText(current, characters(text, unread, text.length))
  return root
}

const mostElements = 4_000_000

// Far more than any bank writes between two tags.
const longestText = 100_000

function characters(text: string, start: number, end: number): string {
  return decodeReferences(text.slice(start, Math.min(end, start + longestText)), xmlNames)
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

type Tag = {
  kind: 'opening' | 'closing' | 'empty'
  name: string
  attributes: ReadonlyMap<string, string>
  end: number
}

/** A comment, or a CDATA section with its characters. */
type Aside = { kind: 'aside'; characters: string; end: number }

/** Reads what a "<" begins; null when it begins nothing and is a character like any other. */
function markupReader(text: string): (start: number) => Tag | Aside | null {
  const cdataEnd = forwardSearch(text, ']]>')
  const commentEnd = forwardSearch(text, '-->')
  const tagEnd = forwardSearch(text, '>')
  const aside = (characters: string, close: number): Aside | null =>
    close === Infinity ? null : { kind: 'aside', characters, end: close + 3 }

  return (start) => {
    if (text.startsWith('<!--', start)) return aside('', commentEnd(start + 4))
    if (text.startsWith(cdataStart, start)) {
      const close = cdataEnd(start)
      return aside(text.slice(start + cdataStart.length, close), close)
    }
    const end = tagEnd(start)
    if (end === Infinity) return null
    const inside = text.slice(start + 1, end)
    return plainTag.test(inside) ? readPlainTag(inside, end + 1) : readTag(text, start)
  }
}

const cdataStart = '<![CDATA['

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

const plainTag = /^\/?[A-Za-z_][\w.:-]*$/

function readPlainTag(inside: string, end: number): Tag {
  const isClosing = inside.startsWith('/')
  return {
    kind: isClosing ? 'closing' : 'opening',
    name: localName(isClosing ? inside.slice(1) : inside),
    attributes: noAttributes,
    end,
  }
}

const tagStart = /<(\/?)([A-Za-z_][\w.:-]*)/y
const attribute = /\s+([A-Za-z_][\w.:-]*)\s*=\s*(?:"([^"]*)"|'([^']*)')/y
const tagClose = /\s*(\/?)>/y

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
    attributes.set(localName(found[1]), decodeReferences(found[2] ?? found[3], xmlNames))
    end = attribute.lastIndex
  }
  tagClose.lastIndex = end
  const closed = tagClose.exec(text)
  if (!closed) return null
  return {
    kind: opened[1] ? 'closing' : closed[1] ? 'empty' : 'opening',
    name: localName(opened[2]),
    attributes: attributes ?? noAttributes,
    end: tagClose.lastIndex,
  }
}

function localName(name: string): string {
  return name.slice(name.indexOf(':') + 1)
}

/** The element that a path of names leads to, by the first child of each name. */
export function elementAt(element: XmlElement, path: string): XmlElement | null {
  let found: XmlElement | undefined = element
  for (const name of path.split('/')) {
    found = found.children.find((child) => child.name === name)
    if (!found) return null
  }
  return found
}

/** The text at the first of the paths that has one, on one line; empty when none has. */
export function valueAt(element: XmlElement, ...paths: readonly string[]): string {
  for (const path of paths) {
    const value = foldSpaces(elementAt(element, path)?.text ?? '')
    if (value) return value
  }
  return ''
}

/** The direct children of a name. */
export function childrenNamed(element: XmlElement, name: string): XmlElement[] {
  return element.children.filter((child) => child.name === name)
}

/** All elements inside, at any depth, in the order of the file. */
export function* descendants(element: XmlElement): Generator<XmlElement> {
  const waiting = [element]
  while (waiting.length > 0) {
    const next = waiting.pop()!
    if (next !== element) yield next
    for (let index = next.children.length - 1; index >= 0; index--) waiting.push(next.children[index])
  }
}
