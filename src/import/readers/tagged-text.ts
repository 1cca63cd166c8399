import { decodeReferences, webNames } from './character-references.ts'

/** Values by tag name, in capitals. Only names that the reader asks for become keys. */
export type TagValues = { [tag: string]: string | undefined }

export type TaggedStatement = {
  /** The tag that it stands in, in capitals; empty for what stands outside every statement. */
  tag: string
  /** What stands outside the statement's entries. */
  values: TagValues
  entries: TagValues[]
}

/** The tags, in capitals, that tell where the parts of a format begin and end. */
export type TaggedLayout = {
  statementTags: ReadonlySet<string>
  /** End tags that also end an entry which has no end tag of its own. */
  entryEnds: ReadonlySet<string>
  /** The tags whose values are kept. */
  fields: ReadonlySet<string>
}

const entryTag = 'STMTTRN'

/**
 * The statements of a text of tags, with or without end tags. What stands outside every statement makes statements of
 * its own, so that no entry is lost. Of several equal tags in one part the first counts.
 */
export function taggedStatements(written: string, layout: TaggedLayout): TaggedStatement[] {
  const text = unwrapCdata(written)
  const statements: TaggedStatement[] = []
  let statement: TaggedStatement = { tag: '', values: {}, entries: [] }
  let entry: TagValues | null = null

  const startStatement = (tag: string) => {
    if (statement.entries.length > 0 || Object.keys(statement.values).length > 0) {
      statements.push(statement)
    }
    statement = { tag, values: {}, entries: [] }
    entry = null
  }

  const tags = /<(\/?)([a-z][\w.]*)(?:[^\w.<>][^<>]*)?>/gi
  for (let match = tags.exec(text); match; match = tags.exec(text)) {
    const tag = match[2].toUpperCase()
    if (match[1] !== '') {
      if (tag === statement.tag) startStatement('')
      else if (tag === entryTag || layout.entryEnds.has(tag)) entry = null
    } else if (layout.statementTags.has(tag)) {
      startStatement(tag)
    } else if (tag === entryTag) {
      entry = {}
      statement.entries.push(entry)
    } else if (layout.fields.has(tag)) {
      const values: TagValues = entry ?? statement.values
      values[tag] ??= valueAt(text, tags.lastIndex)
    }
  }
  startStatement('')
  return statements
}

/** The text from a place to the next tag or line end; a value may begin on the line after its tag. */
function valueAt(text: string, start: number): string {
  valueText.lastIndex = start
  const value = valueText.exec(text)![1].slice(0, longestValue).trimEnd()
  return value.includes('&') ? decodeReferences(value.replace(escapedAgain, '&'), webNames) : value
}

const valueText = /\s*([^<\r\n]*)/y
// Far more than any bank writes.
const longestValue = 32_767

// Some banks escape a text twice: "AT&amp;amp;T".
const escapedAgain = /&(?:amp;)+(?=#?\w{1,16};)/gi

/** Puts the content of each CDATA section in its place, on one line and with no tag in it. */
function unwrapCdata(text: string): string {
  const pieces: string[] = []
  let end = 0
  for (;;) {
    const start = text.indexOf('<![CDATA[', end)
    const close = start < 0 ? -1 : text.indexOf(']]>', start)
    if (close < 0) break
    const content = text.slice(start + '<![CDATA['.length, close)
    pieces.push(text.slice(end, start), content.replace(/[\r\n]/g, ' ').replaceAll('<', '&lt;'))
    end = close + ']]>'.length
  }
  return end === 0 ? text : pieces.join('') + text.slice(end)
}
