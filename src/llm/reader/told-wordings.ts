import { namedBeforeTold, seasonNames } from './calendar-times.ts'
import { monthWordPattern } from './month-words.ts'
import { numberWords, ordinalWords, thenAtEnd } from './reader-words.ts'
import { lastDay } from './time-spans.ts'
import { countOf, type Groups, type Moment } from './times-from-today.ts'
import {
  aroundTold,
  asLongBesideTold,
  besideTold,
  dayOfTold,
  partOfTold,
  type TimeFromTold,
  toldInYear,
  toldMonthEarlier,
  unitsBesideTold,
} from './times-from-told.ts'
import { everywhere } from './wording.ts'

const unit = '(?<unit>day|week|weekend|month|quarter|year)'
const count = `(?<count>\\d{1,2}|${numberWords.join('|')}|a couple( of)?|a few)`
const behind = '(before|earlier|prior|previously|preceding)'
const ahead = '(?<ahead>after|afterwards|later|following)'
// "The month before March" and "the day before yesterday" tell their own time.
const alone = `(?! (the )?(last|yesterday|today|tomorrow|\\d|${monthWordPattern}\\b))`
const notEach = '(?<!\\b(by|per|each|every|which|what|average|typical) )'
const that = '(that|this|it|then|those|these)?'
const place = `(?<place>first|${[...ordinalWords.keys()].slice(0, 6).join('|')})`
const yearWords =
  '(?<year>20\\d\\d|(last|this|previous) year|(the|a|one) year (before|earlier|ago|previous|prior)|the previous year|the year before last|(two|three|[23]) years (ago|before|earlier))'
const samePart =
  '(day|days|date|dates|week|weeks|month|months|quarter|season|time|times|period|span|stretch|point|stage)'

type Read = (groups: Groups, moment: Moment) => TimeFromTold | null

/** The wordings of times that another one tells, with their readers. They are asked before those of `timeWordings`. */
export const timesFromTold: readonly [kind: string, pattern: RegExp, read: Read][] = [
  [
    'same in a year',
    everywhere(
      `(the|that|this)? (very)? (same|that) (?<part>${samePart}) (span)? (in|of|for|during|but)? ${yearWords}`,
      `${yearWords},? (at|in|during|for|over)? (the|that)? same (?<part>${samePart})`,
      `this (?<part>time|point|stage|period) (in|of)? ${yearWords}`,
      '(?<year>(a|one) year (ago|earlier|before))(?! last)|(?<year>last year) so far',
    ),
    ({ year, part = 'time' }, moment) => ({ fromTold: (told) => toldInYear(year, part, told, moment) }),
  ],
  [
    'same in the month before',
    everywhere(
      '(the|these)? same (days|dates|time|period|span|stretch) (in|of|during)? (last month|(a|one) month (ago|earlier|before)|the (month before|previous month))',
    ),
    (_, moment) => ({ fromTold: (told) => toldMonthEarlier(told, moment) }),
  ],
  [
    'few beside told',
    everywhere(
      `(the)? (?<turn>previous|prior|preceding|following|subsequent|next) ${count} ${unit}s`,
      `(?<all>the|those)? ${count} ${unit}s (just)? (${behind}|${ahead}) ${that}${alone}`,
    ),
    ({ turn, all, count, unit, ahead }, moment) => {
      const isAhead = ahead !== undefined || /following|subsequent|next/.test(turn ?? '')
      const units = countOf(count)!
      // "Two months before" is one month, "the two months before" are two.
      const isOneAway = turn === undefined && all === undefined
      return {
        fromTold: (told) => {
          const found = isOneAway
            ? besideTold(told, unit, isAhead ? units : -units, moment)
            : unitsBesideTold(told, unit, isAhead ? units : -units, moment)
          // "The next two months" are those to come where none of them has been.
          return turn === 'next' && found && lastDay(found) > moment.today ? null : found
        },
      }
    },
  ],
  [
    'beside told',
    everywhere(
      `${notEach}(the)? ${unit} (just|right|directly)? (${behind}|${ahead}) ${that} (one|${unit.replace('?<unit>', '')})?${alone}`,
      `${notEach}(the)? (previous|prior|preceding|(?<ahead>following|subsequent)) ${unit}`,
      `the (?<ahead>next) ${unit}`,
      `(an?|one) ${unit} (${behind}|${ahead}) ${that}${alone}`,
    ),
    ({ unit, ahead }, moment) => ({ fromTold: (told) => besideTold(told, unit, ahead ? 1 : -1, moment) }),
  ],
  [
    'named before told',
    everywhere(
      `the ((?<month>${monthWordPattern})|(?<season>${seasonNames})) (just|right)? before( (that|it|this|then)| (one|that one))?(?=[\\s?.!]*$)`,
    ),
    namedBeforeTold,
  ],
  [
    'before told',
    everywhere(
      // "My latest bill and the one before it" are two bills.
      `(?<!\\b(latest|newest|most recent)\\b[^?.!]*)(the one|that one|the ones) (just)? (before|(?<ahead>after)) ${that}${alone}`,
      '(?<!\\b(latest|newest|most recent)\\b[^?.!]*|\\bone )(just|right)? (before|(?<ahead>after)) (that|it|then|this)(?! (one|day|week|weekend|month|quarter|year|time|period|last|purchase|charge|trip|visit)\\b)',
      // "How much was it before?", but not "more than before".
      '(?<=\\b(it|that|they|those|there|pay|paid|spend|spent) )before(?=[\\s?.!]*$)',
    ),
    ({ ahead }, moment) => ({ fromTold: (told) => asLongBesideTold(told, ahead ? 1 : -1, moment) }),
  ],
  [
    'part of told',
    everywhere(
      `(the)? ${place} (?<unit>week|half) (so far)? (of (it|that|that month|the month|that year|the year))?(?! (of|in)\\b)`,
      `(the)? (?<place>last) (?<unit>week|half) of (it|that|that month|the month|that year|the year)`,
    ),
    ({ place, unit }, moment) => ({ fromTold: (told) => partOfTold(told, place, unit, moment) }),
  ],
  [
    'day of told',
    everywhere(
      '(on)? the (?<number>\\d{1,2})(st|nd|rd|th)(?= *($|[?.,!]|(and|in|at|for|how|what|did|i|we) ))',
    ),
    ({ number }) => ({ fromTold: (told) => dayOfTold(told, Number(number)) }),
  ],
  [
    'told',
    everywhere(
      '(that|the same|that same|this same|the very same) (?<unit>day|week|weekend|month|quarter|year)(?!s)(?! (in |of )?last month\\b)',
      '(that|the same|that same) (night|evening|morning|afternoon)',
      '(all of)? the (whole|entire|full) (?<unit>week|month|quarter|year)',
      '(?<=\\bfor )the (?<unit>month)(?=[\\s?.!]*$)',
      '(that|the same|that same|this same|the very same|these|those) (?<unit>date|time|period|span|stretch|season|time ?frame|months|days|weeks)(?! (in |of )?last month\\b)',
      '(?<=\\b(since|until|till?|up to|by|from|back|than|even|to) )(?<unit>then)(?! (how|what|i|we|the)\\b)',
      `(?<unit>${thenAtEnd})`,
    ),
    ({ unit = 'day' }, moment) => ({ fromTold: (told) => aroundTold(told, unit, moment) }),
  ],
]
