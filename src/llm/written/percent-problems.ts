/*
 * Solves percentage questions that carry their own figures, with the working shown. Each solver
 * gets a problem whose text has its figures replaced by capital letters, and whose `marks` say
 * which kinds occur: M and R for amounts, R being one by time, P for percentages and W for people.
 * A solver first checks the marks, then the wording, and returns null as soon as either does not
 * fit, so a doubtful question is left unanswered instead of being given a wrong sum.
 * percentOfAmount hands its figures to one of several tellers as a Part, while the other solvers
 * write their replies themselves.
 */
import type { Problem, ProblemFigure } from './problem-figures.ts'
import {
  askedUnit,
  givenPercent,
  marked,
  money,
  percentText,
  told,
  type WordProblem,
} from './problem-text.ts'
import { byTime } from './time-units.ts'

/**
 * These patterns carry no i flag on purpose: words are in lower case, and a capital letter is a
 * figure's mark. Ignoring case would let an ordinary "p" or "m" pass for one.
 */
const tip = /\b(?:tips?|tipping|gratuity|trinkgeld)\b/
const tax = /\b(?:tax(?:es)?|taxed|vat|gst|hst)\b/
/**
 * The percentage may stand before its word or after it, as in "P off" and "down P". The list for
 * increases below is built the same way.
 */
const lower =
  /\bP (?:price )?(?:off|discount|coupon|cheaper|less|lower|reduction|markdown|decrease|drop|cut|pay cut|sale)\b|\b(?:discount|reduction|cut|drop|decrease) of P|\b(?:discounted|reduced|marked down|drops?|dropped|falls?|fell|fallen|lost|loses|declined|decreased|down|minus|less)(?: by)? P|- ?P/
const higher =
  /\bP (?:pay |salary |rent |price )?(?:more|raise|increase|rise|hike|markup|higher|surcharge|service charge|on top|extra|bump)\b|\b(?:raise|increase|rise|markup|hike) of P|\b(?:up|rises?|rose|risen|gained|gains|raised?|increases?|increased|grows?|grew|plus|add|adding)(?: by)? P|\+ ?P/

/** What a percentage is taken of: an amount, or one by time. */
type Part = { problem: Problem; base: ProblemFigure; rate: number; share: number; people: number }

// The amount that is asked for stands before the percentage was taken: 80 after 20% off was 100.
const isResult =
  /\b(?:before|original|originally|full price|regular price|list price|paid|saved|was the|was it|were they|came to|comes to)\b|\bgot [MR]|\b(?:tax|vat|gst) in [MR]|(?<!\b(?:how much|what) )\b(?:is|are|was|were|costs?|get|net|earn|make|take home|bring home) (?:[a-z]+ )?[MR] after\b|\b(?:to|at) (?:only |just )?[MR]$|P to [MR]|\bnow (?:at |only |just )?[MR]|[MR] now\b/

/** "30% off $90", "a 20% tip on $85 for 4", "8.25% sales tax on $420", "a 3% raise on $58,000". */
export const percentOfAmount: WordProblem = (problem) => {
  const { text, marks } = problem
  // The letters are matched in the order M, P, R, W and not as the question has them, so "30% off
  // $90" passes as MP. After this test there is exactly one amount and one percentage, which makes
  // the `[0]` reads below sound.
  if (!/^(?:MPW?|PRW?)$/.test(marks)) return null
  const [base] = marked(problem, 'M', 'R')
  const rate = marked(problem, 'P')[0].value
  // One person when nobody is counted, so dividing by it changes nothing.
  const people = marked(problem, 'W')[0]?.value ?? 1
  const part: Part = { problem, base, rate, people, share: (base.value * rate) / 100 }
  // "$85 each for 4" is no bill.
  if (marks.includes('W') && /\b[MR] (?:each|apiece|a head|per person)\b/.test(text)) return null
  // Here the amount is the share and the whole is asked for, so it divides: 30 is 20% of 150. The
  // rate must be above zero for that. It goes first, since the code below treats the amount as the
  // whole.
  if (rate > 0 && /\b[MR] is P of (?:what|which|how much)\b/.test(text)) {
    return `${money(problem, base.value)} ÷ ${givenPercent(rate)} = ${money(problem, (base.value * 100) / rate)}.`
  }
  // "Plus 8% tax" would count both as a tax and as an increase, and two kinds mean no answer.
  // Dropping the "plus" before such a percentage leaves the tax alone.
  const kinds = [
    { words: tip, tell: tellTip },
    { words: tax, tell: tellTax },
    { words: lower, tell: (part: Part) => tellChanged(part, -1) },
    { words: higher, tell: (part: Part) => tellChanged(part, 1) },
  ].filter(({ words }) =>
    words.test(
      text.replace(/\b(?:plus|add|adding|\+) (?=P (?:[a-z]+ )?(?:tips?|tax|vat|gst|gratuity))/g, ''),
    ),
  )
  // "25% off plus tax" lacks the second percentage.
  if (kinds.length > 1) return null
  // A question that already gives the result cannot be answered by applying the percentage to it.
  // Tips are exempt from that test, so words like "paid" do not stop them.
  if (kinds.length === 1)
    return people < 1 || (isResult.test(text) && !tip.test(text)) ? null : kinds[0].tell(part)
  // With no kind named, it can still be a plain share such as "P of M", but not one split among
  // people.
  return marks.includes('W') ? null : tellShare(part)
}

