/*
 * Sets the money in cash accounts against a debt, bills or a purchase and says what would be left.
 * Patterns cut the debt, the bills or the source out of the wording, and those pieces are put into
 * plain questions, such as "What is my savings balance?", for the readers to turn into accounts or
 * coming payments. A null means that the wording or the accounts do not fit. Sums start from the
 * accounts of `budgetFactsFor()`, so without these facts there is nothing to set against.
 */
import { roundMoney } from '../../../budget/money/money-format.ts'
import { formatReceiptMoney } from '../../../budget/query/claims.ts'
import { accountKindMatches } from '../../../budget/query/row-choice.ts'
import { joinSentences } from '../../../budget/query/sentence-words.ts'
import type { Worksheet } from '../../../budget/query/worksheet.ts'
import type { ChatFacts } from '../../../payloads/chat-facts.ts'
import { amountNamed } from '../../reader/amount-words.ts'
import { readBalanceSubject } from '../../reader/balance-subject.ts'
import { findCategory } from '../../reader/category-names.ts'
import { readQuestionQuery } from '../../reader/read-question.ts'
import { whole, words } from '../../reader/wording.ts'
import { runWorksheet } from '../../worksheet/run-worksheet.ts'
import { noCashBalance } from '../../written/month-facts.ts'
import { accountsIn } from '../steps/balance-sums.ts'
import { briefingAnswer, whatComes } from '../steps/briefing-answers.ts'
import { comingAsked, readBriefingQuestion } from '../steps/briefing-question.ts'
import { writtenAnswer } from '../steps/facts-answer.ts'
import { listed, moneyLeft, total, totalOwed, wouldBeLeft } from '../steps/money-left.ts'
import { looksToPayday, nextSalary, payRaise } from '../steps/pay.ts'
import type { Stage, Turn } from '../turn.ts'
import type { Answer } from '../turn-records.ts'

/** When the next pay comes, and whether the money clears a debt or lasts until then or until the month ends. */
export const moneyAhead: Stage = {
  name: 'moneyAhead',
  steps: [nextSalary, payRaise, clearsDebt, coversBills, untilThen],
}

/**
 * The longer forms stand before the bare "pay"; otherwise "off" would be taken into the name of
 * the debt.
 */
const clear = '(?:pay(?:ing)? (?:off|back|down)|pay|clear|settle)'
const ownDebt = '(?:(?:my|the|our|all|of) )*(?<debt>\\S.*?)'
const from = '(?: (?:with|from|out of|using) (?:(?:my|the|our) )?(?<source>\\S.*?))?'
const atOnce = '(?: (?:off|now|today|in full|completely|right away|at once))*'
const clearing = [
  `\\b(?:can|could) (?:i|we) (?:afford to |just |still )?${clear} ${ownDebt}${from}${atOnce}[\\s?.!]*$`,
  `\\benough\\b.* to ${clear} ${ownDebt}${from}${atOnce}[\\s?.!]*$`,
  `(?=.*\\b(?:left|remains?|have|stays?)\\b).*\\b(?:if|after|once|when) (?:(?:i|we) )?${clear} ${ownDebt}${from}${atOnce}(?:,? (?:what|how much)\\b.*)?[\\s?.!]*$`,
].map((wording) => new RegExp(wording, 'i'))

