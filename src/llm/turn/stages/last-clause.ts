import { isNamedMerchant } from '../../../budget/query/worksheet.ts'
import { isAboutEverything, readScope } from '../../reader/scope.ts'
import { changesQuestion } from '../../reader/spoken-text.ts'
import { askedKindIn } from '../../worksheet/asked-kinds.ts'
import { hasExclusion } from '../../worksheet/left-out.ts'
import { namesTime } from '../../worksheet/named-time.ts'
import { isFromLedger } from '../finish.ts'
import { isNarrow } from '../steps/whole-question.ts'
import type { Reply, Stage, Turn } from '../turn.ts'

/**
 * "Hey, the little one's finally asleep, how much did we pay the kita?": where a message cannot be read as a whole, its last
 * part may be all that it asks.
 */
export const lastClause: Stage = { name: 'lastClause', steps: [questionAlone] }

const questionBehind =
  /^(.*[\p{L}\p{N})'’])[,.;:!?…–-]+\s*((?:(?:so|and|but|ok|anyway)\s+)*(?:how|what|when|where|which|who|did|do|does|is|are|am|was|were|have|has|any)\b[^,.;]*)$/isu

async function questionAlone(turn: Turn): Promise<Reply | null> {
  const { said, plan, history } = turn
  const [, before, asked] = questionBehind.exec(said) ?? []
  if (before === undefined || saysMore(before, turn)) return null
  const reply = await turn.anew(asked, history)
  const query = reply.finished.state?.query
  // What was passed over could be a name that the ledger lacks: only a question with a thing of its own stands alone.
  const isKnown =
    query !== undefined && (!isNamedMerchant(query.scope) || Boolean(query.scope.members?.length))
  return isFromLedger(reply.finished) && isKnown && (isNarrow(query) || namesTime(asked, plan)) ? reply : null
}

/** Whether a part names a thing, a time or a number, or bounds what is asked. */
function saysMore(text: string, { plan }: Turn): boolean {
  return (
    /\d/.test(text) ||
    changesQuestion.test(text) ||
    hasExclusion(text) ||
    namesTime(text, plan) ||
    askedKindIn(text, plan) !== null ||
    !isAboutEverything(readScope(text.toLowerCase(), plan, text))
  )
}
