import { whole } from './wording.ts'

/** Whether a question asks to be told what to do with money. Orvel shows what is, and leaves that to the person. */
export function isDecisionQuestion(question: string): boolean {
  const text = question.replace(/[’‘]/g, "'").trim()
  return decisions.some((wording) => wording.test(text))
}

/** What one does with money. Each begins a word: "sell" is in "selling". */
const action = String.raw`\b(?:${[
  '(?:tak(?:e|ing)|pull(?:ing)?) (?:(?:money|cash|funds|it|some) )?out',
  '(?:dip|tap)p?(?:ing)? into',
  'cancel|drop|stop|quit|unsubscrib|renew|downgrad|upgrad|sell|buy|hold|keep|mov(?:e|ing)|shift|switch|swap|cash out',
  'allocat|reallocat|rebalanc|diversif|trim|dump|liquidat|invest|put|withdraw|transfer|consolidat|refinanc|convert',
  'contribut|pay(?:ing)? ?(?:off|down|extra|debt)|clear|settle|lock in|max|choos|pick|select|go with|open|clos(?:e|ing)|get rid of',
  'borrow|lease|rent out|get an?|save for|overpay',
].join('|')})`

/** How somebody asks whether to do what follows. */
export const shouldOne = String.raw`\b(?:${[
  '(?:should|shall|do) (?:i|we)(?= need to\\b)|(?:should|shall) (?:i|we)|would you',
  'is (?:it|now) (?:an? |the )?(?:good|right|best|bad) (?:time|idea|move|moment) to|(?:is it|would it be) (?:smart|wise|better|worth it) to',
  '(?:which|what) (?:stocks?|etfs?|funds?|accounts?|cards?|banks?|options?) should|do you think (?:i|we) should',
  "am i better off|(?:i am|i'm|im|we are|we're) (?:thinking (?:about|of)|considering|tempted to|unsure whether|wondering whether|planning to)",
].join('|')})\b`

const decisions = [
  new RegExp(`${shouldOne}[^?]*${action}`, 'i'),
  // "Keep the car or sell it first?"
  new RegExp(
    `^(?!.*\\bdid\\b)(?=.*\\b(?:better|best|first|instead|rather)\\b).*${action}[^?]*\\bor\\b[^?]*\\?`,
    'is',
  ),
  // Not "should I see that in May?"
  /^(?:(?:so|ok|and|but),? )?should (?:i|we) (?!(?:see|look|check|know|ask|expect)\b)(?!.*\b(?:how much|how many|what did|what was)\b)/i,
  /\b(?:how much|what) should (?:i|we) (?:be )?(?!(?:see|expect)\b)\w+/i,
  /\brecommend (?:me )?(?:an? |some )?(?:stock|fund|etf|allocation|mix|portfolio|investment)/i,
  // Verdicts.
  /\b(?:is|are)\b [^?]{1,50} too (?:much|little|high|low|expensive|many)\b/i,
  /\b(?:am i|are we) (?:over)?(?:spending|paying) too much\b|\bis that (?:reasonable|normal|okay|ok|fine)\b/i,
  /\bworth (?:it|buying|getting|splurging|keeping|paying for|the money)\b/i,
  /\b(?:can|could) (?:i|we) afford\b/i,
]

/** Whether it names nothing of its own: "should I spend that much?" No note can be on that. */
export function decidesOnLast(question: string): boolean {
  return onlyPointing.test(question)
}

const onlyPointing = whole(
  '((so|and|but|ok|then),? )*(should|shall|can|could) (i|we) (really|still|just|even)? \\S+ (it|this|that|those|these|them|so) (much|many|one)?[?.!]*',
)
