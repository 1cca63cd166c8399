import { formatMonthLabel } from '../../../budget/money/day-labels.ts'
import { words } from '../../reader/wording.ts'
import { namesTime } from '../../worksheet/named-time.ts'
import { accountOf } from '../../worksheet/with-thing.ts'
import type { Reply, Turn } from '../turn.ts'
import type { TurnState } from '../turn-records.ts'
import { askWith } from './pointing-names.ts'

const ofCard = words(
  'limits?|left|due|owe|owed|owing|balance|available|(how much|what) (is|.s) on|pay|paid|payments?',
)
const theCard = words(
  'it|that( card| account)?(?! (payment|charge|one|month|fee)\\b)|this (card|account)|the card|there',
)

/** "How much interest did that card cost me?" */
const chargedOnCard = words('(interest|fees?)\\b.*\\b(that|this) card')

/** "What's the limit on it?" behind what a card cost asks for no spending. */
export function ofToldCard(turn: Turn): Promise<Reply | null> | null {
  const { said, last, plan } = turn
  const isCharged = chargedOnCard.test(said)
  const name = last && (cardTold(last) ?? (isCharged && last.query ? accountOf(last.query) : undefined))
  if (
    !name ||
    !(isCharged || ofCard.test(said)) ||
    !theCard.test(said) ||
    plan.accountKinds[name] !== 'credit'
  )
    return null
  const asked = said.replace(theCard, () => `my ${name}`)
  // "Did I pay it?" behind what was spent in May means that month.
  const { period } = last.query!
  const isOfMonth = period.kind === 'month' && hasPaid.test(said) && !namesTime(said, plan)
  return askWith(
    turn,
    isOfMonth ? `${asked.replace(/[\s?.!]+$/, '')} in ${formatMonthLabel(period.month)}?` : asked,
  )
}

const hasPaid = words('(did|have) (i|we) (pay|paid)')

/** The one account that an answer was about; a balance has follow-ups of its own. */
function cardTold({ query, entities }: TurnState): string | undefined {
  if (!query || query.metric === 'balance') return undefined
  const [listed, ...others] = entities?.accounts ?? []
  return accountOf(query) ?? (others.length === 0 ? listed : undefined)
}
