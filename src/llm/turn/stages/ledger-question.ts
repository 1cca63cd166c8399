/*
 * Turns a question into a worksheet and tells its figure, but asks back first where a word or a
 * name leads nowhere in the ledger. Unread words come first, then missing things, and the figure
 * last, so a sum is not told while a part of the question is still open. The last step can itself
 * end in a question, when a merchant has no members, when several figures would fit, or when a
 * broad category is wider than what was asked. Questions back carry their options or the pending
 * name in the state of the answer, and figures that cover more than was asked get a lead that says
 * so.
 */
import { addMonths } from '../../../bridge/days.ts'
import { nameInAnswer } from '../../../budget/names/name-in-answer.ts'
import { isTaxonomyParent } from '../../../budget/names/taxonomy.ts'
import { hasGroups, isNamedMerchant, isPlan, type Worksheet } from '../../../budget/query/worksheet.ts'
import type { PlanContext } from '../../../payloads/plan-context.ts'
import { unexplainedWords } from '../../reader/content-words.ts'
import { merchantNames } from '../../reader/ledger-names.ts'
import { cutMerchant } from '../../reader/merchant-words.ts'
import { readQuestionQuery } from '../../reader/read-question.ts'
import { readScope } from '../../reader/scope.ts'
import { withoutTimes } from '../../reader/time-names.ts'
import {
  readLongerName,
  readSlotBeyondCategory,
  readUnknownSpendingSlot,
} from '../../reader/unknown-things.ts'
import { words } from '../../reader/wording.ts'
import { eachNamed, twoAccounts } from '../../worksheet/alike-answers.ts'
import { combineFigures } from '../../worksheet/combined-figures.ts'
import { onlyBought } from '../../worksheet/left-out.ts'
import { splitExclusionClause } from '../../worksheet/left-out-clause.ts'
import { namesTime } from '../../worksheet/named-time.ts'
import { namesMeant, nearCategories } from '../../worksheet/near-categories.ts'
import { nearNames } from '../../worksheet/near-names.ts'
import { worksheetHasFigures } from '../../worksheet/near-worksheets.ts'
import { runInAnyTime } from '../../worksheet/other-times.ts'
import { askForUnread, type QuestionBack } from '../../worksheet/read-or-ask.ts'
import { noFigure, runWorksheet } from '../../worksheet/run-worksheet.ts'
import { askForOtherName, notInLedger } from '../../worksheet/unknown-names.ts'
import { askWhichFigure } from '../../worksheet/which-figure.ts'
import { askFor, offerChoice, optionLine, withNameFor } from '../asking-back.ts'
import { readWithRewording } from '../steps/reworded-question.ts'
import { isNarrow, opening } from '../steps/whole-question.ts'
import type { Stage, Turn } from '../turn.ts'
import type { Answer, Option } from '../turn-records.ts'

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

/**
 * Without a pending question the last answer stays the state, so the talk can still go on from it.
 */
function askBack(turn: Turn, { clarify, pending }: QuestionBack): Answer {
  return { path: 'clarify', text: clarify, state: pending ? askFor(turn, pending) : turn.last }
}

/** Asks about a thing that the ledger lacks. */
async function missingThing(turn: Turn): Promise<Answer | null> {
  // The clause that leaves something out is split off first, so that what it names is not taken
  // for the thing that was paid for.
  const thing =
    readUnknownSpendingSlot(splitExclusionClause(turn.question).body, turn.plan) ?? otherShop(turn)
  if (thing === null) return null
  return askForMissing(turn, thing)
}

/** "And at Peet's?" behind a figure is a shop alone, and no whole question. */
function otherShop({ question, last, plan }: Turn): string | null {
  // Both conditions are needed: without an earlier query there is nothing to go on from, and an
  // opening marks a question that stands by itself.
  if (!last?.query || opening.test(question)) return null
  const { scope } = readScope(question.toLowerCase(), plan, question)
  // A merchant scope without members is a name that matched no merchant of the ledger. One with
  // members needs no question.
  return isNamedMerchant(scope) && !scope.members?.length ? scope.name : null
}

/**
 * The plain request for another name comes only where no near name gave a readable question. Near
 * names without figures have already been told by askWhich.
 */
