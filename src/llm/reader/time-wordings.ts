/*
 * Finds words of time in a text and turns them into spans, or into times that still need another
 * one to be known. The string pieces at the top are shared building blocks; the table sets them
 * into larger patterns, and the named groups of a match go to the reader beside it. Order in the
 * table carries meaning: narrow wordings stand before the wide ones they contain, so "March 5" is
 * read as a day before the month wording can take "March", and a bare year comes last. Kinds are
 * no unique keys, since "turn" and "year before" occur more than once.
 */
import { isDay } from '../../bridge/days.ts'
import {
  besideDay,
  dayOfMonth,
  daysOfMonth,
  half,
  type MonthName,
  monthBeside,
  monthByName,
  monthsOfYear,
  monthToSameDay,
  partOfMonth,
  quarter,
  season,
  seasonNames,
  stretchOfMonth,
  weekByNumber,
  weekFromDay,
  yearByNumber,
} from './calendar-times.ts'
import { monthWordPattern } from './month-words.ts'
import { numberWords } from './reader-words.ts'
import { days, months, monthsUpTo, type TimeSpan, wholeYear } from './time-spans.ts'
import {
  ago,
  beforeLast,
  dayByNumber,
  daysByNumber,
  type Groups,
  justPast,
  lastFew,
  type Moment,
  nearDay,
  nextFew,
  toSameDay,
  turn,
  weekday,
  weekend,
  yearBefore,
  yearSoFar,
} from './times-from-today.ts'
import type { TimeFromTold } from './times-from-told.ts'
import { everywhere } from './wording.ts'

/**
 * A time as its own words tell it. `beside` is the month or quarter next to the one that the text names ahead of it,
 * `yearBefore` that time a year earlier, or its own where the text names none; `soFar` as much of it as has gone by.
 */
export type NamedTime =
  | TimeSpan
  | MonthName
  | TimeFromTold
  | { beside: 'month' | 'quarter'; step: 1 | -1 }
  | { yearBefore: TimeSpan; soFar?: boolean }

/**
 * Turns one match into a time, or null where the words fit the pattern but name no time, as for an
 * iso day that isDay refuses. A named group that took no part in the match is undefined in spite
 * of the Groups type: "a month ago" leaves `count` unset, and the reader `ago` then takes 1.
 */
type Read = (groups: Groups, moment: Moment, match: RegExpExecArray) => NamedTime | null

/**
 * The lookahead keeps amounts and longer dates from passing as years: "20001", "2000.50" and the
 * "2025" of "2025-03" all fail. "2025-2026" still gives 2025, because more digits follow the two
 * behind the hyphen, and a full stop that ends a sentence does no harm.
 */
const bareYear = '(?:19|20)\\d\\d(?!\\d|[.,]\\d|-\\d\\d?(?!\\d))'
/**
 * "The year before last" has to stand ahead of "the year before", as the first alternative that
 * fits wins and "last" would be left over. With 2025 as the moment's year, yearOf makes 2023 of
 * the former, 2024 of "a year ago" and 2022 of "three years ago".
 */
const yearWords = `(${bareYear}|(last|this|next|previous) year|a year ago|([2-9]|two|three|four|five) years ago|the year before last|the year before|the previous year)`
/**
 * A year behind the time it belongs to, as in "March, 2024" or "March of last year". All of it is
 * optional, so `year` is undefined where none is named, which yearOf answers with null.
 */
const year = `(,? (of|in)? (the)? (?<year>${yearWords}))?`
// "Over $2000 in May" begins with no year. Inside of blanks, as names leave them, there is nothing to look back from.
const intoYear = '(?=\\S)(?<=(^|[,;(]|\\b(in|during|of|for|since|until|from|to|and|or|than|vs|versus))\\s*)'
/**
 * A year in front of its month, quarter or half, as in "last year's March". It has a group name of
 * its own because the same pattern can also hold `year` behind the month, and one name cannot
 * stand twice in a sequence.
 */
