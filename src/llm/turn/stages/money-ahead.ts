import { addDays, monthEnd, monthOf } from '../../../bridge/days.ts'
import { formatMonthLabel, plainDayLabel } from '../../../budget/money/day-labels.ts'
import { roundMoney } from '../../../budget/money/money-format.ts'
import { joinWithAnd } from '../../../budget/names/joined-names.ts'
import { nameInAnswer } from '../../../budget/names/name-in-answer.ts'
import { formatReceiptMoney } from '../../../budget/query/claims.ts'
import { accountKindMatches } from '../../../budget/query/row-choice.ts'
import { joinSentences } from '../../../budget/query/sentence-words.ts'
import { isPlan, type Worksheet } from '../../../budget/query/worksheet.ts'
import type { ChatFacts } from '../../../payloads/chat-facts.ts'
import { lastText } from '../../host/continuing.ts'
import { readBalanceSubject } from '../../reader/balance-subject.ts'
import { findCategory } from '../../reader/category-names.ts'
import { readQuestionQuery } from '../../reader/read-question.ts'
import { words } from '../../reader/wording.ts'
import { runWorksheet } from '../../worksheet/run-worksheet.ts'
import { noCashBalance } from '../../written/month-facts.ts'
import { accountsIn } from '../steps/balance-sums.ts'
import { writtenAnswer } from '../steps/facts-answer.ts'
import { nextSalary, untilPaid, whenPaid } from '../steps/pay.ts'
import type { Stage, Turn } from '../turn.ts'
import type { Answer } from '../turn-records.ts'

/** When the next pay comes, and whether the money clears a debt or lasts until then or until the month ends. */
export const moneyAhead: Stage = { name: 'moneyAhead', steps: [nextSalary, clearsDebt, untilThen] }

const clear = '(?:pay(?:ing)?|paid) (?:off|back|down)|(?:clear|settle)(?:ed|ing)?'
const ownDebt = '(?:(?:my|the|our|all|of) )*(?<debt>\\S.*?)'
const from = '(?: (?:with|from|out of|using) (?:(?:my|the|our) )?(?<source>\\S.*?))?'
const atOnce = '(?: (?:off|now|today|in full|completely|right away|at once))*'
const clearing = [
  `\\b(?:can|could) (?:i|we) (?:afford to |just |still )?(?:${clear}|pay) ${ownDebt}${from}${atOnce}[\\s?.!]*$`,
  `\\benough\\b(?:.*? (?:in|on) (?:(?:my|the|our) )?(?<source>\\S.*?))? to (?:${clear}|pay) ${ownDebt}${atOnce}[\\s?.!]*$`,
  `\\b(?:left|remains?|have|stays?)\\b.* (?:if|after|once|when) (?:(?:i|we) )?(?:${clear}) ${ownDebt}${from}${atOnce}[\\s?.!]*$`,
  `\\b(?:if|after|once|when) (?:(?:i|we) )?(?:${clear}) ${ownDebt}${from}${atOnce},? (?:what|how much)\\b.*\\b(?:left|remains?|have|stays?)\\b`,
].map((wording) => new RegExp(wording, 'i'))

/** "Do I have enough to pay off the Visa?" */
function clearsDebt(turn: Turn): Answer | null {
  const { said, context, last } = turn
  const asked = clearing.map((wording) => wording.exec(said)?.groups).find(Boolean)
  const isTold = asked && last?.query?.metric === 'balance' && pointing.test(asked.debt)
  const owed = isTold
    ? last.query!
    : asked
      ? balanceAsked(`How much do I owe on my ${asked.debt}?`, turn)
      : null
  const accounts = context.budgetFactsFor()?.accounts
  if (!asked || !owed || !accounts) return null
  const names = accountsIn(owed, turn)
  const debts = accounts.filter(({ name, kind }) => names.includes(name) && !accountKindMatches(kind, 'cash'))
  if (debts.length === 0 || debts.length < names.length) return null
  const source = asked.source && balanceAsked(`What is my ${asked.source} balance?`, turn)
  if (source === null) return null
  const sources = source && accountsIn(source, turn)
  const held = accounts.filter(
    ({ name, kind }) => accountKindMatches(kind, 'cash') && (!sources || sources.includes(name)),
  )
  const listed = (of: typeof accounts) => joinWithAnd(of.map(({ name }) => nameInAnswer(name)))
  const answer = writtenAnswer(() => {
    if (held.length === 0) return noCashBalance
    const [cash, due] = [total(held), Math.abs(total(debts))]
    const left = roundMoney(cash - due)
    const end = `${formatReceiptMoney(Math.abs(left), 'remaining')} would be ${left < 0 ? 'missing' : 'left'}`
    return joinSentences([
      howMuch.test(said) ? `${end}.` : `${left < 0 ? 'No' : 'Yes'}: ${end}.`,
      `${formatReceiptMoney(due, 'balance')} is owed on ${listed(debts)}, and ${formatReceiptMoney(cash, 'balance')} is in ${listed(held)}.`,
    ])
  })
  return { ...answer, state: runWorksheet(owed, context.runQuery).state }
}

