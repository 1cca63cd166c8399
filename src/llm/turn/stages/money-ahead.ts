/*
 * Sets the money in the cash accounts against what has to be paid from it: a debt, bills that are
 * still to come, or the likely spending until payday or the month's end. Each check matches the
 * wording, turns the named debt or bill into a plain question for the shared readers, and gives
 * null when something named cannot be placed. They lean on the previous turn for words such as
 * "that", and on the same helpers for choosing and summing accounts, so a balance means the same
 * in all three.
 */
import { addDays, monthEnd, monthOf } from '../../../bridge/days.ts'
import { formatMonthLabel, plainDayLabel } from '../../../budget/money/day-labels.ts'
import { roundMoney } from '../../../budget/money/money-format.ts'
import { joinWithAnd } from '../../../budget/names/joined-names.ts'
import { nameInAnswer } from '../../../budget/names/name-in-answer.ts'
import { formatReceiptMoney } from '../../../budget/query/claims.ts'
import { periodRange } from '../../../budget/query/periods.ts'
import { accountKindMatches } from '../../../budget/query/row-choice.ts'
import { joinSentences } from '../../../budget/query/sentence-words.ts'
import { isPlan, type Worksheet } from '../../../budget/query/worksheet.ts'
import type { ChatFacts } from '../../../payloads/chat-facts.ts'
import { lastText } from '../../host/continuing.ts'
import { amountNamed } from '../../reader/amount-words.ts'
import { readBalanceSubject } from '../../reader/balance-subject.ts'
import { findCategory } from '../../reader/category-names.ts'
import { readQuestionQuery } from '../../reader/read-question.ts'
import { whole, words } from '../../reader/wording.ts'
import { timeIn } from '../../worksheet/named-time.ts'
import { runWorksheet } from '../../worksheet/run-worksheet.ts'
import { noCashBalance } from '../../written/month-facts.ts'
import { accountsIn } from '../steps/balance-sums.ts'
import { briefingAnswer, whatComes } from '../steps/briefing-answers.ts'
import { comingAsked, readBriefingQuestion } from '../steps/briefing-question.ts'
import { writtenAnswer } from '../steps/facts-answer.ts'
import { looksToPayday, nextSalary, payRaise } from '../steps/pay.ts'
import { allowance, isSumOfPlan } from '../steps/plan-facts.ts'
import type { Stage, Turn } from '../turn.ts'
import type { Answer } from '../turn-records.ts'

/** When the next pay comes, and whether the money clears a debt or lasts until then or until the month ends. */
export const moneyAhead: Stage = {
  name: 'moneyAhead',
  steps: [nextSalary, payRaise, clearsDebt, coversBills, untilThen],
}

/**
 * The alternatives stand at the top level of this string, so each pattern that takes it in must
 * wrap it in a group.
 */
const clear = '(?:pay(?:ing)?|paid) (?:off|back|down)|(?:clear|settle)(?:ed|ing)?'
const ownDebt = '(?:(?:my|the|our|all|of) )*(?<debt>\\S.*?)'
const from = '(?: (?:with|from|out of|using) (?:(?:my|the|our) )?(?<source>\\S.*?))?'
const atOnce = '(?: (?:off|now|today|in full|completely|right away|at once))*'
/**
 * The first wording that matches decides. One wording can hold both the place where money is left
 * and the place that pays, so these need two group names, `account` and `source`; a name used
 * twice in one sequence is a syntax error.
 */
const clearing = [
  `\\b(?:can|could) (?:i|we) (?:afford to |just |still )?(?:${clear}|pay) ${ownDebt}${from}${atOnce}[\\s?.!]*$`,
  `\\benough\\b(?:.*? (?:in|on) (?:(?:my|the|our) )?(?<source>\\S.*?))? to (?:${clear}|pay) ${ownDebt}${atOnce}[\\s?.!]*$`,
  `\\b(?:left|remains?|have|stays?)\\b(?:(?! (?:of|in|on) ).)*?(?: (?:of|in|on) (?:(?:my|our|the) )?(?<account>\\S.*?))? (?:if|after|once|when) (?:(?:i|we) )?(?:${clear}|pay|paid) ${ownDebt}${from}${atOnce}[\\s?.!]*$`,
  `\\b(?:left|remains?|have|stays?)\\b.* (?:if|after|once|when) ${ownDebt} (?:is|are|gets?|has been) paid(?: off)?[\\s?.!]*$`,
  `\\b(?:if|after|once|when) (?:(?:i|we) )?(?:${clear}|pay) ${ownDebt}${from}${atOnce},? (?:what|how much)\\b.*\\b(?:left|remains?|have|stays?)\\b(?: over)?(?: (?:in|on) (?:(?:my|our|the) )?(?<account>\\S.*?)[\\s?.!]*$)?`,
].map((wording) => new RegExp(wording, 'i'))

