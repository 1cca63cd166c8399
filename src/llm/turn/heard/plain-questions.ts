import { joinWithAnd } from '../../../budget/names/joined-names.ts'
import type { Ask } from '../../host/message-reader.ts'
import { monthlyWordsPattern, yearlyWordsPattern } from '../../reader/reader-words.ts'
import { startsWithPlace, withoutPlace, withoutPreposition } from './plain-words.ts'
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

type Words = Pick<Meant, 'reading' | 'said' | 'time' | 'other' | 'amount'>

function questionFor(ask: Ask, thing: string, { reading, said, time, other, amount }: Words): string {
  const isExtreme = reading.pick.is === 'biggest' || reading.pick.is === 'smallest'
  const isEach = monthlyWordsPattern.test(said)
  const isAverage = reading.pick.is === 'average' || (reading.by.is === 'month' && !isExtreme && isEach)
  const by = reading.by.is === '-' || reading.by.is === 'day' || isAverage ? '' : reading.by.is
  const parts = questions[askInstead(ask, thing, said)]?.({
    ...{ said, time, by, amount },
    on: thing && (startsWithPlace.test(thing) ? thing : `on ${thing}`),
    name: withoutPlace(thing),
    pick: isExtreme ? (reading.pick.is as 'biggest' | 'smallest') : null,
    isFirst: reading.pick.is === 'first' || sinceWhen.test(said),
    average: isAverage ? averageOf(said) : '',
    than: other
      ? `compared with ${withoutPreposition(other)}`
      : reading.against.is === 'usual'
        ? 'compared with my average'
        : '',
  })
  const [start = '', ...rest] = parts ?? []
  return start ? [start, ...rest].filter(Boolean).join(' ') + (isWish.test(start) ? '' : '?') : ''
}

const isWish = /^(?:Show|Spending)\b/

/** What people call by the words of another ask. */
function askInstead(ask: Ask, thing: string, said: string): Ask {
  if (ask === 'month' && thing) return 'spend'
  // "Total spending" is no rent of a flat that is also let.
  return ask === 'out' && /\b(?:spen[dt]|spending|expen\w+)\b/i.test(said) ? 'spend' : ask
}

function averageOf(said: string): string {
  if (perPurchase.test(said)) return 'per purchase on average'
  return yearlyWordsPattern.test(said) && !monthlyWordsPattern.test(said)
    ? 'per year'
    : 'per month on average'
}

const sinceWhen = /\b(?:since when|how long|start(?:ed)?|begin|began|first)\b/i
const hasCome = /\b(?:yet|already|arrived?|come|came)\b/i
const twice = /\b(?:twice|double[ds]?|duplicates?|two times)\b/i
const perPurchase =
  /\b(?:an?|per|each|every|average|typical) (?:visit|order|purchase|trip|time|meal|ride|go|shop|one|coffee)\b/i
const payday = /\b(?:pay ?days?|paid|salary|wages?|pay ?checks?|pay)\b/i
const past = /\b(?:did|was|last|have|has|got)\b/i
const nextPay = /\b(?:pay ?days?|get paid|salary|wages?|pay ?checks?)\b/i
const earned = /\b(?:earn\w*|get|got|receiv\w*|made|make|savings?)\b/i

type Parts = {
  said: string
  amount: string
  time: string
  by: string
  on: string
  name: string
  pick: 'biggest' | 'smallest' | null
  isFirst: boolean
  average: string
  than: string
}

/** How each ask is put so that the rules read it. Empty parts fall away; without the first there is no question. */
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
  when: ({ name, isFirst, said }) => {
    if (!name && nextPay.test(said) && !past.test(said)) return ['When is my next paycheck']
    if (!name) return [payday.test(said) ? 'When did I last get paid' : '']
    return [`When did I ${isFirst ? 'first' : 'last'} pay ${name}`]
  },
  latest: ({ on }) => [on && `What was the latest charge ${on}`],
  income: ({ name, time, by, than, said }) => {
    if (name && hasCome.test(said)) return [`When did I last get money from ${name}`]
    return name
      ? [`How much did I get from ${name}`, time]
      : ['How much money came in', by && `by ${by}`, time, than]
  },
  pay: ({ time, said }) => {
    if (/\b(?:will|next|going to)\b/i.test(said)) return ['When is my next paycheck']
    if (hasCome.test(said) || /\bwhen\b/i.test(said)) return ['When did I last get paid']
    return time ? ['How much was I paid in wages', time] : ['What was my latest paycheck']
  },
  out: ({ time, than }) => ['How much money went out', time, than],
  kept: ({ time, by, average, than }) => ['How much was left over', by && `by ${by}`, average, time, than],
  rate: ({ time }) => ['What was my savings rate', time],
  share: ({ name, time, said }) => {
    const whole = /\b(?:income|earn\w*|pay ?checks?|salary|make|pay)\b/i.test(said)
      ? 'income went to'
      : 'spending was'
    return [name && `What percent of my ${whole} ${name}`, time]
  },
  balance: ({ name }) => [name ? `What is the balance of ${name}` : 'What are my balances'],
  debt: ({ name }) => [name ? `How much do I owe on ${name}` : 'How much do I owe in total'],
  worth: () => ['What is my net worth'],
  plan: ({ name, time }) => ['What is my target', name && `for ${name}`, time],
  left: ({ name, time }) => [`How much is left in ${name || 'my budget'}`, time],
  over: ({ name, time, said }) => {
    if (name) return [`How much is left in ${name}`, time]
    return [
      /\b(?:which|what|where)\b/i.test(said) ? 'Which categories are over budget' : 'Am I over budget',
      time,
    ]
  },
  repeats: ({ name, said }) => {
    if (name) return [`What does ${name} cost`]
    return [/\bsub/i.test(said) ? 'What are my subscriptions' : 'What are my recurring charges']
  },
  price: ({ name }) => [name ? `Did the price of ${name} change` : 'Which subscriptions went up'],
  refunds: ({ name, time }) => ['What refunds did I get', name && `from ${name}`, time],
  fees: ({ on, time }) => ['What fees did I pay', on, time],
  interest: ({ on, time, said }) => [
    `How much interest did I ${earned.test(said) ? 'earn' : 'pay'}`,
    on,
    time,
  ],
  cash: ({ time, average }) => ['How much cash did I withdraw', average, time],
  moved: ({ time, average }) => ['How much did I move into savings', average, time],
  new: ({ time }) => ['Any new merchants', time],
  due: ({ name, said }) => {
    if (name) return [`When is the next payment to ${name} due`]
    return [nextPay.test(said) ? 'When is my next paycheck' : 'What bills are coming up']
  },
  month: ({ time }) => [time ? `How was ${withoutPreposition(time)}` : 'How is my month going'],
  odd: ({ on, time, said }) =>
    twice.test(said)
      ? ['Was I charged twice', on.replace(/^on /, 'at '), time]
      : ['Is there anything unusual', time],
  why: ({ name, time, than }) => [
    `Why was ${name || 'spending'} higher`,
    time,
    than.replace('compared with', 'than'),
  ],
  charge: ({ name, on, time, amount }) =>
    amount ? [`What was the ${amount} charge`, on, time] : [name && `What is ${name}`],
}
