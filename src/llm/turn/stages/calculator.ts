/*
 * Works out sums from the figures in a question, and payoff times from what the ledger says is
 * owed. A finished sum leaves its text in `working` and its question in `workedFrom`, while a
 * request for a missing payment leaves `workedFrom` alone. Later turns find that state in `last`:
 * `askedPayment` needs the second shape, `workingOfSum` and `changedSum` the first. A follow-up
 * that brings a figure is turned back into a full question and goes through `workOut`, then
 * `debtPayoff`, so it is worked out like a fresh one.
 */
import { formatAmount } from '../../../budget/money/money-format.ts'
import { moneyStyle } from '../../../budget/money/money-style.ts'
import { joinWithAnd } from '../../../budget/names/joined-names.ts'
import { nameInAnswer } from '../../../budget/names/name-in-answer.ts'
import { readAccountNamed } from '../../reader/account-names.ts'
import { readLoanAccount, readMissingLoan } from '../../reader/loan-names.ts'
import { namesLedgerThing } from '../../reader/named-things.ts'
import { pointing } from '../../reader/pointing-words.ts'
import { readQuestionQuery } from '../../reader/read-question.ts'
import { words } from '../../reader/wording.ts'
import { explanations } from '../../worksheet/edit-rules/explain.ts'
import { followUpSentences } from '../../worksheet/follow-up-text.ts'
import { namesTime } from '../../worksheet/named-time.ts'
import { runWorksheet } from '../../worksheet/run-worksheet.ts'
import { payoffQuestion, payoffText } from '../../written/payoff.ts'
import { readProblem } from '../../written/problem-figures.ts'
import { answerArithmetic, changeSum } from '../../written/word-problems.ts'
import { paysLoan } from '../steps/charges-meant.ts'
import type { Stage, Turn } from '../turn.ts'
import type { Answer } from '../turn-records.ts'

/** Sums over the figures of the question, and what is asked about one right after it. */
export const calculator: Stage = {
  name: 'calculator',
  steps: [sum, debtPayoff, askedPayment, workingOfSum, changedSum],
}

/**
 * The typed words come first, and `said` is read only when they hold no sum.
 */
function sum(turn: Turn): Answer | null {
  return workOut(turn, turn.typed) ?? workOut(turn, turn.said)
}

/**
 * When the arithmetic has to ask back, `last` is handed on as the state, so the question does not
 * wipe out an earlier sum.
 */
function workOut({ last }: Turn, question: string): Answer | null {
  const result = answerArithmetic(question)
  if (!result) return null
  const { text, isQuestion } = result
  return isQuestion ? { path: 'clarify', text, state: last } : workedOut(text, question)
}

/**
 * Both fields must be set: `working` is what tells a finished sum from the state that
 * `askForPayment` leaves.
 */
export function workedOut(text: string, question: string): Answer {
  return { path: 'arithmetic', text, state: { working: text, workedFrom: question } }
}

/** "When are my cards paid off at $400 a month?" takes what is owed from the ledger. */
function debtPayoff(turn: Turn): Answer | null {
  const { said } = turn
  if (!payoffQuestion.test(said)) return null
  const problem = readProblem(said)
  // No problem at all (null) goes on, since a question without figures may still be answered from
  // the ledger or by asking for the payment.
  if (problem && ('unclear' in problem || problem.marks !== 'R')) return null
  const debt = readDebt(turn)
  if (!debt) return null
  // The ledger's own payment stands in only where the question has no figures; a stated payment is
  // never replaced. Null and 0 both end in asking for one.
  const usual = problem ? null : usualPayment(turn, debt.accounts)
  // "And at $400?" changes the figure of the plain question.
  if (usual)
    return debtPayoff({
      ...turn,
      said: `When is my ${debt.accounts[0]} paid off at ${formatAmount(usual)} a month?`,
    })
  if (!problem)
    return askForPayment(said, `${unknownPayoff}${debt.owed > 0 ? ` Owed: ${formatAmount(debt.owed)}.` : ''}`)
  const [payment] = problem.figures
  // The months are counted from a monthly payment, so any other unit is turned away. No currency
  // in the question counts as the one money is shown in; a different one cannot be set against the
  // ledger's balance.
  if (payment.unit !== 'month' || (problem.currency ?? moneyStyle().currency) !== moneyStyle().currency)
    return null
  const source = ` (what you entered as owed on ${debt.name})`
  const text = payoffText(debt.owed, payment.value, formatAmount, source)
  if (text !== null) return workedOut(text, said)
  return askForPayment(
    said,
    `No balance is entered for ${debt.name}, so there is nothing to divide ${formatAmount(payment.value)} into.`,
  )
}

const unknownPayoff =
  'Orvel cannot tell you how long a payoff will take. That depends on the interest rate on each debt and the payment you intend to make, and a bank export carries neither.'

/**
 * Leaves `workedFrom` without `working`, the one shape that `askedPayment` accepts, so that a bare
 * "400" next can complete this question.
 */
function askForPayment(question: string, why: string): Answer {
  const example = `"${formatAmount(1250)} at ${formatAmount(200)} a month"`
  return {
    path: 'capability',
    text: `${why} Give me a balance and a monthly payment (${example}) and I will work out the months before interest.`,
    state: { workedFrom: question },
  }
}