/** "What would I have left?" behind that question */
const leftThen = whole(
  '(and|so|then)* (how much|what) (would|will|do) (i|we) (still)? (have|be) (left)? (then|over|after( that)?)* [?.!]*',
)

/** "Do I have enough to pay off the Visa?" */
function clearsDebt(turn: Turn): Answer | null {
  const { context, last, history } = turn
  const said = leftThen.test(turn.said) ? (lastText(history, 'user') ?? '') : turn.said
  const asked = clearing.map((wording) => wording.exec(said)?.groups).find(Boolean)
  const isTold = asked && last?.query?.metric === 'balance' && pointing.test(asked.debt)
  // "Can I pay that?" behind no debt is about no debt.
  if (asked && !isTold && onlyPointing.test(asked.debt)) return null
  const owed = isTold
    ? last.query!
    : asked
      ? balanceAsked(`How much do I owe on my ${asked.debt}?`, turn)
      : null
  const accounts = context.budgetFactsFor()?.accounts
  if (!asked || !owed || !accounts) return null
  const names = accountsIn(owed, turn)
  const debts = accounts.filter(({ name, kind }) => names.includes(name) && !accountKindMatches(kind, 'cash'))
  // If one of the accounts meant holds cash, there are fewer debts than names. Checking and a Visa
  // told together give one debt for two names, and such a mix is not answered.
  if (debts.length === 0 || debts.length < names.length) return null
  // The account that pays goes before the one where money is to be left. Null means that the text
  // named something that is no account, while an empty list means no cash there and is answered
  // with its own sentence.
  const held = cashIn(asked.source ?? asked.account, turn)
  if (!held) return null
  const answer = writtenAnswer(() => {
    if (held.length === 0) return noCashBalance
    // With 1,500 in cash and 900 owed, 600 would be left. Exactly 0 still counts as a yes, as a
    // shortfall starts below it.
    const [cash, due] = [total(held), totalOwed(debts)]
    const left = roundMoney(cash - due)
    const end = `${formatReceiptMoney(Math.abs(left), 'remaining')} would be ${left < 0 ? 'missing' : 'left'}`
    return joinSentences([
      howMuch.test(said) ? `${end}.` : `${left < 0 ? 'No' : 'Yes'}: ${end}.`,
      `${formatReceiptMoney(due, 'balance')} is owed on ${listed(debts)}, and ${formatReceiptMoney(cash, 'balance')} is in ${listed(held)}.`,
    ])
  })
  // The text comes from the account facts, but the state comes from running the debt's worksheet,
  // so that a follow-up goes on from the debt.
  return { ...answer, state: runWorksheet(owed, context.runQuery).state }
}

const howMuch = words('what|how much')

const paid = '(?: (?:is|are|have been|has been|get|gets|were) (?:paid|gone|out|done|taken|charged|off))?'
/**
 * The trailing "is paid" or "are gone" is matched apart, to keep it out of the name of the bill,
 * which is later put into a question.
 */
const toCome = `(?:paying )?(?:all )?(?:of )?(?<bills>\\S.*?)(?: (?:with|from|out of|using) (?:(?:my|our|the) )?(?<account>\\S.*?))?${paid}`
const inSource = '(?: (?:in|on) (?:(?:my|our|the) )?(?<source>\\S.*?))?'
/**
 * "Is there enough in checking for the rent?" gives the source "checking" and the bills "the
 * rent".
 */