function working({ problem, base, rate, share }: Part): string {
  return `${money(problem, base.value)} × ${givenPercent(rate)} = ${money(problem, share)}`
}

function eachOf({ problem, people }: Part, total: number): string {
  // Empty for one person. Otherwise it starts with a semicolon, to be appended to a sentence that
  // has no full stop yet.
  return people > 1 ? `; ÷ ${people} = ${money(problem, total / people)} each` : ''
}

const forTipAlone =
  /\b(?:for|towards?|of|to|in) the tip\b|(?<!P )\btip (?:each|per person|amount)\b|\bmuch (?:is the |was the |should we )?tip\b|\btotal tip\b/

function tellTip(part: Part): string | null {
  const { problem, base, share, people } = part
  // A tip belongs to a bill, not to an amount by time such as a wage.
  if (base.mark === 'R') return null
  const total = base.value + share
  // Splits the tip alone when the question asks for that. With 20% on 85 for 4 people, the tip is
  // 17, or 4.25 each; otherwise the total of 102 is split, 25.50 each.
  if (people > 1 && forTipAlone.test(problem.text))
    return `${working(part)} tip${eachOf(part, share)} toward the tip.`
  return `${working(part)} tip, ${money(problem, total)} in all${eachOf(part, total)}.`
}

/** Of a price, or of what one earns: a question need not say which. */
function tellTax(part: Part): string | null {
  const { problem, base, share } = part
  // Gives both readings: 8.25% of 420 is 34.65, so 454.65 with it added and 385.35 with it taken
  // off.
  const [after, before] = [base.value + share, base.value - share].map((value) => money(problem, value))
  return part.people > 1
    ? null
    : `${working(part)} tax${byTime(base.unit)}: ${after} with it added, ${before} with it taken off.`
}

function tellChanged(part: Part, sign: 1 | -1): string {
  const { problem, base, share } = part
  // The sign sets the direction: 30% off 90 takes 27 and leaves 63, and a 3% raise on 58,000 adds
  // 1,740 and makes 59,740.
  const result = base.value + sign * share
  const change = sign < 0 ? 'less, which leaves' : 'more, which makes'
  return `${working(part)} ${change} ${money(problem, result)}${byTime(base.unit)}${eachOf(part, result)}.`
}

/**
 * Allows an article and up to two words before the amount. They are lower case, so the gap cannot
 * jump over another figure.
 */
const few = "(?:an? |the |my |our )?(?:[a-z'-]+ ){0,2}"
const shareOfAmount = new RegExp(
  `\\bP of ${few}[MR]|\\bP (?:[a-z'-]+ ){0,3}(?:on|for) ${few}[MR]|[MR][^A-Z]*\\bP of (?:that|it|this)\\b|\\b(?:save|put|invest|set aside|contribute|give|donate|tithe) P\\b|P cash ?back\\b|[MR] (?:[a-z'-]+ ){0,3}(?:with|and) (?:an? )?P (?:down payment|deposit|commission|fee)\\b`,
)
/**
 * Vetoes a share whose whole is something other than the amount given, such as "of my" with no
 * amount soon after it, and questions on growth or loans, where one multiplication is not the
 * answer.
 */
