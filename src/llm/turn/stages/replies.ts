import type { Worksheet } from '../../../budget/query/worksheet.ts'
import type { PlanContext } from '../../../payloads/plan-context.ts'
import { readAccountNamed } from '../../reader/account-names.ts'
import { contentWords } from '../../reader/content-words.ts'
import { monthWordPattern } from '../../reader/month-words.ts'
import { hasWordsBeyondAccount } from '../../reader/named-things.ts'
import { isReaderWord } from '../../reader/reader-words.ts'
import { readScope } from '../../reader/scope.ts'
import { timeNames } from '../../reader/time-names.ts'
import { whole } from '../../reader/wording.ts'
import { askedKindIn } from '../../worksheet/asked-kinds.ts'
import { saysYes } from '../../worksheet/choice-reply.ts'
import { namesPeriod, namesTime } from '../../worksheet/named-time.ts'
import { runWorksheet } from '../../worksheet/run-worksheet.ts'
import { resolveThing } from '../../worksheet/things.ts'
import { optionLine, wholeWords } from '../asking-back.ts'
import { joinAnswers } from '../steps/joined-answers.ts'
import type { Reply, Stage, Turn } from '../turn.ts'
import type { Answer, ChatTurn, PendingChoice } from '../turn-records.ts'

/** Hears what only has a meaning behind our own question, and words that point back at nothing. */
export const replies: Stage = {
  name: 'replies',
  steps: [pointsAtNothing, askedTime, askedName, severalOrAll],
}

const pointingWords = new Set(
  `same before that this it one ones other thing things stuff those these them previous earlier`.split(' '),
)
const fillerWords = new Set(
  `and so ok okay well then now what what's whats how about is was were are the a an as again month time too also for with
  of in on at re like please just see show me there`.split(/\s+/),
)
const beforeThat = /\b(?:before|after) (?:that|it|this)\b/
const asksClock = /\b(?:month|time) is it\b/
const whichThing = /\b(?:things?|stuff)\b/