/** "Do I have enough to pay off the Visa?" */
function clearsDebt(turn: Turn): Answer | null {
  const { said, context, last } = turn
  const asked = clearing.map((wording) => wording.exec(said)?.groups).find(Boolean)
  if (!asked) return null
  // A pointing word names no account, so the accounts come from the query of the last answer,
  // which must then be one for balances.
  const isTold = pointing.test(asked.debt)
  // "Can I pay that?" behind no debt is about no debt.
  const owed = isTold ? last?.query : balanceAsked(`How much do I owe on my ${asked.debt}?`, turn)
  const accounts = context.budgetFactsFor()?.accounts
  if (owed?.metric !== 'balance' || !accounts) return null
  const names = accountsIn(owed, turn)
  // Only accounts that are not cash count as debts. If one of the names is a cash account or is
  // not in the facts, fewer debts than names remain, and the question is not answered here.
  const debts = accounts.filter(({ name, kind }) => names.includes(name) && !accountKindMatches(kind, 'cash'))
  if (debts.length === 0 || debts.length < names.length) return null
  const held = cashIn(asked.source, turn)
  // Null is a source that could not be read as an account; an empty list means that no cash
  // account fits, which gets a written answer below.
  if (!held) return null
  const answer = writtenAnswer(() => {
    if (held.length === 0) return noCashBalance
    const [cash, due] = [total(held), totalOwed(debts)]
    // With 500 in cash and 620 owed, `left` is -120 and the answer opens with "No: "; exactly 620
    // in cash leaves 0, which still counts as "Yes: ".
    const left = roundMoney(cash - due)
    return joinSentences([
      `${howMuch.test(said) ? '' : left < 0 ? 'No: ' : 'Yes: '}${wouldBeLeft(left)}.`,
      `${formatReceiptMoney(due, 'balance')} is owed on ${listed(debts)}, and ${formatReceiptMoney(cash, 'balance')} is in ${listed(held)}.`,
    ])
  })
  // The state is that of the debt's balance query, not of the cash it was set against.
  return { ...answer, state: runWorksheet(owed, context.runQuery).state }
}

/**
 * These ask for a figure, so the answer opens without a yes or no.
 */
const howMuch = words('what|how much')
const pointing = whole('that|this|it|both|them|those|these|all of (it|that|them|those|this)')

/** A question for balances as a worksheet; null where it names what is no account. */
function balanceAsked(question: string, { plan }: Turn): Worksheet | null {
  const worksheet = readQuestionQuery(question, plan)
  // Both readers get the same question: a worksheet for a balance is dropped when the second one
  // finds a subject other than an account.
  const subject = readBalanceSubject(question, plan)
  return worksheet?.metric === 'balance' && (!subject || subject.is === 'account') ? worksheet : null
}

/** The accounts with money in them, or those of them that a text names; null where it names something else. */
function cashIn(source: string | undefined, turn: Turn): ChatFacts['accounts'] | null {
  const accounts = turn.context.budgetFactsFor()?.accounts ?? []
  const cash = accounts.filter(({ kind }) => accountKindMatches(kind, 'cash'))
  if (source === undefined || pointing.test(source)) return cash
  const named = balanceAsked(`What is my ${source} balance?`, turn)
  const names = named && accountsIn(named, turn)
  return names && cash.filter(({ name }) => names.includes(name))
}

const anyBills = '(?:paying )?(?:(?:all|of|my|the|our) )*(?<bills>\\S.*?)'
/**
 * "Is there enough in checking for the rent?" gives the source "checking" and the bills "rent".
 */
const enoughFor = [
  `\\benough\\b(?: money| cash| left)*(?: (?:in|on) (?:(?:my|our|the) )?(?<source>\\S.*?))? (?:for|to (?:pay|cover)) ${anyBills}[\\s?.!]*$`,
  `\\b(?:can|could) (?:i|we) (?:still )?(?:pay|cover) ${anyBills}${from}[\\s?.!]*$`,
].map((wording) => new RegExp(wording, 'i'))
/**
 * No source is caught here, so all cash accounts count.
 */
const leftAfter = [
  `\\bleft\\b.* after ${anyBills}[\\s?.!]*$`,
  `\\bafter ${anyBills},? (?:how much|what)\\b.*$`,
].map((wording) => new RegExp(wording, 'i'))

