import { moneyMentions } from '../../../budget/money/money-text.ts'
import { nameInAnswer } from '../../../budget/names/name-in-answer.ts'
import { isTaxonomyParent } from '../../../budget/names/taxonomy.ts'
import type { Worksheet } from '../../../budget/query/worksheet.ts'
import type { PlanContext } from '../../../payloads/plan-context.ts'
import { normalizeDateWords } from '../../reader/date-words.ts'
import { readPeriod } from '../../reader/period.ts'
import { readQuestionQuery } from '../../reader/read-question.ts'
import { readSlotBeyondCategory, readUnknownSpendingSlot } from '../../reader/unknown-things.ts'
import { whole, words } from '../../reader/wording.ts'
import { nearNames, worksheetHasFigures } from '../../worksheet/near-names.ts'
import { askForUnread, type QuestionBack, type WorksheetReading } from '../../worksheet/read-or-ask.ts'
import { runWorksheet } from '../../worksheet/run-worksheet.ts'
import { askWhichFigure } from '../../worksheet/which-figure.ts'
import { askFor, offerChoice, optionLine } from '../asking-back.ts'
import type { Stage, Turn } from '../turn.ts'
import type { Answer, PendingChoice } from '../turn-records.ts'
import { readWholeQuestion } from '../whole-question.ts'

/** The ordinary question to the ledger. What names nothing in it is asked about, and never passed over. */
export const ledgerQuestion: Stage = {
  name: 'ledgerQuestion',
  when: ({ said }) => !advice.test(said),
  steps: [unreadWord, missingThing, figure],
}

// A figure would pass for an opinion.
const advice = words(
  'should (i|we)|(is it )?worth (it|the money|keeping)|(can|could) (i|we) afford|(good|bad) idea|what would you do',
  'too (much|high|little|low|expensive|many|big)',
)

function unreadWord(turn: Turn): Answer | null {
  const unread = askForUnread(turn.question, turn.plan)
  return unread && askBack(turn, unread)
}

function askBack(turn: Turn, { clarify, pending }: QuestionBack): Answer {
  return { path: 'clarify', text: clarify, state: pending ? askFor(turn, pending) : turn.last }
}

/** Asks about a thing that the ledger lacks. */
function missingThing(turn: Turn): Answer | null {
  const thing = readUnknownSpendingSlot(turn.question, turn.plan)
  if (thing === null) return null
  if (kindOfDay.test(thing)) return askForDay(thing)
  const near = nearQuestions(turn, thing)
  const asked = askForNear(turn, thing, near)
  if (asked) return asked
  const rest =
    near.length > 0
      ? 'The names closest to it have nothing for this question, so I will not guess which one you meant. Ask about a category, a merchant or an account by name.'
      : 'Ask about a category, a merchant or an account by name.'
  const { pending } = askFor(turn, { token: thing, kind: 'account' })
  return {
    path: 'clarify',
    text: `${notThere(thing)} ${rest}`,
    state: { noReferent: true, declined: true, pending },
  }
}

const kindOfDay = whole(
  '(the)? (weekends?|weekdays?|(mon|tues|wednes|thurs|fri|satur|sun)days|mornings?|evenings?|nights?)',
)

function askForDay(days: string): Answer {
  const text = `I can add up any day, week or month, but not all ${days} together. Ask about one of them, for example "How much did I spend last weekend?"`
  return { path: 'clarify', text, state: { noReferent: true, declined: true } }
}

type Options = NonNullable<PendingChoice['options']>

/** The question with the names near a thing in its place. */
function nearQuestions({ question, plan }: Turn, thing: string): Options {
  return nearNames(thing, plan).flatMap((label) => {
    const query = readQuestionQuery(replaceOnce(question, thing, label), plan)
    return query && (query.scope.kind !== 'all' || query.category || query.account) ? [{ label, query }] : []
  })
}

/** Offers those for which the question has an answer. */
function askForNear(turn: Turn, thing: string, near: Options): Answer | null {
  const options = near.filter(({ query }) => worksheetHasFigures(query, turn.context.runQuery))
  return options.length === 0 ? null : askForOptions(turn, thing, options)
}

function askForOptions(turn: Turn, thing: string, options: Options): Answer {
  const text = `${notThere(thing)} Did you mean ${optionLine(options)}?`
  return { path: 'clarify', text, state: offerChoice(turn, options, thing) }
}

function notThere(thing: string): string {
  return `Orvel has no category, merchant or account called "${nameInAnswer(thing)}".`
}

function replaceOnce(text: string, part: string, other: string): string {
  return text.replace(new RegExp(RegExp.escape(part), 'i'), () => other)
}

