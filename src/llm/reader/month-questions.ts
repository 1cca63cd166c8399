/*
 * Tells which subject a loosely worded question about a month has, or null if none fits. The
 * function at the end takes a text from which times and charge names have been cut, and puts
 * marker words behind it for what was cut. It then walks the table of kinds from the top, and the
 * first entry that passes wins. An entry passes if its required patterns all match, its veto does
 * not, and each word of the text is known to the shared lists or to that entry. The table is fixed
 * data built at load, so a call leaves no state behind.
 */
import { monthNamePattern } from './month-words.ts'
import { commonWords, wordSet } from './reader-words.ts'
import { words } from './wording.ts'

// What people ask about a month as a whole, without naming a figure. Each kind is told by classes of words in any order,
// and by what else the question says: a word that none of them knows makes it another question.

export type MonthSubject =
  'doubled' | 'prices' | 'paid' | 'coming' | 'headed' | 'odd' | 'cut' | 'summary' | 'going'

/**
 * The patterns in `says` are joined by "and", the alternatives inside one pattern by "or". They do
 * double duty: `readMonthSubject` also tests them on single words, to learn which words this kind
 * knows.
 */
type Kind = {
  subject: MonthSubject
  /** Each stands somewhere in the question. */
  says: readonly RegExp[]
  /**
   * Rules out this kind alone, and the search goes on below it: "not" or "when" ends "paid", but
   * "coming" is still tried.
   */
  never?: RegExp
}

/** Beside the commonest words, what any such question may say. */
const anyQuestion = wordSet(`
  a all an and any anything anywhere during each else gets getting goes going here how'm how's hows i'm
  im i've ive isn't it's lately like looking looks money month's near or quick quickly recently seem
  seems something that's thats the there there's theres thing things we're we've what's whats when's
  whens where's wheres who's yet currently account accounts transaction transactions ledger finances
  finance financial overall far moment happen happened happening happens one ones past coming before
  after till end between til spending spent subscription subscriptions bill bills charge charges charged
  payment payments expenses pay paid paying usual normal typical compare compared expensive monthly
  stand stands owe stop use used cost costs old former
`)

/**
 * Has its own parentheses, because "paid" puts words in front of it. "prices", "paid" and "coming"
 * share it, so a noun added here widens all three.
 */
const bills =
  '(bills?|subscriptions?|subs|memberships?|charges?|payments?|renewals?|standing orders?|direct debits?|premiums?|services?|contracts?|installments?|instalments?)'
/**
 * A bare alternation, as are `fell`, `changed` and `earlierPrice`: put it between bars or inside a
 * group, or neighbouring text binds to its first or last alternative alone. The direction is not
 * passed on, since rises and falls both give "prices".
 */
const rose =
  '(go|goes|going|gone|went|creep\\w*|crept|jump\\w*|tick\\w*|edg\\w*) up|increas\\w*|rais(e[ds]?|ing)|rise[ns]?|rising|rose|jump(s|ed)?|hik(es?|ed|ing)|higher|bumped|(more|so) expensive|pricier|dearer|costlier|(cost|costs|costing|charge|charges|charged|charging|pay|paying|take|takes|taking|want|wants) (me|us|you)? (more|extra)|inflat\\w*'
/**
 * "Less" counts here just behind a verb of cost or in "less expensive". "Spend less" is left to
 * "cut".
 */
const fell =
  '(go|goes|going|gone|went) down|cheaper|less expensive|lower(ed)?|dropp?(ed|s|ing)?|fell|fallen|decreas\\w*|(cost|costs|costing|charge|charges|charged|charging) (me|us)? less'
/**
 * A price that stayed the same is a question about prices, too. "Always" alone is enough for this
 * part, as the second pattern of "prices" still asks for a bill, a price or a charge.
 */
const changed =
  'chang(e|es|ed|ing)|different|same price|price changes?|always|the same (price|amount|sum)? (every|each) (month|time|year)'

/** What a charge cost before its price changed, as a part of larger patterns. */
export const earlierPrice =
  'previously|used? to|originally|(previous|earlier|old|former|prior) (prices?|costs?|rate|amount)'

/**
 * Order matters. "Charge twice before" meets the patterns of "doubled" and, by its closing
 * "before", those of "prices" as well; "doubled" stands first and wins. An entry that is added or
 * moved up can take questions from those below it.
 */
