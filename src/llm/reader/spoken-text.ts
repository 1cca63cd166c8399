import type { PlanContext } from '../../payloads/plan-context.ts'
import { monthWordPattern } from './month-words.ts'
import { withoutRemarks } from './remarks.ts'
import { isAboutEverything, readScope } from './scope.ts'
import { timeNames } from './time-names.ts'
import { words } from './wording.ts'

/** A message without what people say around a question: greetings, remarks, politeness, and what they took back at once. */
export function plainMessage(text: string, plan: PlanContext): string {
  const calm = inSentences(withoutSmileys(text))
    .replace(exclamation, (_, mark = ',') => `${mark} `)
    .replace(closingExclamation, '')
  const said = withoutRemarks(calm)
  const asked = withoutAfterthought(withoutStatement(said, plan), plan)
  const plain = spokenWordings.reduce(
    (rest, [said, written]) => rest.replace(said, written),
    outOfSavings(asked, plan),
  )
  return withoutTakenBack(plain, plan)
}

/** "How much did we take out of the Tagesgeldkonto?" is no cash where that is the one savings account. */
function outOfSavings(text: string, { accounts, accountKinds }: PlanContext): string {
  const [name, ...others] = accounts.filter((account) => accountKinds[account] === 'savings')
  if (name === undefined || others.length > 0 || /savings/i.test(name)) return text
  const at = text.toLowerCase().indexOf(name.toLowerCase())
  const before = text.slice(0, Math.max(at, 0))
  return takenOutOf.test(before) ? `${before}savings${text.slice(at + name.length)}` : text
}

const takenOutOf =
  /\b(?:take|took|taken|move|moved|came|come|went|gone|use|used|spen[dt]|transfer|transferred) (?:(?:any|some|the) )?(?:money )?(?:out of|from|off) (?:my|our|the) $/i

/** A smiley ends a sentence: "hello :) which bills are due?" */
function withoutSmileys(text: string): string {
  return text.replace(smiley, (_, next: string) => (next ? '. ' : ''))
}

const smiley =
  /\s*(?<![\p{L}\p{N}.!?])(?:[:;]-?[)(DPp]|\^\^|\p{Extended_Pictographic}\uFE0F?)+(?:[.!?]*\s+(?=(\S))|[.!?]*$)/gu
const exclaimed = '(?:lol|lmao|rofl|ugh+|omg|smh|haha+|argh|sigh|yikes)'
// "Filled up again lol how much is that": the question behind it begins anew.
const exclamation = new RegExp(`(?<=\\S)(?:([,.!?])| )\\s*${exclaimed}\\b[\\s,.!]+(?=\\S)`, 'gi')
const closingExclamation = new RegExp(`(?<=\\S)[\\s,]+${exclaimed}(?:[\\s.!]*$)`, 'i')

/** Who types fast ends no sentence: "i'm broke lol how much is in checking", "we got paid today what came in". */
function inSentences(text: string): string {
  return text.replace(sigh, '. ').replace(ownStory, '$1. ')
}

const question =
  "(?=(?:how (?:much|many|often)|(?:what|when|where|who|which)(?:['’]?s| \\S+)? (?:did|do|does|is|are|was|were|have|has|my|our|the|i|we|came|went|comes|goes)|what(?:['’]?s| is| was| did| do| are)|(?:did|do|have|am|are) (?:i|we))\\b)"
const sigh = new RegExp(
  `(?<=[\\p{L}\\p{N}]),? (?:lol|lmao|haha+|hehe+|ugh+|argh+|smh|omg|sigh|anyways?),? (?:(?:so|and|ok|but) )*${question}`,
  'giu',
)
/** What a question hangs on is no story: "I want to know how much", "I spent what I got". */
const ownStory = new RegExp(
  `^(\\W*(?:(?:ok|so|hey|hi|well|and|man) )*(?:(?:i|we)(?:['’](?:m|re|ve))?|(?:my|our|the) \\p{L}+(?: \\p{L}+)? (?:is|are|was|were|has|had|needs?|wants?|just|got|lost|broke|started|keeps?|went|came|turned))(?: (?!(?:know|see|wonder\\w*|curious|sure|remember|forg\\w+|figur\\w+|tell|ask\\w*|find|check\\w*|understand|idea|look\\w*|out|about|of|on|for|to|and|or|if|than|with|at|in|that|only|exactly|not)\\b)[\\p{L}\\p{N}'’]+| (?:of|on|for|to|and|with|at|in|not|about|out) (?!${question})(?!(?:know|see|find|check|figure|understand|tell|ask|wonder|look)\\b)[\\p{L}\\p{N}'’]+){2,12}?) (?:(?:so|and|but) )?${question}`,
  'iu',
)

const refunds = '(?:(?:the|any|all|my) )*(?:refunds|returns)'
const takenOff = '(?:taken off|taken out|deducted|subtracted|removed)'
const after = '(?:after|net of|minus|(?<!\\b(?:get|got|have|had|received?|there)\\s+)less)'

const saysOfIt = '^\\s*((?:(?:and|so|but|ok|okay)[\\s,]+)*)(that|it|this|they|those)'
const whatIsSaid =
  " (?!(?:a lot|all|ok|okay|fine|right|good|great|it)\\b)([^?.!,]+?)(?:,? (?:right|correct|yes|no|yeah|isn['’]t it|huh|eh|then))?\\s*\\?+\\s*$"

const somebodySays =
  '^\\s*(?:(?:so|and|ok|okay|ugh)[\\s,]+)*(?:my \\S+|he|she|they) (?:(?:always|just) )?(?:says?|said|thinks?|claims?|reckons?|swears?|keeps saying|complains)(?: that)?'
