import { formatAmount } from '../../../budget/money/money-format.ts'
import type { Ask, ReadMessage } from '../../host/message-reader.ts'
import { amountNamed } from '../../reader/amount-words.ts'
import { readMissingLoan } from '../../reader/loan-names.ts'
import { habitualTimes, weekdayPattern } from '../../reader/month-words.ts'
import { plannedSpend } from '../../reader/plan-patterns.ts'
import { words } from '../../reader/wording.ts'
import { isSameFigure } from '../../worksheet/alike-answers.ts'
import { putsInstead } from '../../worksheet/follow-up-text.ts'
import { type ReadingMismatch, refuseMismatch } from '../../worksheet/reading-check.ts'
import { notInLedger } from '../../worksheet/unknown-names.ts'
import { isFromLedger } from '../finish.ts'
import type { Turn } from '../turn.ts'
import type { ChatAnswer } from '../turn-records.ts'
import { type AnswerByRules, findAnswers, readWithModel } from './found-answers.ts'
import { askBack, isLongList, offersOf } from './offered-answers.ts'
import { type Found, isAsAsked, type Message, passedOver } from './signs.ts'
import { amountsIn } from './sums-meant.ts'
import { trustIn } from './trust.ts'
import { inWords, type Way } from './ways-to-read.ts'

/**
 * How likely an answer must be to be told: the rules' own at once; any; the rules' own with a `lead` before the others, or
 * `farAhead`. A figure that stands `inList` alone counts for less, and so does one that is `tooWide`. A `sum` is offered only
 * where it is likely at all.
 */
const sure = {
  atOnce: 0.9,
  any: 0.74,
  own: 0.55,
  lead: 0.15,
  farAhead: 0.35,
  inList: 0.8,
  tooWide: 0.7,
  sum: 0.3,
}

/**
 * Tells the likeliest answer to a message: `own` is what the rules made of it as it was typed. They are asked again in the
 * plainer words that the reader model finds, and what is not sure even then is offered, to be pressed.
 */
export async function heardAnswer(
  turn: Turn,
  own: ChatAnswer,
  read: ReadMessage,
  answerByRules: AnswerByRules,
): Promise<ChatAnswer> {
  const { typed, plan } = turn
  const step = own.trail.at(-1) ?? ''
  // What no ledger can tell is no matter of wording, nor is who a shop is, and "???" has none.
  if (whateverWords.test(step) || !/[\p{L}\d]/u.test(typed)) return own
  // "No way", "I doubt it", "not May, March": nothing else is meant by these.
  const isChanged = step === 'followUps › edit' && isFromLedger(own)
  if (own.trail.includes('read as explain') || (isChanged && putsInstead(typed))) return own
  // The reader would take the car loan for the mortgage that there is not.
  if (step === 'namedBalances › balanceOfOther' && readMissingLoan(typed, plan) !== null) return own
  const reading = await readWithModel(turn, read)
  const { heard, message } = reading
  const typedAlone = { answer: own, ways: [{ how: 'typed' as const, question: typed }] }
  const { ask } = message.meant.reading
  const { query } = own.state ?? {}
  const isAsked = query !== undefined && isAsAsked(ask.is, query)
  // No wording finds a balance where none is entered.
  if (isAsked && own.path === 'decline' && query.metric === 'balance') return own
  // An explanation keeps the last worksheet, and tells nothing of it anew.
  const isOther = isFromLedger(own) && query !== undefined && ask.sure > sure.any && !isAsked
  const isSure = own.path !== 'clarify' && trustIn(message, typedAlone, 1) > sure.atOnce
  if (isSure && !isOther) return own

  // Whatever is to be bought, what the ledger has on it is the same.
  const price =
    ask.is === 'decision' ? amountNamed(heard.asking.text) : plannedSpend(heard.asking.text)?.amount
  if (price) {
    const question = `Can I afford to spend ${formatAmount(price)}?`
    return heardAs(question, await answerByRules(question, []))
  }

  const found = await findAnswers(turn, own, reading, answerByRules)
  const likeliest = weighed(found, message, own)
  const [best, next] = likeliest
  // Whose account is not there is not told what all others come to, nor a guess at what else that may be.
  const isNoAccount =
    step === 'namedBalances › balanceOfOther' && ask.is === 'balance' && !message.hasSentencesBeside
  if (isNoAccount && best && (isOfAllBalances(best) || best.trust < sure.any)) return own
  const lead = best?.answer === own ? best.trust - (next?.trust ?? 0) : 0
  const leads = !isOther && ((lead > sure.lead && best.trust > sure.own) || lead > sure.farAhead)
  if (best && (best.trust > sure.any || leads) && !isGuess(best, message)) {
    // "By the week" has asked for the list that the rules made of it.
    const isOfSum = best.answer !== own && ask.is === 'spend' && ask.sure > sure.own
    const { answer, ways } = (isOfSum && figureAlone(best, likeliest)) || best
    return answer === own ? own : heardAs(ways[0].question, answer)
  }
  if (isPlainlyNone(likeliest, own, message)) return own
  // "My wife says we use the heating too much. How much was it in May?" is not about sharing Orvel.
  const isBeside = besideLedger.test(step) && (ask.sure < sure.atOnce || noFigureAsked.has(ask.is))
  if (asksBack(turn, own) || isBeside) return own
  return askWhich(turn, own, message, likeliest)
}

type Weighed = Found & { trust: number }

