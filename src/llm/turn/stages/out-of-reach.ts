/*
 * Recognises questions that a ledger of past transactions cannot answer and explains why, without
 * computing a figure. The steps match wording with patterns, most of them on the closing question
 * that askedAlone cuts out, and return null when it is not their case. What they leave as state
 * decides what a follow-up can build on: refuse drops the last query, while futureMonth and
 * otherCurrency try to keep the question's own query through withoutFigure, so that another month
 * or currency can be asked for next.
 */
import { formatMonthLabel } from '../../../budget/money/day-labels.ts'
import { moneyStyle } from '../../../budget/money/money-style.ts'
import { readAccountNamed } from '../../reader/account-names.ts'
import { asksOtherCurrency } from '../../reader/asked-currency.ts'
import { normalizeDateWords } from '../../reader/date-words.ts'
import { asksBeforeTax } from '../../reader/fact-patterns.ts'
import { readPeriod } from '../../reader/period.ts'
import { pointing } from '../../reader/pointing-words.ts'
import { readQuestionQuery } from '../../reader/read-question.ts'
import { looksAhead } from '../../reader/times-from-today.ts'
import { words } from '../../reader/wording.ts'
import { noFigure } from '../../worksheet/run-worksheet.ts'
import { accountsIn } from '../steps/balance-sums.ts'
import { isNarrow, person } from '../steps/whole-question.ts'
import type { Stage, Turn } from '../turn.ts'
import type { Answer, TurnState } from '../turn-records.ts'

/** Turns away what no ledger can hold, before a reader makes a figure of it. */
export const outOfReach: Stage = {
  name: 'outOfReach',
  steps: [pastedRows, futureMonth, futureFigure, otherPeople, otherCurrency, notHeld, notBought],
}

// A date or an amount, and a name.
const rowOfStatement = /^(?=.*\d[-/.,]\d).*\p{L}{2}/u

/** Lines of a statement, put in where questions go. */
function pastedRows(turn: Turn): Answer | null {
  const rows = turn.typed.split('\n').filter((line) => rowOfStatement.test(line))
  return rows.length < 2 ? null : refuse(turn, onlyQuestions)
}

const onlyQuestions =
  'That looks like a part of a statement. I only answer questions: to have these transactions in your ledger, import the file from your bank.'

/** "I will save in July. How much do I have for shopping?" asks nothing of July; "how much will it be?" does. */
function askedAlone({ question }: Turn): string {
  // Only a closing sentence that follows ". " or "! " and ends in "?" is cut out. If it points
  // back, the earlier sentences are needed to understand it, so the whole text is kept. The same
  // happens when the sentence holds a point, as in "3.50", since the pattern then finds no match.
  const [last] = /(?<=[.!] )[^.!?]+\?$/.exec(question) ?? []
  return last === undefined || pointing.test(last) ? question : last
}

function futureMonth(turn: Turn): Answer | null {
  const text = normalizeDateWords(askedAlone(turn).toLowerCase())
  // plan.months runs from newest to oldest, so the first month of the ledger is at its end. With
  // no months both are undefined and the step passes.
  const [first, last] = [turn.plan.months.at(-1), turn.plan.months[0]]
  if (!first || !last || !looksAhead(text)) return null
  const { period, explicit } = readPeriod(text, turn.plan)
  // Only a single month that was named and lies after the newest one is declined here; a quarter
  // or a year passes on.
  if (!explicit || period.kind !== 'month' || period.month <= last) return null
  const covered = `${formatMonthLabel(first)} to ${formatMonthLabel(last)}`
  const answer = `Nothing is imported for ${formatMonthLabel(period.month)}: it is after your ledger, which covers ${covered}, and Orvel does not guess future figures.`
  // This noFigure is a state value from run-worksheet.ts, not the step of that name in
  // nothing-to-change.ts. It is used when the question gives no query worth keeping.
  return { path: 'decline', text: answer, state: withoutFigure(turn) ?? noFigure }
}

const later =
  "next (month|quarter|year)('s)?|(in|over) (the)? (about)? (next)? (\\d+|an?|one|two|three|five|ten|a few|a couple of) (months?|years?)|(by|at|until) (the)? (end of (the|this|next) year|(the|this)? (year end|year-?end)|christmas)|some day|someday|in the future|rest of the year"
const figure =
  'spen[dt]|spending|sav(e|ed|ing|ings)|earn|income|salary|net worth|worth|balances?|interest|expenses?|costs?|fees'
/**
 * These forms look ahead by themselves, without looksAhead: a guess word before a later time, or a
 * figure right beside "next month", "next quarter" or "next year".
 */
