import { currencyWordsPattern } from '../../budget/money/money-text.ts'
import { byRegion, words } from './wording.ts'

/** Tested with a single word. */
type WordSet = { has(word: string): boolean }

/** Whether a word is one that questions are made of, in any case, so that by itself it is no name. */
export function isReaderWord(word: string): boolean {
  const lowerWord = word.toLowerCase()
  return readerWordSets.some((set) => set.has(lowerWord))
}

/** Words that carry no content in a question. In small letters only. */
export const questionStopWords: WordSet = {
  has: (word) => plainStopWords.has(word) || currencyWords().test(word),
}

const plainStopWords = wordSet(`
  a an the my our your its of on in at for to from with by about per than as and or so but also too just only
  again still then now through until till thru between what whats which who wheres whens whos hows how much many is are was were be
  been do does did i im i've ive we've weve me we us you it that this these those there here have has had got get show tell give
  list see display please thanks thank ok okay yes no one ones them they each every all both any everything
  anything something nothing anyone anybody stuff things thing lot lots balance balances owe owed owing total totals amount
  money worth net value number numbers figure figures higher lower more less bigger smaller up down change
  changed different compared compare same over under above below least top first second third fourth fifth
  last next rest remaining largest biggest smallest highest lowest most two three four five six seven eight
  nine ten sort sorted order ordered name date ascending descending reverse newest oldest earliest merchant
  merchants category categories month months week weeks year years day days ago previous prior today yesterday
  currently current right savings saving checking cash card cards credit debit loan loans mortgage mortgages
  debt debts investment investments brokerage bank account accounts past few couple half quarter q1 q2 q3 q4
  plus minus
`)

const currencyWords = byRegion(() => new RegExp(`^${currencyWordsPattern()}$`))

/** The commonest English words. In small letters only. */
export const commonWords: WordSet = wordSet(`
  am be been being was were is are do does did done doing have has had having can could shall should will
  would may might must i me my mine myself we us our ours ourselves you your yours he him his she her it its
  they them their this that these those who whom whose which what when where why how whether if then than so
  because as while until unless although though since once again further more most other others another some
  such no nor not only own same too very just also even still already ever never always often sometimes
  usually really quite rather mean meant means meaning want wanted wants need needed needs think thought know
  knew see saw seen look looked show showed shown tell told say said ask asked try tried help helped find
  found give gave given keep kept let lets make made take took taken go went gone come came get got put set
  check checked sure okay ok yes yeah nope sorry thanks thank please hey hi hello well oh ah um uh hm hmm right
  correct wrong instead actually cut back trim reduce lower raise save saving savings spend less much many few
  little lot lots bit about around roughly nearly almost up down out in on off over under into onto from to
  with without within by for of at per via good bad better best worse worst big small large high low recent
  current next last previous first second third final today tonight tomorrow yesterday now soon later earlier
  ago day days week weeks month months year years time times
`)

/** Words of spending, and what people say around them. */
export const spendingVerbWords: WordSet = inAnyCase(`
  spend spends spent spending eat eats ate eaten cost costs costed pay paid paying payment payments bill bills price prices
  priced buy bought buying purchase purchases purchased charge charges charged shopping shop go went going
  goes did does done put dropped blew blow burn burned pls plz thx hmm ok okay um uh so well hey hi about
  around roughly approximately exactly overall altogether combined whole entire full month week year
  transaction transactions row rows item items entries entry activity history
`)

