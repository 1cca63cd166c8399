import { foldSpaces } from './statement-text.ts'
import type { XmlElement } from './xml.ts'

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