/** The answers with how likely each is what was asked for, the likeliest first. */
function weighed(found: readonly Found[], message: Message, own: ChatAnswer): Weighed[] {
  const { ask, pick } = message.meant.reading
  return found
    .map((each) => {
      // "The biggest order" is one.
      const isHidden = (ask.is !== 'list' || pick.is !== '-') && isLongList(each.answer)
      const isTooWide =
        each.answer !== own && passedOver(message, each.answer).some(({ said }) => partOfDay.test(said))
      const holds = (isHidden ? sure.inList : 1) * (isTooWide ? sure.tooWide : 1)
      return { ...each, trust: trustIn(message, each, found.length) * holds }
    })
    .toSorted((one, other) => other.trust - one.trust)
}

/** Offers what may be meant, and says what stood in the way of an answer. */
function askWhich(turn: Turn, own: ChatAnswer, message: Message, likeliest: readonly Weighed[]): ChatAnswer {
  const [best] = likeliest
  // "If I pay 100 of it, what is left?" is not answered by all that is owed.
  const [others, ofAmount] = [false, true].map((isOfIt) =>
    likeliest.filter(
      ({ ways, trust }) =>
        usesAmount(message.meant.said, ways) === isOfIt &&
        // Any two figures make a sum.
        (trust > sure.sum || ways.some(({ how }) => how !== 'sum')),
    ),
  )
  const offers = offersOf([...ofAmount, ...others], message.meant)
  const isLacking = best !== undefined && isGuess(best, message)
  const isRead = own.path !== 'clarify' && !isFromLedger(own)
  if (offers.length === 0 && (isRead || !isLacking)) return own
  if (own.kind === 'refused') return askBack(turn, own, offers)
  // The rules can take any word for a name: "did I get hit with a fee?"
  const [lacked] = message.meant.unknown
  const [missed] = best ? passedOver(message, best.answer).filter((each) => narrows(each, message)) : []
  const text = isLacking ? notInLedger(lacked) : missed ? refuseMismatch(missed) : lacked ? own.text : ''
  return askBack(turn, { ...own, text }, offers)
}

/** "Coffee in the morning" is not all of it, nor is that on Sundays. */
const partOfDay = words(
  habitualTimes,
  'morning|noon|afternoons?|evening|night|midnight|weekend|weekday|week-(end|day)s?',
  weekdayPattern,
)

/** "Gas for the party" is not all of it; "gas, lol" is. */
function narrows({ field, said }: ReadingMismatch, { meant }: Message): boolean {
  const [word] = said.split(' ')
  const behind = `\\b(?:${narrowing}) (?:(?:the|my|our|an?|his|her|their) )?${RegExp.escape(word)}\\b`
  return field !== 'words' || new RegExp(behind, 'i').test(meant.said)
}

const narrowing = 'for|with|without|on|in|at|by|from|before|after|during|using'

function isOfAllBalances({ answer: { state } }: Found): boolean {
  const { metric, scope, account, accountKind } = state?.query ?? {}
  return metric === 'balance' && scope?.kind === 'all' && !account && !accountKind
}

/** Where the ledger has nothing near a name that was said, no rule has read what is worked out without it. */
function isGuess({ answer, ways }: Found, { meant }: Message): boolean {
  const isPassedOver = meant.unknown.length > 0 && meant.near.length === 0 && answer.path !== 'smalltalk'
  return isPassedOver && ways.every(({ how }) => workedOut.has(how))
}

const workedOut: ReadonlySet<Way['how']> = new Set(['plain', 'as read', 'otherwise', 'several'])

/**
 * The weights have learned from questions about what is there, and trust no answer that there is none. It still holds where
 * a thing was named and both readings say so.
 */
function isPlainlyNone(found: readonly Found[], own: ChatAnswer, { names }: Message): boolean {
  const { results = [] } = own
  const isNone = results.length > 0 && results.every(({ empty }) => empty)
  const isAsRead = found.some(
    ({ answer, ways }) => answer === own && ways.some(({ how }) => how === 'as read'),
  )
  return isNone && isAsRead && names.length > 0
}

const whateverWords =
  /^(?:outOfReach|merchants|replies › noneOfThem|calculator › debtPayoff|moneyAhead › clearsDebt|namedBalances › earlierBalance)/

/** Whoever asks how much it was finds that below a list too, and still asked for no list. */
function figureAlone({ answer }: Found, found: readonly Found[]): Found | undefined {
  const { query } = answer.state ?? {}
  if (query?.groupBy !== 'transaction') return undefined
  return found.find(({ answer: { state } }) => {
    return state?.query?.groupBy === 'none' && isSameFigure({ ...state.query, groupBy: 'transaction' }, query)
  })
}

/** Whether an answer is a question back that a word or a press answers, asked of this message and not of one before. */
function asksBack({ last }: Turn, { path, state, text }: ChatAnswer): boolean {
  const pending = state?.pending
  const asksWhich = Boolean(pending?.options?.length) || /Which (?:month|one) did you mean\?$/.test(text)
  return path === 'clarify' && asksWhich && pending !== last?.pending
}

/** Small talk, sums of typed figures, and all about Orvel itself: none of it tells of the ledger. */
const besideLedger = /^(?:smallTalk|calculator|explainers|appHelp|writtenAnswers|noHelp › nearlySo)/

const noFigureAsked: ReadonlySet<Ask> = new Set([...inWords, 'cannot'])

/** Whether a way to an answer takes up an amount of the message. */
function usesAmount(said: string, ways: Found['ways']): boolean {
  const amounts = amountsIn(said)
  return ways.some(({ question }) => amountsIn(question).some((each) => amounts.includes(each)))
}

function heardAs(message: string, answer: ChatAnswer): ChatAnswer {
  return { ...answer, trail: [`heard as "${message}"`, ...answer.trail] }
}
