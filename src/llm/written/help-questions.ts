import { moneyMentions } from '../../budget/money/money-text.ts'
import type { PlanContext } from '../../payloads/plan-context.ts'
import { namesLedgerThing } from '../reader/named-things.ts'
import { words } from '../reader/wording.ts'

const app = '(it|orvel|the app|this app)'

/** Matches a text that begins with one of the wordings, or goes on with one: "this is wrong, how do I change it?" */
function opening(...wordings: string[]): RegExp {
  return words(...wordings.map((wording) => `(?<=^\\s*|[.,;:!?]\\s+)(${wording})`))
}

/** How a question opens that may be about using the application. */
export const howToPattern = opening(
  'where (does|do|did|is|are|would|will|can|should)',
  'what happens (to|if|when|with)|what if|what does .* get me',
  'what counts as (income|money in|an? fee|interest|the (biggest|largest))',
  'can (an?|the|one|it|orvel|this|charges?|transactions?|categories|refunds?)',
  'who do (i|we) (tell|ask|contact|talk to)',
  '(please)? how (do|can|could|would|should|shall|does|did) (i|we|you|one|the app|it|orvel)',
  '(how to|tell me how to|is it possible to|is there (an?|any|somewhere|room))',
  `(can|could|does|do|will|would) (i|you|we|${app})`,
  "where('s| is| are) (the|my|our)|are there",
  "what('s| is) the way to",
  "what('s| is) the difference between (hid(e|ing)|delet(e|ing))",
  '(does|do|is|are|can|will) (pending|hidden|unspent|leftover|scheduled)',
  'what does (the|this|that)? (word)? \\S?(pending|needs review|review|internal|split|learned|left|flexible|preparing|on pace( to finish)?)\\S? mean',
  '(which|what) rule|why .* rules?',
  'how (is|are) (the|my)? \\S+ (changed|set|edited|entered|deleted|merged|renamed|hidden|imported|exported)',
)

const rows =
  '(charge|transaction|purchase|refund|deposit|payment|row|split|transfer|credit|fee|withdrawal)s?|interest'
const someWords = "[\\p{L}\\d'’\\s-]{1,40}"

const asksOfApp = opening(
  `(how|where|when|what|why) (does|do|did|would|will|can) ${app}`,
  'when (was|were|did) (my|the|our) banks? .* (updated?|sync(ed)?|refresh(ed)?|pulled)',
  `(does|can|will|would|is|are) ${app}`,
  `where (does|do) (an?|the|my)? (${rows})`,
  `(does|do|will|would|is|are|can) (an?|the|my|this|every|each|any) (${someWords})? (${rows})`,
  `(is|are|does|do|will|would) (an?|the|my|this) ${someWords} (spending|money (out|in)|income|counted|(count|counted|treated) as|an? (refund|expense|transfer))`,
)

const marks =
  '(tag|mark|pill|label|badge|bar|button|icon|dot|flag|ring|circle)s?|numbers? (\\d+)? (next to|beside)'
const asksOfMark = opening(
  `what('s| is| are| does) (the|an?|that|those|some)? (\\S+ ){0,2}(${marks})`,
  // "What is a small business loan?" asks for a term.
  "what('s| is| are| does) (the|that|those|some) (\\S+)? (little|small|tiny)",
  "what('s| is| are) (an?|the)? ((refund credit|internal move|scheduled row|hidden row)s?|the pending pill|needs review|the carry|a split parent)",
)

const year = words('(19|20)\\d\\d')

/** Whether a question is what the application does, or what something in its window means. */
export function isAboutTheApp(question: string): boolean {
  if (asksOfMark.test(question)) return true
  return asksOfApp.test(question) && !year.test(question) && moneyMentions(question).length === 0
}

const asksWay = opening(
  '(please)? (how|where) (do|can|could|would|should|shall) (i|we)',
  "(how to|is there (a|any) way to|any way to|what('s| is) the way to|tell me how to|what happens (to|with))",
)
/** "Where can I pay by card?" asks the ledger, "is it worth buying a boat?" for a verdict. */
const otherQuestion = words(
  '(i|we) (\\S+)? (spend|shop|eat|buy|pay|save)',
  '(does|did|will|would) it (mean|costs?)',
  '(is|are) .* (worth|better|smart|smarter|wise|(good|bad) (idea|time))',
)

/**
 * Whether a question wants to know how something is done here. What a help entry answers need not be asked this: it is
 * for those that none does, and the ledger is asked about its own things.
 */
export function isHowTo(question: string, plan: PlanContext): boolean {
  const isAsked = isAboutTheApp(question) || asksWay.test(question)
  return isAsked && !otherQuestion.test(question) && !namesLedgerThing(question, plan)
}

/** "Where do I eat the most?" asks the ledger, whatever else it says. */
export const asksOfSpending = opening('(how|where|when|what) (do|did) (i|we) (\\S+)? (spend|shop|eat|buy)')

/** "Can you tell me my net worth?" wants the figure, and not the way to it. */
export const asksForFigure = opening(
  '(can|could|will|would) you|do you know|is there any|are there|(is|are|was|were) (it|that|this|they)',
  '(do|will) (i|we)|(can|could|may) (i|we) (see|get|have|view)|(how|where|when|what) did',
)

const moneyWords = words(
  'spend|spent|spending|cash|money|balances?|owed?|income|net worth|worth|transactions?|charges?|purchases?',
  'refunds?|fees|interest|budget|plan|costs?|paid|pay|payments?',
)

/** Whether a question may be about money rather than the window. */
export function mentionsMoney(question: string): boolean {
  return moneyWords.test(question)
}
