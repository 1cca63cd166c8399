/*
 * Gives the reply for a question that gets no figure, as a clarifying answer that says what to ask
 * instead. The steps run from the most specific reason to the most general: no transactions at
 * all, a named thing with no due date, then a plain request to rephrase. The first two return null
 * where they do not apply, while the last has no null path, so it must stay at the end.
 */
import { formatMonthLabel } from '../../../budget/money/day-labels.ts'
import { lastText } from '../../host/continuing.ts'
import { contentWords } from '../../reader/content-words.ts'
import { isReaderWord, questionStopWords } from '../../reader/reader-words.ts'
import { noFigure } from '../../worksheet/run-worksheet.ts'
import { starters } from '../questions-to-begin.ts'
import { person } from '../steps/whole-question.ts'
import type { Stage, Turn } from '../turn.ts'
import type { Answer } from '../turn-records.ts'

/** Always answers: without a figure, and with what to ask instead. */
export const nothingRead: Stage = { name: 'nothingRead', steps: [emptyLedger, nothingDue, whatToAsk] }

function emptyLedger({ context }: Turn): Answer | null {
  if (context.ledgerFacts().transactions > 0) return null
  return askAgain(
    'There is nothing in your ledger yet, so there is nothing to look up. Import a file from your bank, and ask again.',
  )
}

/**
 * The name is matched lazily, so "When is my rent next due?" yields "rent", without "my" or
 * "next".
 */
const dueNamed =
  /\bwhen(?:['’]?s| is| are| will) (?:(?:my|the|our|an?) )?([^?.,;:]{2,40}?) (?:be )?(?:next )?due\b/iu

/** "When is the rent due?" where no rent is paid. */
function nothingDue({ said }: Turn): Answer | null {
  const name = dueNamed.exec(said)?.[1]
  // A name made of stop words alone names nothing that could be quoted back, so the general reply
  // takes over.
  if (name === undefined || name.split(' ').every((word) => questionStopWords.has(word.toLowerCase())))
    return null
  return {
    ...askAgain(
      `Nothing that comes back in your ledger is called "${name}", so there is no telling when it is due.`,
    ),
    offers: ['What are my recurring charges?'],
  }
}

function whatToAsk({ question, context, plan, last, history }: Turn): Answer {
  const before = lastText(history, 'assistant')
  const example = `"Largest purchases in ${formatMonthLabel(plan.screenMonth)}"`
  const wholeQuestion = `I did not understand that. Please ask it as a whole question, with what it is about and when: ${example}, for example.`
  const anyQuestion = `I did not understand that. I can look up what you spent, what came in, your plan, your subscriptions and your balances, and change nothing. Say what you want to know and for when: ${example}, for example.`
  const text = last?.query ? wholeQuestion : anyQuestion
  // What names nothing new has not changed what is talked about. "Did we rent a car?" may mean anything.
  const goesOn = last?.query && contentWords(question).every(isReaderWord) && !person.test(question)
  // Keeping `last` lets the next message still build on the earlier figure. A question with no
  // content words passes `every` too, and so keeps it.
  const state = goesOn ? last : noFigure
  // Who reads the same again has not been heard.
  const offers = starters(context)
  // Repeats are found by exact text, so both wordings must be built the same way on each turn. The
  // "either" reply matches neither, so a further failure starts again with the first wording.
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