/** "$400 a month", once it was asked for. */
function askedPayment(turn: Turn): Answer | null {
  const { last, typed } = turn
  if (!last?.workedFrom || last.working) return null
  const told = readProblem(typed)
  // Only a short reply of one amount, one rate or an amount followed by a rate completes the
  // earlier question. More than eight words are taken as a question of their own.
  if (!told || 'unclear' in told || !/^(?:M|M?R)$/.test(told.marks) || typed.split(/\s+/).length > 8)
    return null
  // "When are my cards paid off?" and then "400" give "When are my cards paid off at 400 a month".
  // The end marks go first, or they would stand in the middle of the new question; " a month" is
  // added only where the reply lacks a rate.
  const question = `${last.workedFrom.replace(/[\s?.!]+$/, '')} at ${typed}${told.marks === 'M' ? ' a month' : ''}`
  const answer = workOut(turn, question) ?? debtPayoff({ ...turn, said: question })
  // A question back or another request for figures is dropped here; only a finished sum counts as
  // an answer.
  return answer?.path === 'arithmetic' ? answer : null
}

/**
 * `name` is worded for a sentence, `accounts` holds the ledger's labels and is empty for a loan
 * that it lacks, and `owed` is never negative.
 */
type Debt = { name: string; owed: number; accounts: readonly string[] }

/** What a loan is paid each month, where only one is and the ledger has no other such charge. */
function usualPayment({ plan, context }: Turn, accounts: readonly string[]): number | null {
  // With two loan charges nothing here tells which one pays this account, so neither is used.
  const [charge, ...others] = context.pricedCharges().filter(paysLoan)
  const isLoan = accounts.length === 1 && plan.accountKinds[accounts[0]] === 'loan'
  return isLoan && charge?.cadence === 'monthly' && others.length === 0 ? charge.amount : null
}

/** The debt that a question is about, with what was entered as owed on it. */
function readDebt({ said, plan, context, last }: Turn): Debt | null {
  const account = readAccountNamed(said, plan) ?? readLoanAccount(said.toLowerCase(), plan)
  const missing = account ? null : readMissingLoan(said, plan)
  if (missing) {
    // `missing` has to occur in `said`, in any case, or the `!` fails. With "boat" missing, "my
    // boat loan" becomes "your boat loan". An `owed` of 0 lets `debtPayoff` speak of a loan
    // without a balance.
    const [name] = new RegExp(`${missing}(?: loan)?`, 'i').exec(said)!
    return { name: `your ${name}`, owed: 0, accounts: [] }
  }
  // An account by name goes before a group of debts, so a named card is not widened to all cards.
  const asked = account
    ? { name: nameInAnswer(account), question: `What is my ${account} balance?` }
    : debtsCalled.find(({ says }) => says.test(said))
  // "When is it paid off?" behind what is owed
  const worksheet = asked ? readQuestionQuery(asked.question, plan) : last?.query
  if (worksheet?.metric !== 'balance') return null
  const [result] = runWorksheet(worksheet, context.runQuery).results ?? []
  const debts = (result?.rows ?? []).filter((row) => row.owed)
  // Sizes are added, whatever their sign: rows of -1200 and 300 make 1500, not -900.
  const owed = debts.reduce((total, row) => total + Math.abs(row.amount), 0)
  const accounts = debts.map(({ label }) => label)
  // A debt named in the question comes back even with nothing owed, so the reply can say so. One
  // taken from the last answer needs rows and a pointing word.
  if (asked) return { name: asked.name, owed, accounts }
  return debts.length > 0 && pointing.test(said)
    ? { name: joinWithAnd(accounts.map(nameInAnswer)), owed, accounts }
    : null
}

/**
 * Shared by the first and last entries below. The one for cards with loans has to precede "cards",
 * which also matches "cards and loans" and would leave the loans out.
 */
const allDebts = { name: 'your cards and loans', question: 'What is my total debt?' }
/** The first that a question says: "card debt" is what is owed on cards. */
const debtsCalled = [
  { says: words('cards? .*loans?|loans? .*cards?'), ...allDebts },
  { says: words('cards?'), name: 'your cards', question: 'What are my credit card balances?' },
  { says: words('loans?'), name: 'your loans', question: 'What are my loan balances?' },
  { says: words('debts?|everything'), ...allDebts },
]

/** "How did you get that?" */
function workingOfSum(turn: Turn): Answer | null {
  const { last, question, plan } = turn
  if (!last?.working || question.trim().split(/\s+/).length > 8) return null
  const said = followUpSentences(question).map(({ text }) => text)
  if (!said.some((text) => explanations.some(({ says }) => says.test(text)))) return null
  // "Why were groceries higher?" asks about the ledger.
  if (namesLedgerThing(question, plan) || namesTime(question, plan) || turn.strict()) return null
  // The same state is handed on, so the sum can be explained again or changed after this.
  const { working, workedFrom } = last
  return {
    path: 'arithmetic',
    text: `Here is how it was worked out, so you can check each part. ${working}`,
    state: { working, workedFrom },
  }
}

/** "What about 400?", "and for 5 people?" */
function changedSum(turn: Turn): Answer | null {
  const { last, typed } = turn
  // The changed question becomes the new `workedFrom`, so changes build up: "and for 5 people?"
  // after "What about 400?" keeps the 400.
  const changed = last?.workedFrom && last.working ? changeSum(last.workedFrom, typed) : null
  return changed === null ? null : (workOut(turn, changed) ?? debtPayoff({ ...turn, said: changed }))
}