const whatTheySay =
  '((?:over)?(?:spending|paying) [^.?!,]+?)[\\s.,!?]*(?:(?:is|are) (?:he|she|they|that|it) (?:right|correct|true))?[\\s?!.]*$'

const spokenWordings: readonly [said: RegExp, written: string][] = [
  // Where somebody is says nothing of what is asked: "just home from the office. How much …"
  [
    /^\s*(?:(?:so|well|and|ok|okay)[\s,]+)*(?:(?:just|only|finally|now) )*(?:(?:(?:got|came) )?(?:back|home)|at (?:home|work)|on (?:the|my) (?:train|bus|sofa|couch|break|lunch break|way))(?: (?:home|back|again|now|rn|late|early|already|finally|today|to work|from (?!\d)\p{L}+(?: \p{L}+){0,2}))*\s*[,.!]+\s*(?=(?:so |and |but )*(?:how|what|which|where|when|who|did|do|am|is|are)\b)/iu,
    '',
  ],
  // "Just made coffee. How much have we spent this month?" is about no coffee.
  [
    /^\s*(?:(?:so|well|and|ok|okay)[\s,]+)*(?:(?:i|we)(?:['’](?:m|re|ve)| am| are| have)? )?(?:just|finally|currently|still) (?:ma(?:de|king)|ha(?:d|ving)|finish(?:ed|ing)|cook(?:ed|ing)|drinking|eating|woke|put|feeding|fed|watching|walking|sitting|waiting)\b[^?.!]*[.!]+\s*(?=how much (?:money )?(?:have|did) (?:i|we) (?:spen[dt]|paid|pay) (?:in|this|last|so far|since)\b)/i,
    '',
  ],
  // "Is that a lot compared to May?"
  [
    /(?<=^\s*(?:(?:and|so|but|ok)[\s,]+)*(?:is|was) (?:that|it|this) )(?:a lot|much|high|low|normal|good|bad|expensive|ok|okay)(?=,? (?:compared (?:to|with)|against|vs\.?|versus) )/i,
    'higher',
  ],
  [
    /(?<=\b(?:is|was) (?:that|it|this) higher),? (?:compared (?:to|with)|against|vs\.?|versus)(?= )/i,
    ' than',
  ],
  [
    /\b((?:most|least) expensive|biggest|priciest|dearest|cheapest|last|latest) (?:dinner|lunch|brunch)(?=[\s?.!]*$| (?:in|this|last|so far|ever)\b)/i,
    '$1 restaurant purchase',
  ],
  // "I just got back from vacation, how bad is it?"
  [
    /^\s*(?:(?:so|well|and|ok|okay)[\s,]+)*(?:(?:i|we)(?:['’](?:m|re|ve)| am| are| was| were| have been| have)? |(?=just ))(?:(?:just|only|finally|recently) )*(?:(?:got|came|been) (?:back|home|away)|back|away|home|sick|ill|busy)\b(?![^,.!]*\d)[^?,.!]*[,.!]+\s*(?=(?:so |and |but )*(?:how|what|which|where|when|who|did|do|am|is|are)\b)/i,
    '',
  ],
  [/\bover there\b/i, 'there'],
  // "And the flight over?" is past no plan.
  [/(?<=\b(?:flights?|ride|drive|ferry|train|taxi|cab|uber|lyft)) (?:over|out|back|home)(?=[\s?.!]*$)/i, ''],
  // "How many nights out at the taproom?"
  [/(?<=\bhow many )(?:(?:nights?|evenings?|days?) out|(?:pit )?stops?|outings?)\b/i, 'visits'],
  [/\brunning (?=(?:me|us)\b)/i, 'costing '],
  [/\bruns? (?=(?:me|us)\b)/i, 'cost '],
  // "My coffee habit" is what goes on coffee.
  [/(?<=\b(?:my|our) (?!spending|money|saving)\p{L}+) (?:habit|addiction|obsession)\b/iu, ''],
  // "What's the most I've ever spent there?"
  [
    /\b(?:what(?:['’]?s| is| was) )?the most (?:i|we)(?:['’]?ve| have)?(?: ever)? (?:spent|paid|blown|dropped) there(?: (?:at once|in one go|in one visit))?(?=[\s?.!]*$)/i,
    'what was the most i ever spent there',
  ],
  [
    /(?<= or [^?.!]*\bwhich(?: one)? (?:do|did) (?:i|we) )(?:use|visit) more(?=[\s?.!]*$)/i,
    'go to more often',
  ],
  // "How often do I go in a month?"
  [
    /\bhow (?:often|many times) ((?:do|did) (?:i|we) [^?.!,]*?) (?:in an?|per) (day|week|month|year)(?=[\s?.!]*$)/i,
    'how many times a $2 $1 on average',
  ],
  [
    /^(\W*(?:(?:and|so|ok) )?)(?!(?:how|what|which|who|where|when|is|are|was|were|did|do)\b)([^,?.!]+ or [^,?.!]+?) more(?=[\s?.!]*$)/i,
    '$1did i spend more at $2',
  ],
  // "Which place do we hit the most?"
  [/(?<=\b(?:do|did|have|i|we) (?:i |we )?)hit(?: up)?(?= (?:the )?(?:most|least|more|less)\b)/i, 'go to'],
  [/(?<=\S\s+\S+) all (?:up|in|told)(?=[\s?.!]*$)/i, ' in total'],
  [
    /^(\W*(?:(?:and|so|but) )?(?:is|was|are|were) (?!(?:it|that|this)\b)[^?.!,]+?) (?:any |even )?worse(?=[\s?.!]*$)/i,
    '$1 higher than that',
  ],
  // What may be given up is not left out.
  [
    /^(\W*(?:(?:so|and|ok) )?)(?:(?:i|we)(?:['’](?:m|re)| am| are) )?(?:thinking (?:about|of)|considering) (?:dropping|cancell?ing|quitting|ditching|leaving) (?=[^?!.,]+[,.!]+ (?:how|what|when|which|where)\b)/i,
    '$1we have ',
  ],
  [
    /\b(?:what|how much) did (?:i|we) (?:spend|pay) (?:at|on|for|to) ([^?.!]+?) (?:the )?last time(?=[\s?.!]*$)/i,
    'what was the latest charge at $1',
  ],
  // "Everything medical this year, what does it come to?"
  [
    /^\W*(?:(?:and|ok|so) )*everything (?!(?:i|we|else|is|was|that)\b)([^?.!,]+?),? (?:what|how much)(?:['’]s|s| is| was| does| did) (?:it|that|this) (?:come to|cost|add up to|in total)(?=[\s?.!]*$)/i,
    'how much did I spend in total on $1',
  ],
  [
    /\b(?:what|how much) did (?!(?:i|we|it|that)\b)([^?.!]+?) (?:charge|cost)(?: me| us)? (?:the )?last time(?=[\s?.!]*$)/i,
    'what was the latest charge at $1',
  ],
  [/\b(?:which|what) day was (?=(?:the|my|our) (?:last|latest|first|biggest|most)\b)/i, 'when was '],
  // The time stays anyway.
  [/(?<=\S),? (?:(?:in|for) )?(?:the )?same (?:month|year|week|period|time)(?=[\s?.!]*$)/i, ''],
  [
    /\b(did (?:i|we) (?:spend|pay) (?:more|less) (?:on|at|for) [^?.!]+? )last (year|month|week)(?=[\s?.!]*$)/i,
    '$1last $2 than this $2',
  ],
  // "What did coffee come to for the year?"
  [
    /(?<=^\W*(?:(?:and|so|ok) )?(?:how (?:much|many)|what)\b[^?.!]*\S) (?:for|over) the year(?=(?: so far)?[\s?.!]*$)/i,
    ' this year',
  ],
  [
    /\b(?:what|how much)(?:['’]s|s| is) ((?:(?:my|our|the|all) )*[^?.!]{2,40}? (?:come|add up) to)\b/i,
    'what does $1',
  ],
  // Without a time it would be the whole history.
  [
    /(?<=\b(?:how (?:much|many|often)|what)\b[^?.!]*\b(?:spend|spent|spending|pay|paid|order|ordered|go|gone|went|been|buy|bought|buying|costs?|costing|on|at)\b[^?.!]*) (?:lately|recently)(?=[\s?.!]*$)/i,
    ' in the last 3 months',
  ],
  [
    /^(?!.*\b(?:how|what|which|who|where|when|why|is|are|am|has|have|did|do|any|anything)\b)([^?.!,]{3,40}?) (?:lately|recently)(?=[\s?.!]*$)/i,
    '$1 in the last 3 months',
  ],
  // "My husband says I'm spending too much at Target. Is he right?"
  [new RegExp(`${somebodySays} i(?:['’]?m| am) ${whatTheySay}`, 'i'), 'am i $1?'],
  [new RegExp(`${somebodySays} we(?:['’]?re| are) ${whatTheySay}`, 'i'), 'are we $1?'],
  [
    /\bwhat (?:do|does|is|would) (?:an?|my|our) (?:normal|typical|usual|average|regular) month (?:look like|cost|come to)(?: (?:for )?(?:me|us))?(?=[\s?.!]*$)/i,
    'what do i spend per month on average',
  ],
  [
    /^\s*what(?:['’]?s| is) (?:my|our) (?:normal|typical|usual|average|regular) month(?: like)?(?=[\s?.!]*$)/i,
    'what do i spend per month on average',
  ],
  [
    /\b(?:what|which)(?:['’]?s| is| was| were)? (?:the |my |our )?(?:weirdest|oddest|strangest|craziest|most unusual) (?:charge|purchase|payment|transaction|expense|thing)s?(?: i (?:bought|paid(?: for)?))?(?= (?:in|this|last)\b|[\s?.!]*$)/i,
    'is there anything odd',
  ],
  [/\bhow bad is it\b(?! (?:if|to|that|when)\b)/i, 'how am I doing'],
  [
    /\bwhere (?:did|does|has) (?:it|everything|all of it|all of that) (?:all )?(?:go|gone)(?=[\s?.!]*$| (?:in|this|last|since|so far)\b)/i,
    'where did all my money go',
  ],
  // "That's more than usual, right?", "so it's going up?"
  [new RegExp(`${saysOfIt}['’]?s${whatIsSaid}`, 'i'), '$1is $2 $3?'],
  [new RegExp(`${saysOfIt} (?<verb>is|are|was|were)${whatIsSaid}`, 'i'), '$1$3 $2 $4?'],
  // "The last time we ate out, where was that?"
  [
    /^\s*(?:the )?last time (?:that )?(i|we) ([^?.!,]+?)(?:,? (?:how much|when|where|what) (?:was|did)(?: (?:it|that))?(?: cost)?)?(?=[\s?.!]*$)/i,
    'when did $1 last $2',
  ],
  [
    /^(\s*(?:which|what) (?!(?:cards?|accounts?|bank|subscriptions?)\b)(?:\p{L}+ ){1,3}(?:do|did|have) (?:i|we)) (?:use[ds]?|shop at|eat at|visit(?:ed)?) (?:the )?most(?: often)?\b/iu,
    '$1 go to the most',
  ],
  [/(?<=\bhow much (?:money )?(?:did|do|have) (?:i|we) )(?:leave|left) (?=(?:at|in|with) )/i, 'spend '],
  // "Starbucks or Doutor more often?"
  [
    /^\s*(?:(?:and|so|ok)[\s,]+)*(?!(?:how|what|which|who|where|when|did|do|does|is|are|was|were)\b)(\S[^,?.!]*) or ([^,?.!]+?),? more often(?=[\s?.!]*$| (?:in|this|last)\b)/i,
    'how many times did I go to $1 and $2',
  ],
  [
    /\b(?:am i|are we) (?:still )?(?:ok|okay|fine|good|on track|alright) (?:with|on|for|in) (?=(?:my|our|the) (?:\S+ ){0,2}budget\b)/i,
    'how much is left in ',
  ],
  // "Do I save any money?" is answered by no month that still waits for its pay.
  [
    /^\s*(?:(?:and|so|but|ok)[\s,]+)*(?:do|am|are) (i|we) (?:really |actually |even )?(?:manag(?:e|ing) to save|sav(?:e|ing)|put(?:ting)? aside)(?: (?:any|some|much))? (?:money|anything|something)(?: (?:at all|each month|every month|an? month|per month|every now and then))*(?=[\s?.!]*$)/i,
    'how much do $1 save per month on average',
  ],
  [/^\s*(?:can|could|may) (?:i|we) (?:see|look at) (?=(?:all|everything)\b)/i, 'show me '],
  // What goes out of an account is not spent on going out.
  [
    /(?<=\b(?:left|budget|money|spen[dt]|spending|plan|planned)(?: (?:do|did) (?:i|we) have)? (?:for|on) )going out\b/i,
    'eating out',
  ],
  [
    /\b(last|latest) (?:(?:big|weekly) )?(?:grocery )?(?:shop|shopping)(?=[\s?.!]*$| (?:there|at)\b)/i,
    '$1 purchase',
  ],
  // As far back as a doubled charge is looked for.
  [
    /(?<=\b(?:how (?:much|often|many)|what (?:did|have) (?:i|we) (?:spen[dt]|pay|paid))\b[^?.!]*) (?:lately|recently)(?=[\s?.!]*$)/i,
    ' in the last 90 days',
  ],
  // Nothing is bought with a savings account: what was used of it was moved out.
  [
    /\b(?:(?:need(?:ed)?|have|had) to )?(?:(?:spen[dt]|used?) (?:(?:any |some )?money )?(?:from|out of|off)|use[d]?|touch(?:ed)?|dip(?:ped)? into|tap(?:ped)? into) (?=(?:my|our|the) savings(?: account)?(?=[\s?.!]*$| (?:in|this|last|so far|since|yet|already)\b))/i,
    'take money out of ',
  ],
  [
    /\b(how much(?: money)?) (?:came|went|has come|has gone) (?:out of|from|off) (?=(?:my|our|the) savings\b)/i,
    '$1 did I take out of ',
  ],
  // Food is ordered where it is cooked.
  [/\b(?:order|get) food(?=[\s?.!,]*$| (?:in|this|last|so far)\b)/i, 'eat out'],
  // "How much is rent these days?"
  [/(?<=\bhow much (?:is|does|do|are) \S[^?.!]*?) (?:these days|nowadays)(?=[\s?.!]*$)/i, ''],
  [
    /\bwhat(?:['’]?s| is) ((?:(?:my|our|the) )?\S+(?: \S+)?) (?:these days|nowadays)(?=[\s?.!]*$)/i,
    'how much is $1',
  ],
  [
    /\bhow much room (?:(?:do|have) (?:i|we) (?:still )?(?:have|got)|is there|is)(?: left)? on\b/i,
    'how much is left on',
  ],
  [/\bthing (?:that )?(i|we) owe(?: on)?(?=[\s?.!]*$)/i, 'debt $1 have'],
  // "My girlfriend wants to know what we pay for utilities", "tax question: how much did I donate?"
  [
    /^\s*(?:(?:so|ok|okay|and)[\s,]+)*(?:my|our) (?:\S+ ){1,2}?(?:wants? to know|needs? to know|(?:is |keeps )?ask(?:s|ed|ing)(?: me| us)?)[\s,:]+(?=(?:how|what|when|where|which|who)\b)/i,
    '',
  ],
  [
    /^\s*(?:\p{L}+ ){1,3}(?:q|question|check):\s+(?=(?:how|what|when|where|which|who|did|do|am|is|are)\b)/iu,
    '',
  ],
  // What is owed on a car is its loan.
  [/(?<=\bowe\b[^?.!]*(?:\band|\bon|,)(?: my| our| the)?) car(?=[\s?.!]*$|,| and\b)/i, ' car loan'],
  [
    /\b(?:am|are) (i|we) (?:(?:going to|gonna) be )?(?:ok|okay|fine|good|alright|all right) (?=(?:until|till|til|through|for the rest)\b)/i,
    'do $1 have enough ',
  ],
  [
    /(?<=\b(?:pay|paid|paying|put|go|goes|went|gone) (?:towards?|off|down) (?:my|our|the) )(car|truck)(?! (?:loan|payment|insurance|note)\b)/i,
    '$1 loan',
  ],
  [
    /\b(besides|apart from|outside of|other than|on top of|aside from) (?:my|our) (?:day |regular |main )?(?:job|work)\b/i,
    '$1 my salary',
  ],
  [/\bextra (?=(?:money|cash|income)\b[^?.!]*\b(?:came|come|besides|apart|from)\b)/i, ''],
  [
    /\bwhat(?:['’]?s| is) ((?:my|our) (?:\S+ ){0,2}?(?:checking|savings|visa|mastercard|amex|card|account)) at(?=[\s?.!]*$| (?:now|right now|today)\b)/i,
    'what is $1 balance',
  ],
  [
    /^\s*(?:and )?what (?:kinds?|types?|sorts?)(?: of (?:fees?|charges?|interest|refunds?))?[\s?.!]*$/i,
    'what for',
  ],
  [/\b(is|are) any cards? (?=(?:over|above|past|near|close|at|maxed)\b)/i, '$1 any of my cards '],
  [/\bwhich (debt|loan) is (?:the |my )?(biggest|largest|highest|smallest|lowest)\b/i, 'what is my $2 $1'],
  // Of all accounts none is meant.
  [/\b(?:came|come|comes|went|go|goes) out of (?:my|our|the) (?:bank )?accounts?\b/i, 'went out'],
  [/\b(came|comes) in ?to (?:my|our|the) (?:bank )?accounts?\b/i, '$1 in'],
  // What is paid is so by now, whatever month was spoken of.
  [
    /^\s*(?:is|are) ((?:my|our|the) (?:(?!(?:bills?|subscriptions?|cards?|loans?)\b)\p{L}+ ){1,2})paid(?: yet| already)?(?=[\s?.!]*$)/iu,
    'did I pay $1yet',
  ],
  [
    /^\s*(?:is|are|was|were) ((?:my|our|the) (?:\S+ )?(?:bills?|rent|mortgage|insurance|subscriptions?)) paid(?: yet| already)?(?=[\s?.!]*$| this\b)/i,
    'did I pay $1',
  ],
  [/\b(is|do (?:i|we) have) (?:sitting|parked|stashed|tucked away) in\b/i, '$1 in'],
  [/\bdid (i|we) blow (it|(?:my|our|the) (?:\S+ )?budget)\b/i, 'did $1 go over $2'],
  [/\bthe bank (?:take|took|taken) from (me|us)\b/i, 'the bank charge $1'],
  // "Any other fees?" is about no category Other.
  [/\bother (?=(?:\S+ )?(?:fees?|interest|refunds?|deposits?|withdrawals?|transfers?)\b)/i, ''],
  [
    /\b((?:did|has) (?!(?:i|we)\b)[^?.!]*) (?:clear|cleared|post|posted)(?=[\s?.!]*$| (?:yet|already|this|today|yesterday)\b)/i,
    '$1 go out',
  ],
  [
    /\b(?:did|has) (?:anyone|anybody|someone|somebody) (venmo|paypal|zelle|cash ?app)(?:ed)? (me|us)(?: (?:any |some )?money)?\b/i,
    'how much did I receive from $1',
  ],
  // "Did I get hit with any fees?"
  [
    /\b(?:did|have|was|were|am|are) (i|we) (?:(?:get|got|gotten|getting|been|being|just) )*(?:hit|slapped|dinged|stung|whacked|nailed|smacked) (?:with|by|for)\b/i,
    'did $1 pay',
  ],
  // "What about rent, did that go out?"
  [
    /^\s*(?:(?:and|so|ok|okay)[\s,]+)*(?:what about|how about|as for) (?<thing>[^?.!,]{3,40}),\s+(?<before>(?:how|what|when|did|does|is|has|was|will)\b[^?.!]*?)\b(?:they|these|those|it|that)\b(?<after>.*)$/i,
    '$<before>$<thing>$<after>',
  ],
  // "Got paid yesterday, I think? How much was it?"
  [
    /(?<=[\p{L}\p{N}])[\s,]+(?:right|correct|yeah|i (?:think|guess|believe|bet))\s*\?\s*(?=(?:and |so )?(?:how|what|when|where|which|who|did|do|is|was)\b)/iu,
    '. ',
  ],
  // "Will the rent be covered?" asks for the money, and for no insurance.
  [
    /\b(?:is|are|will) ((?:(?:my|the|our|all) )*(?:\S+ )?(?:rent|mortgage|bills?|payments?|subscriptions?))(?: be)? covered(?=[\s?.!]*$| (?:this|next|by|in|from|with)\b)/i,
    'do I have enough for $1',
  ],
  [
    /\b(?:does|do|will|would|can|could) (that|it|this|(?:my|the|our) (?:checking|savings|balance)) cover (?=(?:(?:my|the|our|all) )*(?:\S+ )?(?:rent|mortgage|bills?|payments?|subscriptions?)\b)/i,
    'is $1 enough for ',
  ],
  [
    /\bhow(?:['’]?s| is) (my|our) ((?:checking|savings)(?: account)?|balance)(?: (?:looking|doing))?(?=[\s?.!]*$)/i,
    'what is in $1 $2',
  ],
  [/\b(do (?:i|we) have) to (?:my|our) name\b/i, '$1 in total'],
  [/\bin the hole\b/i, 'in the red'],
  [/\b(?:gonna|gunna) (?=\S)/i, 'going to '],
  [/\bam (i|we) going to go over(?=[\s?.!]*$| this month\b)/i, 'am $1 going to go over budget'],
  [
    /\b(pay|paid|paying) (?:on|for) (my|our|the) (car|truck|auto)(?= (?:an?|per|each|every) month\b)/i,
    '$1 for $2 car payment',
  ],
  [/\b(?:am|are) (i|we) supposed to (?=(?:still )?have\b)/i, 'will $1 '],
  [
    /\bwhat (?:all )?(?:has |have |just )?(?:hit|posted to|cleared|went through) (?:my|our) (?:bank )?accounts?(?=[\s?.!]*$| (?:this|last|in|on|since|today|yesterday)\b)/i,
    'list all transactions',
  ],
  [
    /\bwhat (?:all )?(?:has |have |just )?(?:hit|posted to|cleared|went through) (?=(?:my|our) (?:checking|savings|(?:\S+ )?(?:card|visa|mastercard|amex))\b)/i,
    'list the transactions on ',
  ],
  // "Paycheck landed Monday, right?"
  [/,?\s+right(?<!\b(?:that|it|this|all|is|was|are|the|be|just|i|you),?\s+right)[\s?.!]*$/i, '?'],
  // "Can you check if the car loan went through?"
  [
    /^\s*(?:(?:can|could|would) you |please |let['’]?s )*(?:check|see|confirm)(?: if| whether| that) ((?:my|our|the) (?:\S+ ){1,3}?)(?:went|came) (?=(?:through|out|off|in)\b)/i,
    'did $1go ',
  ],
  [
    /\b(?:did|has) ((?:my|our|the) (?:\S+ )?(?:loan|mortgage))(?: payment)? (?:go|gone|come) (?:through|out|off)\b/i,
    'did I pay $1',
  ],
  // What hurts is dear.
  [
    /\b(what|which(?: \p{L}+)?|what \p{L}+)(?:['’]?s| is| are) (?:killing|draining|bleeding|hurting|sinking|ruining) (?:me|us|my (?:budget|wallet|bank account|account))(?: the most)?/iu,
    '$1 cost the most',
  ],
  [/(?<=\b(?:streaming|monthly|my|our|which|what|any|other|of) )subs\b/i, 'subscriptions'],
  // The row that was told is named by what it was.
  [
    /\b((?:how much|when|where) (?:was|is) (?:that|this)) (?:payment|charge|purchase|transaction|deposit|transfer)(?=[\s?.!]*$)/i,
    '$1',
  ],
  // Which fee is a strange one the person can judge.
  [
    /\b(?:weird|strange|random|stupid|dumb|hidden|surprise|unexpected|annoying|crazy) (?=(?:bank )?fees?\b)/i,
    '',
  ],
  [/(?<=[$€£]\d[\d.,]*|\d (?:dollars?|bucks?|euros?)) fee\b/i, ' charge'],
  [
    /\bhow bad (?:is|are) (my|our) ((?:credit )?card) (?:debts?|situation|balances?)(?=[\s?.!]*$)/i,
    'how much do I owe on $1 $2s',
  ],
  // "What did I owe again?" wants to hear it once more.
  [/\bdid (i|we) owe\b(.*) again(?=[\s?.!]*$)/i, 'do $1 owe$2'],
  [
    /\bwas (in (?:(?:my|the|our) )?(?:savings|checking)|(?:my|the|our) balance)\b(.*) again(?=[\s?.!]*$)/i,
    'is $1$2',
  ],
  [/\b(where|how|when|what|who|why)['’]d (?=(?:i|we|it|that|they|he|she)\b)/i, '$1 did '],
  [
    /\bwhat(?:['’]s|s| is) (that|it) (?=(?:an?|per|each|every) (?:year|month|week)[\s?.!]*$)/i,
    'how much is $1 ',
  ],
  // "What's the tip … nvm, which restaurant was it?"
  [
    /^.*\S[\s.,…–-]+(?:nvm|never ?mind|scratch that|forget (?:it|that))[\s,.!…–-]+(?=(?:how|what|which|when|where|who|did|is|are)\b)/i,
    '',
  ],
  [/\bwhat(?:['’]s|s| is| was) the damage(?=[\s?.!]*$)/i, 'how much was that'],
  [
    /\bwhat (?:did|does|do) (it|that|this|they|those) all (?:come to|cost|add up to)(?: (?:me|us))?(?=[\s?.!]*$)/i,
    'how much was $1 in total',
  ],
  // "And gas went down, right?"
  [
    /^\W*(?:(?:and|so|but) )?(?!(?:how|what|which|who|where|when|why|did|i|we|it|that)\b)([^?.!,]{2,30}?) went (up|down),? (?:right|no|huh|yeah)(?=[\s?.!]*$)/i,
    'did $1 go $2',
  ],
  // "And parking on top", "the most I paid at once"
  [/(?<=\S\s+\S+) (?:on top(?: of (?:that|it))?|at once|in one go)(?=[\s?.!]*$)/i, ''],
  // "Whens the next one?"
  [/^((?:(?:and|so|but|ok|okay)[\s,]+)*(?:when|where|who|how))s(?= )/i, '$1 is'],
  // "Could you tell me how much …", "I was wondering what …"
  [
    /^\s*((?:(?:and|so|but|ok|okay)[\s,]+)*)(?:(?:(?:can|could|would|will) you (?:please )?(?:tell me|let me know|say|happen to know)|do you (?:happen to )?know|i(?:['’]m| am| was)? (?:just )?(?:wondering|curious|trying to (?:(?:figure|find|work) out|see|understand))|i(?:['’]d| would) (?:like|love) to know|i want to know|tell me|please)[\s,]+(?:if |whether )?)+(?=(?:how|what|where|when|which|who|why|did|do|is|are|was|were|if|my|our|the)\b)/i,
    '$1',
  ],
  [
    /^\s*(?:(?:can|could|would) you |please )+(?:(?:look up|check|find out) (?=(?:how|what|where|when|which|who|my|the)\b)|(?=(?:show|list|give|compare)\b))/i,
    '',
  ],
  // "My wife asks how much …"
  [
    /^\s*(?:(?:my|our) \p{L}+|he|she|they) (?:(?:is|are|was|were) asking|asks?|asked|wants? to know|wanted to know|wonders?)(?: me| us)?[\s,:]+(?:if |whether )?(?=(?:how|what|where|when|which|who|why|did|do)\b)/iu,
    '',
  ],
  // Money is counted in its units: "how many euros did I spend?"
  [
    /\bhow many (?:euros?|yen|dollars?|bucks?|pounds?|quid)(?! (?:is|are|in|for|to) (?:an?|one|that|it|\d|[$€£¥]))\b/i,
    'how much',
  ],
  [
    /(?<=\b(?:do|did) (?:i|we) (?:(?:just|really|actually|even|usually) )?)(?:blow|splurge|waste|drop|burn|shell out|fork (?:out|over))(?: (?:money|cash))?(?= (?:on|at|in|for|there)\b)/i,
    'spend',
  ],
  // "How much have we blown on takeout?", but not "drop the rent"
  [
    /(?<=\b(?:i|we|i['’]?ve|we['’]?ve) (?:(?:just|already|really|actually|even|ever) )?)(?:blow|blew|blown|splurged?|wast(?:e|ed)|drop|dropped|burn|burned|burnt|shell(?:ed)? out|fork(?:ed)? (?:out|over))(?: (?:money|cash))?(?= (?:on|at|in|for|there|this|last|so far|yesterday|today)\b|[\s?.!]*$)/i,
    'spent',
  ],
  [/(?<=\bhow much (?:money )?(?:have|did|do) (?:i|we) )given(?: out)?\b/i, 'paid'],
  [/(?<=\bhow much (?:money )?(?:have|did|do) (?:i|we) )give(?: out)?\b/i, 'pay'],
  [/\bhow much (?:is|are we|am i) (?:in (?:the )?)?minus (?=on\b)/i, 'how much do I owe '],
  // What reaches the account has no tax in it.
  [
    /(?<=\b(?:salary|pay|wages?|paychecks?|income|earnings|earn|earned|make|made)\b[^?.!]{0,20}) after tax(?:es)?\b/i,
    '',
  ],
  [/\b(how much|what)(?: is)? (?:net|netto) (?=(?:do|did|have) (?:i|we) (?:earn|make|get|have)\b)/i, '$1 '],
  [/(?<=\b(?:earn|earned|make|made)) (?:net|netto)(?= |[?.!]*$)/i, ''],
  [/\b(my|our) (?:net|netto)(?=[\s?.!]*$| (?:is|was|goes|went|in)\b)/i, '$1 salary'],
  // To come out with a plus is no sum, and with a minus leaves out nothing.
  [/\b(?:in )?(?:the )?plus or (?:in )?(?:the )?(?:minus|red)\b/i, 'in the black'],
  [/\b(am|are|was|were|is) (i|we) (still )?in (?:the )?(?:plus|minus|green)\b/i, '$1 $2 $3in the black'],
  // "Purchases that aren't groceries"
  [
    /(?<=\b(?:spen[dt]|spending|expenses|purchases|transactions|charges|payments|restaurants|shops|stores|places)\b[^.?!]{0,25}\s)that (?:are not|aren['’]?t|were not|weren['’]?t|is not|isn['’]?t|was not|wasn['’]?t) (?=(?:at |on |from )?(?!\S+ed\b)\p{L})/iu,
    'excluding ',
  ],
  [/^\s*(?:(?:my|our|the) )?monthly (?:charges|payments)(?=[\s?.!]*$)/i, 'recurring charges'],
  [/\b(?:at (?:the|this) moment|at present|as we speak)\b/gi, 'right now'],
  [
    /\b(?:what|how (?:much|high))(?: is|['’]s) (?:my|our|an?|the) (?:average|typical|usual|normal) month(?=[\s?.!]*$)/i,
    'how much do I spend per month on average',
  ],
  // Shopping at a supermarket lies in no category of that name, and a lunch at its restaurant.
  [
    /\b(how much|what) (?:was|is|were) (?:(?:my|our|the|last|weekly) )*(?:shopping|lunch|dinner|breakfast|brunch|drinks) (?=(?:at|in) (?:the )?(?!(?:home|work|may)\b)\p{L}+(?:[\s,?.!]*$|,| (?:in|on|last|this|yesterday|today)\b))/iu,
    '$1 did I spend ',
  ],
  // Refunds are always taken off.
  [/\bnet (?=(?:spending|spend|expenses|costs)\b)/i, ''],
  // "What did Netflix set me back?"
  [/\bsets? (me|us) back\b/i, 'cost $1'],
  // "$90 split between 4 people" is a sum, and worked out before.
  [
    /^\s*(?:how much (?:did|do|have) (?:i|we) |what(?:['’]?s| is| was) the )?split between (?!\d)(?=[^?.!]+ and )/i,
    'how much did I spend on ',
  ],
  [/(?<=\b(?:what|how|when|where|who|that|it|i|we|they))['’]ll\b/gi, ' will'],
  [/[\s,]+(?:pls|plz|please|thx|thanks|thank you|lol|haha+|hehe+|btw)([\s?.!]*)$/i, '$1'],
  // "Clothes, shoes and stuff like that"
  [
    / in general(?=[\s?.!]*$)|,? (?:and|or) (?:(?:stuff|things|all|everything) like (?:that|those)|so on|so forth|the like|(?:all )?that (?:stuff|kind of (?:stuff|thing)))(?=[\s,?.!]|$)|,? etc\b\.?/i,
    '',
  ],
  // "Netflix and Spotify: what do they cost?"
  [
    /^\s*(?<things>[^?.!:]{3,60}):\s+(?<before>(?:how|what|when)\b[^?.!]*?)\b(?:they|these|those|it|that)\b(?<after>.*)$/i,
    '$<before>$<things>$<after>',
  ],
  // "Spending in May after refunds": it is always told so. "Did I get less refunds?" counts them.
  [
    new RegExp(
      `^\\s*${after} ${refunds},\\s*(?=how|what|which)|` +
        `(?<=\\S)(?:\\s+${after} ${refunds}|\\s+with ${refunds} ${takenOff}|,\\s+${refunds} ${takenOff})` +
        '(?=[\\s?.!]*$|,| (?:in|on|at|for|from|by|this|last|during|since)\\b)',
      'i',
    ),
    ' ',
  ],
  // "Groceries in April and how much in May"
  [
    new RegExp(
      `(?<=${monthWordPattern}[\\s,]+and) how much (?:was it |did (?:i|we) spend )?(in ${monthWordPattern})(?=[\\s?.!]*$)`,
      'i',
    ),
    ' $1 by month',
  ],
  // "What did the trip last summer cost?"
  [
    /(?<=^\s*(?:(?:and|so) )?(?:what|how much) (?:did|does|do|has|have) )(?<thing>\S.*?) (?<time>(?:last|this) (?:week|month|quarter|year|spring|summer|autumn|fall|winter)) (?<cost>costs?(?: (?:me|us))?)(?=[\s?.!]*$)/i,
    '$<thing> $<cost> $<time>',
  ],
]

/** "That is two visits. What was the average?" asks what its last sentence asks, where the first one names nothing. */
function withoutStatement(text: string, plan: PlanContext): string {
  const [, first, behind = ''] = /^([^?.!]*[\p{L}\p{N})][.!]+)\s+(\S.*)$/su.exec(text) ?? []
  const rest = withoutRemarks(behind)
  if (first === undefined || !asks.test(rest) || changesQuestion.test(first)) return text
  if (!judges.test(first) && !standsAlone(rest, plan)) return text
  const lower = first.toLowerCase()
  // "So tired today" changes nothing of a question that names its own time.
  const isDated = timeNames(lower, plan).length > 0 && !hasOwnTime(rest, plan)
  const isAboutNothing = isAboutEverything(readScope(lower, plan, first)) && !isDated
  return isAboutNothing ? withoutStatement(rest, plan) : text
}

/** "We had friends over at the weekend. What did we pay last time?" is about no weekend. */
function hasOwnTime(text: string, plan: PlanContext): boolean {
  return /\blast time\b/i.test(text) || timeNames(text.toLowerCase(), plan).length > 0
}

/** "My sister is here. How much did we spend on coffee?" names all that it asks about. */
function standsAlone(text: string, plan: PlanContext): boolean {
  const asksAnew = /^(?:so )?(?:what|how|which|where|when|who|did|do|does|is|are)\b/i.test(text)
  return asksAnew && !pointing.test(text) && !isAboutEverything(readScope(text.toLowerCase(), plan, text))
}

const pointing = words(
  'it|that|this(?! (week|month|quarter|year)\\b)|those|these|them|they|there|one|ones|then',
)

/** "How much on gas this month, prices are nuts" asks what stands before its last comma. */
function withoutAfterthought(text: string, plan: PlanContext): string {
  const [, asked, remark] = /^(.*[\p{L}\p{N})])[,.!?]+\s+([^,.!?]+)[.!]*$/su.exec(text) ?? []
  if (asked === undefined || !opinion.test(remark) || tellsMore.test(remark) || changesQuestion.test(remark))
    return text
  const lower = remark.toLowerCase()
  const isAboutNothing =
    isAboutEverything(readScope(lower, plan, remark)) && timeNames(lower, plan).length === 0
  return isAboutNothing ? asked : text
}

const opinion =
  /^(?:(?:because|cause|cuz|and|but|so) )?(?:(?:(?:it|that|this|they|these|those|everything|prices|(?:i|we)(?= (?:feel|swear|bet|hate|love|know|am|are|was|were)\b))(?: (?:just|really|always|all))* (?:is|are|was|were|am|feels?|felt|seems?|looks?|sounds?|adds? up|swear|bet|hate|love|know)|(?:it|that)['’]?s|they['’]?re|i['’]?m|we['’]?re|feels|seems|looks|sounds)\b)/i
/** A place, a person or an amount may be a part of what is asked. */
const tellsMore = /\d|\b(?:in|at|on|with|for|from|by|during|to|of)\b/i

const asks =
  /^(?:and|or|but|so|(?:what|how|where|when|who)s?|which|why|did|do|does|is|are|was|were|show|list|by|only|without)\b/i
/** What a sentence says of an answer, or of itself: nothing that changes what is asked. */
const judges = words(
  "that's|thats|that is|that was|it's|it is|it was|this is|ok|okay|nice|good|great|lovely|fine|cool|bad|wow|omg|lol|oh|ah|hm+|ugh|yay",
  'trying to|tired|exhausted|busy|stressed|bored|sick|asleep|long (day|week|shift|drive)|(day|shift|night|morning) (at work|off)',
  'long day|busy day|rough day|long week|lunch break|coffee break|a lot|much|little|less|more|expensive|cheap|high|low|thought|expected|surprised|surprising|wonder|see|understand',
)
/** What a statement says that changes the question behind it. */
export const changesQuestion: RegExp = words(
  // "Just retired" limits nothing.
  'just(?! (\\p{L}+ed|got|moved|bought|started|had|came|left|found|lost|began|became|saw|ate)\\b)',
  'not|meant|mean|no|only|without|except|instead|back|how|what|which|when|where|who|add|drop|leave|count|counts|half|third|share|paid|split|plus|minus|until|since|before|after',
  '(over|under)(?=\\s\\D?\\d)',
)

/** "In May, no wait, in April" asks about April. */
function withoutTakenBack(text: string, plan: PlanContext): string {
  const times = timeNames(text.toLowerCase(), plan)
  const at = times.findIndex(({ end }, index) => {
    const next = times[index + 1]
    return next !== undefined && takenBack.test(text.slice(end, next.start))
  })
  if (at < 0) return text
  return withoutTakenBack(text.slice(0, times[at].start) + text.slice(times[at + 1].start), plan)
}

const takenBack =
  /^[\s,.–-]*(?:no|nope|wait|sorry|oops|actually|i mean|i meant|or rather|make that)(?:[\s,.–-]+(?:no|wait|sorry|actually|i mean|i meant|or rather|make that))*[\s,.–-]+(?:(?:in|for|during|on|from)\s+)?$/i