const notItsShare =
  /\bof (?:my|our)\b(?! (?:[a-z'-]+ ){0,2}[MR])|\b(?:grow|worth|last|loan|mortgage|borrow|interest|apy|apr|yield|is that|inflation|left|remaining|owe)\b/

function tellShare(part: Part): string | null {
  const { text } = part.problem
  // "How much is that" overrides the veto, as it asks for the plain product.
  if (!shareOfAmount.test(text) || (notItsShare.test(text) && !/\bhow much is that\b/.test(text))) return null
  return `${working(part)}${byTime(part.base.unit)}.`
}

const percentWord = /%|\b(?:percent|percentage|pct|per cent)\b/
const changing =
  /\b(?:from|went|gone|rose|fell|dropped|rise|raised?|increased?|decreased?|change[ds]?|drop|up|down|was|used to be|now|more|less|higher|lower)\b/

/** "My rent went from $1,850 to $1,925, how many percent is that?" */
export const percentChange: WordProblem = (problem) => {
  const { text, marks } = problem
  const amounts = marked(problem, 'M', 'R')
  const [first, second] = amounts
  if (!/^(?:MM|MR|RR)$/.test(marks) || /\b(?:of|save|spend|earn|make|owe)\b/.test(text)) return null
  // A monthly amount against a yearly one is no change. If just one of them has a unit, the other
  // is taken to share it.
  if (first.unit && second.unit && first.unit !== second.unit) return null
  if (!changing.test(text) && !/\b[MR] to [MR]\b/.test(text)) return null
  // Only a plain "from M to M" form may do without the word percent, and then it must ask for a
  // difference or an increase in some way.
  const fromTo = /\bfrom [MR](?: [a-z ]+)? to [MR]|[MR] to [MR]/.test(text)
  if (!percentWord.test(text) && !(fromTo && /\b(?:how much|difference|increase|more)\b/.test(text)))
    return null
  // Words such as "was" or "instead of" right before the second amount make it the old one, so the
  // two are swapped below.
  const isBack = told(problem, [second], {
    before: /\b(?:from|was|were|used to be|instead of|before it was|than) $/,
  })
  if (!fromTo && !isBack && !/\b(?:was|were|used to be|last \w+)\b.*[MR].*\b(?:now|is|this \w+)\b/.test(text))
    return null
  const [old, now] = isBack ? [second.value, first.value] : [first.value, second.value]
  // The old amount is the divisor, so zero or less has no answer. From 1,850 to 1,925 it is 75 ÷
  // 1,850, about 4.05%.
  if (old <= 0) return null
  const change = ((now - old) / old) * 100
  const size = percentText(Math.abs(change))
  if (!percentWord.test(text)) {
    return `${money(problem, now)} − ${money(problem, old)} = ${money(problem, now - old)}, ${change < 0 ? 'a decrease' : 'an increase'} of ${size}.`
  }
  return `(${money(problem, now)} − ${money(problem, old)}) ÷ ${money(problem, old)} = ${change < 0 ? '−' : ''}${size}, a ${size} ${change < 0 ? 'decrease' : 'increase'}.`
}

/** "What percent of $5,500 is $825?" */
export const shareOfWhole: WordProblem = (problem) => {
  const { text, marks } = problem
  // Both amounts must be of one kind, so a plain sum is not set against one by time.
  if (!/^(?:MM|RR)$/.test(marks) || !(percentWord.test(text) || /\b(?:share|fraction)\b/.test(text)))
    return null
  const amounts = marked(problem, 'M', 'R')
  // The whole is the amount that follows "percent of" or the like, or that stands right after "of"
  // or "out of". Which is larger plays no part, so a share above 100% is possible. For 825 of
  // 5,500 it is 15%.
  const whole = told(problem, amounts, {
    before:
      /\b(?:percent|percentage|pct|%|share|fraction) of (?:an? |the |my )?$|^ (?:is how much )?(?:out )?of (?:an? |the |my )?$/,
  })
  // Compares the figures themselves and not their values, so two equal amounts are still told
  // apart.
  const part = amounts.find((amount) => amount !== whole)
  if (!whole || !part || whole.value <= 0 || whole.unit !== part.unit) return null
  return `${money(problem, part.value)} ÷ ${money(problem, whole.value)} = ${percentText((part.value / whole.value) * 100)}.`
}

/**
 * Ends at the amount, so the earning word has to stand close before it. The two patterns below
 * allow more words in between, but no comma.
 */
const earning =
  /\b(?:earn|make|making|earning|income|salary|paychecks?|take home|take-home|bring home|get paid|pay)(?: pay)?(?: is| of| about)?(?: an?)? $/
const spending = /\b(?:spend|spending|expenses|costs|bills|rent|mortgage)\b[^,]*$/
const saving = /\b(?:save|saving|put away|put|set aside|invest|transfer|sock away)\b[^,]*$/

/** "I earn $5,200 a month and spend $3,900, what is my savings rate?" */
export const savingsRate: WordProblem = (problem) => {
  const { text, marks } = problem
  if (!/^(?:MM|MR|RR)$/.test(marks) || !(percentWord.test(text) || /\brate\b|\bshare\b/.test(text)))
    return null
  const amounts = marked(problem, 'M', 'R')
  const paid = told(problem, amounts, { before: earning })
  const other = amounts.find((amount) => amount !== paid)
  // One by the month and one by the year do not go together as they stand.
  if (!paid || !other || paid.value <= 0 || (paid.unit && other.unit && paid.unit !== other.unit)) return null
  const part = (value: number) => percentText((value / paid.value) * 100)
  // Savings are tried before spending because the amount is then the answer's share already: 1,000
  // saved of 5,000 earned is 20%, with nothing to subtract.
  if (told(problem, [other], { before: saving, behind: /^ (?:into|in|to|towards?) (?:my )?savings\b/ })) {
    return `${money(problem, other.value)} ÷ ${money(problem, paid.value)} = ${part(other.value)} of income saved.`
  }
  if (!told(problem, [other], { before: spending })) return null
  // Looks only at what follows the later amount, where the question itself stands. Asked for
  // savings, 5,200 earned and 3,900 spent leave 1,300, or 25%; otherwise the reply is the share
  // spent, 75%.
  const rest = text.slice(Math.max(paid.place, other.place))
  if (/\b(?:savings? rate|saved?|saving|savings|keep|left)\b/.test(rest)) {
    const left = paid.value - other.value
    return `(${money(problem, paid.value)} − ${money(problem, other.value)}) ÷ ${money(problem, paid.value)} = ${part(left)} of take-home pay saved, ${money(problem, left)}${byTime(paid.unit)}.`
  }
  return `${money(problem, other.value)} ÷ ${money(problem, paid.value)} = ${part(other.value)} of income.`
}

/** "My employer matches 50% up to 6% of my $80,000 salary." */
export const employerMatch: WordProblem = (problem) => {
  const { text, marks } = problem
  if (!/^P{2,3}[R]$|^MP{2,3}$/.test(marks) || !/\bmatch/.test(text)) return null
  const [salary] = marked(problem, 'M', 'R')
  const rates = marked(problem, 'P')
  // The two or three percentages are told apart by the words around them: the match, the cap, and
  // what is left as the person's own contribution.
  const matched = told(problem, rates, { before: /\bmatch(?:es|ing)?\b[^.]{0,14}$/, behind: /^ match/ })
  const others = rates.filter((rate) => rate !== matched)
  const cap = told(problem, others, {
    before: /\b(?:up to|first|maximum of|max of|capped at|limit of)[^.]{0,12}$/,
  })
  const own = others.find((rate) => rate !== cap)
  if (!matched || !cap || (salary.unit && salary.unit !== 'year')) return null
  // A third percentage must be worded as a contribution. If its role is unclear, no answer is
  // given.
  if (
    own &&
    !told(problem, [own], { before: /\b(?:contribute|contributing|put in|defer|save)\b[^.]{0,16}$/ })
  )
    return null
  // The match counts up to the cap, and without a stated contribution the full cap is assumed. For
  // 50% up to 6% of 80,000, the base is 4,800 and the employer adds 2,400. Contributing 4% makes
  // that 3,200 and 1,600, and contributing 10% still counts as 6%.
  const counted = Math.min(own?.value ?? cap.value, cap.value)
  const base = (salary.value * counted) / 100
  return `${givenPercent(counted)} of ${money(problem, salary.value)} = ${money(problem, base)}; the employer adds ${givenPercent(matched.value)} of that = ${money(problem, (base * matched.value) / 100)} a year.`
}

const yearly = /\b(?:expense ratio|(?:management|advisory|annual|yearly|fund) fee)\b/

/** "What does a 1% expense ratio cost on $50,000?" Such a fee is taken each year. */
export const yearlyFee: WordProblem = (problem) => {
  const { text, marks } = problem
  // A named yearly fee is enough by itself. A bare "fee" counts only when the question asks by the
  // year, as it could be charged once.
  if (
    !/^(?:MP|PR)$/.test(marks) ||
    !(yearly.test(text) || (/\bfees?\b/.test(text) && askedUnit(problem) === 'year'))
  )
    return null
  // Figures are picked by mark, so it does not matter which came first: 1% on 50,000 is 500.
  const [{ value: amount }, { value: rate }] = [marked(problem, 'M', 'R')[0], marked(problem, 'P')[0]]
  return `${money(problem, amount)} × ${givenPercent(rate)} = ${money(problem, (amount * rate) / 100)} a year.`
}
