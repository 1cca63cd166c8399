import { readQuestionQuery } from '../../reader/read-question.ts'
import { whole, words } from '../../reader/wording.ts'
import { runWorksheet } from '../../worksheet/run-worksheet.ts'
import { accountsIn, moreAccounts } from '../steps/balance-sums.ts'
import type { Reply, Stage, Turn } from '../turn.ts'
import type { Answer } from '../turn-records.ts'

/** What follows a balance and no other figure: more accounts to it, what went on the card. */
export const balanceFollowUps: Stage = {
  name: 'balanceFollowUps',
  when: ({ last }) => last?.query?.metric === 'balance' && !last.pending,
  steps: [allBalances, moreAccounts, lastPayment, spentOnIt],
}

const allAccounts = whole(
  '(and|so|ok|but|then|what about|how about|in|on)* (all|every) (of)? (my|our|the)? accounts? [?.!]*',
)

/** "And all accounts?" behind some of them */
function allBalances({ question, plan, context }: Turn): Answer | null {
  const worksheet = allAccounts.test(question) ? readQuestionQuery('What are my balances?', plan) : null
  return worksheet && { ...runWorksheet(worksheet, context.runQuery), readAs: '' }
}

const went = words('spend|spent|went|gone|charged?|bought|buy|purchases?|transactions?')
const pays = words('pay|paid|paying')
const onIt = words('(on|with|from|for|towards) (it|them|that|this|there|those)( card| account| loan)?')

const howLong = words('how (long|many (months|years)) [^?]*(take|left|to go|rate)')

const lastOne = /\b(last|latest|most recent) payments?\b/i

/** "When was the last payment?" behind what is owed: the newest charge on a card is none. */
function lastPayment(turn: Turn): Promise<Reply> | null {
  const { question, last, plan } = turn
  if (!lastOne.test(question)) return null
  const names = accountsIn(last!.query!, turn)
  const isOwed = (kind: string) => names.length > 0 && names.every((name) => plan.accountKinds[name] === kind)
  if (isOwed('loan')) return turn.anew('What was the last loan payment?', [])
  const card = names.length === 1 ? ` on my ${names[0]}` : ''
  return isOwed('credit') ? turn.anew(`What was the last card payment${card}?`, []) : null
}

/** "What went on it in June?", "how much do I pay a month for it?", "how many months is that at that rate?" */
function spentOnIt(turn: Turn): Promise<Reply> | null {
  const { question, last, plan } = turn
  const [name, another] = accountsIn(last!.query!, turn)
  if (name === undefined || another !== undefined) return null
  const isLoan = plan.accountKinds[name] === 'loan'
  if (isLoan && howLong.test(question)) return turn.anew(`When is my ${name} paid off?`, [])
  // What is paid on a card is no purchase.
  if (!onIt.test(question) || !(isLoan ? pays : went).test(question)) return null
  const asked = question.replace(onIt, () => `on my ${name}`)
  return turn.anew(asked.replace(/\bwhat went\b/i, 'how much did I spend'), [])
}
