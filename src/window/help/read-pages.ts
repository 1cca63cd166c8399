/*
 * Turns the Markdown files into the pages that are shown and the entries that are searched, both
 * from the same tokens. `readPage` fills in the settings, parses the text, lets `shapeTokens` add
 * ids, classes and link data, and then cuts the tokens at headings. The order matters: the ids
 * have to be there before the table of contents, the entries and the HTML are made, so that all
 * three name the same headings.
 */
import MarkdownIt, { type Token } from 'markdown-it'
import {
  chatModel,
  defaultSyncServer,
  downloadPageUrl,
  embeddingModel,
  feedbackAddress,
  helpSite,
  modelRepository,
} from '../../bridge/build-settings.ts'
import { fillTemplate } from '../texts/templates.ts'
import { type HelpDocs, type HelpEntry, type HelpPage, helpGroups, helpWeights } from './help-docs.ts'
import { helpWords } from './words.ts'

/**
 * Rounds the sum, not the parts: 2,400,000 and 2,400,000 bytes give 5, though each alone gives 2.
 */
const megabytes = (...models: { bytes: number }[]) =>
  Math.round(models.reduce((sum, { bytes }) => sum + bytes, 0) / 1_000_000)

/** The model's page; its reference names a file. */
const modelPage = ({ reference }: { reference: string }) =>
  `${modelRepository}/${reference.split('/').slice(0, 2).join('/')}`

/** What a page can name in braces, so that no text repeats a setting. */
const settings = {
  feedbackAddress,
  downloadPageUrl,
  defaultSyncServer,
  modelRepository,
  chatModelPage: modelPage(chatModel),
  chatModelMegabytes: megabytes(chatModel),
  embeddingModelPage: modelPage(embeddingModel),
  embeddingModelMegabytes: megabytes(embeddingModel),
  modelsMegabytes: megabytes(chatModel, embeddingModel),
}

/** Makes Help of its Markdown files, each under its name. */
export function readPages(files: Readonly<Record<string, string>>, version: string): HelpDocs {
  // `helpGroups` decides which files become pages and in what order. A file that it does not name
  // is left out.
  const groups = helpGroups.map(({ label, hrefs }) => ({
    label,
    pages: hrefs.map((href) => readPage(href, files[href], version)),
  }))
  const all = groups.flatMap(({ pages }) => pages)
  return {
    groups: groups.map(({ label, pages }) => ({ label, pages: pages.map(({ page }) => page) })),
    pages: all.map(({ page }) => page),
    weights: helpWeights,
    index: all.flatMap(({ entries }) => entries),
  }
}

/**
 * Quotes still become typographic, but sequences such as (c) or ... stay as they are written.
 */
const markdown = new MarkdownIt({ typographer: true }).disable('replacements')

function readPage(href: string, file: string, version: string): { page: HelpPage; entries: HelpEntry[] } {
  // A file has to begin with a block of facts between two lines of ---. Without it the match is
  // null and taking it apart throws, so no page is read at all.
  const [, facts, text] = /^---\n(.*?)\n---\n(.*)$/s.exec(fillTemplate(file, settings))!
  // Splits at the first colon followed by a blank only: "title: A: b" gives "title" and "A: b".
  const { label, title, picture } = Object.fromEntries(
    facts.split('\n').map((line) => line.split(/: +(.*)/, 2)),
  )
  const [name, shows] = picture.split(' | ')
  // With the picture put in front, tokens 0 to 2 are its paragraph and 3 to 5 the first paragraph
  // of the text, which has to be a plain one.
  const tokens = markdown.parse(`![${shows}](${name})\n\n${text}`, {})
  shapeTokens(tokens, href)

  const [start, ...sections] = splitAtHeadings(tokens, 'h2')
  // Cuts the sections once more, so that each h3 in them gets an entry of its own. The h2 keeps
  // the text up to its first h3.
  const parts = sections.flatMap((section) => splitAtHeadings(section, 'h3'))
  const render = (some: Token[]) => markdown.renderer.render(some, markdown.options, {})
  // The picture and the lede are paragraphs, of three tokens each.
  start[3].attrSet('class', 'hLede')
  // `data-nosearch` keeps the version line from being marked by the highlighter.
  const top = `${render(start.slice(0, 6))}<p class="hMeta" data-nosearch>Orvel Local ${version}</p>`
  return {
    page: {
      href,
      label,
      title,
      web: helpSite ? `${helpSite}/${href}` : null,
      toc: sections.map(([heading, words]) => ({ id: idOf(heading), title: plainText([words]) })),
      head: `<div class="hHead">${top}</div>${render(start.slice(6))}`,
      body: sections.map((section) => `<section>${render(section)}</section>`).join(''),
    },
    entries: [
      { page: label, section: label, href, anchor: '', text: plainText(start) },
      ...parts.map(([heading, words, ...rest]) => ({
        page: label,
        section: plainText([words]),
        href,
        anchor: idOf(heading),
        text: plainText(rest),
      })),
    ],
  }
}

const idOf = (heading: Token) => String(heading.attrGet('id'))

/** Gives headings their names, and marks what the viewer and the styles go by. */
function shapeTokens(tokens: Token[], href: string): void {
  for (const [at, token] of tokens.entries()) {
    // The token after the opening one holds the heading's words. They are joined with hyphens, and
    // anchors in links have to be written the same way.
    if (token.type === 'heading_open') token.attrSet('id', helpWords(plainText([tokens[at + 1]])).join('-'))
    if (token.type === 'blockquote_open') token.attrSet('class', 'hTurn')
    const children = token.children ?? []
    if (children[0]?.type === 'image') tokens[at - 1].attrSet('class', 'hPlate')
    for (const child of children) {
      if (child.type === 'image') shapePicture(child)
      if (child.type === 'link_open') shapeLink(child, href)
    }
  }
}

function shapePicture(image: Token): void {
  image.attrSet('src', `help/${image.attrGet('src')}.webp`)
  // The page keeps its room until it has come.
  image.attrSet('width', '1200')
  image.attrSet('height', '806')
  image.attrSet('loading', 'lazy')
}

function shapeLink(link: Token, from: string): void {
  const address = String(link.attrGet('href'))
  // An address with a scheme stays an outside link. Otherwise "privacy#keys" gives the page
  // "privacy" and the anchor "keys", and "#keys" stays on the page it is on.
  if (/^\w+:/.test(address)) return
  const [href, anchor = ''] = address.split('#')
  link.attrSet('data-doc', href || from)
  link.attrSet('data-anchor', anchor)
}

/** The tokens in front of the first heading of this level, and then from each one to the next. */
function splitAtHeadings(tokens: Token[], tag: 'h2' | 'h3'): Token[][] {
  const starts = tokens.flatMap(({ type, tag: its }, at) =>
    type === 'heading_open' && its === tag ? [at] : [],
  )
  // Starts at 4 and 9 give 0 to 4, 4 to 9 and 9 to the end, as `starts[at]` is undefined for the
  // last. Without such a heading everything is one piece.
  return [0, ...starts].map((start, at) => tokens.slice(start, starts[at]))
}

/** What is read of it, on one line. */
function plainText(tokens: Token[]): string {
  // Only inline tokens have children; the others add nothing but blanks, which are collapsed
  // below. A picture's description is left out.
  const words = tokens.map(({ children }) =>
    (children ?? []).map(({ type, content }) =>
      type === 'softbreak' ? ' ' : type === 'image' ? '' : content,
    ),
  )
  return words
    .map((pieces) => pieces.join(''))
    .join(' ')
    .replace(/\s+/g, ' ')
    .trim()
}
