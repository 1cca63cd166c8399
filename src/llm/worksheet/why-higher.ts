import { currentMonth } from '../../budget/money/today.ts'
import type { Worksheet } from '../../budget/query/worksheet.ts'
import type { PlanContext } from '../../payloads/plan-context.ts'
import { normalizeDateWords } from '../reader/date-words.ts'
import { readPeriod } from '../reader/period.ts'
import { withoutTimes } from '../reader/time-names.ts'
import { resolveThing } from './things.ts'

const over =
  '(?:over|past|ahead of)(?:\\s+(?:its|the|my|our)?\\s*(?:target|plan|budget|limit))?|running ahead|ahead'
const up = 'up|higher|(?:so |that )?(?:high|expensive)|(?:so |that )much'
const why = new RegExp(
  `^\\s*(?:(?:and|so|but|ok)[\\s,]+)*why\\s+(?:is|was|are|were|did)\\s+(?:my |our |the )?(?<name>\\S.*?)\\s+(?:(?<over>${over})|go up|${up})[\\s?.!]*$`,
  'i',
)

/** "Why is Dining over?" as what lies behind it: the month by merchant, or what changed since the month before. */
export function readWhyHigher(
  text: string,
  plan: PlanContext,
  last: Worksheet | undefined,
): Worksheet | null {
  const dated = normalizeDateWords(text.toLowerCase())
  const undated = withoutTimes(dated, plan).replace(/\s+(?:in|for|during)\s*(?=[?.!\s]*$)/, '')
  const found = why.exec(undated)?.groups
  const category = found && categoryNamed(found.name, plan, last)
  const { explicit, period } = readPeriod(dated, plan)
  if (!category || (explicit && period.kind !== 'month')) return null
  const told = last?.period.kind === 'month' ? last.period.month : plan.screenMonth
  const month = explicit && period.kind === 'month' ? period.month : told
  return {
    metric: 'spend',
    scope: { kind: 'category', name: category },
    period: { kind: 'month', month },
    groupBy: 'merchant',
    // A month that still runs is always lower than the one before.
    compare: found.over || month === currentMonth() ? 'none' : 'previous',
    sort: 'amount',
    aggregate: 'total',
    limit: 10,
  }
}

function categoryNamed(name: string, plan: PlanContext, last: Worksheet | undefined): string | undefined {
  if (/^(?:it|that|this|they|those)$/.test(name)) {
    return last?.metric === 'spend' && last.scope.kind === 'category' ? last.scope.name : undefined
  }
  const { category, scope, account } = resolveThing(name, plan)?.constraints ?? {}
  return scope || account ? undefined : category
}
