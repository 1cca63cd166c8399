import { isState } from '../../../budget/query/worksheet.ts'
import { namesTime } from '../../worksheet/named-time.ts'
import { timeAtEnd } from '../../worksheet/thing-lists.ts'
import { isFromLedger } from '../finish.ts'
import { withoutRepeats } from '../steps/joined-answers.ts'
import type { Reply, Stage, Turn } from '../turn.ts'

/** "How much is in checking and what is still due?" is answered in two parts: one reader would tell a half as the whole. */
export const twoQuestions: Stage = { name: 'twoQuestions', steps: [eachByItself] }

const asking = '(?:what|when|where|who|which|how (?:much|many|often|long))'
const verb = '(?:is|are|was|were|did|do|does|has|have|will|would|can|could|came|went)'
// "How much cash did I take out in May, and how many times?"
const short =
  '(?:how many times|how often|how much|(?:the )?total)(?: in total| altogether| in all)?[\\s?.!]*'
const second = new RegExp(
  `^\\W*(?<one>(?:and |so |ok )?(?:${asking}|is|are|do|does|did|am)\\b.*[\\p{L}\\p{N})])[,;?]*\\s+and (?:also |then )?(?<two>${asking}(?:['’]s| (?:\\S+ ){0,3}?${verb}| (?:on|at|for))\\b.*|${short})$`,
  'isu',
)

async function eachByItself(turn: Turn): Promise<Reply | null> {
  const { one, two } = second.exec(turn.said)?.groups ?? {}
  if (one === undefined || two === undefined) return null
  const { finished: first } = await firstAnswer(turn, one, two)
  if (!isFromLedger(first)) return null
  const history = [...turn.history, { role: 'user', text: `${one}?` } as const, ...first.newTurns]
  const { finished: other } = await turn.anew(two, history)
  if (!isFromLedger(other)) return null
  // "What did I spend, and on what?" has the sum again in its second answer.
  const text = other.text.startsWith(first.text) ? '' : withoutRepeats(first.text, [other.text])
  const told = text && text + first.tables
  const before = told && told + (told.includes('\n') ? '\n\n' : ' ')
  return {
    finished: {
      ...other,
      text: before + other.text,
      results: [...(first.results ?? []), ...(other.results ?? [])],
      claims: [...(first.claims ?? []), ...(other.claims ?? [])],
      newTurns: [...first.newTurns, ...other.newTurns],
    },
  }
}

/** "What came in and what went out in April?" names the time of both at the end, but for a balance, which has none. */
async function firstAnswer(turn: Turn, one: string, two: string): ReturnType<Turn['anew']> {
  const { history, plan } = turn
  const answer = await turn.anew(`${one}?`, history)
  const { time } = timeAtEnd(two.replace(/[\s?.!]+$/, ''), plan)
  const query = answer.finished.state?.query
  return time === null || namesTime(one, plan) || !query || isState(query)
    ? answer
    : turn.anew(`${one} ${time}?`, history)
}