const kinds: readonly Kind[] = [
  {
    subject: 'doubled',
    says: [
      words(
        'twice|two times|2 times|2x|doubled?|double-?(charg|bill|pa)\\w*|duplicat\\w*|second time|same (thing|amount|charge|payment|bill|purchase)',
      ),
      words(
        'charg\\w*|bill(s|ed|ing)?|pay|pays|paid|paying|payments?|transactions?|take|took|taken|debited|duplicat\\w*|double-?(charg|bill|pa)\\w*|purchases?|entries|booked',
      ),
    ],
  },
  {
    subject: 'prices',
    says: [
      words(
        `${rose}|${fell}|${changed}|so (high|much)|why\\b.*\\bhigh|before(?=[?.!]*(\\x20xchargex)?$)|${earlierPrice}`,
      ),
      words(`${bills}|prices?|(anything|something|anyone|everything|who)|xchargex`),
    ],
    never: words(
      'spen[dt]\\w*|or|how many|how often|least|than (the|my|our)?(?=\\s*[?.!]*$)|than (in|last|usual|that|this|those|them|it(?! used))|too (high|much)',
    ),
  },
  {
    subject: 'paid',
    says: [
      words(`(which|what|any|all) (\\S+ ){0,2}(${bills}|ones)|which of (them|those|these)`),
      words('paid|(gone|went) (out|off|through)|(came|come) (out|off)|been (charged|taken|debited)'),
      words('already|yet|so far|by now'),
    ],
    never: words("not|\\S+n't|havent|hasnt|unpaid|how (much|many|often)|(i|we) (been|get|got) paid|when|why"),
  },
  {
    subject: 'coming',
    says: [
      words(
        'due|upcoming|coming|scheduled|outstanding|renew(s|al|als|ing|ed)?|expect(ed|ing)?|ahead|xaheadx',
        '(still|yet) (have|need|got)? to (pay|come|be paid)|(have|need|got) to (pay|be paid)',
        '(go|goes|going) (still)? (out|off)|next|soon|about to|(what|which) (day|date)|unpaid',
        `when(('s)| (is|are|does|do|will|must|should))`,
      ),
      words(
        `${bills}|due|xchargex|upcoming|renew(s|al|als|ing|ed)?|coming up`,
        `(what's|whats|what is|anything|something|what) .*coming|comes? out`,
        '(go|goes|going) (still)? (out|off)|to (be)? (pay|paid)|must (i|we)? (still)? pay|charged|billed|taken|debited',
        'owe\\b.*\\bxtimex|(owe|pay) (next|soon)|unpaid|anything .*paid',
      ),
    ],
    never: words(
      '(come|coming|comes) out (ahead|even|on top)|left after|why|did|was|were|last|spen[dt]\\w*|went|since|to come (up)? with|if|(pay|paid|paying) off',
    ),
  },
  {
    subject: 'headed',
    says: [
      words(
        'head(ed|ing)|on course',
        '(end|ends|ending|finish|finishes|land|come out|turn out|close) (up|at|out)?|project(ed|ion|ions)',
        'forecast\\w*|predict\\w*|estimate\\w*|at this (rate|pace)|on pace|likely',
        '(will|gonna|going to|am i going to) (i|we|be)? (have)? (spend|spent|cost|total|come to)',
      ),
      words('month|spend|spent|spending|i|we|cost|forecast|projection|xtimex'),
    ],
    never: words(
      '(end|ending) up with|did|was|were|last|each|every|(a|per) day|usually|(will|do) (i|we) (still)? have(?! (spent|paid|used)\\b)',
    ),
  },
  {
    subject: 'odd',
    says: [
      words(
        'odd(ities)?|weird|strange|unusual|suspicious|fishy|funny|off|wrong|dodgy|shady|surpris\\w*',
        'stands? out|stood out|standing out|worr(y|ying|ied|ies)|concern\\w*|red flags?|ordinary',
        'anomal\\w+|irregular\\w*|unexpected|fraud\\w*|aware|to know|should (i|we)? (know|see|look|check|watch)|spot',
      ),
    ],
    never: words(
      'how (much|many|often)|which|who|each|list|worth (it|buying)|is (it|that) worth|net worth|take off|turn off|(pay|paid|paying) (\\S+ ){0,3}off|about (it|that|this|those|them)|(is|was|are|were) (it|that|those|they)',
    ),
  },
  {
    subject: 'cut',
    says: [
      words(
        "cut(ting)?|trim|save|saving|reduce|cancel|spend(ing)? less|wast\\w+|leak\\w*|bleed\\w*|drain\\w*|(live|do) without|not need|don't need|dont need|need less|get rid of|slack|drop|economi[sz]e|cut back|overspend\\w*|stop paying",
      ),
      words('where|what|which|how|anything|any|is there|biggest|ways?|ideas?|room|places?|things?'),
    ],
    never: words(
      'did|have i|have we|has|(what|how) (do|should) (i|we) save|how (much|many|often|long)|rate|(?<!(what|where) )should|account|savings account|goal|for an?|over|budget|plan|target|left|how (do|can|could|would|to) (i|we)? (cancel|drop|get rid of)|(biggest|largest) drops?|(am|are|was|were) (i|we) (even|actually|really)? saving',
    ),
  },
  {
    subject: 'summary',
    says: [
      words(
        'summar\\w+|sum (it|things|my \\S+|the \\S+|this|that)? up|recap|overview|highlights?|run-?down',
        "report|tell me about|what happened|(what is|what's|whats) (happening|going on)",
      ),
    ],
  },
  {
    subject: 'going',
    says: [
      words(
        "how ?('s|'m|s|is|are|am|was|were|did|has|have|do|does|it's) .*(doing|going|go|gone|went|look(s|ing)?|been|shap(e|ing)( up)?|far(e|ing)|month|compar\\w*|stand|stack)",
        '(am|are|is|was|were) .*(ok|okay|fine|alright|all right|good|bad|well|normal|healthy|shape|typical|usual|great|decent|average|terrible|high|expensive|cheap|much|trouble|(out of|under) (hand|control))',
        'what (was|is|did|does) .*(like|look like)|how (was|were)|how did (i|we) do',
        "spend(ing)? (too much|more than|less than|a lot)|how is|how's|hows|how bad (is|was)",
      ),
      words(`i|we|month|money|finances?|spending|everything|${monthNamePattern}|xtimex`),
    ],
    never: words(
      'how (much|many|often|long)|which|who|each|every|list|most|than (in|last)|than(?= *[?.!]*$)|why|good (rate|savings)|if|cheaper|should|it|that|those|they|them',
    ),
  },
]

