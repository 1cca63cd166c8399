import { accountKindMatches } from '../../../budget/query/row-choice.ts'
import { withLoanNamed } from '../../reader/loan-names.ts'
import { readQuestionQuery } from '../../reader/read-question.ts'
import { whole, words } from '../../reader/wording.ts'
import { timeIn } from '../../worksheet/named-time.ts'
import { runWorksheet } from '../../worksheet/run-worksheet.ts'
import { accountsIn, afterPayingOff, moreAccounts } from '../steps/balance-sums.ts'
import type { Reply, Stage, Turn } from '../turn.ts'
import type { Answer } from '../turn-records.ts'

/** What follows a balance and no other figure: more accounts to it, what went on the card. */
export const balanceFollowUps: Stage = {
  name: 'balanceFollowUps',
  when: ({ last }) => last?.query?.metric === 'balance' && !last.pending,
  steps: [inPlainWords, heldMoney, moreAccounts, afterPayingOff, owedOnIt, spentOnIt],
}

const ownPayment = whole(
  "(and|so|ok)* (what's|whats|what is|how much is|how high is) (the|my) (monthly)? payment[?.!]*",
)
const lastPayment = whole(
  '(and|so|ok)* (when|how much|what) (is|was) (the|my) (last|latest|newest) payment( (on|to) (it|that))?[?.!]*',
  '(and|so|ok)* when did (i|we) last (pay|pay off) (it|that|this)( off)?[?.!]*',
  '(and|so|ok)* (how much|what) did (i|we) (last)? pay (on|off|towards?|to) (it|that|this) last( time)?[?.!]*',
)
const limitOfIt = whole(
  "((and|so|ok),? )*(what is|what's|whats|how (high|much) is|what about)? (the|its|my)? (credit)? limit( (on|of) (it|that))?[?.!]*",
)
const ofAll = /\bof (?:the|my|our) (?:debts?|balances?|total|sum)\b/i

const howLong = whole(
  '((and|so|ok|then) )*how (long|many (months|years)) (is|does|will|would|are)? (that|it|this)? (still)? (take|left|to go|be)? (at (that|this) rate)?[?.!]*',
)
/** A loan has a payment each month, and no average. */
const eachMonth = whole('(and|so|ok)* (how much|what) (is (it|that))? (a|per|each|every) month[?.!]*')
const paidOnIt = whole(
  '(?<paid>(and|so|ok|then)* (how much|how many|what) [^?]*? (pay|paid|paying|payments?)( (have|did|do) (i|we) (make|made))?( (so far|already|(an?|per|each|every) (month|year)))*)( (on|for|towards?) (it|that|this))?(?<time>( (so far|already|(an?|per|each|every) (month|year)))*)[?.!]*',
)

/** "How much of the debt is the car?" */
function inPlainWords(turn: Turn): Promise<Reply> | null {
  const { said, plan, history } = turn
  const [name, another] = accountsIn(turn.last!.query!, turn)
  if (name !== undefined && another === undefined) {
    // "When was the last payment?" behind what is owed on a card
    if (lastPayment.test(said)) return turn.anew(`When did I last pay my ${name}?`, history)
    if (plan.accountKinds[name] === 'credit' && limitOfIt.test(said))
      return turn.anew(`What is the limit on my ${name}?`, [])
    const { paid, time } = paidOnIt.exec(said)?.groups ?? {}
    const isLoan = plan.accountKinds[name] === 'loan'
    if (isLoan && ownPayment.test(said)) return turn.anew(`How much do I pay on my ${name} a month?`, [])
    if (isLoan && howLong.test(said)) return turn.anew(`When is my ${name} paid off?`, [])
    if (isLoan && eachMonth.test(said)) return turn.anew(`How much do I pay a month on my ${name}?`, history)
    if (paid && isLoan) return turn.anew(`${paid}${time} on my ${name}`, [])
  }
  const plain = went.test(said) ? said : withLoanNamed(said.replace(ofAll, 'of that'), plan)
  return plain === said ? null : turn.anew(plain, history)
}

const otherAccounts: readonly [said: RegExp, question: string][] = [
  [whole('(and|so|ok|but|then)* how much (money|cash) [?.!]*'), 'How much cash do I have?'],
  [
    whole(
      '(and|so|ok|but|then|what about|how about|in|on)* (all|every) (of)? (my|our|the)? accounts? [?.!]*',
    ),
    'What are my balances?',
  ],
]

/** "And how much money?" behind what is owed, "and all accounts?" behind some of them */
function heldMoney({ question, plan, context }: Turn): Answer | null {
  const asked = otherAccounts.find(([said]) => said.test(question))?.[1]
  const worksheet = asked === undefined ? null : readQuestionQuery(asked, plan)
  return worksheet && { ...runWorksheet(worksheet, context.runQuery), readAs: '' }
}

const owing = whole(
  '(and|so|ok|then)* (how much|what) (do|is) (i|we)? (still)? (owe|owed|owing) (now)? (on)? (it|that|them|there|this) (now)? [?.!]*',
)

/** "What do I owe on it?" behind what is left of a limit. */
function owedOnIt(turn: Turn): Answer | null {
  const { question, last, plan, context } = turn
  if (!owing.test(question)) return null
  const names = accountsIn(last!.query!, turn)
  // What is in checking is owed by nobody.
  return names.every((name) => accountKindMatches(plan.accountKinds[name], 'debt'))
    ? { ...runWorksheet(last!.query!, context.runQuery), readAs: '' }
    : null
}

const went = words('spend|spent|went|gone|charged?|bought|buy|purchases?|transactions?|put on|used?')
const onIt = words('(on|with|from) (it|them|that|this|there|those)( card| account)?')

/** "What went on it in June?" */
function spentOnIt(turn: Turn): Answer | null {
  const { question, plan, last, context } = turn
  if (!went.test(question) || !onIt.test(question)) return null
  const [name, another] = accountsIn(last!.query!, turn)
  if (name === undefined || another !== undefined) return null
  const { period, months } = timeIn(question, plan)
  const asked = question
    .replace(onIt, () => `on my ${name}`)
    .replace(/\bwhat went\b/i, 'how much did I spend')
  const worksheet = readQuestionQuery(asked, plan)
  if (months || !worksheet || worksheet.metric === 'balance') return null
  const isOfAccount =
    worksheet.account === name || (worksheet.scope.kind === 'account' && worksheet.scope.name === name)
  return isOfAccount ? { ...runWorksheet({ ...worksheet, period }, context.runQuery), readAs: asked } : null
}
