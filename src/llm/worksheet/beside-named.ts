import { isMoneyIn, isState, type Worksheet } from '../../budget/query/worksheet.ts'
import type { PlanContext } from '../../payloads/plan-context.ts'
import type { TurnState } from '../turn/turn-records.ts'
import { onlyDifference, type ToldAnswer } from './alike-answers.ts'
import type { CombinedTurns } from './combine-turns.ts'
import { followUpSentences } from './follow-up-text.ts'
import { namesTime } from './named-time.ts'
import { resolveThing, type ThingConstraints } from './things.ts'
import { accountOf, inItsWay } from './with-thing.ts'

const than =
  '(?:more|less|higher|lower|bigger|smaller|larger|greater|cheaper|dearer|(?:more|less) expensive) than'
const against = '(?:compare[ds]?|comparison|next) (?:to|with)|vs\\.?|versus|against'
const start = '^\\s*(?:(?:and|so|ok|okay|but)[\\s,]+)*'
const end = '[\\s?.!]*$'
/** "Is rent higher than that?" */
const thingFirst = new RegExp(
  `${start}(?:is|are|was|were|do|does|did)\\s+(?:(?:i|we)\\s+(?:spend|pay)\\s+)?(?:(?:on|at|for)\\s+)?(?<name>\\S.*?)\\s+(?:cost\\s+)?${than}\\s+(?:that|it|this|those)${end}`,
  'i',
)
/** "How much more than Edeka?" */
const thingLast = new RegExp(
  `${start}(?:(?:is|are|was|were)\\s+(?:that|it|this|those)\\s+(?:(?:a lot|a bit|much|way|any|even) )?|(?:by\\s+)?how much\\s+(?:(?:is|was)\\s+(?:that|it)\\s+)?|how (?:does|did|do) (?:that|it|this|those) )?(?:${than}|${against}|compare (?:(?:that|it|this) )?(?:to|with|against))\\s+(?:(?:on|at|for)\\s+)?(?<name>\\S.*?)${end}`,
  'i',
)

/** The last figure and the same of a thing that the follow-up names, in the order in which they are told. */
export function besideNamed(text: string, plan: PlanContext, told: Worksheet): CombinedTurns | null {
  const first = thingFirst.exec(text)?.groups?.name
  const name = first ?? thingLast.exec(text)?.groups?.name
  if (name === undefined || namesTime(text, plan)) return null
  const thing = resolveThing(name, plan)?.constraints
  if (!thing || !(addsUp(told) || (told.metric === 'balance' && thing.account))) return null
  const other = sameOf(thing, told)
  return { figures: first === undefined ? [told, other] : [other, told], by: 'thing' }
}

/** "Plus rent", "and with Kindergeld?": the figures that were told, and the same of what comes to them. */
export function addedNamed(
  text: string,
  plan: PlanContext,
  last: TurnState,
  { whole, parts }: Pick<ToldAnswer, 'whole' | 'parts'>,
): CombinedTurns | null {
  const [sentence, ...others] = followUpSentences(text)
  if (!sentence?.adds || others.length > 0 || namesTime(text, plan)) return null
  const figures = last.combined ? parts : whole ? [whole] : []
  const thing = resolveThing(sentence.text, plan)?.constraints
  if (figures.length === 0 || !thing || thing.accountKind || !figures.every(addsUp)) return null
  // "Add the Visa" behind groceries pays for them with it.
  if (thing.account && figures.some((each) => !accountOf(each))) return null
  const other = sameOf(thing, figures[0])
  const isOfThings = figures.every((each) => onlyDifference(each, other) === 'thing')
  return { figures: [...figures, other], by: isOfThings ? 'thing' : null }
}

function addsUp(worksheet: Worksheet): boolean {
  return !isState(worksheet) || worksheet.metric === 'recurring'
}

/** What was asked, of another thing. */
export function sameOf(
  { category, account, scope, accountKind }: ThingConstraints,
  told: Worksheet,
): Worksheet {
  const { among: _, ...rest } = told
  return inItsWay({
    ...rest,
    // Who pays rent has no rent coming in, and rides are neither refunds nor fees.
    ...((isMoneyIn(told) || told.rows) && { metric: 'spend', rows: undefined }),
    scope: scope ?? (category ? { kind: 'category', name: category } : { kind: 'all' }),
    category: scope && (category ?? (scope.kind === told.scope.kind ? told.category : undefined)),
    account: account ?? told.account,
    accountKind,
    // "Without rent" may be what it is held against.
    exclude: undefined,
  })
}