/** "Do I have enough for the rent?", "what is left after those bills?": what is in the accounts less what still comes. */
function coversBills(turn: Turn): Answer | null {
  const { said, last } = turn
  const verdict = enoughFor.map((wording) => wording.exec(said)?.groups).find(Boolean)
  const asked = verdict ?? leftAfter.map((wording) => wording.exec(said)?.groups).find(Boolean)
  if (!asked || otherAims.test(said)) return null
  // "those bills" is cut to "those", since `pointing` has no "bills" in its forms. It refers back
  // only if the last answer told of what is coming.
  const isTold = last?.told?.about === 'coming' && pointing.test(asked.bills.replace(/ bills$/i, ''))
  // What was left of the pay after the rent is another question.
  if (!verdict && !isTold && last?.query?.metric !== 'balance') return null
  // The bills are asked for anew as "When is rent due?" in a copy of the turn; the turn itself
  // keeps its own words.
  const bills = isTold
    ? comingAsked(turn)
    : readBriefingQuestion({ ...turn, said: `When is ${asked.bills} due?` })
  const coming = bills?.subject === 'coming' ? whatComes(turn, bills) : null
  // An amount in the words counts only when no coming payment was found, so that a known bill goes
  // before a typed price.
  const price = verdict && !coming ? amountNamed(asked.bills) : null
  if (price !== null)
    return moneyLeft(turn, { bought: price, isEnough: true }) ?? writtenAnswer(() => noCashBalance)
  const held = cashIn(asked.source, turn)
  if (!coming || !held?.length) return null
  // `coming` is run only inside this callback, where the amounts are formatted too. With 1200 held
  // and 1350 due, `left` is -150.
  return briefingAnswer('coming', () => {
    const { text, due, ...rest } = coming()
    const left = roundMoney(total(held) - due)
    // A shortfall is told as one of now, because income still to come is not in the sum.
    const start = verdict ? (left < 0 ? 'Not with what is there now: ' : 'Yes: ') : ''
    const end = `${start}${wouldBeLeft(left)}. ${formatReceiptMoney(total(held), 'balance')} is in ${listed(held)}.`
    return { ...rest, text: `${end} ${text} Not counted: all that you buy beside, and what still comes in.` }
  })
}

const monthsEnd = words("(end|rest) of (the|this)? month|month's end")
const isEnough = words('enough|last|lasts|make it|get by|run out')
const isLeft = words(
  "(will|going to|gonna|i'll|we'll|do) (i|we)? (still)? (have|be)",
  '(how much|what) (can|could) (i|we) (still)? spend',
)
const otherAims = words(
  'usually|each|every|did|was|were|budgets?|plan|targets?|spent|pay for|(?<!can i |can we )spend',
  // That is a part of the plan.
  '(a|per) day|daily',
)

/** "What would be left at the end of the month if I buy a sofa for $900?" */
const supposing =
  /,?\s*\b(?:if|after|once|when) (?:(?:i|we) )?(?:buy|spend|pay|order|book|get)(?:ing)?\b[^?.!,]*\d[^?!]*/i

/** "Do I have enough until payday?", "what will be left at the end of the month?" */
function untilThen(turn: Turn): Answer | null {
  const { plan, context } = turn
  const [supposed = ''] = supposing.exec(turn.said) ?? []
  const said = turn.said.replace(supposed, '')
  const isUntilPay = looksToPayday(turn)
  // Needs account facts, an end in time, and words for lasting or being left; one of these alone
  // is too little.
  if (
    !context.budgetFactsFor() ||
    !(isUntilPay || monthsEnd.test(said)) ||
    !(isEnough.test(said) || isLeft.test(said))
  )
    return null
  if (otherAims.test(said) || findCategory(said.toLowerCase(), plan)) return null
  const bought = amountNamed(supposed) ?? 0
  // When payday and the end of the month are both named, payday wins.
  const asked = { toMonthEnd: !isUntilPay, bought, isEnough: isEnough.test(said) }
  return moneyLeft(turn, asked) ?? writtenAnswer(() => noCashBalance)
}
