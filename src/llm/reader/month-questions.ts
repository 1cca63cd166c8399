import { monthNamePattern } from './month-words.ts'
import { wordSet } from './reader-words.ts'
import { words } from './wording.ts'

// What people ask about a month as a whole, without naming a figure. Each kind is told by classes of words in any order,
// and by what else the question says: a word that none of them knows makes it another question.

export type MonthSubject =
  'doubled' | 'prices' | 'paid' | 'coming' | 'headed' | 'odd' | 'cut' | 'summary' | 'going'

type Kind = {
  subject: MonthSubject
  /** Each stands somewhere in the question. */
  says: readonly RegExp[]
  never?: RegExp
  /** Words that may stand beside these and those of every question. */
  beside: ReadonlySet<string>
}

const anyQuestion = wordSet(
  `a all also am an and any anything anywhere are as at be been by can could did do does doing during each
  else ever for from get gets getting give go goes going gone got had has have having here how how'm how's hows i
  i'm im i've ive if in into is isn't it it's its just know lately let like look looking looks me mine
  money month month's months much my near now of ok okay on or our out please quick quickly recently really
  right said say see seem seems show so some something still such tell that that's thats the their them think
  there there's theres these they thing things this those to today too up us usually was we we're we've
  well went were what what's whats when when's whens where where's wheres which while who who's why will
  with would yet you your actually again currently account accounts transaction transactions ledger
  finances finance financial overall far moment around about then happen happened happening happens one ones
  time times days week weeks next last past coming current already before since after until till end
  between til`,
)

const bills =
  '(bills?|subscriptions?|subs|memberships?|charges?|payments?|renewals?|standing orders?|direct debits?|premiums?|services?|contracts?|installments?|instalments?)'
const rose =
  '(go|goes|going|gone|went|creep\\w*|crept|jump\\w*|tick\\w*|edg\\w*) up|increas\\w*|rais(e[ds]?|ing)|rise[ns]?|rising|rose|jump(s|ed)?|hik(es?|ed|ing)|higher|bumped|(more|so) expensive|pricier|dearer|costlier|(cost|costs|costing|charge|charges|charged|charging|pay|paying|take|takes|taking|want|wants) (me|us|you)? (more|extra)|inflat\\w*'
const fell =
  '(go|goes|going|gone|went) down|cheaper|less expensive|lower(ed)?|dropp?(ed|s|ing)?|fell|fallen|decreas\\w*|(cost|costs|costing|charge|charges|charged|charging) (me|us)? less'
const changed = 'chang(e|es|ed|ing)|different|same price|price changes?|always'

