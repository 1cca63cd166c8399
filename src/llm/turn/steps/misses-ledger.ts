import { isDecisionQuestion } from '../../reader/decision-questions.ts'
import { namesLedgerThing } from '../../reader/named-things.ts'
import { termAsked } from '../../reader/term-questions.ts'
import { words } from '../../reader/wording.ts'
import { namesTime } from '../../worksheet/named-time.ts'
import { howToPattern, isAboutTheApp } from '../../written/help-questions.ts'
import type { Turn } from '../turn.ts'
import type { Answer, AnswerPath } from '../turn-records.ts'

/**
 * Whether an answer is a text written in advance that the question has no use for: it names a time or a thing of the ledger,
 * or asks how much, when or which. Who asks how something is done, or is as such, may name all that and still wants a text.
 */
export function missesLedger(turn: Turn, { path, text, written, claims }: Answer): boolean {
  const isText = textPaths.has(path) && written === text && claims === undefined
  return isText && wantsLedger(turn, path === 'explainer')
}

/** What Orvel does not do, or cannot know, is told whatever the question names. */
const textPaths: ReadonlySet<AnswerPath> = new Set(['concept', 'tradeoff', 'explainer'])

function wantsLedger(turn: Turn, isHelp: boolean): boolean {
  const { typed, said, plan, strict } = turn
  const namesThing = namesLedgerThing(typed, plan)
  const asksFigure = opensForFigure.test(typed)
  if (isDecisionQuestion(said)) return asksFigure && namesThing
  // "Is my spending on groceries over the plan?" asks how things stand, and "is my car payment spending?" how they count.
  if (namesThing && ofOwnState.test(typed) && !ofCounting.test(typed)) return true
  if (isHelp && (howToPattern.test(typed) || isAboutTheApp(typed) || asksHowItWorks.test(typed))) return false
  if (namesItsTime(turn)) return true
  if (inGeneral.test(typed) || termAsked(typed) !== null) return false
  // "Spending by month" is a look-up in so many words.
  return namesThing || (asksFigure && ofLedger.test(typed)) || (strict()?.groupBy ?? 'none') !== 'none'
}

const lead = '^\\W*(?:(?:and|so|but|ok|okay)[\\s,]+)*'
const opensForFigure = new RegExp(`${lead}(?:how (?:much|many)|when|which)\\b`, 'i')
const ofOwnState = new RegExp(`${lead}(?:is|are|was|were|am|has|have) (?:my|our|i|we)\\b`, 'i')
const ofLedger = words(
  '(?<=^\\W*)which',
  "my|mine|i|i'm|i've|we|we've|our|was|were|did|had|\\p{L}{2,}ed|(goes|go|comes|come) (in|out)",
)
const ofCounting = words('counts?|counted|treated|considered|(spending|income|an? \\S+)(?= *[?.!]*$)')
const asksHowItWorks = new RegExp(`${lead}does\\b`, 'i')
const inGeneral = words('why|can|could|may|if|means?|differences?|you|people|someone|somebody')

/** "Apr" is a month only behind a word that needs one. */
function namesItsTime({ typed, plan }: Turn): boolean {
  return namesTime(typed.replace(/(?<!\b(?:in|for|since|from|until|to|of|this|last) )\bapr\b/gi, ''), plan)
}
