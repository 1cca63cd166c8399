import { everywhere, whole, words } from './wording.ts'

/** Words that point back at things of an earlier answer. */
export const referentWordsPattern = words(
  '(those|these|both) (two|three|four|five|six|seven|eight|nine|ten|\\d{1,2})? (merchants|categories|accounts|months|ones)',
  'for both',
  '(that|this|the same|same) (merchant|category|account|one)',
  '(that|the same) month(?! ((last|next) year|(a|one) year))',
  'the (top|biggest|largest) (merchant|category|account|one|month)(?! (in|for|during|of|last|this|from|since|between)\\b)',
  'for (it|them|those|that)(?=\\s*(?:[.?!,]|$)| (in|on|during|from|too|instead|as well)\\b)',
)

/** A follow-up that corrects how the last question was read. */
export const correctionPattern = new RegExp(
  [
    '^\\s*(?:no|nope|nah|actually|sorry|oops|wait|but|i meant|my bad|correction|instead|rather)[,.!: ]',
    '\\binstead[\\s.?!]*$',
    '^\\s*use\\s+\\S.{0,40}?\\s+as the (?:comparison|comparator|baseline)\\b',
  ].join('|'),
  'i',
)

const figure = '(number|figure|total|amount|sum)'
const thatFigure = `(no|but|wait|hm+|huh)? (that|it|this|those|these|that's|thats|it's|that is|it is|this is|(that|the|your) ${figure}s?)`
const doubts = [
  '(really|what|seriously|only)? [?!,]* (that|so|this) (much|little|many)',
  '(no|but|wait|hm+|huh)? (are you|you)? (really|absolutely)? (sure|certain|positive) ((about|of) (that|it|this))?',
  `(is|was|are|were) (that|it|this|those|these) ${figure}? (really|actually)? (right|correct|true|accurate|exact|real|legit|reliable)`,
  `${thatFigure}? (can't|cant|cannot|can not|doesn't|doesnt|does not|don't|dont|do not) (be|look|seem|sound) (right|true|correct|possible)`,
  `${thatFigure} (is|looks?|seems?|sounds?)? (a bit|way|really)? (wrong|not right|not true|not correct|incorrect|impossible|off|fishy|too (high|low|much|little))`,
  `((double|re)(-| )?)?(check|verify|confirm) (that|it|this|them|those|(the|your) (${figure}s?|maths?|work)) (again)?`,
  'really|seriously|for real|no way|verify|(double|re)(-| )?check|(prove|justify) (that|it|this)',
  "(i)? (doubt|don't believe|dont believe|do not believe|can't believe|cant believe) (that|it|this|you)",
]

/** A message that doubts what was told: "are you sure?", "that can't be right". */
export const doubtPattern: RegExp = whole(`(${doubts.join('|')}) ([?.!]*)?`)

/** A request to show how a figure was made. */
export const explainWordsPattern = words(
  'how (did|do|does|would|could) (you|it|that|this|orvel) (get|work out|worked out|calculate|compute|arrive at|come up with|figure|figure out|know|reach)',
  "how (was|is|were|are) (that|it|this|those|these) ([a-z']+)? (worked out|calculated|computed|figured|figured out|made up|got|reached|counted|added up)",
  "where (does|did|do) (that|it|this|those|these) ([a-z']+)? come from",
  'how do (you|i) know',
  "(what's|what is|what are) (that|it|this|those) (based on|made of|made up of|from)",
  'explain',
  'break (it|that|this|them|those)? down|breakdown',
  'split (it|that|this|them)? up',
  'what makes (that|it|this) up|what goes into (that|it|this)',
  'workings?|maths?|calculation|sums|itemi[sz]e|details?',
  "(what's|what is) (in|behind) (that|it|this)",
)

/** A follow-up in small letters without its words for "the same rows as before". */
export function stripSameRowsWording(text: string): string {
  return sameRowsWordings
    .reduce((rest, wording) => rest.replace(wording, ' '), text)
    .replace(/\s+/g, ' ')
    .trim()
}

const discussed = '(discussing|discussed|talking about|talked about|looking at|looked at)'
const weHad = 'we (were |had )?(just )?'
const sameRowsWordings = [
  everywhere(
    `(for |on |about |with )?(those|these|the) same (transactions?|rows?|charges?|purchases?|ones?|figures?|numbers?)( (that|which)? ${weHad}(${discussed}|saw|had))?`,
  ),
  everywhere(`(the )?ones? (that |which )?${weHad}(${discussed}|saw|had)`),
  everywhere(`(that|which) ${weHad}${discussed}`),
  everywhere('as before|like before|again'),
]
