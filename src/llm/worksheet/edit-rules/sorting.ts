import { words } from '../../reader/wording.ts'
import type { EditRule } from './rule.ts'

const byDate = 'date|dates|day|time|newest|oldest|latest|earliest|most recent|chronolog\\w*'
const byName = 'name|names|merchant name|alphabet\\w*'
const bySize =
  'amount|amounts|size|value|price|biggest|largest|highest|smallest|lowest|cheapest|priciest|most expensive'
const key = `(?<key>${byDate}|${byName}|${bySize})`

const isDate = words(byDate)
const isName = words(byName)
const rising = words(
  'oldest|earliest|smallest|lowest|cheapest|ascending|asc|a to z|a-z|low to high|oldest to newest|smallest to largest',
)
const falling = words(
  'newest|latest|most recent|biggest|largest|highest|priciest|most expensive|descending|desc|z to a|z-a|high to low|newest to oldest|largest to smallest',
)

export const sorting: readonly EditRule[] = [
  {
    // "Sort by date", "newest first", "in reverse", "alphabetical"
    says: words(
      `(sort|sorted|order|ordered|arrange|arranged|rank|ranked) (it|them|those|these|the list|the rows)? (by|on) ${key} (first)?`,
      '(sort|rank|order) (it|them|those|these|the list|the rows)(?= *$)',
      `(in (the)? order of|in order by|(?<!(day|week) )by) ${key} (first)?`,
      `${key} (one|ones)? first`,
      `(in)? (?<plain>alphabetical(ly)?|chronological(ly)?) (order)?`,
      '(in)? (?<direction>ascending|descending|asc|desc|a to z|z to a|a-z|z-a|low to high|high to low|smallest to largest|largest to smallest|oldest to newest|newest to oldest) (order)?',
      '(in)? (?<reverse>reverse|reversed|backwards?|the other way (round|around)|flip) (order|the order|it|them)?',
    ),
    edits: (_, { 0: said, groups }) => {
      const { reverse, direction = '' } = groups!
      const asked = groups!.key ?? groups!.plain ?? (/\b[az]\b/.test(direction) ? 'name' : undefined)
      const sort =
        asked === undefined ? null : isDate.test(asked) ? 'date' : isName.test(asked) ? 'name' : 'amount'
      const turned = /(?:oldest to|newest to)/.test(direction) ? 'date' : sort
      const dir = reverse ? 'reverse' : rising.test(said) ? 'asc' : falling.test(said) ? 'desc' : null
      return [{ op: 'sort', sort: turned, dir }]
    },
  },
]