async function askForMissing(turn: Turn, thing: string): Promise<Answer> {
  return (
    askWhich(turn, thing, await namesMeant(thing, turn.plan)) ??
    askForName(turn, thing, askForOtherName(thing, turn.plan))
  )
}

/**
 * Only the pending part of askFor is taken. The rest of the state is noFigure, so no earlier query
 * is left to go on from.
 */
function askForName(turn: Turn, thing: string, text: string): Answer {
  const { pending } = askFor(turn, { token: thing, kind: 'account' })
  return { path: 'clarify', text, state: { ...noFigure, pending } }
}

/** Offers the names near a thing for which the question has an answer, or says that they have none. */
function askWhich(turn: Turn, thing: string, labels = nearNames(thing, turn.plan)): Answer | null {
  // Three outcomes follow: near names with figures are offered, near names without any are told as
  // such, and null means that no name made a question at all, which leaves the caller to go on.
  const near = nearQuestions(turn, thing, labels)
  const options = withFigures(turn, near)
  if (options.length > 0) return askForOptions(turn, thing, options)
  if (near.length === 0) return null
  const names = near.length > 1 ? 'The names nearest to it have' : 'The name nearest to it has'
  const text = `${notInLedger(thing)} ${names} nothing for this question: ${optionLine(near)}.`
  return askForName(turn, thing, text)
}

function withFigures({ context }: Turn, options: Option[]): Option[] {
  return options.filter(({ query }) => query && worksheetHasFigures(query, context.runQuery))
}

/** The question with the names near a thing in its place. */
function nearQuestions({ question, plan }: Turn, thing: string, names: readonly string[]): Option[] {
  return names.flatMap((label) => {
    const query = readQuestionQuery(withNameFor(thing, label, question), plan)
    // A reading that still covers everything has not taken up the name that was put in, and would
    // offer the total of the whole ledger under that label.
    const isNarrow = query && (query.scope.kind !== 'all' || query.category || query.account || query.among)
    return isNarrow ? [{ label, query }] : []
  })
}

function askForOptions(turn: Turn, thing: string, options: Option[]): Answer {
  const text = `${notInLedger(thing)} Did you mean ${optionLine(options)}?`
  return { path: 'clarify', text, state: offerChoice(turn, options, thing) }
}

async function figure(turn: Turn): Promise<Answer | null> {
  const reading = readWithRewording(turn)
  if (!reading) return null
  if ('clarify' in reading) return askBack(turn, reading)
  const { worksheet, readAs } = reading
  // Two sides are tried first, because the worksheet as read would tell one figure for both of
  // them.
  return sideBySide(turn, worksheet) ?? { ...(await tell(turn, worksheet)), readAs }
}

const versus = words('vs\\.?|versus|against|or|than|compared (to|with)')
const difference = words('how much (more|less)', 'difference between')
const isHigher = words('more|higher|bigger|larger|fuller|lower|less|smaller')

/**
 * "How much more on groceries than on coffee?", "average purchase at Costco vs Trader Joe's" and "is my savings higher than
 * my checking?" want no figure of both together.
 */
function sideBySide({ question, typed, context }: Turn, worksheet: Worksheet): Answer | null {
  const { aggregate, metric } = worksheet
  const isOfBalances = metric === 'balance' && isHigher.test(typed)
  // A total needs plain words of difference, or a balance with a word like "higher". For an
  // average "vs" or "or" is enough: "average purchase at Costco or Aldi" compares, while "how much
  // at Costco or Aldi" stays one sum.
  const isAsked = aggregate === 'total' ? difference.test(question) || isOfBalances : versus.test(question)
  if (!isAsked || (aggregate !== 'total' && hasGroups(worksheet))) return null
  const named = eachNamed({ ...worksheet, groupBy: 'none' })
  // Accounts are looked up only for balances where the question named no things. More or fewer
  // than two figures give null, and the worksheet is then told as one.
  const figures =
    named.length > 0 || !isOfBalances
      ? named
      : twoAccounts({ ...worksheet, groupBy: 'none' }, context.runQuery)
  return figures.length === 2
    ? combineFigures(
        { figures, by: 'thing' },
        { ask: aggregate === 'total' ? 'difference' : 'which' },
        context.runQuery,
      )
    : null
}