const enoughFor = new RegExp(
  `\\b(?:enough\\b(?: money| cash| left| there)*${inSource} (?:for|to (?:pay|cover|afford))|(?:can|could) (?:i|we) (?:still )?(?:pay|cover|afford)) (?:for )?${toCome}[\\s?.!]*$`,
  'i',
)
/** "Will there be enough in checking?" behind the bills that were told */
const enoughThere = new RegExp(
  `^\\W*(?:(?:and|so|ok|but) )*(?:will|would|is|do|have) (?:there|i|we|it|that|this) (?:be |have |got )?(?:enough(?: money| cash)?|(?<=have )(?:that|it)(?: much)?)${inSource}[\\s?.!]*$`,
  'i',
)
/**
 * The two wordings differ in order: "left in checking after the rent" and "after the rent, how
 * much is left".
 */
const leftAfter = [
  `\\b(?:left|remains?|remaining|have|over|stays?)\\b(?: over| money| cash| left| there)*${inSource} (?:after|once|when) ${toCome}[\\s?.!]*$`,
  `\\bafter ${toCome},? (?:how much|what)(?:['’]?s| is| would be| will be| do (?:i|we) have)?(?: left)?${inSource}[\\s?.!]*$`,
].map((wording) => new RegExp(wording, 'i'))

/** "Do I have enough for the rent?", "what is left after those bills?": what is in the accounts less what still comes. */
function coversBills(turn: Turn): Answer | null {
  const { said, plan, context, last } = turn
  const isEnough = enoughFor.test(said) || enoughThere.test(said)
  const wordings = [enoughFor, enoughThere, ...leftAfter].map((wording) => wording.exec(said)?.groups)
  const found = wordings.find(Boolean)
  if (!found || otherAims.test(said)) return null
  // A question such as "Will there be enough in checking?" has no bills group, so it is taken to
  // point at the bills told before.
  const { bills = 'that', source, account } = found
  const isTold = last?.told?.about === 'coming' && pointing.test(bills)
  // What was left of the pay after the rent is another question.
  const isOfBills = isTold || isEnough || source !== undefined
  if (!isOfBills && last?.query?.metric !== 'balance') return null
  // A period that ended before today has no bills to come. The days are compared as text, which is
  // in order for ISO dates.
  const { explicit, period } = timeIn(said, plan)
  if (explicit && periodRange(period).to < context.todayIso) return null
  // The bill is put into the form that the briefing reader takes: "the rent" becomes "When is the
  // rent due?". The rest of the turn is passed on unchanged.
  const asked = isTold ? comingAsked(turn) : readBriefingQuestion({ ...turn, said: `When is ${bills} due?` })
  if (asked?.subject !== 'coming') return null
  const ofTold = context.pricedCharges().filter(({ merchant }) => last?.told?.names.includes(merchant))
  const charges = isTold ? ofTold : asked.named?.charges
  // Of all that repeats, what comes next year is not due now.
  const isOfList = charges && charges.length > 1
  const tellComing = whatComes(turn, isOfList ? { ...asked, named: null } : asked, charges)
  const held = cashIn(source ?? account, turn)
  // No cash account gives null here, unlike the question about debts, which then tells that there
  // is no cash balance.
  if (!tellComing || !held?.length) return null
  return briefingAnswer('coming', () => {
    // `due` comes from the same telling as the text, so the sum taken off fits the bills listed.
    // With 1,200 held and 950 due, 250 would be left.
    const { text, due, ...rest } = tellComing()
    const left = roundMoney(total(held) - due)
    const end = `${formatReceiptMoney(Math.abs(left), 'remaining')} would be ${left < 0 ? 'missing' : 'left'}`
    const verdict = isEnough ? `${left < 0 ? 'Not with what is there now' : 'Yes'}: ` : ''
    return {
      ...rest,
      text: `${verdict}${end}. ${formatReceiptMoney(total(held), 'balance')} is in ${listed(held)}. ${text} Not counted: all that you buy beside, and what still comes in.`,
    }
  })
}

/** A question for balances as a worksheet; null where it names what is no account. */
function balanceAsked(question: string, { plan }: Turn): Worksheet | null {
  const worksheet = readQuestionQuery(question, plan)
  const subject = readBalanceSubject(question, plan)
  // A worksheet for balances is not enough by itself: where the subject reader finds a subject, it
  // must be an account.
  return worksheet?.metric === 'balance' && (!subject || subject.is === 'account') ? worksheet : null
}

