import { joinWithAnd } from '../../../budget/names/joined-names.ts'
import type { Worksheet } from '../../../budget/query/worksheet.ts'
import type { Ask } from '../../host/message-reader.ts'
import { amountsInDigits } from '../../reader/amount-words.ts'
import { monthlyWordsPattern } from '../../reader/reader-words.ts'
import { percentIn } from '../../reader/share-questions.ts'
import { words } from '../../reader/wording.ts'
import { isPartOfPay } from '../../worksheet/asked-kinds.ts'
import { hasExclusion } from '../../worksheet/left-out.ts'
import { startsWithPlace, timeWords, withoutPlace, withoutPreposition } from './plain-words.ts'
import { aYear } from './sums-meant.ts'
import type { Meant } from './what-is-meant.ts'

/** Questions that the rules know and a message may mean, the likeliest first. What a worksheet can hold is none of them. */
export function plainQuestions(meant: Meant, last: Worksheet | undefined): string[] {
  const { reading, said, pointedTo, things, listed, near, isTimed, other, amount } = meant
  // "What drove it?" behind the dearest month is about that one.
  const time = (reading.ask.is === 'why' && !isTimed && meant.monthTold) || meant.time
  const isNamed = reading.spans.some(({ kind }) => kind === 'thing')
  // "What made the difference?" behind April against May
  const against = other || (last?.compareWith && !isTimed ? timeWords(last.compareWith) : '')
  const thing = things.length > 0 ? joinWithAnd(things) : (near[0] ?? '')
  const isMoved = moved.test(said) || reading.change.is === 'gap'
  const asksForPay = reading.ask.is === 'pay' || (isMoved && !thing && reading.ask.is === 'income')
  const parts: Parts = {
    ...{ said, time, amount, isOfCash: cashTaken.test(said) || meant.kindBefore?.rows === 'cash' },
    after: listed.length === 2 ? listed.map(withoutPlace).join(' after ') : '',
    on: thing && (startsWithPlace.test(thing) ? thing : `on ${thing}`),
    name: withoutPlace(thing),
    than: against && `than ${withoutPreposition(against)}`,
    isOfPay:
      nextPay.test(`${said} ${pointedTo}`) ||
      (!isNamed && (asksForPay || isPartOfPay(last?.rows) || /\braise\b/i.test(said))),
  }
  const asks = [reading.ask, ...reading.otherAsks].map(({ is }) => is)
  // "How much more is it than before?", "since when?" and "how much percent?" are told by what one thing has cost.
  const isOfPrice = isMoved && (thing || parts.isOfPay)
  const asked = [...new Set<Ask>(isOfPrice ? ['price', ...asks] : asks)].flatMap((is) => {
    const [start, ...rest] = questions[is]?.(parts) ?? []
    return start ? `${[start, ...rest].filter(Boolean).join(' ')}?` : []
  })
  // "When's the next one?" behind the interest on the savings. How regular it is, is told with it.
  const shop = (!isNamed && meant.shopTold) || (rhythm.test(said) ? parts.name : '')
  const isNext = shop !== '' && (asks.includes('due') || rhythm.test(said))
  return [
    ...asked,
    ...(isNext ? [`When is the next payment to ${shop} due?`] : []),
    ...aheadMeant(meant, asks),
    ...percentOfMeant(meant, parts),
    ...costsMeant(meant),
    ...restMeant(meant),
  ]
}

/** When the next pay comes, where the last may not be there yet, what is planned to come in, and all that repeats. */
function aheadMeant({ said, things }: Meant, asks: readonly Ask[]): string[] {
  const isOfPay = nextPay.test(said) && asks.some((ask) => comes.has(ask)) && ahead.test(said)
  return [
    ...(isOfPay ? ['When is my next paycheck?'] : []),
    ...(planned.test(said) && ofIncome.test(said) ? ['What is my planned income?'] : []),
    // "Which other ones come every month?" behind Netflix
    ...(things.length > 0 && asks[0] === 'repeats' && others.test(said)
      ? ['What are my recurring charges?']
      : []),
  ]
}

const comes: ReadonlySet<Ask> = new Set(['when', 'due', 'pay', 'income'])
const ahead = words('when|next|already|yet|soon|expect\\w*|before|dates?|days?|com(e|es|ing)|c[ao]me')
const planned = words('plan(s|ned)?|budget(ed)?|targets?')
const others = words('others?|else|all|everything')

/** "My boyfriend pays 40% of the rent. How much is that?" */
function percentOfMeant({ said, pointedTo, inPassing }: Meant, { name, time }: Parts): string[] {
  const text = amountsInDigits(`${said} ${pointedTo}`)
  const told = percentIn(text)
  const thing = ofIncome.test(text) ? 'income' : name || inPassing[0]
  const when = time && ` ${time}`
  return told && thing ? [`What is ${text.slice(told.start, told.end)} of my ${thing}${when}?`] : []
}