async function tell(turn: Turn, read: Worksheet): Promise<Answer> {
  const { question, plan, context } = turn
  const { scope, among } = read
  // The first name that the ledger lacks is asked about before anything runs, whether it is the
  // scope itself or one in a list of merchants. If askWhich finds no near name, the figure is told
  // all the same.
  const isMissing = isNamedMerchant(scope) && !scope.members?.length
  const listed = among?.kind === 'merchant' ? among.names : []
  const missing = isMissing ? scope.name : listed.find((name) => !isMerchant(name, plan))
  const asked = missing === undefined ? null : askWhich(turn, missing)
  if (asked) return asked
  const which = askWhichFigure(question, read, plan, context.runQuery)
  if (which && 'question' in which) {
    const { options } = which
    return {
      path: 'clarify',
      text: `${which.question} ${optionLine(options)}`,
      state: offerChoice(turn, options),
    }
  }
  // The rows are chosen before onlyBought sees the worksheet, since byItsRows can change its
  // metric and period.
  const worksheet = onlyBought(byItsRows(turn, which?.use ?? read), question, plan, context.runQuery)
  const wider = readSlotBeyondCategory(splitExclusionClause(question).body, plan)
  const category = worksheet.scope.kind === 'category' ? worksheet.scope.name : worksheet.category
  const isOpen = isNarrow(worksheet) && !namesTime(question, plan)
  const answer = isOpen
    ? runInAnyTime(worksheet, question, context.runQuery)
    : runWorksheet(worksheet, context.runQuery)
  // An empty result skips the first lead, as "all that you paid there" would introduce nothing.
  // The lead about a longer name is still tried, and either one ends the search for a wider
  // category.
  const lead = (!answer.results?.[0].empty && ofAllPaid(turn, worksheet)) || ofOtherName(turn, worksheet)
  if (lead) return { ...answer, lead }
  if (wider === null || wider.category !== category) return answer
  // "My plan for groceries" has used that word, and a phone plan has not.
  if (isPlan(worksheet) && wider.extra.every((word) => /^plan$/i.test(word))) return answer
  // Organic groceries are groceries, but pet food is a small part of Food & Dining, if any.
  if (isTaxonomyParent(category)) {
    // The parent category is taken out of the near ones and put last with the worksheet already at
    // hand, so it is listed once and there is at least one option to pick.
    const near = withFigures(turn, nearQuestions(turn, wider.slot, await nearCategories(wider.slot, plan)))
    const others = near.filter(({ label }) => label !== category)
    return askForOptions(turn, wider.slot, [...others, { label: category, query: worksheet }])
  }
  return {
    ...answer,
    lead: `Orvel has no category called "${nameInAnswer(wider.slot)}", so this is all of ${nameInAnswer(category)}. `,
  }
}

/** "At Target Optical" is told by all of Target, and says so. */
function ofOtherName({ question, plan }: Turn, { scope }: Worksheet): string | null {
  if (!isNamedMerchant(scope)) return null
  const longer = readLongerName(question, scope, plan)
  if (longer === null) return null
  return `There is no merchant called "${nameInAnswer(longer)}" in your ledger, so this is all of ${nameInAnswer(scope.name)}. `
}

/**
 * Builds a pattern for what stands behind a preposition: in "on the toys with revolut" the one for
 * "on" captures "toys" and the one for "with" captures "revolut". The capture is lazy and ends
 * before the next preposition, a double space or the end. The letter checks take the place of \b,
 * which knows ASCII letters only. There is no i flag, so the text must be in lower case.
 */
const thingBehind = (prepositions: string) =>
  new RegExp(
    `(?<!\\p{L})(?:${prepositions})\\s+(?:(?:my|our|the|some|an?)\\s+)?(\\p{L}[^?.!]*?)(?=\\s+(?:at|in|from|with|on|by)(?!\\p{L})|\\s{2}|[\\s?.!]*$)`,
    'gu',
  )
const boughtThing = thingBehind('on|for')
const paidWith = thingBehind('with|using|via|through')

/**
 * Such general words say little about what was bought, so "at Target for snacks" gets no lead
 * about it.
 */
