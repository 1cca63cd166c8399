import { moneyMentions } from '../../budget/money/money-text.ts'
import { numbersInText } from '../../budget/money/number-text.ts'
import { pointing } from './pointing-words.ts'
import { namesLeft, percentIn } from './share-questions.ts'
import { everywhere, words } from './wording.ts'

/** What would change, and how: "if I cut restaurants by 20%", "how much would I save without Netflix?" */
type SupposedChange = {
  /** As written; empty for all that is spent, and for what was told before. */
  thing: string
  /** "If I cut that by 20%" */
  pointsBack: boolean
  isUp: boolean
  /** 50 for "by half", 100 for what stops. */
  percent?: number
  /** By so much money a month. */
  amount?: number
  /** Whether it is asked for a year. */
  aYear: boolean
}

const supposing = words(
  'if|suppose|supposing|assuming|imagine|by(?=\\s+[a-z]+ing\\b)',
  '(what|how much) (more|less)? (would|will|is|does)(?=\\s+(an?\\s+)?\\d+([.,]\\d+)?\\s*(%|percent)(?!\\s*of\\b))',
  '(?<verb>cutting|reducing|trimming|lowering|stopping|skipping|cancell?ing|quitting|dropping|giving up)',
)
const withoutIt = words('(would|could|will|can|do) (i|we) (\\S+ )?save\\b.*\\b(?<start>without)')
const question = /[,?]|\b(?:how|what|would|could|will|does|do)\b/i
const ateOut = /\b(?:eat|ate|eaten|dine|dined) out\b/gi
const allThings = /\b(?:everything|it all|all of it|prices|all prices)\b/gi
const others = words('how (long|many)|when|should|afford|enough|interest|loan|mortgage|apr|apy')
const year = everywhere(
  '(over|in|for)? (a|an|per|each|every|one|the|whole) (whole|full|entire)? year|yearly|annually|annual|in (12|twelve) months',
)
const month = everywhere('(in|for)? (a|per|each|every) month|monthly')

const down =
  'cut|cuts|cutting|cut back|reduc\\w*|trim\\w*|lower\\w*|slash\\w*|drop\\w*|f[ae]ll|falls|decreas\\w*|down|less|fewer|cheaper|shr[aiu]nk'
const up =
  'more expensive|up|more|rise|rises|rose|risen|rais\\w*|increas\\w*|jump\\w*|higher|dearer|pricier|grew|grows?|climb\\w*'
const stopping =
  "stop\\w*|quit\\w*|cancel\\w*|drop\\w*|skip\\w*|ditch\\w*|eliminat\\w*|g[ai]ve up|giving up|(got|get|getting) rid of|cut(ting)? out|without|no longer|(didn|don|did not|do not)['’]?t?|never|no more"
const [downWords, upWords, stopWords] = [words(down), words(up), words(stopping)]
const changeWords = everywhere(
  `(${down}|${up}|${stopping}) (back)? (on)?`,
  'ha(s|d|ve) to|by',
  '(ordering|visiting|using|eating(?! out\\b)|drinking|subscribing) (from|at|there|in|to)?',
)

const whatIf = /^\W*(?:(?:and|so|but|ok|okay)[\s,]+)*(?:what )?if (?:i|we)\b/i
const asksSaving = words('sav(e|es|ed|ing)|free up|less|(extra|more) (money)?|difference|worth')

/** Reads what a question supposes to change; null when it supposes nothing, or no such thing. */
export function readSupposedChange(text: string): SupposedChange | null {
  if (others.test(text)) return null
  const found = supposing.exec(text)
  const start = found
    ? found.index + (found.groups?.verb ? 0 : found[0].length)
    : withoutIt.test(text)
      ? text.search(/\bwithout\b/i)
      : -1
  if (start < 0) return null
  const aYear = text.search(year) >= 0
  const opened = withoutRate(text.slice(start)).replace(ateOut, 'eating out').replace(allThings, ' ')
  const end = opened.search(question)
  const clause = end < 0 ? opened : opened.slice(0, end)

  const told = percentIn(clause)
  const amounts = moneyMentions(clause)
  const [money, another] =
    amounts.length > 0 || told || /%|percent/.test(clause) ? amounts : numbersInText(clause)
  if (another || (told && money)) return null
  const figure = told ?? money
  const rest = figure ? `${clause.slice(0, figure.start)} | ${clause.slice(figure.end)}` : clause
  const thing = namesLeft(rest.replace(changeWords, ' | '))
  // "What if I stopped?" means what was talked about.
  const stopsAlone = !figure && stopWords.test(clause)
  const pointsBack = thing === '' && (pointing.test(clause) || stopsAlone)
  const about = { thing, pointsBack, aYear }
  // "Went up to $2,000" tells the new price.
  if (money && /\bto\s+$/i.test(clause.slice(0, money.start))) return null
  const size = told ? { percent: told.percent } : money && { amount: money.value }
  if (size) {
    const isUp = goesUp(rest)
    return isUp === null ? null : { ...about, isUp, ...size }
  }
  // "What did I spend if I leave out rent?" supposes nothing.
  return stopWords.test(clause) &&
    (thing !== '' || pointsBack) &&
    (asksSaving.test(text) || whatIf.test(text))
    ? { ...about, isUp: false, percent: 100 }
    : null
}

/** The same question without "a year" and "a month", which tell no time of the ledger. */
export function withoutRate(text: string): string {
  return text.replace(year, ' ').replace(month, ' ')
}

/** Which way the first such word points. */
function goesUp(text: string): boolean | null {
  const [falls, rises] = [text.search(downWords), text.search(upWords)]
  if (falls < 0 && rises < 0) return null
  return falls < 0 || (rises >= 0 && rises < falls)
}
