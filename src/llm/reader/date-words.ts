import { seasonNames } from './calendar-times.ts'
import { writeOutDates } from './date-digits.ts'
import { monthWordPattern } from './month-words.ts'
import { countedNoun } from './reader-words.ts'
import { everywhere } from './wording.ts'

/** A text in small letters with its dates written the way `readPeriod` expects them. Doing it twice changes nothing. */
export function normalizeDateWords(text: string): string {
  const listed = writeOutDates(text).replace(threeSides, (months) =>
    months.replace(/\s+(?:vs\.?|versus|or)\s+/g, ', '),
  )
  return dateWordings.reduce((rest, [wording, written]) => rest.replace(wording, written), listed)
}

const day = '\\d{1,2}(?:st|nd|rd|th)?'
const timeStart = `(?=\\s+(on |from |in )?(the )?(${monthWordPattern}\\b|20\\d\\d|last|this|today|yesterday|${day} ))`
const year = '(,? 20\\d\\d)?'
// "At least $20 until May" names no day.
const noAmount = '(?<![$€£¥]|\\b(over|under|above|below|than|least|most|and)\\s)'
// What can stand before "until": "from march until may", "2024 through 2025".
const behindTime = `(?<=\\b(${monthWordPattern}\\.?|${noAmount}(\\d{1,2}(st|nd|rd|th)?|20\\d\\d)|(last|this) (week|month|quarter|year))\\s+)`
const time = `(${monthWordPattern}\\.?( ${day})?${year}|20\\d\\d|q[1-4]${year}|(last|this|next) (month|quarter|year|week)|yesterday|today)`

const season = `(${seasonNames})`

// "May vs April vs March" wants the three, and nothing is set against another.
const threeSides = new RegExp(
  `\\b${monthWordPattern}${year}(?:\\s+(?:vs\\.?|versus|or)\\s+${monthWordPattern}\\b${year}){2,}`,
  'g',
)

const dateWordings: readonly [wording: RegExp, written: string][] = [
  [everywhere("new year'?s'? eve"), 'december 31'],
  [everywhere("new year'?s'? day"), 'january 1'],
  [everywhere("valentine'?s day"), 'february 14'],
  [everywhere('christmas eve'), 'december 24'],
  [everywhere('christmas day|(?<=\\b(before|after|since|until|by) )christmas'), 'december 25'],
  // "May '25", "Q1 '25", "in '25"
  [
    new RegExp(
      `(?<=\\b(?:${monthWordPattern}|q[1-4]|h[12]|in|during|for|of|since|than|vs|and)\\.?)\\s?['’](\\d\\d)(?!\\d)`,
      'g',
    ),
    ' 20$1',
  ],
  // "Jan feb mar"
  [new RegExp(`(?<=\\b${monthWordPattern})\\s+(?=${monthWordPattern}\\b)`, 'g'), ', '],
  [everywhere('(?<=\\b(vs\\.?|versus|than|compared (to|with)) )(right )?now'), 'this month'],
  [everywhere('(a )?fortnight'), '2 weeks'],
  [everywhere('half a year(?= (ago|earlier|before))'), '6 months'],
  // "Spent until now", but "from May until now" begins somewhere.
  [
    new RegExp(
      `(?<!\\b(?:${monthWordPattern}|\\d+(?:st|nd|rd|th)?|week|weekend|month|quarter|year|yesterday|[a-z]+day)[.,]? )\\b(?:up (?:to|until|till)|until|till) (?:now|today|this point)\\b`,
      'g',
    ),
    'so far',
  ],
  // "More than last month at this time?"
  [
    everywhere('last (?<unit>month|year) (at|by)? (this|the same|same) (time|point|stage)'),
    'this time last $<unit>',
  ],
  // "More than in May at the same time?"
  [
    everywhere(
      `(?<month>${monthWordPattern}) (at|by) (this|the same) (time|point|stage)`,
      `(the )?same (time|period|days|point) (of|in) (?<month>${monthWordPattern})`,
    ),
    '$<month> by this time',
  ],
  [everywhere('(the )?(?<unit>week|month|year) (just )?(past|gone)(?= *([?.!,]|$))'), 'last $<unit>'],
  // "More than the winter one?"
  [new RegExp(`\\b(?:the )?${season} ones?\\b`, 'g'), 'in $1'],
  // "This month than last"
  [
    /\bthis (week|weekend|month|quarter|year)\b([^?]*\b(?:than|vs\.?|versus|with|to|against|or|and) (?:the )?last)(?=\s*(?:[?.!,]|$))/g,
    'this $1$2 $1',
  ],
  // "Between the 10th and the 20th of april", "10.-20. april"
  [
    everywhere(
      `(the )?(?<day>\\d{1,2})(st|nd|rd|th|\\.)? (to|through|until|till|thru|and|-|–) (the )?(?<last>\\d{1,2})(st|nd|rd|th|\\.)? (of )?(?<month>${monthWordPattern})`,
    ),
    '$<month> $<day> to $<last>',
  ],
  [new RegExp(`\\b(\\d{1,2})-(${monthWordPattern})-(20\\d\\d)\\b`, 'g'), '$2 $1, $3'],
  // "3 march", "the 3rd of march" and "march the 3rd", but "in 3 march purchases" and "top 3 march purchases" count them.
  [
    everywhere(
      `(?<!(in|top|biggest|largest|last|over|under|above|below|than|least|most) |[$€£¥]\\s?)(the )?(?<day>\\d{1,2})(st|nd|rd|th|\\.)? (of )?(?<month>${monthWordPattern})(?! (\\S+ )?(${countedNoun}))`,
      `(?<month>${monthWordPattern}) the (?<day>\\d{1,2})(st|nd|rd|th)`,
    ),
    '$<month> $<day>',
  ],
  [everywhere(`(the )?first of (?<month>${monthWordPattern})`), '$<month> 1'],
  [
    everywhere('the (?<unit>week|weekend) before(?= *([?.!,]|$|(on|at|in|for|and) ))'),
    'the previous $<unit>',
  ],
  [everywhere(`(and )?(ending|finishing|running)( on| to| through)?${timeStart}`), 'to'],
  // "In the period starting on march 3"
  [
    everywhere(
      `(((in|during|for|over|across) )?(the )?(period|span|window|range|stretch|weeks|days|dates) )?((?<!\\bweek )(starting|beginning)( on| from)?|from)${timeStart}`,
    ),
    'from',
  ],
  [
    everywhere(`(?<!differences? )between (?<first>${time}) and(?=\\s+(the )?${time}\\b)`),
    'from $<first> to',
  ],
  [everywhere(`${behindTime}(through|until|till|thru)`), 'to'],
]