const howMuch = words('what|how much')

/** A question for balances as a worksheet; null where it names what is no account. */
function balanceAsked(question: string, { plan }: Turn): Worksheet | null {
  const worksheet = readQuestionQuery(question, plan)
  const subject = readBalanceSubject(question, plan)
  return worksheet?.metric === 'balance' && (!subject || subject.is === 'account') ? worksheet : null
}

function total(of: ChatFacts['accounts']): number {
  return roundMoney(of.reduce((sum, { balance }) => sum + balance, 0))
}

const enough = words('enough', 'last|lasts|make it|get by|get through|suffice|sufficient|run out')
const thenWord = words('(until|till|til|by) then')
const pointing = words('that|this(?! month)|it|both(?! \\S+ )|them|those')
const restOfMonth = words('(for)? the rest of (the|this) month')
const willBe = words("will|i'll|we'll|would|going to|gonna|is|do (i|we) have")
const stays = words('left|remains?|remaining|have|enough')
const otherAims = words(
  'usually|normally|on average|each|every|did|was|were|how long|budgets?|plan|planned|targets?|spend|spent|cost|pay for',
)

function untilThen(turn: Turn): Answer | null {
  const { said, plan, context, history, last } = turn
  const month = monthOf(context.todayIso)
  const isEnough = enough.test(said)
  // "Will it be enough until then?" behind the day of the next salary.
  const before = thenWord.test(said) ? (lastText(history, 'user') ?? '') : ''
  const isUntilPay = isEnough && (untilPaid.test(said) || whenPaid.test(before))
  const [name] = formatMonthLabel(month).split(' ')
  const isUntilEnd =
    restOfMonth.test(said) ||
    new RegExp(`\\bend of (?:the |this )?(?:month|${name})\\b|\\bmonth['’]?s end\\b`, 'i').test(said)
  if (!isUntilPay && !(isUntilEnd && willBe.test(said) && (isEnough || stays.test(said)))) return null
  // "Is that enough for the rest of the month?" behind what is left for groceries
  if (last?.query && isPlan(last.query) && pointing.test(said)) return null
  if (otherAims.test(said) || findCategory(said.toLowerCase(), plan)) return null
  const facts = context.budgetFactsFor()
  if (!facts) return null
  const payday = isUntilPay ? context.nextPay()?.date : undefined
  return writtenAnswer(() => moneyUntil(turn, facts, { payday, isEnough, lacksPay: isUntilPay && !payday }))
}

function moneyUntil(
  { context }: Turn,
  { accounts }: ChatFacts,
  { payday, isEnough, lacksPay }: { payday?: string; isEnough: boolean; lacksPay: boolean },
): string {
  const held = accounts.filter(({ kind }) => accountKindMatches(kind, 'cash'))
  if (held.length === 0) return noCashBalance
  const cards = accounts.filter(({ kind, balance }) => kind === 'credit' && balance !== 0)
  const [cash, owed] = [total(held), Math.abs(total(cards))]
  const today = context.todayIso
  // The rent of that day is paid from the new salary.
  const until = payday ? [addDays(payday, -1), today].sort()[1] : monthEnd(monthOf(today))
  const needed = context.likelyNeeded(until)
  const left = cash - needed
  const day = payday ? 'by then' : `on ${plainDayLabel(until)}`
  const verdict =
    left < 0
      ? 'No'
      : left < owed
        ? 'Yes, as long as the cards are not paid'
        : 'Yes, as far as your ledger shows'
  const end =
    left < 0
      ? `about ${formatReceiptMoney(-left, 'remaining', { rounded: true })} would be missing ${day}`
      : `about ${formatReceiptMoney(left, 'remaining', { rounded: true })} would be left ${day}`
  return joinSentences([
    lacksPay && 'No salary comes on a schedule in your ledger, so this looks at the end of the month.',
    isEnough ? `${verdict}: ${end}.` : `${end[0].toUpperCase()}${end.slice(1)}.`,
    payday && `Your next salary is likely around ${plainDayLabel(payday)}.`,
    `Your checking and savings balances come to ${formatReceiptMoney(cash, 'balance')}.`,
    needed >= 1 &&
      `Until then about ${formatReceiptMoney(needed, 'spend', { rounded: true })} is likely to be spent.`,
    owed > 0
      ? `Not counted: the ${formatReceiptMoney(owed, 'balance')} owed on ${joinWithAnd(cards.map(({ name }) => nameInAnswer(name)))}, and what still comes in.`
      : 'What still comes in is not counted.',
  ])
}