const yearAhead = `((?<yearAhead>${intoYear}${yearWords})('s)?,? (in|for)? (the)?)?`
/**
 * The closing lookahead refuses a word that merely begins like a month, such as "mayor". Its \p
 * classes stand for letters and numbers only under the u or v flag, so patterns built from this
 * piece need one of them.
 */
const month = `(?<month>${monthWordPattern})\\.?(?![\\p{L}\\p{N}])`
/**
 * Tells a day from other numbers behind a month: "May 15%", "May 12.50" and "May 1,200" name no
 * day. It also keeps "May 2024" from being read as May 20 or May 2, since another digit follows
 * either way.
 */
const dayEnd = '(?![\\p{L}\\p{N}%]|[.,]\\d)'
/**
 * Any number of one or two digits fits, even 45, so the pattern does not settle whether the month
 * has such a day. `mark` lets a reader tell "3rd" from a plain "3".
 */
const day = `(?<day>\\d{1,2})(?<mark>st|nd|rd|th)?${dayEnd}`
/**
 * One list serves weeks, quarters and halves alike, so the pattern itself does not tie the place
 * to how many parts there are: "third half" fits too.
 */
const place = '(?<place>first|1st|second|2nd|third|3rd|fourth|4th|last)'
// "The end of the year" is no whole one.
const ofWhole =
  '(?<=(?<!\\b(rest|remainder|end|start|beginning|middle|half|part|quarter|days?|time|first|last|1st|\\dth) )(of|for) )'
/**
 * Used inside a lookbehind, to keep "left in groceries at the end of May" from being read as the
 * last stretch of May; the later month wording can then take "May" whole. The gap may not cross a
 * full stop, question mark or exclamation mark, so a "left" in an earlier sentence does not count.
 */
const leftBy = '\\b(left|leftover|remain(ed|ing)?|kept|saved)\\b[^.?!]* (at|by)'
/**
 * A lookahead that takes up no text. It holds back wordings that mean something else when more
 * follows: "the month after?" fits, "the month after March" does not.
 */
const atEnd = '(?= *[?.!]*$)'
/**
 * Has no group name, so `turn` reads "last full month" just like "last month". In "last 3 full
 * months" the word is caught as `full` instead and does count: with 2025-06 on screen, lastFew
 * gives 2025-03 to 2025-05.
 */
const entire = '(full|complete|completed|whole|entire|calendar)?'
/**
 * countOf makes 2 of a couple and 3 of few or several, so "last few weeks" covers 21 days up to
 * today. Zero fits as well; lastFew and nextFew answer it with null.
 */
const count = `(?<count>\\d{1,3}|${numberWords.join('|')}|(a)? couple( of)?|(a)? few|several)`

