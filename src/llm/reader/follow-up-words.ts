/*
 * Two patterns recognise messages that lean on an earlier answer: one finds words that point back
 * at its things, the other finds doubt about what it said. The lookaheads in the first keep out
 * phrases that carry their own meaning: "that month last year" is another month, "the biggest
 * category in May" names its time, and "for that trip" names its thing. Doubts are built from
 * shared fragments, then joined into one group with optional closing marks.
 */
import { whole, words } from './wording.ts'

/** Words that point back at things of an earlier answer. */
export const referentWordsPattern = words(
  '(those|these|both) (two|three|four|five|six|seven|eight|nine|ten|\\d{1,2})? (merchants|categories|accounts|months|ones)',
  'for both',
  '(that|this|the same|same) (merchant|category|account|one)',
  '(that|the same) month(?! ((last|next) year|(a|one) year))',
  'the (top|biggest|largest) (merchant|category|account|one|month)(?! (in|for|during|of|last|this|from|since|between)\\b)',
  'for (it|them|those|that)(?=\\s*(?:[.?!,]|$)| (in|on|during|from|too|instead|as well)\\b)',
)

/**
 * The outer parentheses matter, since later entries put "s?" or "?" behind the whole choice. "The
 * totals look wrong" fits as "the", "total" with its "s", "look", "wrong". The subject may be
 * missing before "can't be right", but not before a bare "wrong"; "looks wrong" has its own entry.
 */
const figure = '(number|figure|total|amount|sum|balance)'
const thatFigure = `(no|but|wait|hm+|huh)? (that|it|this|those|these|that's|thats|it's|that is|it is|this is|(that|the|your) ${figure}s?)`
const doubts = [
  '(really|what|seriously|only)? [?!,]* (that|so|this) (much|little|many)',
  '(no|but|wait|hm+|huh)? (are you|you)? (really|absolutely)? (sure|certain|positive) ((about|of) (that|it|this))?',
  `(is|was|are|were) (that|it|this|those|these) ${figure}? (really|actually)? (right|correct|true|accurate|exact|real|legit|reliable)`,
  `${thatFigure}? (can't|cant|cannot|can not|doesn't|doesnt|does not|don't|dont|do not) (be|look|seem|sound) (right|true|correct|possible)`,
  `${thatFigure} (is|looks?|seems?|sounds?)? (a bit|way|really)? (wrong|not right|not true|not correct|incorrect|impossible|off|fishy|too (high|low|much|little))`,
  '(looks?|seems?|sounds?) (a bit|way|really)? (wrong|not right|incorrect|off|odd|strange|fishy|too (high|low|much|little))|huh',
  `((double|re)(-| )?)?(check|verify|confirm) (that|it|this|them|those|(the|your) (${figure}s?|maths?|work)) (again)?`,
  '(check|look|calculate|do the maths?|try) (it|that)? (up)? again|recalculate',
  'really|seriously|for real|no way|verify|confirm|(double|re)(-| )?check|(prove|justify) (that|it|this)',
  'correct|accurate|hmm+|sanity(-| )check (that|it|this)?|(re)?run (that|it|this) (again)?',
  '(make|be) sure ((about|of) (that|it|this))?|(do|would|can) you stand by (that|it|this)',
  "(i)? (doubt|don't believe|dont believe|do not believe|can't believe|cant believe) (that|it|this|you)",
]

/** A message that doubts what was told: "are you sure?", "that can't be right". */
export const doubtPattern: RegExp = whole(`(${doubts.join('|')}) ([?.!]*)?`)
