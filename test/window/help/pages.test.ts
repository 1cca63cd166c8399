/*
 * Holds the pages of Help against the program: their labels against the English texts, their links
 * and pictures against what exists, their sample answers against those of the chat. The pages are
 * read and turned into HTML once, as the module loads. The first two tests search that HTML, while
 * the last one goes back to the text of the files. Offenders are gathered in lists that must be
 * empty, so a failure names them.
 */
import { deepEqual, ok } from 'node:assert/strict'
import fs from 'node:fs'
import path from 'node:path'
import { test } from 'node:test'
import { importSample } from '../../../src/import/sample.ts'
import { readPages } from '../../../src/window/help/read-pages.ts'
import { englishTexts } from '../../../src/window/texts/text-tables.ts'
import { openFreshLedger } from '../../budget/fresh-ledger.ts'
import { converse } from '../../llm/turn/conversation.ts'

// What Help says of the window, and of itself, must stay so.

const window = path.join(import.meta.dirname, '../../../src/window')
const folder = path.join(window, 'help/pages')
const files = Object.fromEntries(
  fs
    .readdirSync(folder)
    .map((file) => [path.parse(file).name, fs.readFileSync(path.join(folder, file), 'utf8')]),
)
const { pages } = readPages(files, '1.0.0')

/** What a pattern finds on the pages, each with the page that it is on. */
const found = (pattern: RegExp) =>
  pages.flatMap(({ href, head, body }) =>
    [...`${head}${body}`.matchAll(pattern)].map(({ groups }) => ({ page: href, ...groups! })),
  )

test('each label that a page names stands in the window', () => {
  const texts: string[] = []
  // Used only to visit the values at any depth; the string it makes is dropped. The callback has
  // to return the value, or nested tables would not be entered.
  JSON.stringify(englishTexts, (_key, value) => {
    if (typeof value === 'string') texts.push(value)
    return value
  })
  // "{n} need review" is on screen with a number.
  const templates = texts
    .filter((text) => /\{\w+\}/.test(text) && /[a-z]{3}/.test(text.replace(/\{\w+\}/g, '')))
    .map(
      (text) =>
        new RegExp(
          `^${text
            .split(/\{\w+\}/)
            .map(RegExp.escape)
            .join('.+')}$`,
        ),
    )
  // Labels are cut out of HTML, so ampersands and quotation marks have to be turned back before
  // they can equal a text.
  const plain = (html: string) => html.replaceAll('&amp;', '&').replaceAll('&quot;', '"')
  const labels = found(/<strong>(?<label>.*?)<\/strong>/g) as { page: string; label: string }[]
  deepEqual(
    labels.filter(({ label }) => {
      const text = plain(label)
      // "12 need review" is no text itself, but it fits the template of "{n} need review", where
      // the braces take one or more characters.
      return !texts.includes(text) && !templates.some((template) => template.test(text))
    }),
    [],
  )
})

test('each link leads somewhere, each picture is there, and each name in braces was known', () => {
  const links = found(/data-doc="(?<doc>.*?)" data-anchor="(?<anchor>.*?)"/g) as Record<string, string>[]
  const leadsNowhere = ({ doc, anchor }: Record<string, string>) => {
    const page = pages.find(({ href }) => href === doc)
    // An empty anchor means the page itself, so it is enough that the page exists.
    return !page || (anchor && !page.body.includes(` id="${anchor}"`))
  }
  deepEqual(links.filter(leadsNowhere), [])
  // A link could only lead to the first of two headings with one name.
  const headings = found(/ id="(?<id>.*?)"/g).map((heading) => JSON.stringify(heading))
  // The strings compared include the page, so one id on two pages is no clash. An earlier index
  // for the same string means a repeat within one page.
  deepEqual(
    headings.filter((heading, at) => headings.indexOf(heading) < at),
    [],
  )

  const pictures = found(/src="(?<file>.*?)"/g) as { page: string; file: string }[]
  deepEqual(
    pictures.filter(({ file }) => !fs.existsSync(path.join(window, 'public', file))),
    [],
  )
  // Braces inside an address may be encoded as %7B and %7D, so both forms are looked for.
  deepEqual(found(/(?<name>(\{|%7B)\w+(\}|%7D))/g), [])
})

test('each sample question gets the answer that stands under it', async () => {
  // Set before the sample is imported and the questions are asked, since the answers on the pages
  // are written for this day.
  process.env.ORVEL_TODAY = '2026-09-19'
  openFreshLedger()
  importSample()
  const wrong: string[] = []
  for (const exchanges of Object.values(files).flatMap(sampleConversations)) {
    // The questions of one conversation are asked together, and each answer is found at the index
    // of its question.
    const answers = await converse(...exchanges.map(([question]) => question))
    for (const [at, [question, expected]] of exchanges.entries()) {
      const answer = oneLine(answers[at].text)
      // An expected answer that ends in a space and an ellipsis gives only the beginning; the
      // slice takes off these two characters.
      const isRight = expected.endsWith(' …') ? answer.startsWith(expected.slice(0, -2)) : answer === expected
      if (!isRight) wrong.push(`${question}\n  on the page: ${expected}\n  in the chat: ${answer}`)
    }
  }
  ok(wrong.length === 0, wrong.join('\n'))
})

/** The quotes of a page: those that follow one another are one conversation. The first paragraph is the question. */
function sampleConversations(text: string): [question: string, answer: string][][] {
  // A run takes in the blank lines after its quotes, so only other text ends it. A page without
  // quotes gives an empty list.
  const runs = text.match(/(^>.*\n+)+/gm) ?? []
  return runs.map((run) =>
    run
      .trim()
      .split(/\n{2,}/)
      .map((quote) => {
        // Once the quote marks are gone, a bare marked line is an empty one, which parts the
        // question from the answer. Further paragraphs are joined with a space.
        const [question, ...answer] = quote.replace(/^> ?/gm, '').split('\n\n')
        return [oneLine(question), oneLine(answer.join(' '))]
      }),
  )
}

/**
 * Applied to both the page and the chat, so that a different wrapping of lines does not count as a
 * different answer.
 */
const oneLine = (text: string) => text.replace(/\s+/g, ' ').trim()