/** The wordings of times with their readers. What an earlier one has read, a later one passes over. */
export const timeWordings: readonly [kind: string, pattern: RegExp, read: Read][] = [
  ['iso day', everywhere('(?<iso>20\\d\\d-\\d\\d-\\d\\d)'), ({ iso }) => (isDay(iso) ? days(iso) : null)],
  ['month key', everywhere('(?<key>20\\d\\d-(0[1-9]|1[0-2]))(?!-\\d)'), ({ key }) => months(key)],
  [
    'day of this month',
    everywhere('(the)? (?<number>\\d{1,2})(st|nd|rd|th) (of)? (?<turn>this|last) month'),
    dayByNumber,
  ],
  [
    'by this time',
    everywhere(
      '(by|until|up to|to) (this|the same) (time|point|day) last (?<unit>year)',
      '(at|by|until|up to|to)? (this|the same|same) (point|stage) (in|of)? last (?<unit>month|year)',
      '(at|by|until|up to|to)? (this|the same|same) time last (?<unit>month)',
      'last (?<unit>month|year) (so far|(by|up to|until) (now|today|this (time|point)))|(by|up to) now last (?<unit>month|year)',
    ),
    toSameDay,
  ],
  [
    'month by day',
    everywhere(`${month} by (this time|(the)? (?<day>\\d{1,2})(st|nd|rd|th))`),
    monthToSameDay,
  ],
  [
    'year before',
    everywhere(
      '(this|that|(the|this|that)? same) (?<unit>day|month|time|quarter|period|months) (of|in)? (last year|(a|one) year (ago|earlier|before)|the (year before|previous year))',
      '(a|one) year ago (?<unit>today)',
    ),
    yearBefore,
  ],
  [
    'part of a month',
    everywhere(`${place} ${count}? (?<unit>day|week|half)s? (of|in) ${yearAhead} ${month} ${year}`),
    partOfMonth,
  ],
  [
    'months of a year',
    everywhere(`(the)? (?<place>first|last) ${count}? months? (of|in) (the)? (?<year>${yearWords}|year)`),
    monthsOfYear,
  ],
  [
    'stretch of a month',
    everywhere(
      `(?<part>early|mid|late)-? (in)? ${month} ${year}`,
      // "Until the end of May" ends there, and "left at the end of May" is what the whole month left.
      `(?<!${leftBy} (the )?(very )?)(?<!\\b(since|until|till?|to|from|before|after|by|through|starting) (the )?(very )?)(the)? (very)? (?<part>start|beginning|middle|end) of (${month} ${year}|last month)`,
    ),
    stretchOfMonth,
  ],
  [
    'days',
    everywhere(
      `${month} ${day} (to|through|until|till|thru|and|-|–) (the)? (?<last>\\d{1,2})(st|nd|rd|th)?${dayEnd} ${year}`,
    ),
    daysOfMonth,
  ],
  [
    'week from a day',
    everywhere(`(the)? (?<unit>week|weekend) (of|starting|beginning|from) (on)? ${month} ${day} ${year}`),
    weekFromDay,
  ],
  [
    'beside a day',
    everywhere(`(the)? (?<unit>day|week) (?<side>before|after) ${month} ${day} ${year}`),
    besideDay,
  ],
  ['day', everywhere(`${month} ${day} ${year}`), dayOfMonth],
  // "By month before March" and "in what month before March" name no single one.
  [
    'beside a month',
    everywhere(
      `(?<!(by|per|each|every|which|what|a|average|typical) )(the)? month (?<side>before|after) ${month} ${year}`,
    ),
    monthBeside,
  ],
  ['month', everywhere(`${yearAhead} ((?<turn>last|this|next|coming) )?${month} ${year}`), monthByName],
  [
    'quarter',
    everywhere(`${yearAhead} (${place} (calendar|fiscal)? quarter|q(?<code>[1-4])) ${year}`),
    quarter,
  ],
  [
    'half',
    everywhere(
      `${yearAhead} (${place} half|h(?<code>[12])) ((of )?(?<the>the year)(?! before)|${year})(?! (of|a)\\b)`,
    ),
    half,
  ],
  [
    'season',
    everywhere(
      `((?<turn>last|this|next) |(in|during|over|since|of) (the)? |the whole |(?<=\\b(than|or|vs|versus|against|compared (to|with)) )(the )?)(?<season>${seasonNames}) ${year}`,
      `(?<season>${seasonNames}) (of)? (?<year>${yearWords})`,
      `(?<=\\b(and|about) )(?<season>${seasonNames})${atEnd}`,
    ),
    season,
  ],
  [
    'last few',
    everywhere(
      `(?<turn>last|past|previous|latest|trailing|rolling) ${count} (?<full>full|whole|complete)? (?<unit>day|week|month|quarter|year)s?`,
    ),
    lastFew,
  ],
  ['next few', everywhere(`(next|coming) ${count} (?<unit>day|week|month|quarter|year)s?`), nextFew],
  ['year before', everywhere('(a|one) year (ago|earlier|before)'), yearBefore],
  ['ago', everywhere(`(${count}|an?) (?<unit>day|week|month|quarter|year)s? ago`), ago],
  [
    'past',
    everywhere('(past|over the last) (?<unit>day|week|month|year)'),
    ({ unit }, moment) => justPast(unit, moment),
  ],
  [
    'half a year',
    everywhere('(last|past) half (a)? year', '(?<!(every|each|per) )half a year'),
    (_, { screenMonth }) => monthsUpTo(screenMonth, 6),
  ],
  ['before last', everywhere('the (?<unit>day|week|month|quarter|year) before (last|yesterday)'), beforeLast],
  [
    'month before',
    everywhere('the (?<unit>month|quarter) before', '(the)? (previous|prior) (?<unit>month|quarter)'),
    ({ unit }) => ({ beside: unit as 'month' | 'quarter', step: -1 }),
  ],
  [
    'month after',
    everywhere(`(the (?<unit>month|quarter) after|(the)? following (?<unit>month|quarter))${atEnd}`),
    ({ unit }) => ({ beside: unit as 'month' | 'quarter', step: 1 }),
  ],
  [
    'year before',
    everywhere('the year before|(the)? (previous|prior) year'),
    (_, moment) => ({ yearBefore: wholeYear(moment.year) }),
  ],
  [
    'this year',
    everywhere(
      'year to date|ytd|all year|year so far',
      "(this|current) (whole|calendar)? year('s)?",
      '(?<!\\b(last|next|previous|first|a|one|per|every|each|that|of) )(the )?(whole|entire|full) year(?! (of|in|,)? *(the|20\\d\\d|before|last))',
      '(?<=(start|beginning) of )the year',
      `${ofWhole}the year${atEnd}`,
      "(?<=since )(the)? new year'?s?",
    ),
    (_, moment) => yearSoFar(moment),
  ],
  [
    'this month',
    everywhere('month to date|mtd', `${ofWhole}the month${atEnd}`),
    (_, moment) => months(moment.screenMonth),
  ],
  ['turn', everywhere('(?<unit>week|quarter) to date'), turn],
  ['month by turn', everywhere(`(?<turn>last|this|current|next|coming) ${entire} (?<unit>month)('s)?`), turn],
  [
    'turn',
    everywhere(
      `(?<turn>last|previous|prior|this|current|next|coming) ${entire} (?<unit>week|weekend)('s)?`,
      `(?<turn>last|past|this|current|next|coming) ${entire} (?<unit>quarter|year)('s)?`,
    ),
    turn,
  ],
  [
    'weekend',
    everywhere(
      '(at|on|over|during|since) (the)? weekend',
      '(?<!\\b(by|until|till|before|for|next|than) )the weekend(?= *[?.!]*$)',
    ),
    (_, { today }) => weekend(today),
  ],
  [
    'weekday',
    everywhere(
      "((?<turn>last|this|next) )?(?<!(every|each|per|black|cyber|good|a) )(?<weekday>monday|tuesday|wednesday|thursday|friday|saturday|sunday)(?!')",
    ),
    weekday,
  ],
  [
    'week by number',
    everywhere(
      '(kw|(calendar )?week) (?<week>\\d{1,2})(?!\\d|[.,]\\d)( (of )?(?<year>20\\d\\d))?(?! (of|in)\\b)',
    ),
    weekByNumber,
  ],
  [
    'days by number',
    everywhere(
      '(the)? (?<number>\\d{1,2})(st|nd|rd|th) (to|through|until|till|thru|and|-|–) (the)? (?<last>\\d{1,2})(st|nd|rd|th)',
    ),
    daysByNumber,
  ],
  [
    'day by number',
    everywhere(
      '(?<=(on|since|from|until|before|after) )the (?<number>\\d{1,2})(st|nd|rd|th)(?= *($|[?.,!]|(and|in|at|for|how|what|did|i|we) ))',
    ),
    dayByNumber,
  ],
  [
    'near day',
    // More than one blank is a name that was cut: "went to CVS today".
    everywhere('(?<!\\b(until|till|to|as of)\\s)(?<near>today|tonight)', '(?<near>yesterday|tomorrow)'),
    nearDay,
  ],
  ['year', everywhere(`(?<bare>${bareYear})`), yearByNumber],
]
