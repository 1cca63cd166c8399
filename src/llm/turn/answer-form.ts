import { sentencesOf } from '../host/sentences.ts'
import { numberWordsPattern, valueOfWords } from '../reader/amount-words.ts'
import { everywhere, words } from '../reader/wording.ts'

/** The shape in which a question wants its answer. */
export type AnswerForm =
  /** `n` is infinite where no number was said. */
  | { kind: 'bullets'; n: number }
  | { kind: 'maxWords'; n: number }
  | { kind: 'sentences'; n: number }
  /** `options` are the word for yes and the one for no; empty where any word will do. */
  | { kind: 'oneWord'; options: string[] }
  | { kind: 'json'; keys: string[] }

/** The form that a question asks for; null for most. */
export function readAnswerForm(question: string): AnswerForm | null {
  for (const { says, form } of wordingsFor(question)) {
    const [said] = question.matchAll(says)
    if (said) return form(said.groups ?? {})
  }
  return null
}

/** Whether a form leaves room for little more than what a thing is. */
export function isBrief(form: AnswerForm | null): boolean {
  if (form?.kind === 'sentences') return form.n <= 2
  return form?.kind === 'oneWord' || (form?.kind === 'maxWords' && form.n <= 70)
}

/** The question without the words on its form: they name nothing that is asked about. Empty where nothing else is said. */
export function stripAnswerForm(question: string): string {
  const rest = wordingsFor(question).reduce((text, { says }) => text.replace(says, ' '), question)
  if (rest === question) return question
  const tidy = rest
    .replace(/\(\s*\)|"\s*"/g, ' ')
    .replace(/\s+/g, ' ')
    .replace(/[ ,:;–—-]+(?=[.?!])| (?=[,:;])/g, '')
    .replace(/([.?!,])[.,:;]+/g, '$1')
    .replace(/^[\s.,:;–—-]+|[\s,:;–—-]+$/g, '')
  return /[\p{L}\p{N}]/u.test(tidy.replace(/\bplease\b/i, '')) ? tidy : ''
}

/** The text in that form, as far as its sentences allow: one that is cut in its middle can say the opposite. */
export function applyAnswerForm(answer: string, form: Exclude<AnswerForm, { kind: 'oneWord' }>): string {
  const text = answer.trim()
  const sentences = sentencesOf(text)
  switch (form.kind) {
    case 'bullets': {
      const items = sentences.filter((line) => bullet.test(line))
      return (items.length > 0 ? items : sentences)
        .slice(0, form.n)
        .map((item) => `- ${item.replace(bullet, '').replace(/\s+/g, ' ').trim()}`)
        .join('\n')
    }
    case 'sentences':
      return sentences.slice(0, form.n).join('').trim()
    case 'maxWords': {
      const isWithin = (end: number) => countWords(sentences.slice(0, end).join('')) <= form.n
      const end = sentences.findIndex((_, at) => at > 0 && !isWithin(at + 1))
      return end < 0 ? text : sentences.slice(0, end).join('').trim()
    }
    case 'json':
      return inJson(text, form.keys)
  }
}

const bullet = /^\s*(?:[-*•]|\d{1,2}[.)])\s+/

function countWords(text: string): number {
  return text.match(/\S+/g)?.length ?? 0
}

function inJson(text: string, keys: readonly string[]): string {
  const missing = Object.fromEntries(keys.map((key) => [key, null]))
  try {
    return JSON.stringify({ ...missing, ...JSON.parse(/\{.*\}/s.exec(text)?.[0] ?? '') })
  } catch {
    return JSON.stringify(keys.length > 0 ? missing : { answer: text })
  }
}

type FormWording = { says: RegExp; form: (said: Record<string, string | undefined>) => AnswerForm }

/** What may stand before the next part, with its blank: a dozen of these with any blank between would take a second to compile. */
function maybe(...wordings: string[]): string {
  return `(?:(?:${wordings.join('|').replaceAll(' ', '\\s+')})\\s+)?`
}

const request = [
  maybe('and', 'but') + maybe('please') + maybe('(?:can|could|would) you') + maybe('just', 'only', 'simply'),
  maybe('answer|reply|respond|tell|give|put|say|sum|keep|make|limit|cut'),
  maybe('(?:your|the) answer|me|it|this|that') + maybe('up', 'down'),
].join('')
const within = '(?:in|as|into|to|using|with|within)\\s+'
const most = maybe(
  'exactly|only|just|up to|at most|no more than|an?|(?:a )?max(?:imum)?(?: of)?|about|around',
)
const count = `(?<count>\\d{1,3}|an?|(?:a\\s+)?${numberWordsPattern})`
const size = maybe('short|brief|quick|single|simple|plain|clear|straight|full')
const polite = '(?:\\s+(?:answer|question|reply|please|only|max|at most|or less|or fewer|tops|each))*'
/** "How much did I spend on 50 bullets?" is about a shop. */
const clauseStart = '(?<![\\p{L}\\p{N}]\\s*)'
const clauseEnd = '(?!\\s*[\\p{L}\\p{N}])'