const asksForGuess = words(
  `(guess|estimate|ballpark|forecast|predict|project(ed|ion)?|extrapolate) .*(${later})`,
  `next (month|quarter|year)('s)? (${figure})`,
  `(${figure}) ((for|in|over) )?next (month|quarter|year)`,
)
const laterTime = words(later)
/** What is set, or asks whether the money does. */
const asksNoFigure = words('plans?|planned|budgets?|budgeted|targets?|goals?|last|lasts|enough|need|should')

/** "How much will my net worth be in 5 years?", "next year's expenses" */
function futureFigure(turn: Turn): Answer | null {
  const text = askedAlone(turn).toLowerCase()
  const isAhead = asksForGuess.test(text) || (looksAhead(text) && laterTime.test(text))
  // "Next year's expenses" passes all three tests: it looks ahead, names nothing planned, and
  // "expenses" counts as asking for an amount. "What is my budget for next year?" stops at
  // "budget" and gets null.
  if (!isAhead || asksNoFigure.test(text) || !asksAmount.test(text)) return null
  return refuse(
    turn,
    'Orvel does not guess future figures: it reads what has already happened. "Forecast" on the Analysis screen shows how the next three months are likely to end.',
  )
}

const asksAmount = words(`how (much|many)|what|guess|estimate|forecast|predict|${figure}`)

const others = words(
  "(the|an?) (average|typical|normal|median) (\\S+ )?(person|household|family|couple|consumer|student|american|german|brit|japanese|european)('s)?",
  '(other|most|normal|average) (people|households|families|americans|germans|couples)|everyone else|everybody else|my peers',
  '(people|others|someone|anyone|somebody|a person) (of|in|at|around|like)? (my|our) (age|situation|position|shoes|bracket)',
  '(people|others|families|households) like (me|us)|(for|at) (my|our) age|(my|our) age group|nationally|nationwide|national average',
)
const inCountry = words('in (the)? (us|u\\.s\\.|uk|u\\.k\\.|states|country|america|germany|japan)')
const asksTheirFigure = words(
  'how much|average|typical|normal|usual|usually|median|what do|what does|spen[dt]|spending|saved|earn|more|less|compared?|better|worse',
)

/** "How much do other people my age spend on food?" */
function otherPeople(turn: Turn): Answer | null {
  const question = askedAlone(turn)
  const isOfOthers = others.test(question) || (inCountry.test(question) && !person.test(question))
  if (!isOfOthers || !asksTheirFigure.test(question)) return null
  return refuse(turn, noOtherFigures)
}

const noOtherFigures =
  'Orvel has no figures about other people: it reads only your own ledger, on this machine, and knows no averages of a country or an age group. It can show your own figures, for example your spending by month.'

/** The question that gets no figure: "and last month?" asks the same of a month that there is. */
function withoutFigure({ question, plan, strict }: Turn): TurnState | null {
  const query = readQuestionQuery(question, plan)
  // Outside strict mode only a narrow query is kept. The declined mark tells later steps, such as
  // notBought, that no figure was given for it.
  return query && (strict() || isNarrow(query)) ? { query, declined: true } : null
}

function otherCurrency(turn: Turn): Answer | null {
  if (!asksOtherCurrency(askedAlone(turn))) return null
  const text = `Orvel keeps this ledger in ${moneyStyle().currencyName} and does not convert between currencies: it has no exchange rates, so a converted figure would be a guess.`
  // Falls back to the last state, unlike refuse, so the earlier answer stays open to follow-ups.
  return { path: 'clarify', text, state: withoutFigure(turn) ?? turn.last }
}

function notHeld(turn: Turn): Answer | null {
  const { last, plan } = turn
  const question = askedAlone(turn)
  const told = last?.query?.metric === 'balance' ? accountsIn(last.query, turn) : []
  // "When is it due?" behind what is owed on a card
  const isOfCard = told.length > 0 && told.every((name) => plan.accountKinds[name] === 'credit')
  const isOfSavings = plan.accountKinds[readAccountNamed(question, plan) ?? ''] === 'savings'
  // A "Tagesgeldkonto" is one, too.
  const named = isOfSavings ? `${question} savings` : question
  // The patterns below know only plain words, so the account is written into the question: behind
  // a card balance, "When is it due?" becomes "When is the card due?", which termsOfCard matches.
  // The card goes before the added "savings" when both apply.
  const asked = isOfCard ? question.replace(pointing, 'the card') : named
  const found = whatNoLedgerHolds.find(({ isAsked }) => isAsked(asked))
  return found ? refuse(turn, found.text) : null
}

const creditScore = words('credit score')
/**
 * The lookbehinds keep "apr" as a month, as in "in Apr", and a savings, spending or exchange rate
 * from being taken for interest. The lookahead lets "rate on my savings account" through but not
 * "rate of my savings" or "rate of my income", which are questions about the person's own figures.
 */
