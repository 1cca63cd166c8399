import type { Way } from './month-questions.ts'
import { monthWordPattern } from './month-words.ts'
import { shopNouns } from './reader-words.ts'
import { says, words } from './wording.ts'

/** Which way a question about what changed looks: "what went up?", "why was May so cheap?"; null when it is none. */
export function askedChange(question: string): Way | null {
  const isBeside = besideOther.test(question)
  if (!(whatOrWhy.test(question) || isBeside) || othersThanSpending.test(question)) return null
  if (isBeside) return 'any'
  return wayNamed(question) ?? (rising.test(question) || changing.test(question) ? 'any' : null)
}

function wayNamed(question: string): 'up' | 'down' | null {
  const [up, down] = [rising.test(question), falling.test(question)]
  return up === down ? null : up ? 'up' : 'down'
}

/** Which way the prices went that a question asks about. */
export function readWay(question: string): Way {
  return wayNamed(question) ?? 'any'
}

const rising = words(
  'up|higher|more|much|expensive|high|grew|grown|rose|risen|rise|rais\\w*|increas\\w*|climb\\w*|jump\\w*|spik\\w*|dear(er)?|cost(ly)? so',
)
const falling = words(
  'down|lower|less|little|cheap|cheaper|low|dropp?\\w*|fell|fallen|decreas\\w*|shr[aiu]nk\\w*|sank',
)
const changing = words('chang\\w*|different|moved|compare|compared|comparison|ahead|behind|better|worse')
const merchantWords = `${shopNouns}|companies`
const accountWords = 'accounts?|cards?'
const whatOrWhy = words(
  `what|which (categor\\w*|groups?|things?|areas?|${merchantWords}|${accountWords})|why|how come|reasons?|compare|explain|where`,
)
const othersThanSpending = words(
  'bills?|subscriptions?|prices?|charges?|fees?|interest|income|earn\\w*|(i|we) (made|make)|salary|wages',
  'paychecks?|saved?|savings?|balances?|owe|worth|plan|budget|target|money (in|out)|cash flow|came in',
  'went out|payments?|refunds?|transactions?|purchases?|usual|usually|average|typical|normal|counts?',
  '(which|expensive|cheapest|biggest|largest) months?|(every|each) year|credit lines?|else',
  'how (much|many|often)|cost me|spend the (most|least)|(most|least) (expensive|costly)',
  // "Where was I more than three times?" counts visits.
  '(more|less|fewer) than \\S+ times|(more|less) often|more than (once|twice)',
)

const besideOther = words(
  '(am|are) (i|we) (\\S+)? spending (more|less|as much)',
  '(is|has) (my|our) spending (\\S+)? (up|down|higher|lower|more|less|ahead|behind|rising|falling)',
  '(do|did|have) (i|we) (\\S+)? (spend|spent) (more|less|as much)',
)

/** "Why is May higher than April?" asks about the month, also behind an answer on coffee. */
export const asksWhyMonth: RegExp = words(`why (is|was) ${monthWordPattern}`)

export const asksForReason = says('why|how come|reasons?|explain|drove|drives|caused|causes|made')

/** "Which ones went up?" is about no others; why a month was dear is also told by what was cheaper. */
export function wayAsked(question: string): Way {
  return asksForReason(question) || !whichOnes.test(question) ? 'any' : (wayNamed(question) ?? 'any')
}

const whichOnes = words('which|what (went|goes|has gone|grew|rose|fell|dropped)|any|some')

/** By what a change in spending is told. */
export type MovedThing = 'category' | 'merchant' | 'account'

const byMerchant = words(`(which|what|compare|by|per) (the|my)? (${merchantWords})`)
const byAccount = words(`(which|what|compare|by|per) (the|my)? (${accountWords})`)

/** "Which shops went up?" */
export function changedThing(question: string): MovedThing {
  if (byMerchant.test(question)) return 'merchant'
  return byAccount.test(question) ? 'account' : 'category'
}
