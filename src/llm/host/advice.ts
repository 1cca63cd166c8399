import { sentencesOf } from './sentences.ts'

// Orvel tells what is, and leaves what to do with money to the person. Small models drift towards both advice and products.

export const productRefusalText =
  'Orvel does not recommend savings or investment products, so it will not list them. What it can show you is where your own money went. Ask about a month or a category, or open the Spending tab.'
export const productFallbackText =
  'Orvel does not recommend savings or investment products. What it can show you is where your money actually went. Ask about a month or a category, or open the Spending tab.'
const decline = 'Orvel does not make that call'

/** Stands behind the rules of the chat model when the question asks for a decision. */
export const decisionAddendum = [
  'This question asks you to make a decision for the user. Do not make it.',
  'Open with one short sentence that Orvel does not make that call. Then cover, in plain sentences and only where they apply to the question, in this order: the time horizon for the money; whether the holding is concentrated in one company or sector; liquidity and whether an emergency fund is already in place; the guaranteed return of the alternative (a debt interest rate, an employer match) against an uncertain market return, which is the opportunity cost; tax on selling; and that nobody can time the market reliably. Close on the decision being theirs.',
  'Never name a ticker, a fund, a fund type, a sector or a percentage allocation, and never call any option smart, safe, better or worth it.',
].join('\n')

type AdviceOptions = {
  /** The question asks to be told what to do with money. */
  isDecision?: boolean
  /** What the ledger gave: a shop or an account may be called like a product. */
  given?: string
}

/**
 * Takes out of a model's answer the sentences that tell a person what to do with money. Of one that brings up products which
 * nobody asked about, nothing is kept.
 */
export function filterAdvice(
  question: string,
  answer: string,
  { isDecision = false, given = '' }: AdviceOptions = {},
): string {
  const asked = ` ${plainProduct(`${question} ${given}`)} `
  const isUnasked = (product: string) => !asked.includes(` ${plainProduct(product)} `)
  const sentences = sentencesOf(answer)
  if (sentences.some((sentence) => sentence.match(product)?.some(isUnasked))) return productRefusalText

  const kept: string[] = []
  let isRemoved = false
  for (const sentence of sentences) {
    isRemoved = advice.some((wording) => wording.test(sentence)) || (isRemoved && goesOn.test(sentence))
    if (!isRemoved) kept.push(sentence)
  }
  if (kept.length === sentences.length) return answer
  const text = kept.join('').trim()
  if (text === '') return productFallbackText
  const lacksDecline = isDecision && !text.toLowerCase().includes(decline.toLowerCase())
  return lacksDecline ? `${decline}. ${text}` : text
}

/** "It" and "those" are what the sentence before spoke of. */
const goesOn = /^\s*(?:these|those|this|that|they|it|both|either)\b/i

/** The same text for every way to write a product: "401(k)s" and "401k", "certificates of deposit" and "CD". */
function plainProduct(text: string): string {
  return text
    .toLowerCase()
    .replace(/[()]/g, '')
    .replace(/[^a-z0-9]+/g, ' ')
    .replace(/(?<=[a-z0-9]{2})s\b/g, '')
    .replace(/\bcertificate of deposit\b/g, 'cd')
    .trim()
}

const good = 'smart|good|wise|right|best'
const step = 'move|idea|choice|option|decision'
const trade = 'sell|buy|hold|trim|dump|liquidate'
const change = 'move|sell|buy|shift|switch|put|allocate|invest'

const advice = [
  'you (?:should|need to|must|ought to|have to|had better)',
  `(?:i (?:recommend|suggest|advise|would)|i['’]d) (?:${trade}|keep|move|add|allocate|rebalance|put|cash out)`,
  `(?:${trade}) (?:now|it|them|everything|all|your|some|the stock|the shares|immediately)`,
  `(?:it|this|now) (?:is|would be|might be|could be) (?:a )?(?:${good}|prudent) (?:idea|move|time|decision) to (?:sell|buy|hold|move|cash)`,
  '(?:consider|time to) (?:selling|buying|cashing out|moving everything)',
  `can be an? (?:${good}|prudent|solid|sensible|reasonable|great) (?:${step}|bet|strategy)`,
  '(?:safer|better|smarter|more stable|less risky|stronger) (?:choice|option|move|approach|bet|route) (?:might be|would be|is|could be)',
  `might be to (?:${change})`,
  `is (?:a|the) (?:${good}) (?:${step})`,
  'makes sense to (?:sell|buy|invest|move|put|allocate)',
  'go all in|move everything (?:to|into) cash|(?:selling|buying) now (?:could|would|might)',
].map((wording) => inWords(wording))

const fund = 'funds?|etfs?'
const product = inWords(
  [
    's&p\\s*500|nasdaq|dow jones|russell \\d+|vti|voo|spy|qqq|vtsax|bitcoin|ethereum',
    `(?:index|bond|money.market|target.date|(?:small|large).cap|growth|value|dividend|sector) (?:${fund})`,
    '(?:healthcare|utilities|consumer staples|technology|energy|financials?) (?:stocks?|sector|funds?)',
    'certificates? of deposit|cds?|money.market accounts?|high.yield savings|savings accounts?',
    '(?:treasury|municipal|corporate) (?:bills?|bonds?|notes?)|t.bills?|mutual funds?|brokerage accounts?|robo.advis[eo]rs?',
    '(?:(?:roth|traditional) )?ira|401\\(?k\\)?|403\\(?b\\)?|hsa|fsa|529 plan',
  ].join('|'),
  'gi',
)

/** Matches whole words, whatever white space stands between them. */
function inWords(wording: string, flags = 'i'): RegExp {
  return new RegExp(`(?<!\\w)(?:${wording.replaceAll(' ', '\\s+')})(?!\\w)`, flags)
}