/** What the times and names of a question say, which are no longer in its text. */
type TakenOut = { hasTime: boolean; isAhead: boolean; namesCharge: boolean }

/** What a question wants to know of a month, once the times and the charges that it names are taken out. */
export function readMonthSubject(
  text: string,
  { hasTime, isAhead, namesCharge }: TakenOut,
): MonthSubject | null {
  // Needs small letters and straight apostrophes, as the word lists are written that way. "How's"
  // stays one word and is found in `anyQuestion`, while a curly apostrophe would part it into
  // "how" and "s". A text without words gives an empty list, which passes the word check below.
  const said = text.match(/[\p{L}\p{N}][\p{L}\p{N}'-]*/gu) ?? []
  // The markers stand in for what was cut: with a charge and a time ahead, even an empty text
  // becomes " xchargex xaheadx" and is read as "coming". The charge goes first because "prices"
  // allows just that marker behind a closing "before".
  const marked = `${text}${namesCharge ? ' xchargex' : ''}${isAhead ? ' xaheadx' : ''}${hasTime ? ' xtimex' : ''}`
  // `never` sees the text without markers, so that its `$` means the real end of the question. The
  // words come from that text too, or a marker that a kind does not list would make it fail. Words
  // are tested one at a time: "course" does not match "on course" by itself, so a word that occurs
  // just inside a phrase must also stand in `commonWords` or `anyQuestion`.
  const kind = kinds.find(
    ({ says, never }) =>
      says.every((each) => each.test(marked)) &&
      !never?.test(text) &&
      said.every(
        (word) => commonWords.has(word) || anyQuestion.has(word) || says.some((each) => each.test(word)),
      ),
  )
  // "Anything odd" gives "odd", but one further word that neither the lists nor the kind know
  // turns the answer into null. With a time taken out, "how's looking" is "going"; without one it
  // is null, as nothing meets the second pattern of that kind.
  return kind?.subject ?? null
}

/** Which way a figure or a price went that a question asks about. */
export type Way = 'up' | 'down' | 'any'