function pointsAtNothing({ question, last, plan }: Turn): Answer | null {
  const text = question.toLowerCase().replace(/[^a-z' ]+/g, ' ')
  const all = text.split(' ').filter(Boolean)
  const isPointing =
    all.length <= 8 &&
    all.every((word) => pointingWords.has(word) || fillerWords.has(word)) &&
    all.some((word) => pointingWords.has(word)) &&
    (beforeThat.test(text) || !(asksClock.test(text) || namesTime(question, plan)))
  if (!isPointing || !(whichThing.test(text) || (!last?.query && !last?.pending))) return null
  return {
    path: 'clarify',
    text: last ? (last.query ? nameTheThing : noFigureBefore) : noAnswerBefore,
    state: last?.query ? last : { ...last, noReferent: true },
  }
}

const nameTheThing =
  'Which thing do you mean? Name it, for example a category, a merchant or an account, with the month if it matters.'
const noFigureBefore =
  'My last answer gave no figure from your ledger, so there is nothing to take further. Ask about a month, a category or a merchant to see your own numbers.'
const noAnswerBefore =
  'There is no answer yet to point back to. Ask about a month, a category or a merchant, for example "groceries last month".'

/** "In May." behind "Which month did you mean?" */
function askedTime(turn: Turn): Promise<Reply> | null {
  const pending = openQuestion(turn)
  const reply = turn.question.replace(aroundName, '')
  if (pending?.kind !== 'month' || !isShort(reply) || contentWords(reply).length > 0) return null
  const token = wholeWords(pending.token)
  const names = timeNames(reply.toLowerCase(), turn.plan)
  if (names.length === 0) return null
  const time = reply.slice(names[0].start, names.at(-1)!.end)
  // "In Smarch 2026" becomes "in May 2026", "in May 2025" or just "last month".
  const place = startsWithDate.test(time)
    ? token + (yearNumber.test(time) ? `(?:\\s+${yearNumber.source})?` : '')
    : `(?:(?:in|on|for|during)\\s+)?${token}(?:\\s+${yearNumber.source})?`
  return complete(turn, pending, place, time)
}

const yearNumber = /(?:19|20)\d\d/
const startsWithDate = new RegExp(`^(?:${monthWordPattern}|${yearNumber.source})(?![a-z\\d])`, 'i')

/** "My Visa" behind "Which one did you mean?", or "groceries" where nothing is called "grocs". */
function askedName(turn: Turn): Promise<Reply> | null {
  const pending = openQuestion(turn)
  if (!pending || pending.kind === 'month' || !isShort(turn.question)) return null
  // "How many rides?" names a thing, and is a question of its own; so is "income by month".
  if (asksItself.test(turn.question) || namesPeriod(turn.question, turn.plan) || turn.strict()) return null
  const reply = turn.question.replace(aroundName, '')
  const thing = resolveThing(reply, turn.plan)
  // "Fees" behind "restaurants in Portugal" is no place where one eats.
  const isOfItsOwn = askedKindIn(reply, turn.plan) !== null || thing?.constraints.category !== undefined
  if (isOfItsOwn && namesCategory(pending, turn.plan)) return null
  const name =
    accountInReply(turn) ??
    thing?.label ??
    (readScope(reply.toLowerCase(), turn.plan, reply).among ? reply : unknownName(reply))
  return name === undefined ? null : complete(turn, pending, wholeWords(pending.token), name)
}

/** Whether a question names a category besides the word that nobody knows. */
function namesCategory({ question, token }: PendingChoice, plan: PlanContext): boolean {
  const rest = question.replace(new RegExp(wholeWords(token), 'iu'), ' ')
  return readScope(rest.toLowerCase(), plan, rest).scope.kind === 'category'
}

const asksItself =
  /^\s*(?:and |so |ok )?(?:(?:how|what)(?! about)|what['’]?s|which|when|where|who|why|show|list|find|did|do|does|is|was|are|were)\b/i
const aroundName =
  /^\s*(?:(?:and|or|with|including|also|no|nope|sorry|oh|ok|okay|it['’]?s|i mean|i meant|at|on|in|for|from)\b[\s,]*)+|[\s,]*(?:\b(?:please|i meant?|that is)\b)?[\s.?!]*$/gi

/** Another name that the ledger lacks is asked about as the first one was. */
function unknownName(reply: string): string | undefined {
  const words = reply.split(/\s+/)
  const isName = reply !== '' && words.length <= 3 && !words.some(isReaderWord)
  return isName && words.every((word) => /^[\p{L}\p{N}'’&.-]+$/u.test(word)) ? reply : undefined
}

function accountInReply({ question, plan }: Turn): string | undefined {
  // A word alone can be anything; here it can only be an account.
  const account = readAccountNamed(`my ${question}`, plan)
  return account === null || hasWordsBeyondAccount(`my ${question}`, plan) ? undefined : account
}

function openQuestion({ last }: Turn): PendingChoice | null {
  const pending = last?.pending
  return pending && pending.token !== '' && !pending.stale ? pending : null
}

function isShort(text: string): boolean {
  return text.trim().split(/\s+/).length <= 5
}

/** Asks the earlier question again, with the reply in its place. */
function complete(turn: Turn, pending: PendingChoice, place: string, reply: string): Promise<Reply> | null {
  const question = pending.question.replace(new RegExp(place, 'iu'), () => reply)
  return question === pending.question ? null : turn.anew(question, historyBefore(turn, pending))
}

function historyBefore({ history }: Turn, { context }: PendingChoice): ChatTurn[] {
  if (context) {
    return [
      { role: 'user', text: context.asked },
      { role: 'assistant', text: context.answer, state: context.state },
    ]
  }
  if (context === null) return []
  return history.map(({ state, ...turn }) => {
    const { pending, ...rest } = state ?? {}
    return state ? { ...turn, state: rest } : turn
  })
}

const all = whole('(both|all|all three|each)( (of them|of those|of these|please))*[.!]*')

/** "Yes" to several options, or "both" of them */
function severalOrAll({ said, last, context }: Turn): Answer | null {
  const options = last?.pending?.options
  if (!options) return null
  if (all.test(said))
    return answerAll(
      options.map(({ query }) => query),
      context,
    )
  return saysYes(said) ? { path: 'clarify', text: `Which one: ${optionLine(options)}?`, state: last } : null
}

function answerAll(queries: Worksheet[], { runQuery }: Turn['context']): Answer {
  const joined = joinAnswers(queries.map((query) => runWorksheet(query, runQuery)))
  // "And in April?" asks for all of them again.
  return { ...joined, state: { ...joined.state, combined: queries } }
}
