import { formatMonthLabel } from '../../../budget/money/day-labels.ts'
import type { PlanContext } from '../../../payloads/plan-context.ts'
import { lastText } from '../../host/continuing.ts'
import { contentWords } from '../../reader/content-words.ts'
import { readMetric } from '../../reader/metric.ts'
import { namesLedgerThing } from '../../reader/named-things.ts'
import { isReaderWord } from '../../reader/reader-words.ts'
import { words } from '../../reader/wording.ts'
import { noFigure } from '../../worksheet/run-worksheet.ts'
import { starters } from '../starters.ts'
import type { Stage, Turn } from '../turn.ts'
import type { Answer } from '../turn-records.ts'

/** Always answers: without a figure, and with what to ask instead. */
export const nothingRead: Stage = { name: 'nothingRead', steps: [emptyLedger, whatToAsk] }

function emptyLedger({ context }: Turn): Answer | null {
  if (context.ledgerFacts().transactions > 0) return null
  return askAgain(
    'There is nothing in your ledger yet, so there is nothing to look up. Import a file from your bank, and ask again.',
  )
}

function whatToAsk({ question, context, plan, last, history }: Turn): Answer {
  const before = lastText(history, 'assistant')
  const example = `"Largest purchases in ${formatMonthLabel(plan.screenMonth)}"`
  const wholeQuestion = `I did not understand that. Please ask it as a whole question, with what it is about and when: ${example}, for example.`
  const anyQuestion = `I did not understand that. I can look up what you spent, what came in, your plan, your subscriptions and your balances, and change nothing. Say what you want to know and for when: ${example}, for example.`
  const text = last?.query ? wholeQuestion : anyQuestion
  // What names nothing new has not changed what is talked about. "How much money do I have?" is about balances.
  const metric = readMetric(question.toLowerCase())
  const goesOn =
    last?.query &&
    (metric === null || metric === last.query.metric) &&
    !asksOfThing.test(question) &&
    // "Did we save on that trip we made?" may have meant anything, and nothing goes on from it.
    ((contentWords(question).every(isReaderWord) && !person.test(question)) || pointsAtLast(question, plan))
  const state = goesOn ? last : noFigure
  // Who reads the same again has not been heard.
  const offers = starters(context)
  if (before !== wholeQuestion && before !== anyQuestion) return { ...askAgain(text, state), offers }
  const questions = offers.map((question) => `"${question}"`)
  return {
    ...askAgain(`I did not understand that either. I do understand ${questions.join(' and ')}`, state),
    offers,
  }
}

function askAgain(text: string, state = noFigure): Answer {
  return { path: 'clarify', text, state }
}

/** "Did we rent a car?" is about that car, and so is "what did that cost?" behind it. */
const asksOfThing = words('(did|have|do) (i|we) (ever)? \\S+ (an?|any|the|my|our) \\S+')
const person = words('i|we|my|our')
const pointing = words('it|that|this|these|those|them')

/** "The swim lessons, what do those cost?" points at its own words. */
const ownThing = /^.*\p{L}, (?:how|what|when|where|which)s?\b.*$/iu

/** "Is that everything or is something missing?" is still about what was told. */
function pointsAtLast(question: string, plan: PlanContext): boolean {
  return pointing.test(question.replace(ownThing, ' ')) && !namesLedgerThing(question, plan)
}