const rateOfMine = words(
  '(interest rate|(?<!\\b(in|for|during|since|from|to|until|of|this|last)\\s+)apr|(?<!\\b(savings?|spending|exchange)\\s+)rate) (on|of|for) (my|our|the) (?!(savings(?! account)|income)\\b)\\S+',
  "(my|our) (mortgage|loan|card)('s)? (interest)? rate|(what is|what's|whats) (my|our) interest rate",
  '(what|which) (interest)? rate (is|are|am|do|does|did|have|has) (on|at|for)? (i|we|my|our|the)',
)
const market = words(
  's&p|s and p|dow jones|the dow|nasdaq|stock market|bitcoin|btc|ethereum|(stock|share) prices?',
)
const ownMoney = words('balance|account|my|our', '(i|we) (\\S+)? (spend|spent|pay|paid|buy|bought)')

const card = '(my|our|the|both|a) (\\S+ ){0,3}(cards?|visa|mastercard|amex)'
/**
 * "When did" is left out of the second pattern, since a past payment is in the ledger. The
 * lookahead there wants "due" to end the question, apart from closing marks.
 */
const termsOfCard = words(
  '(minimum|min) (payment|amount|due)',
  `when (is|are|does|do|must|will|should|have) (i|we)? (have to|need to|to)? (pay (off)?)? ${card} (bill|payment|balance|statement)? (due|need to be paid|have to be paid)?(?= *[?.!]*$)`,
  `due (date|day) (of|for|on) ${card}|${card} (bill|payment)? due (date|day)`,
)

/** Of everything else that is asked, and no bank writes into an export. */
export const beyondLedger: string =
  'That is not in your ledger: it holds what was paid and what came in, each with its date and its name on the statement, and the balances of your accounts.'
const ofShops = words('(phone|telephone) numbers?|opening (hours|times)')

/**
 * The first entry that matches gives the text, so a narrow one has to stand before a wider one.
 */
const whatNoLedgerHolds: readonly { isAsked: (question: string) => boolean; text: string }[] = [
  {
    isAsked: asksBeforeTax,
    text: 'What you earn before taxes is not in your ledger: it holds what reached your accounts. Ask for your salary to see that; the rest stands on your payslip.',
  },
  { isAsked: (question) => ofShops.test(question), text: beyondLedger },
  {
    // A question about credit scores in general, with no person in it, is not refused here.
    isAsked: (question) => creditScore.test(question) && person.test(question),
    text: 'Your credit score is not in your ledger: a bank export carries transactions and balances, not a credit report, so Orvel cannot see it. Your card issuer or bank may show it.',
  },
  {
    // Must stay ahead of the next entry, which tests the same rateOfMine and would give a savings
    // account the text about loans and cards.
    isAsked: (question) => rateOfMine.test(question) && /\bsavings?\b/i.test(question),
    text: 'The interest rate of a savings account is not in your ledger: it holds transactions and balances, not the terms of an account, so Orvel cannot see it. Orvel can show the interest that came in.',
  },
  {
    isAsked: (question) => rateOfMine.test(question),
    text: 'The interest rate on a loan or a card is not in your ledger: it holds transactions and balances, not the terms of an account, so Orvel cannot see it. Orvel can show the interest you were charged and what is still owed.',
  },
  {
    isAsked: (question) => termsOfCard.test(question),
    text: 'When a card has to be paid, and how much at least, is not in your ledger: it stands on the statement of the card. Orvel can show what is owed, and when you last paid it.',
  },
  {
    isAsked: (question) => market.test(question) && !ownMoney.test(question),
    text: 'Market prices are not in your ledger: Orvel reads your own transactions on this machine and has no market data.',
  },
]

const priceOfIt = words(
  'how much would (that|it|this|they|one) (be|cost|run)',
  'how much would (that|it|this|they|one) set (us|me) back',
)

/** "How much would that cost?" where no answer has given a figure for it. */
function notBought(turn: Turn): Answer | null {
  const { last, question } = turn
  // An answer without a query counts as figureless only with noReferent, the mark that told in
  // own-habits.ts sets. A figure that "that" could mean therefore leaves the question to others.
  const hadNoFigure = !last || last.declined || (!last.query && last.noReferent)
  if (!hadNoFigure || !priceOfIt.test(question) || turn.strict()) return null
  return refuse(
    turn,
    'Orvel cannot price something you have not bought: the ledger holds what has already happened. If you buy it, the charges will show up here.',
  )
}

function refuse({ last }: Turn, text: string): Answer {
  // The query is taken out so that a follow-up cannot edit the worksheet from before the refusal.
  // The other fields survive, except where noFigure, spread last, overrides them.
  const { query, ...rest } = last ?? {}
  return { path: 'clarify', text, state: { ...rest, ...noFigure } }
}