/** The accounts with money in them, or those of them that a text names; null where it names something else. */
function cashIn(source: string | undefined, turn: Turn): ChatFacts['accounts'] | null {
  const accounts = turn.context.budgetFactsFor()?.accounts ?? []
  const cash = accounts.filter(({ kind }) => accountKindMatches(kind, 'cash'))
  // Accounts that are not cash drop out, so a card named as the source gives an empty list.
  const within = (balance: Worksheet) => {
    const names = accountsIn(balance, turn)
    return cash.filter(({ name }) => names.includes(name))
  }
  // "With that" is what the balances before it told.
  if (source !== undefined && !onlyPointing.test(source)) {
    const named = balanceAsked(`What is my ${source} balance?`, turn)
    return named && within(named)
  }
  // "What is left after the rent?" behind what is in checking is left there; behind a card it is left of all.
  const told = turn.last?.query?.metric === 'balance' ? within(turn.last.query) : []
  // A told balance without any cash in it, such as a card's, falls back to all the cash accounts.
  return told.length > 0 ? told : cash
}

function listed(accounts: ChatFacts['accounts']): string {
  return joinWithAnd(accounts.map(({ name }) => nameInAnswer(name)))
}

/**
 * Signs are kept, so an overdrawn account lowers the sum: 500 and -120 make 380.
 */
function total(of: ChatFacts['accounts']): number {
  return roundMoney(of.reduce((sum, { balance }) => sum + balance, 0))
}

/** Some people enter a debt with a minus, and one debt must not make up for another. */
function totalOwed(of: ChatFacts['accounts']): number {
  // The accounts are copied with positive balances, which leaves the facts untouched: -300 and 200
  // make 500 owed.
  return total(of.map((debt) => ({ ...debt, balance: Math.abs(debt.balance) })))
}

const enough = words('enough', 'last|lasts|make it|get by|get through|suffice|sufficient|run out')
/**
 * Shared by two patterns: it marks a question about money held, and it is blanked out before the
 * test for other aims, which would trip over "spend".
 */
const canSpend = '(can|could) (i|we) (still)? spend'
const isHeld = words(
  '(how much|what|cash|money) (do|will|would|have) (i|we) (still)? (have|got)',
  '(how much|what.s|what|whats|cash|money) (is|will be)? left',
  canSpend,
)
const asksToSpend = words(canSpend)
/**
 * Finds a pointing word anywhere in the text, but "this month" is a time and does not count. The
 * stricter pattern below wants nothing beside the pointing words.
 */
const pointing = words('that|this(?! month)|it|both(?! \\S+ )|them|those')
const onlyPointing = whole('that|this|it|both|them|those|these|all of (it|that|them|those|this)')
const willBe = words("will|i'll|we'll|would|going to|gonna|is|do (i|we) have")
const stays = words('end up with|left|remains?|remaining|have|enough|be (left)? (in|on) (my|our|the)')
const otherAims = words(
  'usually|normally|on average|each|every|did|was|were|how long|budgets?|plan|planned|targets?|spend|spent|cost|pay for',
)

/** "What would be left at the end of the month if I buy a sofa for $900?" */
const supposing =
  /,?\s*\b(?:if|after|once|when) (?:(?:i|we) )?(?:buy|spend|pay|order|book|get)(?:ing)?\b[^?.!,]*\d[^?!]*/i