function figure(turn: Turn): Answer | null {
  const reading = readTurn(turn)
  if (!reading) return null
  return 'clarify' in reading ? askBack(turn, reading) : tell(turn, reading.worksheet)
}

function readTurn(turn: Turn): WorksheetReading | null {
  const { question, plan } = turn
  const reading = readWholeQuestion(turn)
  if (reading) return reading
  const plain = plainQuestion(question)
  const hint = plain?.startsWith(whereItWent) ? ({ metric: 'spend', groupBy: 'category' } as const) : null
  const again = plain && readWholeQuestion(turn, plain, hint)
  if (again) return again
  const worksheet = rowsOfAmount(question, plan)
  return worksheet && { worksheet }
}

function tell(turn: Turn, read: Worksheet): Answer {
  const { question, plan, context } = turn
  const { scope } = read
  // "Nothing at Tarjet" would be true, and no answer to who shops at Target.
  const isMissing = scope.kind === 'merchant' && !scope.keyword && !scope.members?.length
  const near = isMissing ? askForNear(turn, scope.name, nearQuestions(turn, scope.name)) : null
  if (near) return near
  const which = askWhichFigure(question, read, plan, context.runQuery)
  if (which && 'question' in which) {
    const { options } = which
    return {
      path: 'clarify',
      text: `${which.question} ${optionLine(options)}`,
      state: offerChoice(turn, options),
    }
  }
  const worksheet = which?.use ?? read
  const wider = readSlotBeyondCategory(question, plan)
  const category = worksheet.scope.kind === 'category' ? worksheet.scope.name : worksheet.category
  if (wider === null || wider.category !== category) return runWorksheet(worksheet, context.runQuery)
  // Organic groceries are groceries, but pet food is a small part of Food & Dining, if any.
  if (isTaxonomyParent(category))
    return askForOptions(turn, wider.slot, [{ label: category, query: worksheet }])
  const lead = `Orvel has no category called "${nameInAnswer(wider.slot)}", so this is all of ${nameInAnswer(category)}. `
  return { ...runWorksheet(worksheet, context.runQuery), lead }
}

const whereMoneyGoes =
  /^where(?:['’]?s| does| do| did| is| has)?(?: (?:most of|all of|all))? (?:my|the|our) money (?:end(?:s|ing)? up|go(?:es|ing)?|land(?:s|ing)?|went|gone)(?: (?:each|every) month)?/i
const whereItWent = 'Where did my money go'
const politeStart =
  /^\s*(?:(?:(?:can|could|may|would) (?:i|you|we)|is there (?:a|any) way to|how (?:do|can|could|would) (?:i|we)|where (?:do|can|could) (?:i|we)|(?:i|we)(?:['’]d| would) like to) (?:please )?(?:see|show me|show|list|display|view|get|tell me|tell|know|find out|find|check|look up|look at|figure out|work out)(?: (?:whether|if)(?= ))?|is there (?:anything|something) that|are there any (?:charges|transactions) that)\s+/i
const repeatsEachMonth =
  /\b(?:repeats?|repeating|recurs?|recurring|comes?(?: (?:up|back|round))?) (?:every|each) (?:month|week)\b/i

/** A question without its politeness, and with a plain word for what is said at length; null where nothing changes. */
function plainQuestion(question: string): string | null {
  const plain = question
    .replace(politeStart, '')
    .replace(repeatsEachMonth, 'subscriptions')
    .replace(whereMoneyGoes, whereItWent)
    .trim()
  return plain === question || plain.length <= 3 ? null : plain
}

const amountAsked =
  /^\s*(?:what['’]?s|what is|what was|where was|who was)\s+(?:(?:the|that|this)\s+)?(.*?\d[^\s?!]*)(?:\s+(?:euros?|dollars?|yen|pounds?))?(?:\s+(?:charge|payment|purchase|transaction))?(?=\s|[?.!]|$)(.*)$/i

/** "What was the $42.17 at Costco?": the rows of exactly that amount. */
function rowsOfAmount(question: string, plan: PlanContext): Worksheet | null {
  const [, amountText, rest] = amountAsked.exec(question) ?? []
  const [amount, ...others] = moneyMentions(amountText ?? '')
  if (!amount?.money || others.length > 0) return null
  const worksheet = readQuestionQuery(`Show all my transactions${rest}`, plan, null, { allowDefault: false })
  if (!worksheet) return null
  const namesPeriod = readPeriod(normalizeDateWords(rest.toLowerCase()), plan).explicit
  return {
    ...worksheet,
    metric: 'any',
    period: namesPeriod ? worksheet.period : { kind: 'all' },
    groupBy: 'transaction',
    compare: 'none',
    aggregate: 'total',
    limit: 100_000,
    minAmount: amount.value,
    maxAmount: amount.value,
    minInclusive: true,
    maxInclusive: true,
  }
}
