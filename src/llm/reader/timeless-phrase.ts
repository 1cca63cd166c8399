import { plainPhrase } from '../host/embedding.ts'
import { joinerOf, type PeriodContext, timeNames } from './time-names.ts'

/**
 * A question as it is compared by meaning: without its time, which decides more than the wording does. Where the time is
 * what the question is about, any month stands for it. Whole where nothing else is said.
 */
export function timelessPhrase(question: string, plan: PeriodContext): string {
  const plain = plainPhrase(question)
  const timeless = placesOfTimes(plain, plan).reduceRight(withoutTimeAt, plain)
  const tidy = plainPhrase(timeless.replace(/\s+(?=[,?!.])/g, '').replace(/^[\s,]+|[\s,]+$/g, ''))
  return /\p{L}{2}/u.test(tidy) ? tidy : plain
}

type Place = { start: number; end: number }

/** Where times stand: one place for "march and april", and for "from march to june". */
function placesOfTimes(text: string, plan: PeriodContext): Place[] {
  const places: Place[] = []
  for (const { start, end } of timeNames(text, plan)) {
    const previous = places.at(-1)
    const joiner = previous && joinerOf(text.slice(previous.end, start))
    // "Compare march to april" names two sides.
    if (joiner === 'list' || (joiner === 'range' && !/\bcompar/.test(text))) previous!.end = end
    else places.push({ start, end })
  }
  return places
}

const intoAnyTime = 'for|during|since|from|until|till|of|within|through|after|before|between|up to'
const intoTime = (words: string) => new RegExp(`(?:\\b(?:${words})\\s+)?(?:\\b(?:all|the|whole|of)\\s+)*$`)
const intoNamed = intoTime(`${intoAnyTime}|in|on|over|at|by`)
// In "what came in last month" the word belongs to what is asked.
const intoNear = intoTime(intoAnyTime)
const nearTime = /^(?:last|this|next|yesterday|today|tomorrow)\b/
const comparing = /\b(?:than|or|vs\.?|versus|against|with|to|as)\s+$/
const aboutTime = /\b(?:was|is|were|did|why|compare|about)\s+$/
const sidesFollow = /^\s+(?:vs|versus|against|compared|was|is)\b/

function withoutTimeAt(text: string, { start, end }: Place): string {
  const into = nearTime.test(text.slice(start)) ? intoNear : intoNamed
  const before = text.slice(0, start).replace(into, '')
  const after = text.slice(end).replace(/^(?:'s\b|\s+so far\b)/, '')
  if (comparing.test(before)) return `${before}last month${after}`
  const isSubject = aboutTime.test(before) || (before === '' && sidesFollow.test(after))
  return isSubject ? `${before}this month${after}` : `${before} ${after}`
}