/** The first that a question holds is its form. */
const wordings: readonly FormWording[] = [
  {
    says: everywhere(
      `${request}(?:${within}|${clauseStart}${request})${most}(?:(?:${count}|the|some|a\\s+few)\\s+)?${size}(?:bullets|bullet\\s+points?|bullet(?:ed)?\\s+(?:list|form|format))${polite}`,
    ),
    form: ({ count = 'a' }) => ({ kind: 'bullets', n: /^an?$/i.test(count) ? Infinity : countOf(count) }),
  },
  {
    says: everywhere(
      `${request}(?:${within})?${maybe('an?')}${size}(?<options>yes\\s+or\\s+no|yes/no|y/n|true\\s+or\\s+false|true/false)${polite}`,
    ),
    form: ({ options = '' }) => ({
      kind: 'oneWord',
      options: /^t/i.test(options) ? ['true', 'false'] : ['yes', 'no'],
    }),
  },
  {
    says: everywhere(
      `${request}(?:${within}|${clauseStart})${most}(?:an?|one|1)\\s+${size}word${polite}${clauseEnd}`,
    ),
    form: () => ({ kind: 'oneWord', options: [] }),
  },
  {
    says: everywhere(
      `${request}(?:${within})?(?:under|below|fewer\\s+than|less\\s+than)\\s+${count}\\s+words`,
    ),
    form: ({ count = '' }) => ({ kind: 'maxWords', n: Math.max(1, countOf(count) - 1) }),
  },
  {
    says: everywhere(`${request}(?:${within})?${most}${count}[\\s-]+words?${polite}`),
    form: ({ count = '' }) => ({ kind: 'maxWords', n: countOf(count) }),
  },
  {
    says: everywhere(
      `${request}(?:${within})?${most}${count}[\\s-]+${size}sentences?(?:\\s+or\\s+(?:two|so))?${polite}`,
    ),
    form: ({ count = '' }) => ({ kind: 'sentences', n: countOf(count) }),
  },
  {
    says: everywhere(
      `${clauseStart}${request}(?:(?:just|only)\\s+the\\s+(?:number|figure|amount)|(?:a\\s+bit\\s+)?shorter)${polite}${clauseEnd}`,
      `${request}${within}(?:a|one)\\s+${size}line${clauseEnd}`,
    ),
    form: () => ({ kind: 'sentences', n: 1 }),
  },
  {
    says: everywhere(
      '(keep|make) (it|this|that|your answer|the answer) (short|brief|concise|simple)( and (simple|short|sweet|brief))?',
      'be (brief|concise|quick)|briefly|concisely|in brief|in a nutshell|tl;?dr',
      'in short(?!-|\\s+(?:term|supply))',
      `${request}(?:with\\s+)?${maybe('an?|the')}(?:short|quick|brief)\\s+(?:answer|reply|version|paragraph)${polite}`,
    ),
    form: () => ({ kind: 'maxWords', n: 60 }),
  },
]

const keyName = '["\'`]?[a-z_]\\w*["\'`]?'
const nextKey = `(?:,?\\s+and\\s+|,\\s*)${keyName}`
const json: FormWording = {
  says: everywhere(
    `${request}(?:(?:as|in|return|output|with)\\s+)?${maybe('only')}${maybe('an?|valid')}json${polite}(?:\\s+object)?(?:\\s+(?:with\\s+)?(?:the\\s+)?(?:(?:keys?|fields?):?\\s+(?<keys>${keyName}(?:${nextKey})*)|(?<listed>${keyName}(?:${nextKey})+)))?`,
  ),
  form: ({ keys, listed = '' }) => ({
    kind: 'json',
    keys: (keys ?? listed).split(/\W+(?:and\W+)?/).filter((key) => key !== ''),
  }),
}
/** "Can I export as JSON?" asks about a file. */
const aboutFiles = words('export|import|download|upload|save|saved|files?|backup')

function wordingsFor(question: string): readonly FormWording[] {
  return /json/i.test(question) && !aboutFiles.test(question) ? [...wordings, json] : wordings
}

function countOf(number: string): number {
  return Number(number) || valueOfWords(number.toLowerCase())
}
