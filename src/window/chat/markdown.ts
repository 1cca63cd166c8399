import hljs from 'highlight.js/lib/core'
import javascript from 'highlight.js/lib/languages/javascript'
import json from 'highlight.js/lib/languages/json'
import python from 'highlight.js/lib/languages/python'
import sql from 'highlight.js/lib/languages/sql'
import MarkdownIt from 'markdown-it'
import { downloadPageUrl, feedbackAddress } from '../../bridge/build-settings.ts'
import { markMoneyFigures } from './money-marks.ts'

// All of them together take a second to guess which one a text is in.
for (const [name, language] of Object.entries({ javascript, json, python, sql })) {
  hljs.registerLanguage(name, language)
}

/** The only places that an answer can lead to. Whoever sends a payment chooses its text, and could write a link there. */
const ownAddresses = [downloadPageUrl, `mailto:${feedbackAddress}`]

const answers = new MarkdownIt({
  html: false,
  linkify: false,
  highlight(code, language) {
    if (!hljs.getLanguage(language)) return hljs.highlightAuto(code).value
    return hljs.highlight(code, { language, ignoreIllegals: true }).value
  },
})
// Names hold asterisks and underscores of their own, and the page loads no picture.
answers.disable(['emphasis', 'image'])
answers.validateLink = (address) => ownAddresses.includes(address)
// A table can be wider than the chat, and longer than a person wants to scroll past.
answers.renderer.rules.table_open = () => '<div class="tableBox"><table>'
answers.renderer.rules.table_close = () => '</table></div>'

/** Knows no Markdown at all: "> $500" is what the person typed. */
const questions = new MarkdownIt('zero')

for (const renderer of [answers, questions]) renderer.core.ruler.push('orvelMoney', markMoneyFigures)

/** An answer's Markdown as HTML. */
export function renderAnswer(text: string): string {
  return answers.render(text)
}

/** The same as one line that flows on. */
export function renderExcerpt(text: string): string {
  return answers.renderInline(text).replaceAll('<br>', '')
}

/** A question as HTML: as it was typed, with its figures marked. */
export function renderQuestion(text: string): string {
  return questions.renderInline(text)
}