const anyGoods = words(
  'breakfasts?|brunch|lunch(es)?|dinners?|drinks?|food|meals?|snacks?|rides?|trips?|tickets?',
  'stuff|things|products?|items?|orders?|purchases?|subscriptions?',
)

/** "What was check 1045 for?" */
const asksWhatFor = /^\W*what\b.*\bfor[\s?.!]*$/i

/** "At Target on toys", "at Target with Revolut": no row knows what was bought, nor an account that is not there. */
function ofAllPaid({ question, plan }: Turn, worksheet: Worksheet): string | null {
  const { scope, category, metric } = worksheet
  if (scope.kind === 'merchant' && asksWhatFor.test(question))
    return 'Your ledger does not tell what a payment was for. '
  if (!isNamedMerchant(scope) || metric !== 'spend') return null
  // The shop and the times are taken out before matching, so that "for March" or a preposition in
  // the name of a shop is not read as a thing bought.
  const text = withoutTimes(cutMerchant(splitExclusionClause(question).body.toLowerCase(), scope), plan)
  const unread = (phrase: RegExp) =>
    Array.from(text.matchAll(phrase), ([, thing]) => thing).find(
      (thing) => !anyGoods.test(thing) && unexplainedWords(thing, worksheet, plan).length > 0,
    )
  // With a category set, the goods are already part of the worksheet. Where both goods and a way
  // to pay are unread, only the goods are mentioned.
  if (!category && unread(boughtThing) !== undefined)
    return 'Your ledger tells where you paid, and not what for, so this is all that you paid there. '
  const way = unread(paidWith)
  if (way === undefined) return null
  // The search ran on lower case, so the spelling is fetched from the question: "revolut" becomes
  // "Revolut". Escaping keeps signs in a name from acting as pattern syntax, and the lower-case
  // form serves where the question has no such run of words.
  const [typed] = new RegExp(RegExp.escape(way), 'iu').exec(question) ?? [way]
  // The last character is cut so that the sentence can go on after a comma, which relies on
  // notInLedger ending in a single full stop.
  return `${notInLedger(typed).slice(0, -1)}, so this is all that you paid there. `
}

const howOften = words('how often')
const oneBill = words('(what|how much|when) (was|were|did) [^?]* bill')
const eachTime = words('(a|per|each|every) (month|year)|monthly|yearly')
const asksForCharge = words('subscriptions?|recurring|repeat\\w*|charges?|bills?', '(?<=^ *)(is|are|does|do)')

/** "How often do we pay Geico?", "Costco per month": what repeats at no steady distance still has its rows. */
function byItsRows({ question, plan, context }: Turn, worksheet: Worksheet): Worksheet {
  // "Costco per month" asks for a rate. "Is Costco monthly?" or "subscriptions per month" asks for
  // the charge that repeats, and keeps its worksheet.
  const isRate = eachTime.test(question) && !asksForCharge.test(question)
  const isOfRows = howOften.test(question) || oneBill.test(question) || isRate
  if (worksheet.metric !== 'recurring' || !isNarrow(worksheet) || !isOfRows) return worksheet
  // The recurring worksheet is run once as a test: one with rows, or with an error, is kept, and
  // only an empty one is replaced.
  const answer = context.runQuery(worksheet)
  if (answer.error !== undefined || answer.result.rows.length > 0) return worksheet
  const { yearly, ...rest } = worksheet
  const rows = { ...rest, period: { kind: 'all' } } as const
  // "How often" wins over a rate and counts all rows. A single bill becomes the latest
  // transaction, and a monthly rate the average of all months.
  if (howOften.test(question)) return { ...rows, metric: 'count' }
  if (!isRate) return { ...rows, metric: 'spend', groupBy: 'transaction', latest: true }
  if (!yearly) return { ...rows, metric: 'spend', groupBy: 'month', aggregate: 'average' }
  // A yearly rate adds up the twelve months before the one on the screen: with May there, from May
  // of last year to April.
  const [from, to] = [-12, -1].map((months) => addMonths(plan.screenMonth, months))
  return { ...rows, metric: 'spend', period: { kind: 'months', from, to } }
}

/**
 * The name must equal the displayed one exactly, capitals included.
 */
function isMerchant(name: string, plan: PlanContext): boolean {
  return merchantNames(plan).all.some(({ display }) => display === name)
}
