import type { Worksheet } from '../../../budget/query/worksheet.ts'
import { normalizeDateWords } from '../../reader/date-words.ts'
import { readPeriod } from '../../reader/period.ts'
import { readQuestionQuery } from '../../reader/read-question.ts'
import { whole, words } from '../../reader/wording.ts'
import { checkReading } from '../../worksheet/reading-check.ts'
import { runWorksheet } from '../../worksheet/run-worksheet.ts'
import type { Stage, Turn } from '../turn.ts'
import type { Answer } from '../turn-records.ts'

/** What follows a balance and no other figure: more accounts to it, what went on the card. */
export const balanceFollowUps: Stage = {
  name: 'balanceFollowUps',
  when: ({ last }) => last?.query?.metric === 'balance' && !last.pending,
  steps: [heldMoney, moreAccounts, afterPayingOff, owedOnIt, spentOnIt],
}

const howMuchMoney = whole('(and|so|ok|but|then)* how much (money|cash) [?.!]*')

/** "And how much money?" behind what is owed */
function heldMoney({ question, plan, context }: Turn): Answer | null {
  const readAs = 'How much cash do I have?'
  const worksheet = howMuchMoney.test(question) ? readQuestionQuery(readAs, plan) : null
  return worksheet && { ...runWorksheet(worksheet, context.runQuery), readAs }
}

/** "Plus the car loan" */
function moreAccounts(turn: Turn): Answer | null {
  const [, phrase] = adding.exec(turn.question) ?? addingToo.exec(turn.question) ?? []
  const worksheet = phrase === undefined ? null : balanceOf(phrase, turn)
  return worksheet && together(turn, [turn.last!.query!, worksheet])
}

const adding =
  /^\s*(?:(?:and|ok|okay|now|then|so)\s+)*(?:plus|add|adding|including|include|with|along with|together with|and also)\s+(?:in\s+)?(\S.*?)(?:\s+(?:too|as well|in|to (?:it|that)))?[\s?.!]*$/i

const addingToo = /^\s*(?:and\s+)?(\S.*?)[\s,]+(?:too|as well|on top|included)[\s?.!]*$/i

/** The balance of the accounts that a phrase names, and of nothing else. */
function balanceOf(phrase: string, { plan }: Turn): Worksheet | null {
  const question = `What is my ${phrase.replace(/^(?:my|our|the)\s+/i, '')} balance?`
  const worksheet = readQuestionQuery(question, plan)
  if (worksheet?.metric !== 'balance' || worksheet.pick || worksheet.ranked) return null
  const { scope, accountKind, account, among } = worksheet
  const isNarrow = scope.kind === 'account' || accountKind || account || among?.kind === 'account'
  return isNarrow && checkReading(question, worksheet, plan).length === 0 ? worksheet : null
}

/** The accounts of several answers in one. */
export function together({ context }: Turn, worksheets: readonly Worksheet[]): Answer | null {
  const names = new Set(worksheets.flatMap((each) => accountsIn(each, context.runQuery)))
  if (names.size < 2) return null
  const {
    scope: _,
    account: _account,
    accountKind: _kind,
    pick: _pick,
    ranked: _ranked,
    ...rest
  } = worksheets[0]
  const worksheet: Worksheet = {
    ...{ ...rest, scope: { kind: 'all' }, groupBy: 'none' },
    among: { kind: 'account', names: [...names] },
  }
  return { ...runWorksheet(worksheet, context.runQuery), readAs: 'What are my balances?' }
}

/** The accounts that an answer told. */
export function accountsIn(worksheet: Worksheet, runQuery: Turn['context']['runQuery']): string[] {
  const answer = runQuery(worksheet)
  return answer.error === undefined ? answer.result.rows.map(({ label }) => label) : []
}

const payingOff = words(
  '(if|after|once|when) (i|we)? (pay|paid|paying|clear|cleared|settle|settled) (\\S+ ){0,3}(off|it|them|all|everything|that)',
  'less what (i|we) owe',
)
const staying = words('stays?|left|remains?|have|over')

/** "What stays if I pay it all off?": what was told last, with the balances told before it. */
function afterPayingOff(turn: Turn): Answer | null {
  if (!payingOff.test(turn.question) || !staying.test(turn.question)) return null
  const told = turn.history.flatMap(({ state }) => (state?.query ? [state.query] : [])).toReversed()
  const end = told.findIndex(({ metric }) => metric !== 'balance')
  const balances = end < 0 ? told : told.slice(0, end)
  return balances.length > 1 ? together(turn, balances.slice(0, 2)) : null
}

const owing = whole(
  '(and|so|ok|then)* (how much|what) (do|is) (i|we)? (still)? (owe|owed|owing) (on)? (it|that|them|there|this) [?.!]*',
)

/** "What do I owe on it?" behind what is left of a limit. */
function owedOnIt({ question, last, context }: Turn): Answer | null {
  return owing.test(question) ? { ...runWorksheet(last!.query!, context.runQuery), readAs: '' } : null
}

const went = words('spend|spent|went|gone|charged?|bought|buy|purchases?|transactions?|put on|used?')
const onIt = words('(on|with|from) (it|them|that|this|there|those)( card| account)?')

/** "What went on it in June?" */
function spentOnIt(turn: Turn): Answer | null {
  const { question, plan, last, context } = turn
  if (!went.test(question) || !onIt.test(question)) return null
  const [name, another] = accountsIn(last!.query!, context.runQuery)
  if (name === undefined || another !== undefined) return null
  const { period, months } = readPeriod(normalizeDateWords(question.toLowerCase()), plan)
  const asked = question
    .replace(onIt, () => `on my ${name}`)
    .replace(/\bwhat went\b/i, 'how much did I spend')
  const worksheet = readQuestionQuery(asked, plan)
  if (months || !worksheet || worksheet.metric === 'balance') return null
  const isOfAccount =
    worksheet.account === name || (worksheet.scope.kind === 'account' && worksheet.scope.name === name)
  return isOfAccount ? { ...runWorksheet({ ...worksheet, period }, context.runQuery), readAs: asked } : null
}