/** What one thing costs at a steady rate, and several together. */
function costsMeant(meant: Meant): string[] {
  const { reading, said, listed, things, time, isTimed } = meant
  const names = joinWithAnd(listed.map(withoutPlace))
  const isYearly = aYear.test(said)
  // "For a whole year" names none.
  const isSteady = !isTimed || time === ''
  const isMonthly = monthlyWordsPattern.test(said) || (isYearly && listed.length > 1)
  if (names && reading.change.is === 'out')
    return [`How much did I spend on ${names} without ${joinWithAnd(things.map(withoutPlace))} ${time}?`]
  return [
    ...(names && isYearly && isSteady ? [`What does ${names} cost a year?`] : []),
    ...(names && isMonthly && isSteady ? [`What does ${names} cost a month?`] : []),
    ...(listed.length === 2 && reading.pick.is === 'average'
      ? [
          `${listed.map(withoutPlace).join(' or ')}, which is more expensive on average per visit${time && ` ${time}`}?`,
        ]
      : []),
    ...(listed.length > 1 && (time || !isYearly) ? [`What did ${names} come to${time && ` ${time}`}?`] : []),
  ]
}

/** What else is due until some day, what a plan leaves for each day, and where most went apart from what is named. */
function restMeant({ reading, said, things, time }: Meant): string[] {
  const names = joinWithAnd(things.map(withoutPlace))
  // It lies ahead, where no figure can be: "before the 30th".
  const until = reading.spans.flatMap(({ kind, text }) => (kind === 'time' ? [text] : [])).join(' ')
  // To many the rent is no expense, and "my biggest one last year" may be of all.
  const isOfAll = reading.by.is === '-' && reading.spans.every(({ kind }) => kind === 'time')
  return [
    ...(until && reading.ask.is === 'due' ? [`What bills are due ${until}?`] : []),
    ...(isOfAll && reading.pick.is === 'biggest'
      ? [`What was my biggest purchase without rent${time && ` ${time}`}?`]
      : []),
    ...(reading.by.is === 'day' && reading.pick.is === 'biggest'
      ? [`Which day did I spend the most${time && ` ${time}`}?`]
      : []),
    ...(aDay.test(said) ? [`How much a day is left${names && ` for ${names}`}?`] : []),
    ...(names && mostOf.test(said) && hasExclusion(said)
      ? [`What did I spend the most on without ${names}${time && ` ${time}`}?`]
      : []),
  ]
}

/** What stands for all that came in. */
export const ofIncome = /\b(?:income|earn\w*|pay ?checks?|salary|make|pay|take[ -]?home)\b/i

const aDay = words('(a|per|each|every|one|1) day|daily|how many days')
const mostOf = words('most|biggest|largest|highest')

type Parts = Record<'after' | 'said' | 'amount' | 'time' | 'on' | 'name' | 'than', string> & {
  isOfPay: boolean
  isOfCash: boolean
}

/** How each ask is put so that the rules read it. Empty parts fall away; without the first there is no question. */
const questions: Partial<Record<Ask, (parts: Parts) => string[]>> = {
  when: ({ isOfPay }) => [isOfPay ? 'When is my next paycheck' : ''],
  share: ({ name, time, said }) => {
    const whole = ofIncome.test(said) ? 'income went to' : 'spending was'
    return [name && `What percent of my ${whole} ${name}`, time]
  },
  left: ({ after, time }) => [after && `What is left of ${after}`, time],
  over: ({ time, said }) => {
    const isWhich = /\b(?:which|what|where)\b/i.test(said)
    return [isWhich ? 'Which categories are over budget' : 'Am I over budget', time]
  },
  repeats: ({ name, said }) => {
    if (name) return [`What does ${name} cost`]
    return [/\bsub/i.test(said) ? 'What are my subscriptions' : 'What are my recurring charges']
  },
  // The day on which it became another amount is told with it.
  price: ({ name, isOfPay }) => {
    if (isOfPay) return ['Did my salary change']
    return [name ? `Did the price of ${name} change` : 'Which subscriptions went up']
  },
  due: ({ name, isOfPay }) => {
    if (name) return [`When is the next payment to ${name} due`]
    return [isOfPay ? 'When is my next paycheck' : 'What bills are coming up']
  },
  odd: ({ on, time, said }) =>
    twice.test(said)
      ? ['Was I charged twice', on.replace(/^on /, 'at '), time]
      : ['Is there anything unusual', time],
  worth: () => ['What is my net worth'],
  why: ({ name, time, than }) => [`Why was ${name || 'spending'} higher`, time, than],
  fees: bankTook,
  interest: bankTook,
  charge: ({ name, on, time, amount }) =>
    amount ? [`What was the ${amount} charge`, on, time] : [name && `What is ${name}`],
}

/** What the bank took is told in one sum, where both are asked for. */
function bankTook({ said, on, time, isOfCash }: Parts): string[] {
  if (isOfCash) return ['Which ATM fees did I pay', time]
  const isBoth = /\bfees?\b/i.test(said) && /\binterest\b/i.test(said) && !hasExclusion(said)
  return [isBoth ? 'How much did I pay in fees and interest' : '', on, time]
}

/** "Did it cost something to get cash there?" */
const cashTaken = words('cash(?! back)|atms?|withdr\\w+')
const moved = words(
  'since when|more|less|higher|lower|up|down|raised?|chang(e|ed)|always|before|old|used to|percent|%|(?<!at )the same(?! (as|for|month|time|day|year|week))',
)
const rhythm = words(
  'regular(ly)?|how often .* (comes?|due|paid|pay|charge[ds]?|billed|take)|(month|quarter|year) or',
)
const twice = /\b(?:twice|double[ds]?|duplicates?|two times)\b/i
const nextPay = /\b(?:pay ?days?|get paid|salary|wages?|pay ?checks?|payroll|boss|employer)\b/i
