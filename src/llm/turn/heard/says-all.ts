import type { Ask, Reading } from '../../host/message-reader.ts'
import { withoutPlace, withoutPreposition } from './plain-words.ts'
import type { Meant } from './what-is-meant.ts'

/** Whether a plain question says all that the message does: what was named and not used is never passed over. */
export function saysAll(question: string, meant: Meant): boolean {
  const { reading, unknown, left, other, things, time } = meant
  const { ask, against, change, carries } = reading
  const isNamed = things.length > 0 && !carries.includes('thing')
  const isDated = reading.spans.some(({ kind }) => kind === 'time')
  const holds = (text: string) => question.includes(text)
  return (
    question !== '' &&
    ask.sure > (isNamed ? sureWithName : sure) &&
    unknown.length + left.length === 0 &&
    things.every((thing) => holds(withoutPlace(thing))) &&
    (holds(withoutPreposition(time)) || (timeless.has(ask.is) && !(ask.is === 'latest' && isDated))) &&
    holds(withoutPreposition(other)) &&
    (things.length > 0 || !(carries.includes('thing') || (time === '' && ofSomething.has(ask.is)))) &&
    (against.is === '-' ||
      other !== '' ||
      ask.is === 'price' ||
      (against.is === 'usual' && ask.is === 'spend')) &&
    (!needsLast.has(change.is) || ask.is === 'due') &&
    // "When was that?" means the purchase that was told.
    !(ask.is === 'when' && carries.includes('time')) &&
    !loose.has(ask.is) &&
    !averageOfOne.test(question)
  )
}

/** Below it the reader model is wrong too often; what is named leaves it less to be wrong about. */
const sure = 0.8
const sureWithName = 0.65

/** "Show my purchases" is what nobody asks for. */
const ofSomething: ReadonlySet<Ask> = new Set(['list', 'latest', 'when', 'charge'])
const timeless: ReadonlySet<Ask> = new Set(['due', 'repeats', 'price', 'when', 'latest'])
/** What these do, they do to the last answer. */
const needsLast: ReadonlySet<Reading['change']['is']> = new Set([
  'add',
  'out',
  'back',
  'sum',
  'gap',
  'rest',
  'nth',
])
/** One month has no average month. */
const averageOfOne = /per month on average in \p{L}+ \d{4}\?/u
const loose: ReadonlySet<Ask> = new Set(['reach', 'why'])
