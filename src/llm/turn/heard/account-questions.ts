/*
 * Turns a message about accounts into full questions with the names filled in, such as "How much
 * is left on my Visa?". It first settles which cards, loans, savings and checking accounts are
 * meant, then lets word patterns and the kind of ask decide which questions are made of them. Some
 * questions need a look at the data first: who was in the newest of some rows, or what an account
 * holds. Nothing is answered here, and a message that fits no pattern gives an empty list.
 */
import { formatAmount } from '../../../budget/money/money-format.ts'
import { moneyMentions } from '../../../budget/money/money-text.ts'
import { joinWithAnd } from '../../../budget/names/joined-names.ts'
import { plainTotal, type Worksheet, withoutComparison } from '../../../budget/query/worksheet.ts'
import { lastText } from '../../host/continuing.ts'
import type { Ask } from '../../host/message-reader.ts'
import { accountsThatAre, accountsWithMoney, kindsInText } from '../../reader/account-kinds.ts'
import { words } from '../../reader/wording.ts'
import { type AskedKind, askedKindsIn, isPartOfPay, worksheetOfKind } from '../../worksheet/asked-kinds.ts'
import { toldRow } from '../../worksheet/told-part.ts'
import { accountsIn } from '../steps/balance-sums.ts'
import type { Turn } from '../turn.ts'
import { newest } from './measures-meant.ts'
import { inPlainWords, withoutPlace } from './plain-words.ts'
import { amountsIn } from './sums-meant.ts'
import type { Meant } from './what-is-meant.ts'

/** What the rules can tell of the accounts that are meant: of a card how much is free, of a loan how long it takes. */
export function accountQuestions(turn: Turn, meant: Meant): string[] {
  const { said, things, time, reading } = meant
  const { typed, plan, history } = turn
  const { credit: cards, loan: loans, savings, checking } = accountsMeant(turn, meant)
  const [bill] = things.map(withoutPlace).filter((name) => !plan.accounts.includes(name))
  // "And only the Visa?" asks the same of one card.
  const asked = reading.carries.includes('ask') ? `${lastText(history, 'user')} ${typed}` : typed
  const questions = [
    ...cardQuestions(cards, checking, asked, time),
    ...(bill && after.test(said) && !asksDay.has(reading.ask.is) ? [`Can I pay ${bill}`] : []),
    ...(asksEnd.test(said) ? payoffQuestions(cards, loans, amountsIn(said)) : []),
    ...(asksInterest.test(said) ? savings : []).map((name) => `What interest did my ${name} earn ${time}`),
    ...lessDebt(turn, [...cards, ...loans], meant),
    ...goalQuestion(turn, savings[0], amountsIn(said)),
    ...nextOfKind(turn, meant),
    ...(costs.test(said) ? [...checking, ...savings] : []).flatMap((account) =>
      newestPayee({ ...sumOfKind('fees'), account }, turn).map((name) => `What does ${name} cost`),
    ),
  ]
  // The questions are built without their mark. Where `time` is empty, a space is left at the end,
  // which has to go before the mark is added.
  return questions.map((question) => `${question.trim()}?`)
}

/** The accounts of each kind that the message means, or else the question before it. */
function accountsMeant({ typed, last, plan }: Turn, { things, near, said }: Meant) {
  // "Rent/Mortgage" is no loan.
  const named = [...things, ...near].filter((name) => !plan.categories.includes(withoutPlace(name)))
  const isOfCategory = last?.query?.scope.kind === 'category'
  const texts = [
    [said, ...named].join(' '),
    typed,
    last?.query && !isOfCategory ? inPlainWords(last.query) : '',
  ]
  return Object.fromEntries(
    kindsInText.map(([wording, kind]) => {
      const all = accountsThatAre(kind, plan)
      // The texts go from the message to the question before it, and the first that gives any
      // account wins, for each kind on its own: the card may come from the message and the loan
      // from the last question. A text that holds account names gives just those; one with only
      // the wording of the kind gives all accounts of that kind.
      const meant = texts.map((text) => {
        const found = all.filter((name) => text.includes(name))
        return found.length > 0 || !wording.test(text) ? found : all
      })
      return [kind, meant.find((names) => names.length > 0) ?? []] as const
    }),
  )
}

/**
 * One card is asked about by its name, several together as "credit cards", except for the day of
 * payment, which is asked for each card. Paying from checking is asked only if exactly one
 * checking account is meant, as otherwise it would be open which one pays.
 */
function cardQuestions(cards: string[], checking: string[], said: string, time: string): string[] {
  const isOne = cards.length === 1
  const card = isOne ? cards[0] : 'credit cards'
  if (cards.length === 0) return []
  return [
    ...(asksRoom.test(said) ? [`How much is left on my ${card}`] : []),
    ...(asksPayment.test(said)
      ? [`What was the last card payment${isOne ? ` on my ${card}` : ''} ${time}`]
      : []),
    // "And the credit card on the same day?" behind the rent
    ...(asksWhen.test(said) && (asksPayment.test(said) || toCome.test(said))
      ? cards.map((name) => `When is my ${name} taken from the bank next`)
      : []),
    ...(asksRoom.test(said) && !isOne ? ['How much of my credit limits have I used'] : []),
    ...(asksPayment.test(said) && checking.length === 1
      ? [`Can I pay off my ${card} from my ${checking[0]}`]
      : []),
  ]
}

