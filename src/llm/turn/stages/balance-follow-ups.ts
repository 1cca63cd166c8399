import { withLoanNamed } from '../../reader/loan-names.ts'
import { readQuestionQuery } from '../../reader/read-question.ts'
import { whole, words } from '../../reader/wording.ts'
import { timeIn } from '../../worksheet/named-time.ts'
import { runWorksheet } from '../../worksheet/run-worksheet.ts'
import { accountsIn, moreAccounts } from '../steps/balance-sums.ts'
import type { Reply, Stage, Turn } from '../turn.ts'
import type { Answer } from '../turn-records.ts'

/** What follows a balance and no other figure: more accounts to it, what went on the card. */
export const balanceFollowUps: Stage = {
  name: 'balanceFollowUps',
  when: ({ last }) => last?.query?.metric === 'balance' && !last.pending,
  steps: [inPlainWords, allBalances, moreAccounts, spentOnIt],
}

const lastPayment = whole(
  '(and|so|ok)* (when|how much|what) (is|was) (the|my) (last|latest|newest) payment( (on|to) (it|that))?[?.!]*',
  '(and|so|ok)* when did (i|we) last (pay|pay off) (it|that|this)( off)?[?.!]*',
  '(and|so|ok)* (how much|what) did (i|we) (last)? pay (on|off|towards?|to) (it|that|this) last( time)?[?.!]*',
)
const howLong = whole(
  '((and|so|ok|then) )*how (long|many (months|years)) (is|does|will|would|are)? (that|it|this)? (still)? (take|left|to go|be)? (at (that|this) rate)?[?.!]*',
)
const paidOnIt = whole(
  '(?<paid>(and|so|ok|then)* (how much|how many|what) [^?]*? (pay|paid|paying|payments?)( (have|did|do) (i|we) (make|made))?( (so far|already|(an?|per|each|every) (month|year)))*)( (on|for|towards?) (it|that|this))?(?<time>( (so far|already|(an?|per|each|every) (month|year)))*)[?.!]*',
)

function inPlainWords(turn: Turn): Promise<Reply> | null {
  const { said, plan, history } = turn
  const [name, another] = accountsIn(turn.last!.query!, turn)
  if (name !== undefined && another === undefined) {
    // "When was the last payment?" behind what is owed on a card
    if (lastPayment.test(said)) return turn.anew(`When did I last pay my ${name}?`, history)
    const { paid, time } = paidOnIt.exec(said)?.groups ?? {}
    const isLoan = plan.accountKinds[name] === 'loan'
    if (isLoan && howLong.test(said)) return turn.anew(`When is my ${name} paid off?`, [])
    if (isLoan && paid) return turn.anew(`${paid}${time} on my ${name}`, [])
  }
  const plain = went.test(said) ? said : withLoanNamed(said, plan)
  return plain === said ? null : turn.anew(plain, history)
}

const allAccounts = whole(
  '(and|so|ok|but|then|what about|how about|in|on)* (all|every) (of)? (my|our|the)? accounts? [?.!]*',
)

/** "And all accounts?" behind some of them */
function allBalances({ question, plan, context }: Turn): Answer | null {
  const worksheet = allAccounts.test(question) ? readQuestionQuery('What are my balances?', plan) : null
  return worksheet && { ...runWorksheet(worksheet, context.runQuery), readAs: '' }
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