const plainShapeWords = inAnyCase(`
  takehome ahead behind blew blow blown line lines annual annually yearly monthly weekly daily income
  incomes earn earned earning earnings makes deposit deposits deposited paycheck paychecks payday salary
  salaries wage wages received receive receives receiving comes coming brought bring brings home outflow
  flow keeps saved rate fee fees interest refund refunds refunded credit credits recurring subscription
  subscriptions membership memberships bill bills budget budgets plan planned plans target targets left
  remaining remain remains pace track average avg typical usual normally count number latest newest oldest
  earliest spending expense expenses cost costs spent biggest largest smallest single split pending
  scheduled hidden internal transfer transfers moved move import imported recorded land lands landed end
  ended belong appears counted net gross increase increased decrease decreased rise rose risen drop fall
  fell grow grew grown calculate calculation work figure way ways leave leaves room space trip meal meals
  order orders visit car cars vehicle truck house household kids hang hold held holding trips visits stops
  fillups fill ups store stores shop shops shopping market place places spot stuff run runs chargeback
  chargebacks dividends stand standing stands happen happens happened exceeded share shares percent
  percentage part parts ends ending counting counts sixth seventh eighth ninth tenth eleventh twelfth
  financial finances finance money fine shape briefing brief summary summarise overview report update news
  happening going changed changes status state position quarter quarterly half payees vendors equal break
  breaks breakdown broken complete full partial finished calendar ytd mtd weekend weekends weekday weekdays
  rolling past running through thru till between period span range whole far yet after afterwards before
  during across else recently lately stay stayed stick gets gotten cheap cheapest priciest pricey expensive
  dear least fewest mostly highest lowest closest automatic direct debits subscribed anything something everything
  none nothing either neither ones individual each every any total combined there here thing things wat hw u
  ur r pls thx lol gonna wanna kinda like basically approximately anyway date started start began begin
  using used beginning altogether overall all a quick exactly looking numbers rn curious size bottom hundred
  thousand grand twenty thirty forty fifty sixty seventy eighty ninety rank ranked ranking actual use uses
  visited wondering wonder ran add added q1 q2 q4 worked calculated arrive figured reach reached explain
  explained goes working math sums itemize itemise based sum orvel trend trends cashflow exceed exceeded
  portion fraction outgoings periods onwards detail details
`)

/** Words of the ledger and its plan, and those that say which figure is asked for, and how; "21st" is one too. */
export const questionShapeWords: WordSet = {
  has: (word) => plainShapeWords.has(word) || /^\d+(?:st|nd|rd|th)$/i.test(word),
}

/** Words that stand in many names and are no name alone. */
export const genericNameWords: WordSet = inAnyCase(`
  fee fees interest income salary wage wages refund refunds transfer transfers deposit deposits payment
  payments balance bill bills card cards bank cash check credit debit purchase purchases order orders
  subscription subscriptions spending spent total average budget plan money charge charges rent store shop
  market online service services company group home city month week year today
`)

/** Short words that are no abbreviation of a name. In small letters only. */
export const commonThreeLetterWords: WordSet = wordSet(`
  the and for you our out any all new old big top one two six ten per via day own was are how who why its his
  her has had not but can may too off now get got let see say set put use way yet did does she him they them
  few lot bit due end net tax car bar gas pay fee buy ate eat spa
`)

/** Words that name a measure. In small letters only. */
export const metricNameWords: WordSet = wordSet(`
  saving savings saved income interest balance balances spend spending spent fee fees refund refunds deposit
  deposits payment payments transfer transfers salary wages cash money budget plan total net expense expenses
  outflow
`)

const readerWordSets = [
  questionStopWords,
  commonWords,
  spendingVerbWords,
  questionShapeWords,
  genericNameWords,
  commonThreeLetterWords,
  metricNameWords,
]

/** What a number in front of it counts, as a part of a larger pattern: "5 purchases" are neither a day nor an amount. */
export const countedNoun =
  'days?|weeks?|months?|years?|quarters?|hours?|minutes?|nights?|times|people|percent|transactions?|charges?|purchases?|payments?|orders?|visits?|trips?|runs?|rows?|items?|things?|deposits?|meals?|rides?|categories|merchants?|stores?|shops?|accounts?|subscriptions?'

/** What a merchant, a group of rows and a row are called, as parts of larger patterns. */
export const shopNouns = 'merchants?|stores?|shops?|places?|payees?|vendors?'
/** Shops and the like by what they are, each a category too. */
export const placeNouns =
  'supermarkets?|restaurants?|cafes?|cafés?|bars?|pubs?|pharmacy|pharmacies|hotels?|airlines?|gas stations?'
export const groupNouns = `category|categories|accounts?|months?|${shopNouns}`
export const rowNouns =
  'transactions?|charges?|purchases?|payments?|orders?|visits?|trips?|rides?|expenses?|deposits?|rows?|items?|things?'

