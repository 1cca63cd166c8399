/*
 * Turns wordings about order into one sort edit with a key and a direction. Either can be null
 * when the words leave it open: "descending" gives no key, "by date" no direction.
 */
import { words } from '../../reader/wording.ts'
import type { EditRule } from './rule.ts'

const byDate = 'date|dates|day|time|newest|oldest|latest|earliest|most recent|chronolog\\w*'
const byName = 'name|names|merchant name|alphabet\\w*'
const bySize =
  'amount|amounts|size|value|price|biggest|largest|highest|smallest|lowest|cheapest|priciest|most expensive'
const key = `(?<key>${byDate}|${byName}|${bySize})`
const range =
  'ascending|descending|asc|desc|a to z|z to a|a-z|z-a|low to high|high to low|smallest to largest|largest to smallest|oldest to newest|newest to oldest'

const isDate = words(byDate)
/**
 * The bare letters let "a to z" count as a sort by name.
 */
const isName = words(byName, 'merchant|a|z')
const rising = words('oldest|earliest|smallest|lowest|cheapest|ascending|asc|a|low')
const falling = words(
  'newest|latest|most recent|biggest|largest|highest|priciest|most expensive|descending|desc|z|high',
)
const sorted =
  '(sort|sorted|order|ordered|arrange|arranged|rank|ranked) (it|them|those|these|the list|the rows)?'

export const sorting: readonly EditRule[] = [
  {
    // "Sort by date", "newest first", "in reverse", "alphabetical"
    says: words(
      `${sorted} (by|on) (${key}|(?<shop>merchant)) (first|(from)? (${range}))?`,
      '(sort|rank|order) (it|them|those|these|the list|the rows)(?= *$)',
      `(in (the)? order of|in order by|(?<!(day|week) )by) ${key} (first)?`,
      `${key} (one|ones)? first`,
      `(${sorted})? (in)? (?<plain>alphabetical(ly)?|chronological(ly)?) (order)?`,
      `(${sorted})? (in|from)? (?<direction>${range}) (order)?`,
      `(${sorted})? (in)? (?<reverse>reverse|reversed|backwards?|the other way (round|around)|flip) (order|the order|it|them)?`,
    ),
    edits: (_, { 0: said, groups }) => {
      const { reverse, direction = '', key, shop, plain } = groups!
      // "From high to low" says both, "descending" only the order.
      const asked = key ?? shop ?? plain ?? (/ to |-/.test(direction) ? direction : undefined)
      // Whatever is neither a date nor a name falls to amount, so "low to high" sorts by amount.
      const sort =
        asked === undefined ? null : isDate.test(asked) ? 'date' : isName.test(asked) ? 'name' : 'amount'
      // "Newest to oldest" begins with the newest.
      const start = said.replace(/(?:\s+to\s|-).*/, '')
      // Rising is tested first, so the cut above matters: uncut, "newest to oldest" would match
      // "oldest" and give asc. "Sort by price high to low" is cut to "sort by price high", which
      // gives desc. Reverse words win over both.
      const dir = reverse ? 'reverse' : rising.test(start) ? 'asc' : falling.test(start) ? 'desc' : null
      return [{ op: 'sort', sort, dir }]
    },
  },
]