const rising = words(rose)
const falling = words(fell)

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
    never: words('twice as|double (what|the|my)'),
    beside: wordSet(
      `twice two 2 2x double doubled charge charged charges charging double-charged double-billed
      double-paid double-charge double-charges bill billed bills billing pay pays paid paying payment
      payments take took taken money debited duplicate duplicates duplicated second same amount purchase purchases
      entries booked anybody anyone somebody someone shop shops store stores merchant merchants company
      mistake mistakenly accident accidentally error by check find possible possibly accidental
      subscription subscriptions card cards bank`,
    ),
  },
  {
    subject: 'prices',
    says: [
      words(
        `${rose}|${fell}|${changed}|so (high|much)|why\\b.*\\bhigh|before(?=[?.!]*(\\x20xchargex)?$)|used to|originally`,
      ),
      words(`${bills}|prices?|(anything|something|anyone|everything|who)|xchargex`),
    ],
    never: words(
      'spen[dt]\\w*|or|how many|how often|least|than (the|my|our)?(?=\\s*[?.!]*$)|than (in|last|usual|that|this|those|them|it(?! used))|too (high|much)',
    ),
    beside: wordSet(
      `subscription subscriptions subs membership memberships bill bills charge charges charged charging
      payment payments renewal renewals standing order orders direct debit debits premium premiums service
      services contract contracts price prices priced creep creeped creeping crept jump jumped jumps tick
      ticked edged edging increase increased increases increasing raise raised raises raising rise risen
      rises rising rose hike hikes hiked hiking higher bumped expensive pricier dearer costlier cost costs
      costing pay paying take takes taking want wants more extra inflated inflation down cheaper less lower
      lowered drop dropped drops dropping fell fallen decrease decreased decreasing change changes changed
      changing different same than used use most always originally high become became monthly regular
      recurring repeating fixed streaming company companies anyone anybody by rate rates reason come`,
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
    beside: wordSet(
      `bill bills subscription subscriptions subs charge charges payment payments paid come came off out gone
      been charged taken debited regular recurring repeating fixed monthly`,
    ),
  },
  {
    subject: 'coming',
    says: [
      words(
        'due|upcoming|coming|scheduled|outstanding|renew(s|al|als|ing|ed)?|expect(ed|ing)?|ahead|xaheadx',
        `${bills} (still)? come(?! to\\b)|${bills} .*left|left (to pay|over to pay)|must (i|we)? (still)? pay`,
        '(still|yet) (have|need|got)? to (pay|come|be paid)|(have|need|got) to (pay|be paid)',
        '(will|gonna|going to) (.* )?(charg\\w*|bill\\w*|tak\\w+|come|hit|pay|paid|debit\\w*|leave)|comes? out',
        '(go|goes|going) (still)? (out|off)|next|soon|about to|(what|which) (day|date)|unpaid',
        `(haven't|havent|have not|hasn't|not) (\\S+ )?(yet )?(been )?paid`,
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
      '(?<=^\\W*((and|so|what about|how about|for) )*)going out(?=\\s?[?.!]*$)',
      '(coming|comes?) in(?=\\s?[?.!]*$)|(money|income|anything) coming in|or|how (many|often)',
      'how long (have|has|had|do|does|am|are)',
      '(?<!(n.t|\\bnot) .*)(?<!\\b(be|is|are|gets?)( it| the| my| our)?\\s+)paid|(i|we) (be|get) paid',
      '(come|coming|comes) out (ahead|even|on top)|left after|why|did|was|were|last|spen[dt]\\w*|went|since|to come (up)? with|if',
    ),
    beside: wordSet(
      `due soon upcoming scheduled outstanding renew renews renewal renewals renewing renewed expect
      expected expecting ahead left need to bill bills billed billing subscription subscriptions subs
      membership memberships charge charges charged charging payment payments standing order orders direct
      debit debits debited premium premiums service services contract contracts pay paid take taken takes
      come comes gonna hit hits leave leaving day date unpaid haven't havent hasn't not open remaining
      remain must regular recurring repeating fixed others big bigger major other owed few couple shortly
      list monthly owe long off`,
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
        'expected to',
      ),
      words('month|spend|spent|spending|i|we|cost|forecast|projection|xtimex'),
    ],
    never: words(
      '(end|ending) up with|did|was|were|last|each|every|usually|(will|do) (i|we) (still)? have(?! (spent|paid|used)\\b)',
    ),
    beside: wordSet(
      `headed heading course end ends ending finish finishing finishes land turn close project projected
      projection projections forecast forecasted predict predicted prediction estimate estimated rate pace
      likely gonna spend spent spending cost costs total expected expect in track tracking probably roughly
      altogether more less usual normal than`,
    ),
  },
  {
    subject: 'odd',
    says: [
      words(
        'odd(ities)?|weird|strange|unusual|suspicious|fishy|funny|off|wrong|dodgy|shady|surpris\\w*',
        'stands? out|stood out|standing out|worr(y|ying|ied|ies)|concern\\w*|red flags?|ordinary',
        'notice\\w*|look(s|ing)? right|not right|noteworthy|notable|worth|attention|problems?|issues?',
        'anomal\\w+|irregular\\w*|unexpected|fraud\\w*|aware|to know|should (i|we)? (know|see|look|check|watch)|spot',
        'recogni[sz]e|unfamiliar',
      ),
    ],
    never: words(
      'how (much|many|often)|which|who|each|list|worth (it|buying)|is (it|that) worth|net worth|take off|turn off|(pay|paid|paying) (\\S+ ){0,3}off|about (it|that|this|those|them)|(is|was|are|were) (it|that|those|they)',
      // What somebody says of a charge is for the bank.
      '(?<=^ *)(i|we) \\S+ recogni[sz]e|(is|was) this fraud',
    ),
    beside: wordSet(
      `odd oddity oddities weird strange unusual suspicious fishy funny off wrong dodgy shady surprise
      surprises surprising surprised stand stands stood standing worry worrying worried worries concern
      concerns concerning red flag flags ordinary notice noticed noticeable don't dont doesn't doesnt not
      aren't should noteworthy notable worth attention paying pay problem problems issue issues anomaly
      anomalies irregular irregularity irregularities unexpected fraud fraudulent aware spot spotted
      recognise recognize unfamiliar charge charges charged purchase purchases payment payments spending
      expenses expense bill bills activity check checking watch need cause particularly especially bad card
      statement jump jumps jumped`,
    ),
  },
  {
    subject: 'cut',
    says: [
      words(
        "cut(ting)?|trim|save|saving|savings|reduce|cancel|spend(ing)? less|wast\\w+|leak\\w*|bleed\\w*|drain\\w*|(live|do) without|not need|don't need|dont need|need less|get rid of|slack|drop|economi[sz]e|cut back|overspend\\w*|stop paying",
      ),
      words('where|what|which|how|anything|any|is there|biggest|ways?|ideas?|room|places?|things?'),
    ],
    never: words(
      'did|have i|have we|has|(what|how) (do|should) (i|we) save|how (much|many|often|long)|rate|(?<!(what|where) )should|account|savings account|goal|for an?|over|budget|plan|target|left|how (do|can|could|would|to) (i|we)? (cancel|drop|get rid of)|(biggest|largest) drops?|(am|are|was|were) (i|we) (even|actually|really)? saving',
    ),
    beside: wordSet(
      `cut cutting trim save saving reduce cancel spend spending less waste wasted wasting wasteful leak
      leaks leaking bleed bleeding drain drains live without not need don't dont rid slack drop economise
      economize back overspending overspend biggest ways way idea ideas room place places subscription
      subscriptions subs bill bills expenses expense cost costs easily easy most more bit little fat down
      unnecessary discretionary variable fixed stop paying might should`,
    ),
  },
  {
    subject: 'summary',
    says: [
      words(
        'summar\\w+|sum (it|things|my \\S+|the \\S+|this|that)? up|recap|overview|highlights?|run-?down',
        'gist|catch me up|brief me|briefing|check-? ?(in|up)|health check|walk me through|how did .*look|explain (my|this|the)? (spending|month|money|xtimex)',
        "report|tell me about|what happened|(what is|what's|whats) (happening|going on)",
      ),
    ],
    never: words('how (much|many|often)|which|who|each|every|by|through (it|that|this)'),
    beside: wordSet(
      `summary summaries summarise summarize summarised summarized sum recap overview highlight highlights
      rundown run-down run down gist catch brief briefing check check-in checkup check-up health report
      walk through spending spendings expenses short monthly full explain`,
    ),
  },
  {
    subject: 'going',
    says: [
      words(
        "how ?('s|'m|s|is|are|am|was|were|did|has|have|do|does|it's) .*(doing|going|go|gone|went|look(s|ing)?|been|shap(e|ing)( up)?|far(e|ing)|month|compar\\w*|stand|stack)",
        '(am|are|is|was|were) .*(ok|okay|fine|alright|all right|good|bad|well|normal|healthy|shape|typical|usual|great|decent|average|terrible|high|expensive|cheap|much|trouble|(out of|under) (hand|control))',
        'what (was|is|did|does) .*(like|look like)|how (was|were)|how did (i|we) do',
        "did (i|we) do (ok|okay|well|good|fine|alright|better|badly)|(what is|what's|whats) (my|the) month",
        "spend(ing)? (too much|more than|less than|a lot)|how is|how's|hows|how bad (is|was)",
      ),
      words(`i|we|month|money|finances?|spending|everything|${monthNamePattern}|xtimex`),
    ],
    never: words(
      'how (much|many|often|long)|which|who|each|every|list|than (in|last)|than(?= *[?.!]*$)|why|good (rate|savings)|if|cheaper|should|it|that|those|they|them',
    ),
    beside: wordSet(
      `ok fine alright good bad great decent terrible awful normal healthy shape shaping typical usual
      average fare faring expensive cheap high low spending spend than more less lot everything been stand
      standing trouble wise compare compared comparing stack against other regular financially overspending under control
      track on hand out kind sort expenses holding together better worse life`,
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
  const said = text.match(/[\p{L}\p{N}][\p{L}\p{N}'-]*/gu) ?? []
  const marked = `${text}${namesCharge ? ' xchargex' : ''}${isAhead ? ' xaheadx' : ''}${hasTime ? ' xtimex' : ''}`
  const kind = kinds.find(
    ({ says, never, beside }) =>
      says.every((each) => each.test(marked)) &&
      !never?.test(text) &&
      said.every((word) => anyQuestion.has(word) || beside.has(word)),
  )
  return kind?.subject ?? null
}

/** Which way a figure or a price went that a question asks about. */
export type Way = 'up' | 'down' | 'any'

/** Which way the prices went that a question asks about. */
export function readWay(text: string): Way {
  const [up, down] = [rising.test(text), falling.test(text)]
  return up === down ? 'any' : up ? 'up' : 'down'
}