/** What a person calls one row of spending. */
export const purchaseNoun = 'purchase|transaction|charge|payment|order|visit|trip|ride|meal|run|fill-?up'

/** "Per visit", "per go", "each time": of one purchase, and not of a month. */
export const eachPurchase = `per (${purchaseNoun}|item|time|go|shopping)|(each|every) (time|go)`

/** "In one go", "how much is a coffee": a single purchase, where an average is asked for. */
export const onePurchase = `(one|a single) (${purchaseNoun}|time|go|shopping|shop)|when(ever)? (i|we) go|((pay|spend|paid|spent) for|how much (is|does|do)) an? (?!(month|week|year|day|quarter|average|typical|normal|usual)\\b)`

/** "I've ever spent", as a part of larger patterns. */
export const everSpent = "(i|we|i'?ve|we'?ve) ((ever|have) )*(spent|spend|paid|pay)"

/** "What did I spend on groceries then?" means the time that was told, "in March then?" its own; a part of larger patterns. */
export const thenAtEnd =
  '(?<=\\b(did|was|were) (i|we)\\b[^?.!]* )(?<!\\b(in|last|this|since) \\S+ )then(?=[\\s?.!]*$)'

/** What comes from an employer, as a part of larger patterns. */
export const salaryNouns = 'salary|salaries|wages?|pay ?checks?|paycheques?'

/** What ranks by size, as parts of larger patterns. */
export const largestWords = 'biggest|largest|highest|most expensive|priciest'
export const smallestWords = 'smallest|lowest|cheapest|least expensive'
export const superlatives = `${largestWords}|${smallestWords}`

/** One to twelve. */
export const numberWords: readonly string[] =
  'one two three four five six seven eight nine ten eleven twelve'.split(' ')

/** 5 for "five" and for "5". */
export function numberOf(word: string): number {
  return numberWords.indexOf(word) + 1 || Number(word)
}

/** The place in a ranking that a word names. */
export const ordinalWords: ReadonlyMap<string, number> = new Map(
  [
    ['second', '2nd'],
    ['third', '3rd'],
    ['fourth', '4th'],
    ['fifth', '5th'],
    ['sixth', '6th'],
    ['seventh', '7th'],
    ['eighth', '8th'],
    ['ninth', '9th'],
    ['tenth', '10th'],
  ].flatMap((forms, index) => forms.map((form) => [form, index + 2] as const)),
)

/** The same from 0, also for "first" and "1st". */
export function placeOf(word: string): number {
  return (ordinalWords.get(word) ?? 1) - 1
}

/** A comparison with the usual month. */
export const againstUsualPattern = words(
  // "Compare May to my usual month"
  '((?<=\\bcompared?\\b.*)(to|with)|versus|vs\\.?|against|than|above|below|over|under) (my|the|our|an?)? (usual|average|typical|normal|norm|mean) (month)?',
  '(is|was|are|were) (this|last) month (an?)? (typical|normal|usual|average) (month|one)?',
  '(is|was) \\S+ an? (typical|normal|usual|average) month',
  'than (i)? usually',
  'than i usual',
  'compared? (to|with) (what i)? (usually|normally|typically)',
)

export const yearlyWordsPattern = words(
  '(a|per|each|every|in a|over a) (full|whole)? year',
  'yearly|annual|annually|annuali[sz]ed|12 months|twelve months|per annum',
)

export const monthlyWordsPattern = words('(a|per|each|every) month', 'monthly')

/** What the application's window is made of, as a part of wordings: no row of the ledger is meant. */
export const windowParts =
  'panel|side ?bar|chat|screen|tab|button|window|menu|column|toggle|settings?|badge|icon'

/** What the application itself is called. */
export const appNames = '(you|u|this|this app|the app|this thing|orvel|orvel local|this chat|the chat)'

/** The words of a list with white space between them. */
export function wordSet(list: string): ReadonlySet<string> {
  return new Set(list.trim().split(/\s+/))
}

function inAnyCase(list: string): WordSet {
  const set = wordSet(list)
  return { has: (word) => set.has(word.toLowerCase()) }
}
