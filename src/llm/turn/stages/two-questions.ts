import { isFromLedger } from '../finish.ts'
import type { Reply, Stage, Turn } from '../turn.ts'

/** "How much is in checking and what is still due?" is answered in two parts: one reader would tell a half as the whole. */
export const twoQuestions: Stage = { name: 'twoQuestions', steps: [eachByItself] }

const asking = '(?:what|when|where|who|which|how (?:much|many|often|long))'
const verb = '(?:is|are|was|were|did|do|does|has|have|will|would|can|could|came|went)'
const second = new RegExp(
  `^\\W*(?<one>(?:and |so |ok )?(?:${asking}|is|are|do|does|did|am)\\b.*[\\p{L}\\p{N})])[,;?]*\\s+and (?:also |then )?(?<two>${asking}(?:['’]s| (?:\\S+ ){0,3}?${verb}| (?:on|at|for))\\b.*)$`,
  'isu',
)

async function eachByItself(turn: Turn): Promise<Reply | null> {
  const { one, two } = second.exec(turn.said)?.groups ?? {}
  if (one === undefined || two === undefined) return null
  const { finished: first } = await turn.anew(`${one}?`, turn.history)
  if (!isFromLedger(first)) return null
  const told = [...turn.history, { role: 'user', text: `${one}?` } as const, ...first.newTurns]
  const { finished: other } = await turn.anew(two, told)
  if (!isFromLedger(other)) return null
  // "What did I spend, and on what?" has the sum again in its second answer.
  const before = other.text.startsWith(first.text)
    ? ''
    : first.text + first.tables + (/\n/.test(first.text + first.tables) ? '\n\n' : ' ')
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
