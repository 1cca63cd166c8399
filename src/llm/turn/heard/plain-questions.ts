import { joinWithAnd } from '../../../budget/names/joined-names.ts'
import type { Ask } from '../../host/message-reader.ts'
import { monthlyWordsPattern, yearlyWordsPattern } from '../../reader/reader-words.ts'
import type { Meant } from './what-is-meant.ts'

/** Questions that the rules know and a message may mean, the likeliest first. */
export function plainQuestions(meant: Meant): string[] {
  const { reading, things, near, unknown } = meant
  const names = things.length > 0 ? [joinWithAnd(things)] : unknown.length > 0 ? near.slice(0, 2) : ['']
  const asks = [reading.ask.is, ...(besideAsks[reading.ask.is] ?? [])]
  const questions = asks.flatMap((ask) => names.map((name) => questionFor(ask, name, meant)))
  return [...new Set(questions.filter((question) => question !== ''))]
}

/** What is easily taken for another ask. */
const besideAsks: Partial<Record<Ask, readonly Ask[]>> = {
  spend: ['list', 'latest'],
  list: ['spend'],
  when: ['list'],
  latest: ['spend', 'list'],
  kept: ['income', 'out'],
  income: ['list', 'kept'],
  out: ['spend', 'kept'],
  share: ['spend'],
  due: ['latest', 'repeats'],
  repeats: ['price', 'latest'],
  price: ['latest', 'list'],
  odd: ['list'],
  month: ['kept', 'spend'],
  reach: ['balance', 'moved'],
  left: ['spend'],
  balance: ['kept'],
  debt: ['balance'],
  charge: ['spend', 'latest'],
  moved: ['balance'],
  count: ['spend', 'list'],
  fees: ['interest'],
  interest: ['fees'],
  why: ['spend'],
}

type Words = Pick<Meant, 'reading' | 'said' | 'time' | 'other'>

function questionFor(ask: Ask, thing: string, { reading, said, time, other }: Words): string {
  const by = reading.by.is === '-' || reading.by.is === 'day' ? '' : reading.by.is
  const isExtreme = reading.pick.is === 'biggest' || reading.pick.is === 'smallest'
  const isYearly = yearlyWordsPattern.test(said) && !monthlyWordsPattern.test(said)
  const isAverage =
    reading.pick.is === 'average' || (by === 'month' && !isExtreme && monthlyWordsPattern.test(said))
  const write = questions[thing && ask === 'month' ? 'spend' : ask]
  const parts = write?.({
    said,
    time,
    by: isAverage ? '' : by,
    // "At Costco" keeps its word.
    on: thing && (startsWithPlace.test(thing) ? thing : `on ${thing}`),
    name: thing.replace(startsWithPlace, ''),
    pick: isExtreme ? (reading.pick.is as 'biggest' | 'smallest') : null,
    isFirst: reading.pick.is === 'first' || sinceWhen.test(said),
    average: !isAverage ? '' : isYearly ? 'per year' : 'per month on average',
    than: other
      ? `compared with ${withoutPreposition(other)}`
      : reading.against.is === 'usual'
        ? 'compared with my average'
        : '',
  })
  const [start = '', ...rest] = parts ?? []
  return start ? `${[start, ...rest].filter(Boolean).join(' ')}?` : ''
}

const startsWithPlace = /^(?:at|on|with|in) /
const sinceWhen = /\b(?:since when|how long|start(?:ed)?|begin|began|first)\b/i
const hasCome = /\b(?:yet|already|arrived?|come|came)\b/i
const twice = /\b(?:twice|double[ds]?|duplicates?|two times)\b/i

export function withoutPreposition(time: string): string {
  return time.replace(/^(?:in|on|from) /, '')
}

type Parts = {
  said: string
  time: string
  by: string
  on: string
  name: string
  pick: 'biggest' | 'smallest' | null
  isFirst: boolean
  average: string
  than: string
}

/** How each ask is put so that the rules read it; a part that is empty falls away, and without the first there is no question. */
const questions: Partial<Record<Ask, (parts: Parts) => string[]>> = {
  spend: ({ on, time, by, pick, average, than }) => {
    if (average) return ['What do I spend', on, average, time]
    if (by && pick)
      return [`Which ${by} did I spend the ${pick === 'biggest' ? 'most' : 'least'} in`, on, time]
    if (by) return [`Spending by ${by}`, on, time]
    return pick ? [`What was my ${pick} purchase`, on, time] : ['How much did I spend', on, time, than]
  },
  count: ({ on, time, by, pick }) =>
    by && pick ? [`Which ${by} did I go to most often`, time] : ['How many purchases did I make', on, time],
  list: ({ on, time, pick }) =>
    pick ? [`What was my ${pick} purchase`, on, time] : ['Show my purchases', on, time],
  when: ({ name, isFirst }) => [name && `When did I ${isFirst ? 'first' : 'last'} pay ${name}`],
  latest: ({ on }) => [on && `What was the latest charge ${on}`],
  income: ({ name, time, than, said }) => {
    if (name && hasCome.test(said)) return [`When did I last get money from ${name}`]
    return name ? [`How much did I get from ${name}`, time] : ['How much money came in', time, than]
  },
  pay: ({ time }) => ['How much was I paid in wages', time],
  out: ({ time, than }) => ['How much money went out', time, than],
  kept: ({ time, by, average }) => ['How much was left over', by && `by ${by}`, average, time],
  rate: ({ time }) => ['What was my savings rate', time],
  share: ({ name, time }) => [name && `What percent of my spending was ${name}`, time],
  balance: ({ name }) => [name ? `What is the balance of ${name}` : 'What are my balances'],
  debt: ({ name }) => [name ? `How much do I owe on ${name}` : 'How much do I owe in total'],
  worth: () => ['What is my net worth'],
  plan: ({ name, time }) => ['What is my target', name && `for ${name}`, time],
  left: ({ name, time }) => [`How much is left in ${name || 'my budget'}`, time],
  over: ({ time }) => ['Which categories are over budget', time],
  repeats: ({ name, said }) => {
    if (name) return [`What does ${name} cost`]
    return [/\bsub/i.test(said) ? 'What are my subscriptions' : 'What are my recurring charges']
  },
  price: ({ name }) => [name ? `Did the price of ${name} change` : 'Which subscriptions went up'],
  refunds: ({ name, time }) => ['What refunds did I get', name && `from ${name}`, time],
  fees: ({ on, time }) => ['What fees did I pay', on, time],
  interest: ({ on, time }) => ['How much interest did I pay', on, time],
  cash: ({ time, average }) => ['How much cash did I withdraw', average, time],
  moved: ({ time, average }) => ['How much did I move into savings', average, time],
  new: ({ time }) => ['Any new merchants', time],
  due: ({ name }) => [name ? `When is the next payment to ${name} due` : 'What bills are coming up'],
  month: ({ time }) => [time ? `How was ${withoutPreposition(time)}` : 'How is my month going'],
  odd: ({ on, time, said }) =>
    twice.test(said) ? ['Was I charged twice', on, time] : ['Is there anything unusual', time],
  why: ({ name, time, than }) => [
    `Why was ${name || 'spending'} higher`,
    time,
    than.replace('compared with', 'than'),
  ],
  charge: ({ name }) => [name && `What is ${name}`],
}