/**
 * A loan is asked about even without an amount, a card only with one. A card, a loan and the
 * amount 200 give three questions: the loan's end, and how long each of the two takes at 200.
 */
function payoffQuestions(cards: string[], loans: string[], amounts: number[]): string[] {
  const debts = [...cards, ...loans]
  return [
    ...loans.map((name) => `When is my ${name} paid off`),
    ...debts.flatMap((name) =>
      amounts.map((amount) => `How long to pay off my ${name} at ${formatAmount(amount)} a month`),
    ),
  ]
}

/** "And after subtracting everything I owe?" behind what there is */
function lessDebt(turn: Turn, debts: string[], { reading }: Meant): string[] {
  const { last, plan } = turn
  const told = last?.query?.metric === 'balance' ? accountsIn(last.query, turn) : []
  const held = joinWithAnd(told.filter((name) => accountsWithMoney(plan).includes(name)))
  const isAsked = [reading.ask, ...reading.otherAsks].some(({ is }) => is === 'debt')
  return held && isAsked
    ? [`What do I have in ${held} minus what I owe on ${joinWithAnd(debts) || 'my debts'}`]
    : []
}

/** "When is the next loan payment?", and "when does the next one come?" behind the interest that was told */
function nextOfKind(turn: Turn, { said, reading }: Meant): string[] {
  const [named] = askedKindsIn(said, turn.plan)
  // When the next pay comes has its own question.
  if (!asksDay.has(reading.ask.is) || isPartOfPay(named?.kind)) return []
  const told = turn.last?.query
  // "When is the next interest coming?" may be about what is paid, or earned.
  const kinds: AskedKind[] =
    named?.kind === 'interest' ? ['interest', 'interest earned'] : [named?.kind ?? []].flat()
  // A kind named in the message goes before the rows told last. Interest gives two sums, so up to
  // two payees are asked about.
  const rows = named ? kinds.map(sumOfKind) : told?.rows ? [told] : []
  return rows
    .flatMap((each) => newestPayee(each, turn))
    .map((name) => `When is the next payment to ${name} due`)
}

function sumOfKind(kind: AskedKind): Worksheet {
  return worksheetOfKind(kind, plainTotal('spend', { kind: 'all' }, { kind: 'all' }))
}

/** Who took the newest of some rows, or paid it. */
function newestPayee(rows: Worksheet, { context: { runQuery } }: Turn): string[] {
  // The order matters: the period set last replaces that of the rows told, so the newest row is
  // looked for in all time and not just in the month of the last answer.
  const last: Worksheet = {
    ...withoutComparison(rows),
    ...newest,
    aggregate: 'total',
    period: { kind: 'all' },
  }
  const name = toldRow(last, runQuery)?.merchant
  // Without a merchant the list is empty, and the callers' `flatMap` then makes no question.
  return name ? [name] : []
}

/** "When do I have 15,000 if I go on like this?" */
function goalQuestion({ history, context }: Turn, account: string | undefined, amounts: number[]): string[] {
  const [told] = moneyMentions(lastText(history, 'assistant') ?? '')
  // The highest amount is the goal and the next one the monthly rate. With 15,000 in the message,
  // 500 told before and 3,000 held, it asks how many months of saving 500 lead from 3,000 to
  // 15,000.
  const [goal, rate] = [...amounts, told?.value ?? 0].toSorted((one, other) => other - one)
  const held = context.budgetFactsFor()?.accounts.find(({ name }) => name === account)?.balance ?? 0
  // The rate is undefined when the message has no amount. `!(rate > 0)` catches that as well as
  // zero, which `rate <= 0` would not.
  if (held <= 0 || goal <= held || !(rate > 0)) return []
  return [
    `I have ${formatAmount(held)}. If I save ${formatAmount(rate)} a month, how many months until I have ${formatAmount(goal)}`,
  ]
}

const asksDay: ReadonlySet<Ask> = new Set(['when', 'due'])
const costs = words('costs?|charges?|fees?|takes?|price')
const after = words('after|once|when|if')
const asksRoom = words(
  'left|open|room|limits?|free|available|us(e|ed|ing)|utili[sz]\\w+|percent\\w*|still|max\\w*',
)
const asksPayment = words(
  'pa(y|ys|id|ying)|payments?|t(ake|akes|aken|ook)|debit\\w*|withdraw\\w*|bills?|collect\\w*',
)
const asksWhen = words('when|(what|which|same) (day|date)|next|due')
const toCome = words('will|next|due|same (day|date)')
const asksEnd = words('how (long|many|soon)|when|until|till?|months?|years?|done|gone')
const asksInterest = words('interest|earn\\w*|yields?')