function untilThen(turn: Turn): Answer | null {
  const { plan, context, last } = turn
  const [supposed = ''] = supposing.exec(turn.said) ?? []
  const said = turn.said.replace(supposed, '')
  const bought = amountNamed(supposed) ?? 0
  const month = monthOf(context.todayIso)
  const isEnough = enough.test(said)
  // "Can I spend $500 before payday?" sets that amount against what is left.
  if (/\d/.test(said) && asksToSpend.test(said)) return null
  const isUntilPay = (isEnough || isHeld.test(said)) && looksToPayday(turn)
  // The name of the running month is built into the pattern, so "the end of" some other month is
  // not taken for this one.
  const [name] = formatMonthLabel(month).split(' ')
  const untilEnd = new RegExp(
    `\\b(?:end|rest) of (?:the |this )?(?:month|${name})\\b|\\bmonth['’]?s end\\b`,
    'i',
  )
  // Two ways lead on: a question that looks to payday, or one that has the month's end, a word for
  // what will be, and a word for what stays or suffices.
  if (!isUntilPay && !(untilEnd.test(said) && willBe.test(said) && (isEnough || stays.test(said))))
    return null
  // "Is that enough for the rest of the month?" behind what is left for groceries
  if (last?.query && isPlan(last.query) && pointing.test(said)) {
    // What is pointed at is the plan here, so the answer is its allowance or null, and the cash in
    // the accounts is not brought in.
    const eachDay = isSumOfPlan(last.query) ? allowance(turn, last.query) : null
    return eachDay && { ...eachDay, readAs: '' }
  }
  if (otherAims.test(said.replace(asksToSpend, ' ')) || findCategory(said.toLowerCase(), plan)) return null
  const facts = context.budgetFactsFor()
  if (!facts) return null
  // Without a next pay the date stays undefined. `lacksPay` then adds a sentence that says so, and
  // the month's end is used instead.
  const payday = isUntilPay ? context.nextPay()?.date : undefined
  return writtenAnswer(() =>
    moneyUntil(turn, facts, { payday, isEnough, lacksPay: isUntilPay && !payday, bought }),
  )
}

function moneyUntil(
  { context }: Turn,
  { accounts }: ChatFacts,
  {
    payday,
    isEnough,
    lacksPay,
    bought,
  }: { payday?: string; isEnough: boolean; lacksPay: boolean; bought: number },
): string {
  const held = accounts.filter(({ kind }) => accountKindMatches(kind, 'cash'))
  if (held.length === 0) return noCashBalance
  // A card with a balance of 0 is left out, or it would be listed among those on which something
  // is owed.
  const cards = accounts.filter(({ kind, balance }) => kind === 'credit' && balance !== 0)
  const [cash, owed] = [total(held), totalOwed(cards)]
  // Sorting the day before payday and today, then taking the second, gives the later one. With
  // payday on the 15th and today the 10th that is the 14th; with payday today it is today, so the
  // span never ends in the past.
  const today = context.todayIso
  // The rent of that day is paid from the new salary.
  const until = payday ? [addDays(payday, -1), today].sort()[1] : monthEnd(monthOf(today))
  const needed = context.likelyNeeded(until)
  // With 2,000 in cash, 700 likely needed and 900 for a purchase, 400 is left. Card debt is not
  // taken off; it only shapes the verdict.
  const left = cash - needed - bought
  const day = payday ? 'by then' : `on ${plainDayLabel(until)}`
  // The order of the tests matters, as a shortfall is also below what is owed. With 400 left and
  // 650 owed the yes depends on the cards staying unpaid; from 650 upwards it does not.
  const verdict =
    left < 0
      ? 'No'
      : left < owed
        ? 'Yes, as long as the cards are not paid'
        : 'Yes, as far as your ledger shows'
  // The amount is turned positive for a shortfall, since the word "missing" already tells its
  // direction.
  const end =
    left < 0
      ? `about ${formatReceiptMoney(-left, 'remaining', { rounded: true })} would be missing ${day}`
      : `about ${formatReceiptMoney(left, 'remaining', { rounded: true })} would be left ${day}`
  // Sentences that do not apply come in as false or undefined. Likely spending below 1 is not
  // mentioned, though it has been taken off.
  return joinSentences([
    lacksPay && 'No salary comes on a schedule in your ledger, so this looks at the end of the month.',
    isEnough ? `${verdict}: ${end}.` : `${end[0].toUpperCase()}${end.slice(1)}.`,
    payday && `Your next salary is likely around ${plainDayLabel(payday)}.`,
    `Your checking and savings balances come to ${formatReceiptMoney(cash, 'balance')}.`,
    bought > 0 && `${formatReceiptMoney(bought, 'spend')} is taken off for what you would buy.`,
    needed >= 1 &&
      `Until then about ${formatReceiptMoney(needed, 'spend', { rounded: true })} is likely to be spent.`,
    owed > 0
      ? `Not counted: the ${formatReceiptMoney(owed, 'balance')} owed on ${joinWithAnd(cards.map(({ name }) => nameInAnswer(name)))}, and what still comes in.`
      : 'What still comes in is not counted.',
  ])
}
