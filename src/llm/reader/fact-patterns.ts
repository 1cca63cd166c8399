import { currencySymbolPattern, currencyWordsPattern } from '../../budget/money/money-text.ts'
import { numbersInText } from '../../budget/money/number-text.ts'
import { amountsInDigits } from './amount-words.ts'
import { leftOfPay } from './metric-wordings.ts'
import { tidy } from './question-text.ts'
import { salaryNouns } from './reader-words.ts'
import { byRegion, everywhere, says, words } from './wording.ts'

// What people ask about their money without naming anything in the ledger. Each is told by two kinds of words in any
// order: what it is about, and what is wanted of it.

const rate = words(
  '(savings?|saving) (rate|ratio|percent|percentage|quota)',
  'how (much|many percent) of (my|our|the) (\\S+)? (income|salary|pay|paychecks?|earnings|wages|money)\\b.*\\b(save|saved|saving|keep|kept|keeping|left over|put (aside|away))',
)
// "What is a savings rate?" and "what is a good one?" are asked of nobody's ledger.
const inGeneral = words(
  'good|healthy|normal|average|typical|ideal|recommended|sensible|decent|mean|means|meaning|explain|define|definition|should|why',
  '(an?|the) (savings?|saving) (rate|ratio)(?! (this|last|in|for|of|since)\\b)',
  'how (is|do|does|to|can|could)',
  'what if|if (i|we)|goes? (to|on|into|towards?)|went (to|on|into|towards?)',
)

export function asksSavingsRate(question: string): boolean {
  return rate.test(question) && !inGeneral.test(question)
}

const earnings = `${salaryNouns}|pay|income|earnings|earn|earned|make|made`

/** "What is my gross salary?" */
export const asksBeforeTax = says(
  `gross (\\S+ )?(${earnings})`,
  `(${earnings})\\b[^?]* (before|without) (the|any|my)? (income)? (tax(es)?|deductions)`,
)

/** "What is left of my salary?" is no question about the salary. */
export function asksWhatIsLeftOfPay(question: string): boolean {
  return leftOfPay.test(question)
}

const howLong = words('how (long|far)', 'how (many|much) (more|longer)? (months?|weeks?|time|longer)')
const lasting = words(
  'last|lasts|survive|manage|live|get by|go|go on|keep going|hold out|cover|covers|stretch|carry|tide|afford|cope|make it|make do|be (ok|okay|fine)|sustain',
)
const ownCash = words(
  'i|we|my|our|us|me|cash|money|savings|balances?|reserves?|emergency fund|nest egg|cushion|buffer',
)
const runwayWord = words(
  '(my|our|cash|the|financial|money)? runway',
  // "The last six months of spending" are a time.
  '(?<!\\b(last|past|previous|first) (\\S+ )?)months of (expenses|spending|outgoings|costs|bills|runway|savings|living)',
)
/** "How long could I manage without a job?" leaves nothing out of what is spent. */
export const withoutPay: RegExp = words('without (an?|my|any)? (income|job|paycheck|salary|pay|work)')
const notRunway = words(
  'did|was|were|had|ago|since|pay off|paid off|payoff|clear|until|save up|take|reach|loan|mortgage|debts?|cards?|why|mean|means|meaning|is a|should|good|explain|does it take',
  'in (my|our|the) (\\S+)? (checking|savings|accounts?|cards?|bank)',
)

/** "How long would my savings last?", "if I lost my job, how long could I manage?" */
export function asksHowLongCashLasts(question: string): boolean {
  if (notRunway.test(question)) return false
  const isOwn = ownCash.test(question) || typeof amountEachMonth(question) === 'number'
  return (
    runwayWord.test(question) ||
    ((howLong.test(question) || withoutPay.test(question)) && lasting.test(question) && isOwn)
  )
}

/** What a month is supposed to cost, in "at 3,000 a month"; null without any number, undefined where one says more. */
export function amountEachMonth(question: string): number | null | undefined {
  const text = amountsInDigits(question.toLowerCase())
  const [amount, ...others] = numbersInText(text)
  if (!amount) return null
  const isMonthly = eachMonth().test(text.slice(amount.end))
  return isMonthly && others.length === 0 && amount.value > 0 ? amount.value : undefined
}

const eachMonth = byRegion(() => {
  const unit = `${currencySymbolPattern()}|${currencyWordsPattern()}`
  return new RegExp(`^\\s*(?:${unit})?\\s*(?:(?:a|per|each|every|\\/)\\s*month|monthly)\\b`, 'i')
})

const limitUse = words(
  "(what is|what's|whats|what are|how (high|much|big) (is|are)) (my|our) (\\S+)? (credit|card) limits?",
  'utili[sz]ation',
  'utili[sz]ed',
  '(what|how many) (percent|percentage|share|part) of (my|our) (available)? credit( cards?)?( limits?)? .*(use|used|using)',
  'how much credit (\\S+ ){0,3}(left|remaining|used)',
  '(credit|card) limits?\\b.*\\b(use|used|using|left)',
  '(use|used|using|left)\\b.*\\b(credit|card) limits?',
)
const limitMeaning = words(
  'mean|means|measure|measures|matter|matters|why|good|should|explain|is a|how (is|do|does)',
)

/** "How much of my card limit is used?" */
export function asksCardUse(question: string): boolean {
  return limitUse.test(question) && !limitMeaning.test(question)
}

const madeUp = everywhere('(what|which things|which shops|which purchases) (made|makes|make) up')

/** "What made up groceries in May?" in the words that the readers know; null for all else. */
export function plainBreakdown(question: string): string | null {
  const plain = question.replace(madeUp, 'break down ')
  return plain === question ? null : tidy(plain)
}
